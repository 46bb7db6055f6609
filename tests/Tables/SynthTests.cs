/*
 * Renders recipes with Synth and measures the samples: the pitch of plucked notes, the end of a
 * sound that is cut off, and the evenness of the looped backgrounds in world/sounds. Play turns
 * the rendered wave into numbers for each test, and Phase serves the pitch test.
 */
using System;
using System.IO;
using System.Linq;
using Nerrin.World.Sounds;
using Xunit;

namespace Nerrin.Tables.Tests;

public sealed class SynthTests
{
    /// <summary>
    /// Skips the 44 bytes of the WAV header and scales 16-bit samples to -1 up to just under 1, so
    /// 16384 becomes 0.5.
    /// </summary>
    static float[] Play(SoundRecipe recipe)
    {
        var wave = Synth.Render(recipe);
        return [.. Enumerable.Range(0, (int)(recipe.Length * Synth.Rate)).Select(i => BitConverter.ToInt16(wave, 44 + i * 2) / 32768f)];
    }

    /// <summary>The phase of this tone, in turns, as heard around that moment.</summary>
    static double Phase(float[] sound, double hertz, int at, int span)
    {
        double x = 0, y = 0;
        for (var i = 0; i < span; i++)
        {
            // The weight rises from 0 to 2 and falls back, so that periods cut off at the ends of
            // the span hardly count.
            var weight = sound[at + i] * (1 - Math.Cos(Math.Tau * i / span));
            // The angle counts from the start of the sound and not of the span, so a tone of
            // exactly this pitch has the same phase at any moment.
            var (sin, cos) = Math.SinCos(Math.Tau * hertz * (at + i) / Synth.Rate);
            (x, y) = (x + weight * cos, y - weight * sin);
        }
        return Math.Atan2(y, x) / Math.Tau;
    }

    [Fact]
    public void A_plucked_string_is_in_tune()
    {
        string[] names = ["c", "c#", "d", "d#", "e", "f", "f#", "g", "g#", "a", "a#", "b"];
        for (var note = 0; note < 48; note++)
        {
            // Runs from c2 to b5; note 33 is a4 with 440 Hz.
            var (name, hertz) = ($"{names[note % 12]}{2 + note / 12}", 440 * Math.Pow(2, (note - 33) / 12.0));
            var sound = Play(new() { Voices = [new() { Wave = "pluck", Notes = name }] });
            const int From = Synth.Rate / 20, Way = Synth.Rate / 50, Span = Synth.Rate / 10;
            var turned = Phase(sound, hertz, From + Way, Span) - Phase(sound, hertz, From, Span);
            // Rounding takes out whole turns, so the error must stay below half a turn in 1/50 s,
            // or 25 Hz. A gain of 0.01 turns is 0.5 Hz, which at 440 Hz makes about 2 cents.
            var cents = 1200 * Math.Log2(1 + (turned - Math.Round(turned)) * Synth.Rate / Way / hertz);
            Assert.True(Math.Abs(cents) < 1, $"{name} is {cents:F1} cents off");
        }
    }

    [Fact]
    public void A_sound_that_is_cut_short_ends_without_a_click()
    {
        var sound = Play(new() { Length = 0.5f, Voices = [new() { Notes = "a3", Decay = 5 }] });
        // The last 100 samples must have faded below an eighth of the peak, and the last one must
        // be 0, so that nothing jumps to silence.
        Assert.True(sound[^100..].Max(MathF.Abs) < sound.Max(MathF.Abs) / 8);
        Assert.Equal(0, sound[^1]);
    }

    /// <summary>Music may swell, and footsteps have pauses. Every other loop is the background of a place, which would seem to breathe.</summary>
    [Fact]
    public void The_background_noise_of_a_place_keeps_an_even_volume()
    {
        foreach (var file in Directory.GetFiles(Path.Combine(Repo.Root, "world/sounds"), "*.json"))
        {
            var (name, recipe) = (Path.GetFileNameWithoutExtension(file), SoundStep.Read(file));
            if (!recipe.Loop || name == "steps" || name.StartsWith("music_", StringComparison.Ordinal)) continue;
            var sound = Play(recipe);
            // Playing the loop twice also measures the seam between end and start. The last half
            // second is dropped because it may be incomplete. A difference of 3 dB is about twice
            // the power.
            var levels = sound.Concat(sound).Chunk(Synth.Rate / 2).SkipLast(1).Select(part => 10 * Math.Log10(part.Average(s => s * s))).ToArray();
            Assert.True(levels.Max() - levels.Min() < 3, $"{name} swells by {levels.Max() - levels.Min():F1} dB");
        }
    }
}
