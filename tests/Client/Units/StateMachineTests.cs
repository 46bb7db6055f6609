using Jq.ConfigGen;
using JqConfig.TwoDimConfig;
using Row = Jq.ConfigGen.UnitStateConfig.TwoDimRow;

namespace Nerrin.Client.Tests.Units;

public sealed class StateMachineTests : IDisposable
{
    readonly Stage stage = new();
    readonly UnitStateMachine machine = new(99);
    readonly List<string> seen = [];
    public void Dispose() => stage.Dispose();

    [Fact]
    public void An_event_ends_the_states_it_breaks_latest_first_and_then_adds_its_own()
    {
        // Independent of the table's contents: finds two states that a skill ends, and one that forbids it.
        var ended = Having(2);
        var forbidding = Having(0)[0];
        foreach (var state in (uint[])[ended[0], ended[1], (uint)Row.CastSkill])
            machine.AddStateChangeEvents((Row)state, on => seen.Add($"{(Row)state} {on}"));
        machine.AddState(ended[0]);
        machine.AddState(ended[1]);
        seen.Clear();
        machine.RaiseEvent(UnitState.Skill);
        Assert.Equal([$"{(Row)ended[1]} False", $"{(Row)ended[0]} False", "CastSkill True"], seen);

        machine.AddState(forbidding);
        seen.Clear();
        Assert.True(machine.IsEventForbidden(UnitState.Skill));
        machine.RaiseEvent(UnitState.Skill);
        Assert.Empty(seen);
        Assert.False(machine.IsEventForbidden(UnitState.NoEvent));
    }

    static List<uint> Having(uint cell)
    {
        var found = new List<uint>();
        for (var state = 1u; state < (uint)Row.Max; state++)
            if (state != (uint)Row.CastSkill && UnitStateConfig.GetUInt(state, (int)UnitState.Skill) == cell) found.Add(state);
        return found;
    }

    [Fact]
    public void A_handler_may_remove_further_states_while_all_are_being_cleared()
    {
        machine.AddStateChangeEvents(Row.CastSkill, on => { if (!on) machine.RemoveState(Row.MoveS); });
        machine.AddCurrentStates([(int)Row.GatherS, (int)Row.MoveS, (int)Row.CastSkill, (int)Row.CastSkill]);
        machine.ClearStateMachine();
        Assert.False(machine.HasState(Row.GatherS) || machine.HasState(Row.MoveS) || machine.HasState(Row.CastSkill));
    }
}
