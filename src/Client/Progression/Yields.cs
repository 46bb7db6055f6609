namespace Mox.Game;

/// <summary>Remembers what the hero has killed or gathered, so that his new experience, which comes soon after, rises from there.</summary>
public sealed class Yields : Singleton<Yields>
{
    const float LongestWait = 3;

    readonly Queue<(Transform Thing, double At)> struck = [];

    internal void Add(Transform? thing)
    {
        if (thing.Alive()) struck.Enqueue((thing, Clock.UnscaledTime));
    }

    /// <summary>The object that gave the experience which has just come; null when it was something else, such as a quest.</summary>
    public Transform? Next()
    {
        while (struck.TryDequeue(out var next))
            if (next.Thing.Alive() && Clock.UnscaledTime - next.At < LongestWait) return next.Thing;
        return null;
    }
}
