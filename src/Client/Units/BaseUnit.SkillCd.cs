namespace Mox.Units;

// When the unit may strike again. The own player's cool-downs are the game's.
public partial class BaseUnit
{
    readonly CoolDowns skillCdList = new();

    public bool IsSkillInCd(uint skillId) => skillCdList.IsRunning(skillId);

    public void UpdateSkillCd(uint skillId)
    {
        ClearUpdateSkillCdDelay();
        if (SkillConfig.GetConfig(skillId) is not { } row) return;
        if (!State.IsMe) skillCdList.Start(skillId, row.Cooldown);
        // One that sets off others begins to cool when its own action is over.
        else if (row.TriggerSkillId.Length > 0) updateSkillCdDelay.Start(row.ActionTime, () => GameDataMgr.Instance.UpdateSkillCd(skillId));
        else GameDataMgr.Instance.UpdateSkillCd(skillId);
    }
}
