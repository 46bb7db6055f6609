namespace Mox.Units;

/// <summary>Marks an enemy that joins a fight. The mark appears once the enemy can be hit, and stays until it dies.</summary>
public sealed class EnterFightTips
{
    readonly Dictionary<ulong, EffectData> effectDataDict = [];
    /// <summary>Enemies that have joined the fight but can't be hit yet.</summary>
    readonly HashSet<ulong> addEffectDataSet = [];

    public void OnEnemyEnterFight(Message? msg)
    {
        if (msg?.Body is not BaseUnit unit) return;
        if (unit.colliderEnable) PlayEffect(unit);
        else addEffectDataSet.Add(unit.Pid);
    }

    public void PlayEffect(BaseUnit unit)
    {
        if (effectDataDict.ContainsKey(unit.Pid)) return;
        var mark = EffectMgr.Instance.PlayEffectsForUnitId(unit.Pid, EffectConfig.EnemyFindTarget, unit.LocalPosition, false, 0, 0, Vector3.Zero, Vector3.Zero);
        if (mark != null) effectDataDict[unit.Pid] = mark;
    }

    public void OnUpdate()
    {
        foreach (var (id, mark) in effectDataDict)
        {
            if (Data.GetPlayerUnit(id) is not { IsDead: true }) continue;
            mark.IsDestroy = true;
            effectDataDict.Remove(id);
        }
        foreach (var id in addEffectDataSet)
        {
            if (Data.GetPlayerUnit(id) is not { colliderEnable: true } unit) continue;
            PlayEffect(unit);
            addEffectDataSet.Remove(id);
        }
    }
}
