using System;
using System.Linq;

namespace Nerrin.World.Sounds;

/// <summary>
/// A sound as a person writes it: voices that play notes or noise. Times are seconds, pitches are note names ("a3", "c#4") or hertz.
/// </summary>
public sealed record SoundRecipe
{
    public float Length { get; init; } = 1;
    public float Volume { get; init; } = 0.6f;
    /// <summary>The end flows into the beginning, for music and surroundings.</summary>
    public bool Loop { get; init; }
    public Voice[] Voices { get; init; } = [];
    /// <summary>What the game can change while it sounds, each an effect and the parameter's name: "echo NAME", "hush NAME", or "stages NAME"
    /// and the sounds that stand in for this one at 0, 1, 2 and so on, "-" being itself.</summary>
    public string[] Parameters { get; init; } = [];
}

public sealed record Voice
{
    /// <summary>sine, triangle, pluck or noise.</summary>
    public string Wave { get; init; } = "sine";
    /// <summary>Notes, "-" being a rest, each <see cref="Step"/> seconds long.</summary>
    public string Notes { get; init; } = "a3";
    public float Step { get; init; } = 0.5f;
    public float At { get; init; }
    public float Volume { get; init; } = 0.5f;
    public float Attack { get; init; } = 0.01f;
    public float Decay { get; init; } = 0.4f;
    /// <summary>Pitch at the note's end, as a factor.</summary>
    public float Slide { get; init; } = 1;
    /// <summary>Dampens what is above this frequency.</summary>
    public float Soft { get; init; } = 8000;
    /// <summary>Repeats the notes until the sound ends.</summary>
    public bool Repeat { get; init; }
}
