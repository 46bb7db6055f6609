namespace Nerrin.Engine;

public enum WrapMode { Default = 0, Once = 1, Loop = 2, PingPong = 4, HoldLast = 8 }
public enum BlendMode { Normal = 0, Additive = 1 }

/// <summary>Keys of one movement by node path; an empty clip moves nothing, but takes part in fades.</summary>
public sealed partial class Clip : EngineObject
{
    public float Length;
    public WrapMode Wrap;
}

/// <summary>
/// Many named clips at once on one model, mixed by layer and weight. Higher layers cover lower ones;
/// within a layer, weights share. A game may write every state's weight, speed and time at any moment.
/// </summary>
public sealed partial class AnimationPlayer : Component
{
    /// <summary>The clip to play when the object wakes, if <see cref="PlayAutomatically"/>.</summary>
    public string DefaultClip = "";
    public bool PlayAutomatically = true;
}

/// <summary>One clip's running state. Enabled at weight 0 it keeps running unseen.</summary>
public sealed partial class AnimState
{
    public required string Name { get; init; }
    public required Clip Clip { get; init; }
    public bool Enabled { get; set; }
    public int Layer { get; set; }
    public float Speed { get; set; } = 1;
    /// <summary>Seconds; runs on past the length in a loop.</summary>
    public float Time { get; set; }
    public WrapMode Wrap { get; set; }
    public BlendMode Blend { get; set; }
    public float Length => Clip.Length;
    public float NormalizedTime { get => Length > 0 ? Time / Length : 0; set => Time = value * Length; }
}
