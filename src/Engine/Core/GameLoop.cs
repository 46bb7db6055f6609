namespace Nerrin.Engine;

/// <summary>Runs a frame, always in the order of <see cref="RunFrame"/>, with or without a window.</summary>
public static class GameLoop
{
    /// <summary>How many seconds of physics are caught up on after a long frame. The rest is skipped.</summary>
    const float MostFixedDebt = 0.1f;

    static float fixedDebt;

    /// <summary>Raised at the end of <see cref="Reset"/>. Classes that keep anything between frames drop it then.</summary>
    public static event Action? Resetting;

    /// <summary>Raised before and after each frame, to keep something else in step with the game, such as a test's server. Exceptions are not caught.</summary>
    internal static event Action<float>? FrameBegins;
    internal static event Action? FrameEnded;

    public static bool QuitAsked { get; private set; }

    /// <summary>Ends the program after this frame.</summary>
    public static void Quit() => QuitAsked = true;

    public static void RunFrame(float seconds)
    {
        FrameBegins?.Invoke(seconds);
        Clock.Advance(seconds);
        MainThread.RunPosted();
        Serve(AssetStore.FinishLoads);
        Serve(Sight.Step);
        Serve(Touches.Step);
        Serve(KeyTwin.Step);
        Serve(Gyroscope.Step);
        Serve(Tweens.Step);
        Lifecycle.StartNewcomers();

        fixedDebt = Math.Min(fixedDebt + Clock.Delta, MostFixedDebt);
        while (fixedDebt >= Clock.FixedDelta)
        {
            fixedDebt -= Clock.FixedDelta;
            Lifecycle.Fixed.Walk("FixedStep", static c => c.FixedStep());
            Serve(Bodies.Step);
            Serve(Triggers.Step);
        }

        Lifecycle.Frame.Walk("FrameStep", static c => c.FrameStep());
        Routine.StepAll();
        Serve(AnimationStep.Run);
        Serve(Bodies.Pose); // ragdolls have the last word on their bones
        Lifecycle.Late.Walk("LateStep", static c => c.LateStep());
        Serve(SoundInstance.StepAll);
        Scenes.DestroyTheDying();

        Serve(Layouts.Step);
        Serve(Painter.DrawFrame);
        Serve(Prefs.Step);
        Serve(Storage.Step);
        Keys.EndFrame();
        RawInput.EndFrame();
        Routine.StepAll(frameEnd: true);
        FrameEnded?.Invoke();
    }

    /// <summary>Runs services. If one throws an exception, the others and the frame still go on.</summary>
    internal static void Serve(Action? services)
    {
        foreach (var service in Delegate.EnumerateInvocationList(services))
            try { service(); }
            catch (Exception e) { Log.Error($"{service.Method.DeclaringType?.Name}.{service.Method.Name} failed", e); }
    }

    public static void TellPause(bool paused) => Lifecycle.Application.Walk("OnPause", c => c.OnPause(paused));
    public static void TellFocus(bool focused)
    {
        Window.IsInFront = focused;
        Lifecycle.Application.Walk("OnFocus", c => c.OnFocus(focused));
    }
    public static void TellQuit() => Lifecycle.Application.Walk("OnQuit", static c => c.OnQuit());

    /// <summary>Destroys all objects and resets all clocks and settings, as tests need it between two games.</summary>
    public static void Reset()
    {
        Scenes.Reset();
        Lifecycle.Reset();
        Routine.Reset();
        MainThread.Reset();
        Clock.Reset();
        Layers.Reset();
        AssetStore.Reset();
        Touches.Reset();
        RawInput.Reset();
        Gyroscope.Enabled = false;
        (Window.IsInFront, Window.Rests) = (true, false);
        Screen.Reset();
        Tweens.Reset();
        Triggers.Reset();
        SoundInstance.StopAll();
        SoundMix.IsUnheard = false;
        Lighting.Reset();
        ScreenEffects.Reset();
        ShaderValues.Reset();
        Storage.Close();
        fixedDebt = 0;
        QuitAsked = false;
        Resetting?.Invoke();
    }
}
