using System;
using System.Collections.Generic;
using System.Globalization;
using System.IO;
using System.Text;

namespace Nerrin.World.Sounds;

/// <summary>Turns a recipe into a wave file. The same recipe always gives the same bytes.</summary>
public static class Synth
{
    public const int Rate = 22050;

    public static byte[] Render(SoundRecipe recipe)
    {
        // Notes that ring past the end of a loop are mixed into its beginning.
        var length = (int)(recipe.Length * Rate);
        var mix = new float[length];
        foreach (var voice in recipe.Voices) Play(voice, recipe, mix);
        // A sound that stops while a note is still ringing would end with a click.
        const int Fade = Rate / 20;
        if (!recipe.Loop) for (var i = Math.Max(0, length - Fade); i < length; i++) mix[i] *= (length - 1 - i) / (float)Fade;
        var peak = 1e-6f;
        foreach (var s in mix) peak = MathF.Max(peak, MathF.Abs(s));
        var gain = recipe.Volume / peak;
        using var file = new MemoryStream();
        using (var w = new BinaryWriter(file, Encoding.ASCII, leaveOpen: true))
        {
            w.Write("RIFF"u8); w.Write(36 + length * 2 + (recipe.Loop ? 68 : 0)); w.Write("WAVEfmt "u8); w.Write(16);
            w.Write((short)1); w.Write((short)1); w.Write(Rate); w.Write(Rate * 2); w.Write((short)2); w.Write((short)16);
            w.Write("data"u8); w.Write(length * 2);
            foreach (var s in mix) w.Write((short)(Math.Clamp(s * gain, -1, 1) * 32000));
            if (recipe.Loop) WriteLoop(w, length);
        }
        return file.ToArray();
    }

    /// <summary>Writes the marker with which the format says that the whole sound repeats.</summary>
    static void WriteLoop(BinaryWriter w, int length)
    {
        w.Write("smpl"u8);
        foreach (var n in new[] { 60, 0, 0, 1_000_000_000 / Rate, 60, 0, 0, 0, 1, 0, /* the loop: */ 0, 0, 0, length - 1, 0, 0 }) w.Write(n);
    }

    static void Play(Voice v, SoundRecipe recipe, float[] mix)
    {
        var notes = v.Notes.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        var time = v.At;
        for (var i = 0; i < notes.Length || v.Repeat && time < recipe.Length - 0.01f; i++, time += v.Step)
            if (notes[i % notes.Length] is not "-" and var note) Note(v, Pitch(note), time, i, recipe, mix);
    }

    static void Note(Voice v, float pitch, float at, int index, SoundRecipe recipe, float[] mix)
    {
        var dice = new Random(index * 77 + (int)pitch);
        var count = (int)((v.Attack + v.Decay * 3) * Rate);
        var start = (int)(at * Rate);
        var plucked = v.Wave == "pluck" ? new PluckedString(pitch, dice) : null;
        float phase = 0, smooth = 0;
        // These are factors from one sample to the next, since calculating powers for each sample would take up half the time.
        double turn = pitch / Rate, bend = Math.Pow(v.Slide, 1.0 / count), ring = 1, fall = Math.Exp(-1 / (v.Decay * Rate));
        var soft = 1 - MathF.Exp(-MathF.Tau * v.Soft / Rate);
        for (var i = 0; i < count; i++)
        {
            var to = start + i;
            if (to >= mix.Length) { if (!recipe.Loop) break; to %= mix.Length; }
            var t = i / (float)Rate;
            phase += (float)turn;
            phase -= MathF.Floor(phase);
            turn *= bend;
            float s;
            switch (v.Wave)
            {
                case "sine": s = MathF.Sin(phase * MathF.Tau) + 0.25f * MathF.Sin(phase * 2 * MathF.Tau); break;
                case "triangle": s = 4 * MathF.Abs(phase - 0.5f) - 1; break;
                case "pluck": s = plucked!.Next(); break;
                case "noise": s = 2 * dice.NextSingle() - 1; break;
                default: throw new InvalidDataException($"there is no wave '{v.Wave}'");
            }
            smooth += (s - smooth) * soft;
            // The last tenth of a note fades out, or the note would end with a click.
            var shape = (t < v.Attack ? t / v.Attack : (float)(ring *= fall)) * MathF.Min(1, (count - i) / (0.1f * count));
            mix[to] += smooth * shape * v.Volume;
        }
    }

    static readonly Dictionary<char, int> steps = new() { ['c'] = -9, ['d'] = -7, ['e'] = -5, ['f'] = -4, ['g'] = -2, ['a'] = 0, ['b'] = 2 };

    static float Pitch(string note)
    {
        if (float.TryParse(note, NumberStyles.Float, CultureInfo.InvariantCulture, out var hertz)) return hertz;
        if (!steps.TryGetValue(note[0], out var step) || !char.IsAsciiDigit(note[^1])) throw new InvalidDataException($"'{note}' isn't a note");
        if (note.Contains('#')) step++;
        return 440 * MathF.Pow(2, step / 12f + (note[^1] - '4'));
    }
}
