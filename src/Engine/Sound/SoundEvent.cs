using System.Globalization;
using System.Linq;
using System.Text;

namespace Nerrin.Engine;

/// <summary>
/// What the parameters of a sound event do, from a file such as Res/Sounds/music_boss.event. Each line names an effect, its parameter, and what the
/// effect needs besides. Most events have no such file; an event that has one may be without a sound of its own.
/// </summary>
sealed class SoundEvent
{
    /// <summary>"echo" and "hush": the parameters that say how much of either lies over the place while the event goes on (see <see cref="SoundMix"/>).</summary>
    public string? Echo { get; private init; }
    public string? Hush { get; private init; }

    /// <summary>"stages": the parameter that chooses which sound is heard in place of this one, at 0, 1, 2 and so on; "-" is this one itself.</summary>
    public string? Stage { get; private init; }
    string[] stages = [];

    /// <summary>"varies": how far the pitch of one play may lie from the sound's own, as a share of it.</summary>
    float varies;

    static readonly SoundEvent plain = new();

    public static SoundEvent Of(string sound)
    {
        var file = $"Res/Sounds/{sound}.event";
        return AssetStore.Has(file) ? Parse(Encoding.UTF8.GetString(AssetStore.Read(file)!)) : plain;
    }

    static SoundEvent Parse(string text)
    {
        var lines = text.Split('\n', StringSplitOptions.RemoveEmptyEntries).Select(line => line.Split(' ')).ToDictionary(words => words[0]);
        string? Parameter(string effect) => lines.GetValueOrDefault(effect)?[1];
        return new SoundEvent
        {
            Echo = Parameter("echo"), Hush = Parameter("hush"), Stage = Parameter("stages"), stages = lines.GetValueOrDefault("stages")?[2..] ?? [],
            varies = float.Parse(Parameter("varies") ?? "0", CultureInfo.InvariantCulture),
        };
    }

    /// <summary>The pitch of one play after another, as a factor. They always come in the same order, and no two that follow each other are alike.</summary>
    public float PitchOf(int play) => 1 + varies * ((1 + 1.236f * play) % 2 - 1);

    /// <returns>The other sound to play at that value; null for the event's own.</returns>
    public string? StageAt(float value) => stages[Math.Clamp((int)value, 0, stages.Length - 1)] is not "-" and var sound ? sound : null;
}
