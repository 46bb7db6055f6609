using System.Diagnostics.CodeAnalysis;

namespace Nerrin.Engine;

/// <summary>
/// What scenes and assets are made of; assets may be made on any thread.
/// Others may hold a reference to it after it was destroyed: ask <see cref="Life.Alive"/>.
/// </summary>
public abstract class EngineObject
{
    static int lastId;

    public virtual string Name { get; set; } = "";

    /// <summary>Unique within this run, never 0.</summary>
    public int InstanceId { get; } = System.Threading.Interlocked.Increment(ref lastId);

    public virtual bool IsDestroyed { get; protected internal set; }

    public override string ToString() => $"{Name} ({GetType().Name})";
}

public static class Life
{
    /// <summary>The one test for "there, and not destroyed".</summary>
    public static bool Alive([NotNullWhen(true)] this EngineObject? o) => o is { IsDestroyed: false };

    /// <summary>The object itself while it lives, else null, so that ?. and ?? work on references that may have died.</summary>
    public static T? OrNull<T>(this T? o) where T : EngineObject => o is { IsDestroyed: false } ? o : null;
}
