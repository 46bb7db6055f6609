using JqClient.Config;

namespace Mox.Engine;

// Combos: when the player presses a skill's key at the right moment of an action, the next skill of the series follows.
public partial class FightManager
{
    const float FramesPerSecond = 30;
    const string SameKey = "Same";

    /// <summary>Call this when a skill's key is pressed. Starts the skill's action, or queues it after the current one.</summary>
    /// <returns>Whether the press has led to an action.</returns>
    public static bool CheckSkillState(uint skillStateId, ClientState state, Vector3 aim, uint hotkey)
    {
        if (state.CanUseSKill())
        {
            PlayAction(skillStateId, state.Unit, hotkey);
            return true;
        }
        if (state.ActionStateData is not { } cast || SkillConfig.GetConfig(cast.StateData.Id) is not { } running) return false;
        for (var i = 0; i < running.TriggerSkillId.Length && i < running.TriggerKey.Length; i++)
        {
            if (!checkSkillTrigger(state, i) || !IsTriggerKey(running.TriggerKey[i], hotkey, cast.HotKey)) continue;
            if (SkillConfig.GetConfig(running.TriggerSkillId[i]) is not { } next || next.Id == running.Id) return false;
            SendServerCastCombaSkill(state.Unit.Pid, next.Id, aim, cast.StateData, i, hotkey, false);
            return true;
        }
        return false;
    }

    static bool IsTriggerKey(string key, uint pressed, uint running) =>
        key == SameKey ? running != 0 && running == pressed : key == pressed.ToString(CultureInfo.InvariantCulture);

    /// <summary>Whether the next skill can follow at this moment of the current action. A pause of the action extends this moment.</summary>
    public static bool checkSkillTrigger(ClientState state, int index) =>
        state.ActionStateData?.StateData is { TriggerStartFrame: { } starts, TriggerEndFrame: { } ends }
        && starts.Length == ends.Length && index >= 0 && index < starts.Length
        && starts[index] <= state.TriggerIndex && state.TriggerIndex <= ends[index] + state.PauseAnimationNormalTime * FramesPerSecond;

    /// <summary>Casts the next skill in the series of the player's hero, either now or at the end of the right moment in the current
    /// action.</summary>
    /// <param name="cfg">The skill whose action is running.</param>
    public static void SendServerCastCombaSkill(ulong casterId, uint stateId, Vector3 aim, BaseSkillStateConfigData cfg, int index, uint hotKey,
        bool clientPlay)
    {
        if (Data.GetPlayerUnit(casterId) is not { State: { IsMe: true } state } me) return;
        if (EntryOf(cfg.CompleteTrigger, index) == 1)
        {
            state.CacheActionState = stateId;
            state.CacheActionStateTriggerIndex = EntryOf(cfg.TriggerEndFrame, index);
            return;
        }
        state.CacheActionState = 0;
        ChangeDirectionForActionState(casterId, stateId, false);
        CheckNoMoveSkill(stateId);
        if (SkillConfig.GetConfig(stateId) is { } skill) CastOwnSkill(me, skill, TargetFor(skill) is { } next && CurrentTarget.MayGoOnTo(next) ? next : null, hotKey);
    }

    static uint EntryOf(uint[]? values, int index) => values != null && index >= 0 && index < values.Length ? values[index] : 0;

    public static void CastActionState(uint stateId, ulong casterId) => CastActionState(stateId, Data.GetPlayerUnit(casterId));

    public static void CastActionState(uint stateId, BaseUnit? unit) => PlayAction(stateId, unit, 0);

    static void PlayAction(uint skillId, BaseUnit? unit, uint hotkey)
    {
        if (unit != null && SkillConfig.GetConfig(skillId) is { } skill) unit.CastActionState(CastOf(skill, unit.Pid, hotkey), false);
    }

    internal static CastActionStateData CastOf(SkillConfig skill, ulong casterId, uint hotkey = 0)
    {
        var cast = new CastActionStateData(casterId) { HotKey = hotkey };
        cast.SetSkillStateConfig(skill);
        return cast;
    }
}
