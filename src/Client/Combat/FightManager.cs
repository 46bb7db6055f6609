namespace Mox.Engine;

/// <summary>The client's part in fights. All members are static.</summary>
public partial class FightManager : BaseFightManager
{
    static PlayerUnit? Hero => Data.myPlayerUnit is { CanUseRes: true } me ? me : null;

    internal static SkillConfig? NormalSkill => SkillConfig.GetConfig(Data.GetCurrentNormalSkill());
}
