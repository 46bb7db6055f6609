using Row = Jq.ConfigGen.UnitStateConfig.TwoDimRow;

namespace Mox.Units;

// The state machines of all units except heroes. A unit's steps can be heard only if it has a handler for MoveS, even an empty one.

public class EnemyUnitStateMachine(ulong pid) : UnitStateMachine(pid)
{
    public override void RegisterStateChangeEvents()
    {
        AddStateChangeEvents(Row.MoveS, _ => { });
        AddStateChangeEvents(Row.StiffS, OnChangeStiffStateHandler);
    }
}

public class PetUnitStateMachine(ulong pid) : UnitStateMachine(pid)
{
    public override void RegisterStateChangeEvents() => AddStateChangeEvents(Row.MoveS, _ => { });
}

public class NPCUnitStateMachine(ulong pid) : UnitStateMachine(pid);
public class VehicleUnitStateMachine(ulong pid) : UnitStateMachine(pid);
