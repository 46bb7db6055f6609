using Jq.ConfigGen;

namespace Mox.Units;

/// <summary>The set of states a unit is in. Others raise events; the unit-state table decides what they forbid, end and begin.</summary>
public partial class UnitStateMachine
{
    readonly List<uint> stateList = [];

    public UnitStateMachine(ulong pid)
    {
        Pid = pid;
        RegisterStateChangeEvents();
    }

    public ulong Pid { get; }

    protected virtual void RegisterStateChangeEvents() { }

    public bool HasState(uint state) => stateList.Contains(state);
}
