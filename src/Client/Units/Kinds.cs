namespace Mox.Units;

public partial class PlayerUnit(ClientUnitData c, common.UserHero? u, UnitStateMachine usm) : BaseUnit(c, usm)
{
    /// <summary>Missing while another player's hero record has not arrived.</summary>
    public common.UserHero? userHeroData = u;
}

public partial class RobotUnit(ClientUnitData c, common.UserHero? u, UnitStateMachine usm) : PlayerUnit(c, u, usm);
public partial class EnemyUnit(ClientUnitData c, UnitStateMachine usm, ulong masterPid) : BaseUnit(c, usm)
{
    public ulong PetMasterPid { get; } = masterPid;
}
public partial class NpcUnit(ClientUnitData c, UnitStateMachine usm) : BaseUnit(c, usm);
public partial class PetUnit(ClientUnitData c, UnitStateMachine usm) : BaseUnit(c, usm);
public partial class VehicleUnit(ClientUnitData c, UnitStateMachine usm) : BaseUnit(c, usm);
public partial class CreationUnit(ClientUnitData c, UnitStateMachine usm) : BaseUnit(c, usm);
public partial class TrapUnit(ClientUnitData c, UnitStateMachine usm) : CreationUnit(c, usm);
