namespace Mox.Units;

// Cool-downs of the units that the client plays, and which of a skill's actions comes next.
public partial class BaseUnit
{
    const float SequenceTime = 10;

    readonly CoolDowns skillCdList = new();
    readonly Dictionary<uint, (int Index, float Until)> lastSkillActions = [];

    /// <summary>The own hero's cool-downs are in the store.</summary>
    public bool IsSkillInCd(uint skillId) => skillCdList.IsRunning(skillId);

    public void UpdateSkillCd(uint skillId)
    {
        if (State.IsMe) updateSkillCdDelay.Cancel();
        if (SkillConfig.GetConfig(skillId) is not { } skill) return;
        if (!State.IsMe) skillCdList.Start(skillId, skill.Cooldown);
        // What triggers further skills cools down from its end.
        else if (skill.TriggerSkillId is { Length: > 0 }) updateSkillCdDelay.Start(skill.ActionTime, () => GameDataMgr.Instance.UpdateSkillCd(skillId));
        else GameDataMgr.Instance.UpdateSkillCd(skillId);
    }

    /// <summary>Casts that follow soon play a skill's actions in turn; after a pause the turn begins anywhere.</summary>
    public int GetSkillActionIndex(uint skillId, int actionCount)
    {
        var now = LocalTime.Instance.Time;
        var index = lastSkillActions.TryGetValue(skillId, out var last) && now <= last.Until ? (last.Index + 1) % actionCount : Random.Shared.Next(actionCount);
        lastSkillActions[skillId] = (index, now + SequenceTime);
        return index;
    }
}
