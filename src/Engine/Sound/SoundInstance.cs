namespace Nerrin.Engine;

public enum SoundState { Playing, Sustaining, Stopped, Starting, Stopping }

/// <summary>
/// One sounding of an event such as "event:/click", which is the asset Res/Sounds/click.wav. It can be started again and again.
/// Its state follows the clock, so the game behaves the same with and without a sound device.
/// </summary>
public sealed class SoundInstance
{
    const string Scheme = "event:/";
    const float FadeSeconds = 0.8f;

    static readonly List<SoundInstance> active = [];

    readonly LoadHandle? load;
    readonly Dictionary<string, float> parameters = [];
    SoundVoice? voice;
    double started, stopped = double.MaxValue;
    Vector3? position;

    public SoundInstance(string eventPath)
    {
        Path = eventPath;
        var file = $"Res/Sounds/{(eventPath.StartsWith(Scheme, StringComparison.Ordinal) ? eventPath[Scheme.Length..] : eventPath)}.wav";
        if (AssetStore.Has(file)) load = AssetStore.Load<SoundClip>(file);
        else Log.Debug($"there is no sound '{eventPath}'");
    }

    public string Path { get; }
    /// <summary>False when there is no such event; all calls are allowed and do nothing then.</summary>
    public bool IsValid => load is { Error: null };
    public float Volume { get; set; } = 1;
    public SoundState State { get; private set; } = SoundState.Stopped;

    SoundClip? Clip => load?.Resource as SoundClip;

    /// <summary>From the beginning, also while it sounds.</summary>
    public void Start()
    {
        if (!IsValid) return;
        voice?.Stop();
        (State, stopped) = (SoundState.Starting, double.MaxValue);
        if (!active.Contains(this)) active.Add(this);
    }

    public void Stop(bool fade)
    {
        if (State is SoundState.Stopped or SoundState.Stopping && fade) return;
        if (fade && State == SoundState.Playing) (State, stopped) = (SoundState.Stopping, Clock.UnscaledTime);
        else End();
    }

    /// <summary>Where it is heard from; without a place it is equally loud everywhere.</summary>
    public void Place(Vector3? at) => position = at;

    /// <summary>Values that the event may react to. They are kept; the present events use none.</summary>
    public void SetParameter(string name, float value) => parameters[name] = value;
    public float GetParameter(string name) => parameters.GetValueOrDefault(name);

    void End()
    {
        State = SoundState.Stopped;
        voice?.Stop();
        active.Remove(this);
    }

    void Step()
    {
        var now = Clock.UnscaledTime;
        if (State == SoundState.Starting)
        {
            if (!load!.IsDone) return;
            if (Clip == null) { End(); return; }
            (State, started) = (SoundState.Playing, now);
            voice ??= SoundDevice.Voice(Clip);
            voice?.Start(Volume * Nearness(out _));
        }
        else if (now - stopped > FadeSeconds || !Clip!.Loops && now - started > Clip.Length) { End(); return; }
        var fade = State == SoundState.Stopping ? 1 - (float)((now - stopped) / FadeSeconds) : 1;
        voice?.Step(Volume * fade * Nearness(out var side), side);
    }

    /// <summary>Full within ten metres of the main camera, silent beyond sixty.</summary>
    float Nearness(out float side)
    {
        side = 0;
        if (position is not { } at || Camera.Main is not { } ear) return 1;
        var way = at - ear.Transform.Position;
        var distance = way.Length();
        if (distance > 0.1f) side = Vector3.Dot(way / distance, ear.Transform.Right) * 0.6f;
        return Math.Clamp(1 - (distance - 10) / 50, 0, 1);
    }

    internal static void StepAll()
    {
        for (var i = active.Count - 1; i >= 0; i--) if (i < active.Count) active[i].Step();
    }

    internal static void StopAll()
    {
        while (active.Count > 0) active[^1].End();
    }
}
