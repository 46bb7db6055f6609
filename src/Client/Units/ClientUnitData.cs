namespace Mox.Units;

/// <summary>The game's data record of a unit.</summary>
public partial class ClientUnitData(ulong pid, string? name) : BaseClientUnitData(pid, name)
{
    public UnitStateMachine? StateMachine;
}
