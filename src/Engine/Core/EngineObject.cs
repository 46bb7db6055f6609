using System.Diagnostics.CodeAnalysis;

namespace Nerrin.Engine;

/// <summary>
/// The base of everything in scenes and of all assets. Assets may be created on any thread. Other code may still refer to an object after it has been
/// destroyed, so check <see cref="Life.Alive"/>.
/// </summary>
public abstract class EngineObject
{
    static int lastId;

    public virtual string Name { get; set; } = "";

    /// <summary>A number that is unique during this run of the program; never 0.</summary>
    public int InstanceId { get; } = System.Threading.Interlocked.Increment(ref lastId);

    public virtual bool IsDestroyed { get; protected internal set; }

    public override string ToString() => $"{Name} ({GetType().Name})";
}

public static class Life
{
    /// <summary>Whether the object exists and hasn't been destroyed. Always check this rather than comparing with null.</summary>
    public static bool Alive([NotNullWhen(true)] this EngineObject? o) => o is { IsDestroyed: false };

    /// <summary>The object itself while it is alive, otherwise null, so that ?. and ?? work on references that may be dead.</summary>
    public static T? OrNull<T>(this T? o) where T : EngineObject => o is { IsDestroyed: false } ? o : null;
}
