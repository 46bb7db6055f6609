namespace Nerrin.Engine;

/// <summary>
/// One frame, always in this order: messages, fixed steps, frame steps, routines, animations, late steps, destruction, drawing.
/// The same with and without a window.
/// </summary>
public static class GameLoop
{
    static float fixedDebt;

    /// <summary>Steps of the engine's own services, filled by the folders that have one.</summary>
    public static event Action? BeforeSteps, AfterFixedStep, Animate, AfterLateSteps, Draw;

    public static bool QuitAsked { get; private set; }

    /// <summary>Ends the program after this frame.</summary>
    public static void Quit() => QuitAsked = true;

    public static void RunFrame(float seconds)
    {
        Clock.Advance(seconds);
        MainThread.RunPosted();
        Serve(BeforeSteps);
        Lifecycle.StartNewcomers();

        // After a long pause the world goes on from where it was instead of catching up step by step.
        fixedDebt = Math.Min(fixedDebt + Clock.Delta, 0.1f);
        while (fixedDebt >= Clock.FixedDelta)
        {
            fixedDebt -= Clock.FixedDelta;
            Lifecycle.Fixed.Walk("FixedStep", static c => c.FixedStep());
            Serve(AfterFixedStep);
        }

        Lifecycle.Frame.Walk("FrameStep", static c => c.FrameStep());
        Routine.StepAll();
        Serve(Animate);
        Lifecycle.Late.Walk("LateStep", static c => c.LateStep());
        Serve(AfterLateSteps);
        Scenes.DestroyTheDying();
        Serve(Draw);
        Routine.StepAll(frameEnd: true);
    }

    /// <summary>One failing service costs itself, not the frame.</summary>
    internal static void Serve(Action? services)
    {
        foreach (var service in Delegate.EnumerateInvocationList(services))
            try { service(); }
            catch (Exception e) { Log.Error($"{service.Method.DeclaringType?.Name}.{service.Method.Name} failed", e); }
    }

    public static void TellPause(bool paused) => Lifecycle.Application.Walk("OnPause", c => c.OnPause(paused));
    public static void TellFocus(bool focused) => Lifecycle.Application.Walk("OnFocus", c => c.OnFocus(focused));
    public static void TellQuit() => Lifecycle.Application.Walk("OnQuit", static c => c.OnQuit());

    /// <summary>Drops every object and clock. The engine's services stay subscribed: they reset themselves on <see cref="Resetting"/>.</summary>
    public static void Reset()
    {
        Scenes.Reset();
        Lifecycle.Reset();
        Routine.Reset();
        MainThread.Reset();
        Clock.Reset();
        Layers.Reset();
        fixedDebt = 0;
        QuitAsked = false;
        Resetting?.Invoke();
    }

    public static event Action? Resetting;
}
