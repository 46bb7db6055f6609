namespace Mox.Game;

/// <summary>Remembers what the hero has killed or gathered, so that the experience, which comes a little later, can rise from that object.</summary>
public sealed class Yields : Singleton<Yields>
{
    const float LongestWait = 3;

    readonly Queue<(Transform Thing, double At)> struck = [];

    internal void Add(Transform? thing)
    {
        if (thing.Alive()) struck.Enqueue((thing, Clock.UnscaledTime));
    }

    /// <summary>The object that gave the hero his latest experience. Null when the experience came from something else, such as a quest.</summary>
    public Transform? Next()
    {
        while (struck.TryDequeue(out var next))
            if (next.Thing.Alive() && Clock.UnscaledTime - next.At < LongestWait) return next.Thing;
        return null;
    }
}
