using System.IO;
using Raylib_cs;

namespace Nerrin.Engine;

/// <summary>A decoded sound. A .wav file that marks a loop plays without end.</summary>
public sealed class SoundClip : EngineObject
{
    SoundClip(string format, byte[] data) => (Format, Data) = (format, data);

    public float Length { get; private init; }
    public bool Loops { get; private init; }
    /// <summary>How often it has been played, by anyone. This way, even two fighters taking turns don't sound alike.</summary>
    internal int Plays { get; set; }

    internal string Format { get; }
    /// <summary>
    /// The bytes of the file, since the sound device decodes them itself. Those of a loop are pinned in memory: the device reads them during playback.
    /// </summary>
    internal byte[] Data { get; }

    /// <summary>Decodes a sound; may run on any thread. Throws when the bytes aren't one.</summary>
    internal static SoundClip Decode(string name, string format, byte[] data)
    {
        Raylib.SetTraceLogLevel(TraceLogLevel.Error);
        var wave = Raylib.LoadWaveFromMemory(format, data);
        if (!Raylib.IsWaveValid(wave)) throw new InvalidDataException("it isn't a sound");
        var length = (float)wave.SampleCount / wave.SampleRate;
        Raylib.UnloadWave(wave);
        var loops = format == ".wav" && MarksLoop(data);
        return new SoundClip(format, loops ? Pinned(data) : data) { Name = name, Length = length, Loops = loops };
    }

    static byte[] Pinned(byte[] data)
    {
        var copy = GC.AllocateUninitializedArray<byte>(data.Length, pinned: true);
        data.CopyTo(copy, 0);
        return copy;
    }

    // The eighth number of the chunk "smpl" says how many loops there are.
    static bool MarksLoop(ReadOnlySpan<byte> wav)
    {
        for (var at = 12; at + 8 <= wav.Length;)
        {
            var size = BitConverter.ToInt32(wav[(at + 4)..]);
            if (size < 0) return false;
            if (wav.Slice(at, 4).SequenceEqual("smpl"u8)) return at + 40 <= wav.Length && BitConverter.ToInt32(wav[(at + 36)..]) > 0;
            at += 8 + size + (size & 1);
        }
        return false;
    }
}
