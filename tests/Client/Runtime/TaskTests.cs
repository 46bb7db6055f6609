using System.Collections;
using JqClient.Engine;

namespace Nerrin.Client.Tests.Runtime;

public sealed class TaskTests : IDisposable
{
    readonly List<string> log = [];

    public TaskTests() { GameLoop.Reset(); PerformanceMgr.Instance.Reset(50); }
    public void Dispose() { Singletons.Reset(); GameLoop.Reset(); }

    static void Frame()
    {
        GameLoop.RunFrame(0.1f);
        PerformanceMgr.Instance.Reset(50);
        CoroutineMgr.Instance.Update();
    }

    IEnumerator Steps(string name, params object?[] waits)
    {
        log.Add(name);
        for (var i = 0; i < waits.Length; i++)
        {
            yield return waits[i];
            log.Add($"{name}{i + 1}");
        }
    }

    Coroutine Start(IEnumerator steps) => CoroutineMgr.Instance.StartCoroutine(steps, _ => log.Add("end"), null);

    [Fact]
    public void The_first_part_runs_at_once_and_waits_already_over_cost_no_frame()
    {
        Assert.True(Start(Steps("a", new WaitForFrame(0))).isDone);
        Assert.Equal(["a", "a1", "end"], log);
    }

    public static TheoryData<Func<IWaitable>, int> Waits => new()
    {
        { () => new WaitForNextUpdate(), 1 },
        { () => new WaitForFrame(3), 3 },
        { () => new IdleForSeconds(0), 1 },
        { () => new IdleForSeconds(0.25f), 3 },
        { () => new WaitForFrame(1) * new WaitForFrame(1), 2 },
        { () => new WaitForFrame(1) + new WaitForFrame(4), 1 },
    };

    [Theory, MemberData(nameof(Waits))]
    public void A_wait_ends_in_the_frame_it_names(Func<IWaitable> wait, int frames)
    {
        var task = Start(Steps("a", wait()));
        for (var i = 1; i < frames; i++) Frame();
        Assert.False(task.isDone);
        Frame();
        Assert.True(task.isDone);
    }

    [Fact]
    public void A_spent_budget_delays_tasks_until_the_next_frame()
    {
        PerformanceMgr.Instance.Consume(50);
        var task = Start(Steps("a"));
        Assert.Empty(log);
        Frame();
        Assert.True(task.isDone);
    }

    [Fact]
    public void A_task_waiting_for_a_cancelled_one_goes_on_and_the_cancelled_one_never_reports_its_end()
    {
        var endless = Start(Steps("a", null, new WaitForFrame(1000)));
        var waiter = CoroutineMgr.Instance.StartCoroutine(Steps("b", endless));
        Frame();
        CoroutineMgr.Instance.CancelCoroutine(endless);
        Frame();
        Assert.True(waiter.isDone);
        Assert.Equal(["a", "b", "a1", "b1"], log);
    }

    [Fact]
    public void A_failing_task_ends_and_the_others_go_on()
    {
        IEnumerator Fails() { yield return null; throw new InvalidOperationException("on purpose"); }
        var failing = Start(Fails());
        var other = CoroutineMgr.Instance.StartCoroutine(Steps("b", null, null));
        Frame();
        Frame();
        Assert.True(failing.isDone && other.isDone);
    }
}
