namespace Mox.Engine;

partial class GameDataMgr
{
    public Dictionary<uint, SkillViewData> skillInstanceDict = [];
    public uint[]? battleSkills;
    public bool NeedRefreshSkill;
    public List<SkillViewData>? PlayerSkill;
    public List<uint>? PlayerSkillPoolList;
    public SkillOwnerType PlayerSkillType;
    public uint cacheBaseSkill;

    public TouchCastType lockTouchCast, touchCast;
    public float touchCastSpeed = 20;
    public float addSkillRangeRate = 1, addSkillRange;

    public uint[] SkillIdArray => myPlayerInfo.InfoSkill.SkillIdArray;
    public uint CacheBaseSkill { get => cacheBaseSkill; set => cacheBaseSkill = value; }

    /// <summary>The cool-downs, by skill or by group of skills.</summary>
    public readonly CoolDowns skillCdList = new();

    public void UpdateSkillCd(uint skillId)
    {
        if (SkillConfig.GetConfig(skillId) is { } skill) skillCdList.Start(skillId, skill.Cooldown);
    }

    public void SyncSkillCds(List<uint> skills, List<float> cds)
    {
        for (var i = 0; i < skills.Count; i++) SyncSkillCd(skills[i], cds[i]);
    }

    public void UpdateSkillCd(uint skillGroupId, float cooldown) => skillCdList.Start(skillGroupId, cooldown);
    public void SyncSkillCd(uint skill, float cd) => skillCdList.Start(skill, cd);
    public float GetSkillCooldown(uint skillId) => skillCdList.Left(skillId);
    public bool IsSkillInCd(uint skillId) => skillCdList.IsRunning(skillId);
    public void ClearAllSkillCd() => skillCdList.Clear();

    public bool IsSkillDisable(uint skillId) => myPlayerUnit != null && SkillConfig.GetConfig(skillId) is { InitialDisable: true };

    public SkillViewData? GetPlayerInfoSkill(uint skillId)
    {
        foreach (var skill in skillInstanceDict.Values)
            if (skill.SkillId == skillId || skill.SkillIdReal == skillId) return skillInstanceDict.GetValueOrDefault(skill.SkillIdReal);
        return null;
    }

    public bool CheckMutilStageSkill(uint skillId) => false;

    /// <summary>Whether a skill with several uses per cool-down can be used once more.</summary>
    public bool CheckMutilStageSkillCanUse(uint skillId) =>
        SkillConfig.GetConfig(skillId) is { } skill
        && GetSkillCooldown(skillId) < (Math.Max(1, GameConfig.ChargeNumber) - 1) * skill.Cooldown;

    public uint GetCurrentWeaponId() => cacheBaseSkill != 0 ? cacheBaseSkill : myPlayerUnit?.GetCurrentWeaponId() ?? 0;

    /// <summary>The skill of the hero's weapon or, if he has none, of his job.</summary>
    public uint GetCurrentNormalSkill()
    {
        if (GetCurrentWeaponId() is var weapon and not 0) return EquipConfig.GetConfig(weapon)?.SkillId ?? 0;
        return MainJob is { } job && JobStateConfig.GetConfig(job.JobStateID) is { NormalSkill: [var first, ..] } ? first : 0;
    }

    public float AddSkillRangeRate { get => addSkillRangeRate; set => ChangeRangeBonus(ref addSkillRangeRate, value); }
    public float AddSkillRange { get => addSkillRange; set => ChangeRangeBonus(ref addSkillRange, value); }

    static void ChangeRangeBonus(ref float bonus, float value)
    {
        if (bonus == value) return;
        bonus = value;
        FightManager.SetProjectorRate(FightManager.SkillAreaProjector);
        FightManager.SetProjectorRate(FightManager.NormalSkillAreaProjector);
    }
}
