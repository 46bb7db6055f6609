namespace Mox.Utils;

/// <summary>Geometry of a square around the scene's origin, given by half its side.</summary>
static class Field
{
    /// <summary>The border counts as inside.</summary>
    public static bool Holds(Vector3 point, float half) => MathF.Abs(point.X) <= half && MathF.Abs(point.Z) <= half;

    /// <summary>Anywhere inside, in whole metres.</summary>
    public static Vector3 AnyPoint(int half) => new(Dice.Shared.Next(-half, half), 0, Dice.Shared.Next(-half, half));
}
