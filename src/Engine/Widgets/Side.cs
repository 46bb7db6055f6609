namespace Nerrin.Engine;

public enum Side { Center, Top, TopRight, Right, BottomRight, Bottom, BottomLeft, Left, TopLeft }

static class Sides
{
    /// <summary>The direction from the centre to that side: -1, 0 or 1 on each axis.</summary>
    public static Vector2 Direction(this Side side) => new(
        side is Side.TopRight or Side.Right or Side.BottomRight ? 1 : side is Side.TopLeft or Side.Left or Side.BottomLeft ? -1 : 0,
        side is Side.TopLeft or Side.Top or Side.TopRight ? 1 : side is Side.BottomLeft or Side.Bottom or Side.BottomRight ? -1 : 0);
}
