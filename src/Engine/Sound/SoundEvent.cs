using System.Globalization;
using System.Linq;
using System.Text;

namespace Nerrin.Engine;

/// <summary>
/// What the parameters of a sound event do, from a file such as Res/Sounds/music_boss.event. Each line gives an effect, its parameter, and anything
/// else that the effect needs. Most events have no such file. An event that has one doesn't need a sound of its own.
/// </summary>
sealed class SoundEvent
{
    /// <summary>"echo" and "hush": the parameters that set how much of each affects the place during the event (see <see cref="SoundMix"/>).</summary>
    public string? Echo { get; private init; }
    public string? Hush { get; private init; }

    /// <summary>"stages": the parameter that chooses which sound replaces this one, at 0, 1, 2 and so on; "-" is this one itself.</summary>
    public string? Stage { get; private init; }
    string[] stages = [];

    /// <summary>"varies": how far the pitch may vary from play to play, as a share of the sound's own.</summary>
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

    /// <summary>The pitch of each successive play, as a factor. The order is always the same, and no two in a row are alike.</summary>
    public float PitchOf(int play) => 1 + varies * ((1 + 1.236f * play) % 2 - 1);

    /// <returns>The other sound to play at that value; null for the event's own.</returns>
    public string? StageAt(float value) => stages[Math.Clamp((int)value, 0, stages.Length - 1)] is not "-" and var sound ? sound : null;
}
