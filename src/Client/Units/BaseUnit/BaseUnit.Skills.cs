namespace Mox.Units;

// The cool-downs of units that the client controls, and the order of a skill's actions.
public partial class BaseUnit
{
    /// <summary>If the skill isn't cast for this many seconds, its next action is chosen at random again.</summary>
    const float resetSkillActionIndexTime = 10;

    /// <summary>The unit's cool-downs. Those of the player's hero are in <see cref="GameDataMgr"/>.</summary>
    internal CoolDowns Rests { get; } = new();
    /// <summary>
    /// For each skill, the number of the action that it played last, and the time until which the next cast continues with the following one.
    /// </summary>
    readonly Dictionary<uint, int> skillActionIndexDic = [];
    readonly Dictionary<uint, double> skillActionResetTimeDic = [];

    /// <summary>Whether the skill is still cooling down.</summary>
    public bool IsSkillInCd(uint skillId) => Rests.IsRunning(skillId);

    public void UpdateSkillCd(uint skillId)
    {
        if (State.IsMe) updateSkillCdDelayId.Cancel();
        if (SkillConfig.GetConfig(skillId) is not { } skill) return;
        if (!State.IsMe) Rests.Start(skillId, skill.Cooldown);
        // A skill that triggers further skills begins to cool down when it ends.
        else if (skill.TriggerSkillId is { Length: > 0 }) updateSkillCdDelayId.Start(skill.ActionTime, () => UpdateSkillCdDelay(skillId));
        else UpdateSkillCdDelay(skillId);
    }

    static void UpdateSkillCdDelay(uint skillId)
    {
        if (skillId != 0) Data.UpdateSkillCd(skillId);
    }

    /// <summary>Casts in quick succession play the skill's actions in turn. After a pause, the first one is random.</summary>
    public int GetSkillActionIndex(uint skillId, int actionCount)
    {
        var now = LocalTime.Instance.Time;
        var followsSoon = skillActionResetTimeDic.TryGetValue(skillId, out var until) && now <= until;
        skillActionResetTimeDic[skillId] = now + resetSkillActionIndexTime;
        return skillActionIndexDic[skillId] = followsSoon ? (skillActionIndexDic[skillId] + 1) % actionCount : Dice.Shared.Next(actionCount);
    }
}
