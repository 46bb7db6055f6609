namespace Mox.Units;

// Cool-downs of the units that the client plays, and which of a skill's actions comes next.
public partial class BaseUnit
{
    /// <summary>Seconds after which a skill's next action is drawn at random again.</summary>
    const float resetSkillActionIndexTime = 10;

    readonly CoolDowns skillCdList = new();
    /// <summary>By skill: the action that it played last, and until when the next one follows that.</summary>
    readonly Dictionary<uint, int> skillActionIndexDic = [];
    readonly Dictionary<uint, float> skillActionResetTimeDic = [];

    /// <summary>The own hero's cool-downs are in the store.</summary>
    public bool IsSkillInCd(uint skillId) => skillCdList.IsRunning(skillId);

    public void UpdateSkillCd(uint skillId)
    {
        if (State.IsMe) updateSkillCdDelayId.Cancel();
        if (SkillConfig.GetConfig(skillId) is not { } skill) return;
        if (!State.IsMe) skillCdList.Start(skillId, skill.Cooldown);
        // What triggers further skills cools down from its end.
        else if (skill.TriggerSkillId is { Length: > 0 }) updateSkillCdDelayId.Start(skill.ActionTime, () => UpdateSkillCdDelay(skillId));
        else UpdateSkillCdDelay(skillId);
    }

    static void UpdateSkillCdDelay(uint skillId)
    {
        if (skillId != 0) GameDataMgr.Instance.UpdateSkillCd(skillId);
    }

    /// <summary>Casts that follow soon play a skill's actions in turn; after a pause the turn begins anywhere.</summary>
    public int GetSkillActionIndex(uint skillId, int actionCount)
    {
        var now = LocalTime.Instance.Time;
        var followsSoon = skillActionResetTimeDic.TryGetValue(skillId, out var until) && now <= until;
        skillActionResetTimeDic[skillId] = now + resetSkillActionIndexTime;
        return skillActionIndexDic[skillId] = followsSoon ? (skillActionIndexDic[skillId] + 1) % actionCount : Dice.Shared.Next(actionCount);
    }
}
