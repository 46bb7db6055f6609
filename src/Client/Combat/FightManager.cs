namespace Mox.Engine;

/// <summary>The client's side of fights. All members are static.</summary>
public partial class FightManager : BaseFightManager
{
    static GameDataMgr Data => GameDataMgr.Instance;

    /// <summary>The own hero, once he can act.</summary>
    static PlayerUnit? Hero => Data.myPlayerUnit is { CanUseRes: true } me ? me : null;

    /// <summary>What the own hero's weapon does.</summary>
    internal static SkillConfig? NormalSkill => SkillConfig.GetConfig(Data.GetCurrentNormalSkill());
}
