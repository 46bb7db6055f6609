namespace Nerrin.Engine;

/// <summary>A sound file's bytes; the device decodes them when it is first played.</summary>
public sealed class SoundClip : EngineObject
{
    internal SoundClip(string name, string format, byte[] data) => (Name, Format, Data) = (name, format, data);

    internal string Format { get; }
    internal byte[] Data { get; }
}
