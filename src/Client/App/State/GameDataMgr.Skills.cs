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
    public bool isInAuto;
    public float addSkillRangeRate = 1, addSkillRange;

    public uint[]? SkillIdArray { get; set; }
    public uint CacheBaseSkill { get => cacheBaseSkill; set => cacheBaseSkill = value; }
}
