namespace Mox.AI;

/// <summary>What somebody who plays by himself can't get to, he leaves alone for a while.</summary>
sealed class Attempts
{
    const float LeftForSeconds = 30;

    readonly Patience patience = new();
    readonly Dictionary<ulong, double> leftUntil = [];

    public void BeginAnew() => patience.Clear();

    public bool IsLeft(ulong id) => Clock.Time < leftUntil.GetValueOrDefault(id);

    /// <summary>Ask in every frame of the way.</summary>
    public bool IsWorthTrying(ulong id, Vector3 at, Vector3 goal)
    {
        if (patience.IsWorthTrying(at, goal)) return true;
        leftUntil[id] = Clock.Time + LeftForSeconds;
        return false;
    }
}
