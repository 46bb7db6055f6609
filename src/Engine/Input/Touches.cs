namespace Nerrin.Engine;

public enum TouchPhase { Start, Held, End }

/// <summary>One finger on the screen; the left mouse button is finger 0. Points are pixels from the lower left.</summary>
public sealed class Touch
{
    public int Finger { get; internal set; }
    public TouchPhase Phase { get; internal set; }
    public Vector2 Start { get; internal set; }
    public Vector2 Position { get; internal set; }
    /// <summary>Movement since the last frame.</summary>
    public Vector2 Delta { get; internal set; }
    public double StartTime { get; internal set; }
    /// <summary>It began on a widget: the world must not react to its start.</summary>
    public bool OverUI { get; internal set; }
}

/// <summary>The fingers on the screen, hit-tested against the widgets before the world sees them.</summary>
public static partial class Touches
{
}
