namespace JqClient.Engine;

/// <summary>The part of the fight code that units and effects need: the effects that belong to a unit's actions.</summary>
public partial class BaseFightManager
{
    internal static readonly EffectTable actionEffectDict = new();

    private protected static readonly Action<EffectData> endAtOnce = effect => effect.DestroyNow = true;
    private protected static readonly Action<EffectData> fadeOut = effect => { if (!effect.IsDestroy) effect.IsDestroy = true; };

    public static void InsertActionEffect(uint actionId, ulong _entityId, EffectData? _effect) => actionEffectDict.Insert(_entityId, actionId, _effect);

    /// <param name="timeOver">Whether the action has run its full time. If not, everything that its skill has created ends with it.</param>
    public static void RemoveActionEffect(ulong casterId, uint actionid, bool timeOver)
    {
        actionEffectDict.Take(casterId, actionid, static effect => { if (effect.StopForSkillState) fadeOut(effect); });
        if (timeOver || BaseEffectMgr.UnitOf(casterId) is not { State.BaseActionStateData.StateData: var skill } caster) return;
        if (Array.IndexOf(skill.ActionId ?? [], actionid) < 0) return;
        var creation = caster.ClientData.GetSkillToCreationId(skill.Id);
        if (caster.ClientData.GetConfigToCreationId(creation) != 0) Data.RemoveCreationUnit(creation);
    }

    public static void RemoveActionEffect(ulong casterId) => actionEffectDict.Take(casterId, fadeOut);
    public static void ClearAllActionEffect() => actionEffectDict.TakeAll(endAtOnce);
}
