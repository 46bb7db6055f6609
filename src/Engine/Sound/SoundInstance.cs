using System.Linq;

namespace Nerrin.Engine;

public enum SoundState { Playing, Sustaining, Stopped, Starting, Stopping }

/// <summary>
/// A sound that plays an event such as "event:/click", which is the asset Res/Sounds/click.wav. It can be started again and again. Its state follows
/// the clock, so the game behaves the same with and without a sound device.
/// </summary>
public sealed class SoundInstance
{
    const string Scheme = "event:/";
    const float FadeSeconds = 0.8f, Together = 0.06f;
    /// <summary>In metres: up to what distance a sound has its full loudness, and beyond what distance nobody hears it.</summary>
    const float Near = 3, Earshot = 25;

    static readonly List<SoundInstance> active = [];

    /// <summary>Where each loop with <see cref="Resumes"/> stopped, in seconds from its beginning.</summary>
    static readonly Dictionary<string, float> breaks = [];

    /// <summary>Raised when a sound begins, with its loudness for the player. This is all that tests can check, since they have no device.</summary>
    internal static event Action<string, float>? Began;

    readonly LoadHandle? load;
    readonly Dictionary<string, float> parameters = [];
    readonly SoundEvent kind;
    SoundVoice? voice;
    /// <summary>The sound that is playing in place of this one, according to "stages" in the <see cref="SoundEvent"/>.</summary>
    SoundInstance? standIn;
    /// <summary>This sound's share, from 0 to 1, while it and its <see cref="standIn"/> fade into each other.</summary>
    float ownShare = 1;
    /// <summary>How many sounds of this event began together. Each is made softer accordingly, or ten blows at once would be ten times as loud.</summary>
    int crowd = 1;
    double started, stopped = double.MaxValue;
    /// <summary>At which second of the clip the sound started.</summary>
    float startedAt;
    Vector3? position;
    Transform? carrier;

    public SoundInstance(string eventPath)
    {
        Path = eventPath;
        var name = eventPath.StartsWith(Scheme, StringComparison.Ordinal) ? eventPath[Scheme.Length..] : eventPath;
        var file = $"Res/Sounds/{name}.wav";
        kind = SoundEvent.Of(name);
        if (AssetStore.Has(file)) load = AssetStore.Load<SoundClip>(file);
        else if (IsSilent) return;
        else Log.Debug($"there is no sound '{eventPath}'");
    }

    public string Path { get; }
    /// <summary>Whether the event exists. If it doesn't, all calls are allowed and do nothing.</summary>
    public bool IsValid => load is { Error: null } || IsSilent;
    public float Volume { get; set; } = 1;
    public SoundState State { get; private set; } = SoundState.Stopped;
    /// <summary>
    /// Whether the sound is right at the player's ear, like a click, and not in the place. If so, it has no echo, and isn't softened when the place is.
    /// </summary>
    public bool IsClose { get; set; }

    /// <summary>Whether a loop goes on from where it last stopped, and doesn't play its first bars again.</summary>
    public bool Resumes { get; init; }

    /// <summary>How many seconds into the clip the sound is.</summary>
    internal float Position => Clip is { } clip ? (float)((startedAt + Math.Min(Clock.UnscaledTime, stopped) - started) % clip.Length) : 0;

    /// <summary>Whether the event has no sound of its own, and only affects how others are heard.</summary>
    bool IsSilent => load == null && (kind.Echo ?? kind.Hush) != null;
    SoundClip? Clip => load?.Resource as SoundClip;

    /// <summary>Plays the sound, even if it is already playing: from its beginning, or from where it stopped if it <see cref="Resumes"/>.</summary>
    public void Start()
    {
        if (!IsValid) { Leave(); return; }
        NoteBreak();
        voice?.Stop();
        (State, stopped) = (SoundState.Starting, double.MaxValue);
        if (!active.Contains(this)) active.Add(this);
        standIn?.Start();
    }

    public void Stop(bool fade)
    {
        standIn?.Stop(fade);
        if (State is SoundState.Stopped or SoundState.Stopping && fade) return;
        NoteBreak();
        if (fade && State == SoundState.Playing) (State, stopped) = (SoundState.Stopping, Clock.UnscaledTime);
        else End();
    }

    void NoteBreak()
    {
        if (Resumes && State == SoundState.Playing && Clip is { Loops: true }) breaks[Path] = Position;
    }

    /// <summary>Sets the position that the sound comes from. Without one it is equally loud everywhere.</summary>
    public void Place(Vector3? at) => (position, carrier) = (at, null);

    /// <summary>Makes the sound follow something that moves. When that is gone, the sound stays where it was.</summary>
    public void Follow(Transform? thing) => (position, carrier) = (thing.Alive() ? thing.Position : null, thing);

    /// <summary>Sets a value that the event may react to (see <see cref="SoundEvent"/>).</summary>
    public void SetParameter(string name, float value)
    {
        parameters[name] = value;
        if (name == kind.Stage) ChangeTo(kind.StageAt(value) is { } sound ? Scheme + sound : null);
    }

    public float GetParameter(string name) => parameters.GetValueOrDefault(name);

    /// <summary>Makes another sound play in place of this one, which carries on silently so that it can come back; null brings it back.</summary>
    void ChangeTo(string? path)
    {
        if (standIn?.Path == path) return;
        standIn?.Stop(fade: true);
        standIn = path == null ? null : new SoundInstance(path) { Volume = Volume, IsClose = IsClose };
        if (State is SoundState.Starting or SoundState.Playing) standIn?.Start();
    }

    void End()
    {
        voice?.Stop();
        Leave();
    }

    void Leave()
    {
        State = SoundState.Stopped;
        // This object is kept for its next use, and must not keep a scene alive that has gone.
        carrier = null;
        active.Remove(this);
    }

    void Step()
    {
        var now = Clock.UnscaledTime;
        if (State == SoundState.Starting)
        {
            if (load is { IsDone: false }) return;
            if (Clip == null && !IsSilent) { End(); return; }
            (State, started, startedAt) = (SoundState.Playing, now, Resumes ? breaks.GetValueOrDefault(Path) : 0);
            if (Clip is { } clip)
            {
                var echo = IsClose || clip.Loops ? 0 : SoundMix.Echo;
                if (voice?.Echo != echo) voice = SoundDevice.Voice(clip, kind, echo);
                crowd = CountTogether();
            }
            var loudness = Loudness(out _);
            voice?.Start(loudness, startedAt);
            if (Clip != null) Began?.Invoke(Path, loudness);
        }
        else if (now - stopped > FadeSeconds) { End(); return; }
        // The sound is over, but its voice isn't stopped, so that the echo can fade away.
        else if (Clip is { Loops: false } && now - started > Clip.Length) { Leave(); return; }
        var step = Clock.UnscaledDelta / FadeSeconds;
        ownShare += Math.Clamp((standIn == null ? 1 : 0) - ownShare, -step, step);
        standIn?.Volume = Volume;
        voice?.Step(Loudness(out var side), side);
    }

    /// <summary>How many sounds of the same event began at this moment, including this one.</summary>
    int CountTogether() => active.Count(other => other.Path == Path && other.State == SoundState.Playing && Clock.UnscaledTime - other.started < Together);

    float Loudness(out float side)
    {
        var fade = State == SoundState.Stopping ? 1 - (float)((Clock.UnscaledTime - stopped) / FadeSeconds) : 1;
        return Volume * fade * ownShare / crowd * Nearness(out side) * (IsClose ? 1 : SoundMix.Level) * SoundMix.Presence;
    }

    /// <summary>
    /// How loud the sound is because of its distance. The player hears from the centre of the view, where his hero or the subject of a film is: the
    /// camera itself is as far away as a hero can hear. Left and right are those of the image.
    /// </summary>
    float Nearness(out float side)
    {
        side = 0;
        if (carrier.Alive()) position = carrier.Position;
        if (position is not { } at || Camera.Main is not { } eye) return 1;
        var way = at - eye.Transform.Position;
        if (way.Length() > 0.1f) side = Vector3.Dot(Vector3.Normalize(way), eye.Transform.Right) * 0.6f;
        var near = Math.Clamp((Earshot - Vector3.Distance(at, eye.Middle)) / (Earshot - Near), 0, 1);
        return near * near;
    }

    internal static void StepAll()
    {
        var (echo, hush) = (0f, 0f);
        foreach (var sound in active)
        {
            if (sound.State != SoundState.Playing) continue;
            if (sound.kind.Echo is { } amount) echo += sound.GetParameter(amount);
            if (sound.kind.Hush is { } pause) hush += sound.GetParameter(pause);
        }
        SoundMix.Step(echo, hush);
        for (var i = active.Count - 1; i >= 0; i--) if (i < active.Count) active[i].Step();
    }

    /// <summary>The sounds that can be heard now or in a moment.</summary>
    internal static IEnumerable<string> Heard => active.Where(sound => !sound.IsSilent && sound.standIn == null).Select(sound => sound.Path);

    internal static void StopAll()
    {
        while (active.Count > 0) active[^1].End();
        breaks.Clear();
    }
}
