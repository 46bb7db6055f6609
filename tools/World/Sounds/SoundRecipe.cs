using System;
using System.Linq;

namespace Nerrin.World.Sounds;

/// <summary>
/// A sound as its author writes it: voices that play notes or noise. Times are in seconds, pitches are names of notes ("a3", "c#4") or in hertz.
/// </summary>
public sealed record SoundRecipe
{
    public float Length { get; init; } = 1;
    public float Volume { get; init; } = 0.6f;
    /// <summary>Whether the sound repeats without a gap, as music and the sounds of a place do.</summary>
    public bool Loop { get; init; }
    /// <summary>How far the pitch may vary from the recipe's on each play, as a share of it. This makes every swing sound a little different.</summary>
    public float Varies { get; init; }
    public Voice[] Voices { get; init; } = [];
    /// <summary>
    /// What the game can change while the sound plays. Each entry is an effect with a parameter's name: "echo NAME", "hush NAME", or "stages NAME"
    /// followed by the sounds that replace this one when the parameter is 0, 1, 2 and so on; "-" stands for this sound.
    /// </summary>
    public string[] Parameters { get; init; } = [];
}

public sealed record Voice
{
    /// <summary>The form of the wave: sine, triangle, pluck or noise.</summary>
    public string Wave { get; init; } = "sine";
    /// <summary>The notes, each of which is <see cref="Step"/> seconds long; "-" is a rest.</summary>
    public string Notes { get; init; } = "a3";
    public float Step { get; init; } = 0.5f;
    public float At { get; init; }
    public float Volume { get; init; } = 0.5f;
    public float Attack { get; init; } = 0.01f;
    public float Decay { get; init; } = 0.4f;
    /// <summary>A factor for the pitch at the end of a note.</summary>
    public float Slide { get; init; } = 1;
    /// <summary>The frequency above which the sound is damped.</summary>
    public float Soft { get; init; } = 8000;
    /// <summary>Whether the notes are repeated until the sound ends.</summary>
    public bool Repeat { get; init; }
}
