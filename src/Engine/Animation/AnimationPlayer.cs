using System.Linq;

namespace Nerrin.Engine;

/// <summary>What a clip does at its end. The numbers are those of the action table. Once stops and returns to the beginning; HoldLast keeps the last pose.</summary>
public enum WrapMode { Default = 0, Once = 1, Loop = 2, PingPong = 4, HoldLast = 8 }
public enum BlendMode { Normal = 0, Additive = 1 }

/// <summary>
/// Plays many named clips at once on one model, mixed by layer and weight. Higher layers cover lower ones; within a layer, clips share the weight. A
/// game may set any state's weight, speed and time at any moment.
/// </summary>
public sealed partial class AnimationPlayer : Component
{
    readonly Dictionary<string, AnimState> states = new(StringComparer.OrdinalIgnoreCase);

    /// <summary>The clip to play when the object wakes, if <see cref="PlayAutomatically"/>.</summary>
    public string DefaultClip = "";
    public bool PlayAutomatically = true;
    /// <summary>Whether that clip repeats, even if it is made to play only once.</summary>
    public bool Repeats;
    /// <summary>Whether the bones are posed even while no camera sees the model.</summary>
    public bool PosesUnseen;

    /// <summary>All clips by their names. Copies of the object share the keys, each with states of its own.</summary>
    public Clip[] Clips
    {
        get => [.. states.Values.Select(s => s.Clip)];
        set
        {
            StopAll();
            states.Clear();
            foreach (var clip in value) AddClip(clip, clip.Name);
        }
    }

    public AnimState? this[string clip] => states.GetValueOrDefault(clip);
    public AnimState? Default => this[DefaultClip];
    public IReadOnlyCollection<AnimState> States => states.Values;

    /// <summary>Adds a clip, under a second name if it is there already. A clip of that name is replaced.</summary>
    public AnimState AddClip(Clip clip, string name)
    {
        RemoveClip(name);
        return states[name] = new AnimState { Name = name, Clip = clip.Name == name ? clip : clip.As(name), Owner = this };
    }

    public void RemoveClip(string name)
    {
        if (!states.Remove(name, out var state)) return;
        state.Enabled = false;
        state.Owner = null;
    }

    /// <summary>Shows the clip at full weight at once, and stops the others in its layer. If it is already running, it continues from where it is.</summary>
    public void Play(string clip)
    {
        if (this[clip] is not { } state) return;
        foreach (var other in states.Values) if (other != state && other.Enabled && other.Layer == state.Layer) other.Stop();
        state.Enabled = true;
        state.Weight = 1;
    }

    /// <summary>Fades the clip in, and the others in its layer out. Can be called again in every frame without disturbing the fade.</summary>
    public void CrossFade(string clip, float seconds = 0.3f)
    {
        if (this[clip] is not { } state) return;
        foreach (var other in states.Values) if (other != state && other.Enabled && other.Layer == state.Layer) other.Fade(0, seconds);
        state.Fade(1, seconds);
    }

    /// <summary>Changes the weight of this clip only.</summary>
    public void Blend(string clip, float weight, float seconds = 0.3f) => this[clip]?.Fade(Math.Clamp(weight, 0, 1), seconds);

    public void Stop(string clip) => this[clip]?.Stop();
    public void StopAll() { foreach (var state in states.Values) state.Stop(); }
    public void Rewind() { foreach (var state in states.Values) state.Time = 0; }
    public void Rewind(string clip) { if (this[clip] is { } state) state.Time = 0; }
    public bool IsPlaying(string clip) => this[clip]?.Enabled ?? false;

    public override void Awake()
    {
        if (Repeats) Default?.Wrap = WrapMode.Loop;
        if (PlayAutomatically) Play(DefaultClip);
    }

    public override void OnEnable() => AnimationStep.Players.Add(this);
    public override void OnDisable() => AnimationStep.Players.Remove(this);
}
