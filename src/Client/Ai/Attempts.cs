namespace Mox.AI;

/// <summary>
/// Remembers the targets that a unit couldn't reach, so that it ignores them for a while: only briefly at first, since a gate may open or someone may
/// step aside, and twice as long after each further failure.
/// </summary>
sealed class Attempts
{
    const double FirstSeconds = 3, MostSeconds = 30;

    readonly record struct Pause(double Until, double Seconds);

    readonly Patience patience = new();
    readonly Dictionary<ulong, Pause> left = [];

    public void BeginAnew() => patience.Clear();

    public bool IsLeft(ulong id) => Clock.Time < left.GetValueOrDefault(id).Until;

    public bool IsWorthTrying(ulong id, Vector3 at, Vector3 goal)
    {
        if (patience.IsWorthTrying(at, goal)) return true;
        var last = left.GetValueOrDefault(id);
        var isNew = last.Seconds == 0 || Clock.Time > last.Until + MostSeconds;
        var seconds = isNew ? FirstSeconds : Math.Min(2 * last.Seconds, MostSeconds);
        left[id] = new Pause(Clock.Time + seconds, seconds);
        return false;
    }
}
