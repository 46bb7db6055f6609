using JqClient.Units;

namespace Nerrin.Client.Tests.Units;

public sealed class LockTests : System.IDisposable
{
    readonly BaseClientState state = new(null!);

    public LockTests() => GameLoop.Reset();
    public void Dispose() => GameLoop.Reset();

    [Fact]
    public void Assigning_a_lock_can_only_extend_it_while_setting_overwrites_it_and_clearing_lifts_it()
    {
        state.NoMoveTime = 5;
        state.NoMoveTime = 2;
        Assert.Equal(5, state.NoMoveTime, 3);
        state.SetNoMoveTime(2);
        Assert.Equal(2, state.NoMoveTime, 3);
        GameLoop.RunFrame(1.5f);
        Assert.Equal(0.5, state.NoMoveTime, 3);
        GameLoop.RunFrame(1.5f);
        Assert.Equal(0, state.NoMoveTime);
        state.NoMoveTime = 1;
        state.ClearNoMoveTime();
        Assert.Equal(0, state.NoMoveTime);
    }

    [Fact]
    public void A_pause_stops_the_locks_from_running_out()
    {
        state.NoSkillTime = 1;
        Clock.TimeScale = 0;
        GameLoop.RunFrame(5);
        Assert.Equal(1, state.NoSkillTime, 3);
        Assert.False(state.CanUseSKill());
    }
}
