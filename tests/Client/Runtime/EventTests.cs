using Mox.Lua;

namespace Nerrin.Client.Tests.Runtime;

/// <summary>The event bus with the shipped script module, and the named timers that post to it.</summary>
public sealed class EventTests : IDisposable
{
    const EventConstants Tick = EventConstants.WORLD_TICK, EveryFrame = EventConstants.GATHER_TICK;

    readonly List<object?> heard = [];
    readonly TimeManager timers;

    public EventTests()
    {
        GameLoop.Reset();
        ScriptState.Start();
        timers = new SceneObject("TimeManager").AddComponent<TimeManager>();
    }

    public void Dispose() => Mox.Boot.TakeDown();

    void Hear(Message message) => heard.Add(message.Body);

    public static TheoryData<object> Bodies => new() { "text", true, 7, 7u, 0.1f, 2f, ulong.MaxValue, ServerErrorCode.HERO_IS_DEAD };

    [Theory, MemberData(nameof(Bodies))]
    public void A_message_body_keeps_its_type_on_the_way_through_the_scripts(object body)
    {
        Tick.Listen(Hear);
        Tick.Send(body);
        Assert.Equal(body, Assert.Single(heard));
        Assert.IsType(body.GetType(), heard[0]);
    }

    [Fact]
    public void A_listener_can_be_removed_with_a_new_delegate_for_the_same_method()
    {
        Tick.Listen(new Action<Message>(Hear));
        Tick.Send("first");
        MessageManager.RemoveMessageListener(Tick, new Action<Message>(Hear));
        Tick.Send("second");
        Assert.Equal(["first"], heard);
    }

    [Fact]
    public void Button_listeners_are_added_and_removed_together_and_event_0_does_not_exist()
    {
        var handlers = new Dictionary<EventConstants, Action<ButtonMessage>>
        {
            [Tick] = message => heard.Add(message.target!.Name),
            [EventConstants.BC_NONE] = _ => heard.Add("none"),
        };
        var button = new SceneObject("button");
        MessageManager.AddButtonMessageListeners(handlers);
        MessageManager.SendButtonMessage(button, Tick);
        MessageManager.SendButtonMessage(button, EventConstants.BC_NONE);
        MessageManager.RemoveButtonMessageListeners(handlers);
        MessageManager.SendButtonMessage(button, Tick);
        Assert.Equal(["button"], heard);
    }

    [Fact]
    public void With_a_broken_module_events_are_dropped_until_the_scripts_restart()
    {
        ScriptState.Start(_ => "error('broken')"u8.ToArray());
        var warnings = LogUtils.warnCount;
        Tick.Send();
        Assert.Equal(warnings + 1, LogUtils.warnCount);

        ScriptState.Start();
        Tick.Listen(Hear);
        Tick.Send("again");
        Assert.Equal(["again"], heard);
    }

    [Fact]
    public void A_timer_completes_one_step_per_frame_and_keeps_the_remainder()
    {
        Tick.Listen(_ => heard.Add("step"));
        EveryFrame.Listen(Hear);
        var timer = timers.RegisterTimer("a", "key", 0.25f, 0.5f, true, Tick, EveryFrame)!;
        GameLoop.RunFrame(0.0625f);
        Assert.Equal(["key", "step"], heard);
        Assert.Equal(0.3125f, timer.m_DeltaTime);

        timer.m_IsStart = false;
        GameLoop.RunFrame(0.0625f);
        Assert.Equal((2, 0.3125f), (heard.Count, timer.m_DeltaTime));
    }

    [Fact]
    public void A_timer_without_events_posts_nothing()
    {
        EventConstants.BC_NONE.Listen(Hear);
        timers.RegisterTimer("a", "key", 0.01f, 0, true, EventConstants.BC_NONE, EventConstants.BC_NONE);
        GameLoop.RunFrame(0.05f);
        Assert.Empty(heard);
    }

    [Fact]
    public void A_listener_may_replace_timers_and_a_name_is_free_only_after_the_step()
    {
        Timer? Register(string name) => timers.RegisterTimer(name, name, 0.01f, 0, true, Tick, EventConstants.BC_NONE);
        Tick.Listen(message =>
        {
            Hear(message);
            if (!timers.UnregisterTimer("a")) return;
            heard.Add(Register("a"));
            Register("b");
        });
        Register("a");
        GameLoop.RunFrame(0.05f);
        GameLoop.RunFrame(0.05f);
        Assert.Equal(["a", null, "b"], heard);
        Assert.NotNull(Register("a"));
    }

    [Fact]
    public void The_lock_between_two_item_uses_clears_itself()
    {
        timers.m_UseBuiltinCD = true;
        GameLoop.RunFrame(0.04f);
        GameLoop.RunFrame(0.04f);
        Assert.True(timers.m_UseBuiltinCD);
        GameLoop.RunFrame(0.04f);
        Assert.Equal((false, 0f), (timers.m_UseBuiltinCD, timers.m_UseBuiltinTime));
    }
}
