using JqClient.Engine;

namespace Nerrin.Client.Tests.Runtime;

public sealed class TimerTests : IDisposable
{
    readonly List<string> fired = [];

    public TimerTests() => GameLoop.Reset();
    public void Dispose() { Singletons.Reset(); GameLoop.Reset(); }

    Action<object?> Say(string name) => _ => fired.Add(name);

    static void Frame(float seconds)
    {
        GameLoop.RunFrame(seconds);
        TimerMgr.Instance.OnUpdate();
    }

    [Fact]
    public void Callbacks_run_in_order_of_expiry_and_of_two_equal_ones_the_later_runs_first()
    {
        var timers = TimerMgr.Instance;
        timers.Delay(0.5f, Say("late"));
        timers.Delay(0.2f, Say("first of two"));
        timers.Delay(0.2f, Say("second of two"));
        timers.Cancel(timers.Delay(0.1f, Say("cancelled")));
        Frame(0.3f);
        Assert.Equal(["second of two", "first of two"], fired);
        Frame(0.3f);
        Assert.Equal("late", fired[^1]);
    }

    [Fact]
    public void A_pause_stops_game_time_but_not_real_time()
    {
        TimerMgr.Instance.DelayRealTime(0.2f, Say("real"));
        TimerMgr.Instance.Delay(0.3f, Say("game"));
        Clock.TimeScale = 0;
        Frame(0.5f);
        Assert.Equal(["real"], fired);
        Clock.TimeScale = 1;
        Frame(0.5f);
        Assert.Equal(["real", "game"], fired);
    }

    [Fact]
    public void A_failing_callback_and_one_that_keeps_rescheduling_itself_affect_only_themselves()
    {
        var rounds = 0;
        void Again(object? _)
        {
            rounds++;
            TimerMgr.Instance.Delay(0, Again);
        }
        TimerMgr.Instance.Delay(0.1f, _ => throw new InvalidOperationException("on purpose"));
        TimerMgr.Instance.Delay(0.1f, Say("other"));
        Frame(0.2f);
        Assert.Equal(["other"], fired);
        TimerMgr.Instance.Delay(0, Again);
        Frame(0.2f);
        var inOneFrame = rounds;
        Frame(0.2f);
        Assert.True(inOneFrame > 1 && rounds > inOneFrame);
    }

    [Fact]
    public void Done_runs_the_callback_at_once_and_only_once_even_from_within_it()
    {
        ulong id = 0;
        id = TimerMgr.Instance.Delay(5, _ => { fired.Add("done"); TimerMgr.Instance.Done(id); });
        TimerMgr.Instance.Done(id);
        Frame(6);
        Assert.Equal(["done"], fired);
    }
}
