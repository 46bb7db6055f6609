namespace Mox.Engine;

/// <summary>The client's part in fights. All members are static.</summary>
public partial class FightManager : BaseFightManager
{
    /// <summary>The own hero, when his model is there and he can act.</summary>
    static PlayerUnit? Hero => Data.myPlayerUnit is { CanUseRes: true } me ? me : null;

    /// <summary>The normal attack of the own hero's weapon.</summary>
    internal static SkillConfig? NormalSkill => SkillConfig.GetConfig(Data.GetCurrentNormalSkill());
}
