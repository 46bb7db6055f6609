namespace Nerrin.Client.Tests.Assets;

/// <summary>Hears the game on the silent device: what began to sound, when, and how loud it was for the player.</summary>
sealed class Ear : IDisposable
{
    /// <summary>In seconds. A swing that the server resolves lands some frames earlier or later, and at 30 frames a second frames are long.</summary>
    const double Together = 0.15;

    /// <summary>The sounds that show that a blow has landed, and after how many seconds: a blade's ring is part of its swing.</summary>
    static readonly Dictionary<string, double> impacts = new()
    {
        ["hit"] = 0, ["flesh"] = 0, ["flesh_heavy"] = 0, ["splat"] = 0, ["frost_burst"] = 0, ["hit_blade"] = 0.23, ["hit_heavy"] = 0.38,
    };

    public Ear() => SoundInstance.Began += Note;
    public void Dispose() => SoundInstance.Began -= Note;

    public List<(double At, string Name, float Loudness)> Heard { get; } = [];

    /// <summary>When blows were heard to land. Sounds this close together are one blow.</summary>
    public double[] Impacts
    {
        get
        {
            List<double> moments = [];
            foreach (var at in Heard.Where(sound => impacts.ContainsKey(sound.Name)).Select(sound => sound.At + impacts[sound.Name]).Order())
                if (moments.Count == 0 || at - moments[^1] > Together) moments.Add(at);
            return [.. moments];
        }
    }

    /// <summary>Checks that the blow was heard each time it landed, and at no other time.</summary>
    public void Matches(IReadOnlyList<double> landings, string blow)
    {
        Assert.True(landings.Count > 0, $"{blow} never landed");
        Assert.True(landings.Count == Impacts.Length && landings.Zip(Impacts).All(pair => Math.Abs(pair.First - pair.Second) < Together),
            FormattableString.Invariant($"{blow} landed at {string.Join(", ", landings.Select(at => $"{at:F2}"))}, but what was heard is: {this}"));
    }

    public override string ToString() => string.Join(", ", Heard.Select(sound => FormattableString.Invariant($"{sound.At:F2} {sound.Name} {sound.Loudness:F2}")));

    void Note(string path, float loudness) => Heard.Add((Clock.Time, path.Split('/')[^1], loudness));
}
