namespace Mox.Game;

/// <summary>What the hero has felled or struck, so that his experience rises from there: the server tells only the amount, soon after and in the same order.</summary>
public sealed class Yields : Singleton<Yields>
{
    const float LongestWait = 3;

    readonly Queue<(Transform Thing, double At)> struck = [];

    internal void Add(Transform? thing)
    {
        if (thing.Alive()) struck.Enqueue((thing, Clock.UnscaledTime));
    }

    /// <summary>What gave the experience that has just come; null when it was something else, such as a quest.</summary>
    public Transform? Next()
    {
        while (struck.TryDequeue(out var next))
            if (next.Thing.Alive() && Clock.UnscaledTime - next.At < LongestWait) return next.Thing;
        return null;
    }
}
