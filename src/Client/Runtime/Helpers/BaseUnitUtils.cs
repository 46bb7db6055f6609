namespace JqClient.Utils;

/// <summary>Geometry that the whole game shares: angles, directions and rounding. Angles are in degrees; 0 points along z, and 90 along x.</summary>
public partial class BaseUnitUtils
{
    const float SamePlace = 0.0001f;

    static ulong incrementValue;

    /// <summary>The next unique id, for timers and for things that only the client knows. Never 0.</summary>
    public static ulong GetNextLongId()
    {
        if (incrementValue == ulong.MaxValue) incrementValue = 0;
        return ++incrementValue;
    }

    public static float GetAngleYByDirection(Vector3 direction) => GetAngleYByDirection(direction.X, direction.Z);
    public static float GetAngleYByDirection(Zr.Game.Vector3 direction) => GetAngleYByDirection(direction.X, direction.Z);
    public static float GetAngleYByDirection(Vector2 direction) => GetAngleYByDirection(direction.X, direction.Y);
    public static float GetAngleYByDirection(float x, float z) => Angles.Heading(new Vector3(x, 0, z));

    public static Vector3 GetVectorByAngleY(float angleY) => Angles.Direction(angleY);

    /// <summary>The angle between two directions. It is positive if the second lies to the right of the first.</summary>
    public static float GetAngle(Vector3 from, Vector3 to)
    {
        var lengths = MathF.Sqrt(from.LengthSquared() * to.LengthSquared());
        var angle = lengths < 1e-15f ? 0 : MathF.Acos(Math.Clamp(Vector3.Dot(from, to) / lengths, -1, 1)) * Angles.ToDegrees;
        return Vector3.Cross(from, to).Y > 0 ? angle : -angle;
    }

    public static float FormatAngle(float angle) => Angles.Wrap(angle);
    public static float GetClampAngle(float angle, float min, float max) => angle < min ? min : Math.Min(angle, max);

    public static Vector3 RotateDir(Vector3 dir, float angle)
    {
        var (sin, cos) = MathF.SinCos(angle * Angles.ToRadians);
        return new Vector3(dir.X * cos - dir.Z * sin, 0, dir.X * sin + dir.Z * cos);
    }

    /// <summary>Turns a direction by an angle, further away from straight ahead (the z axis).</summary>
    public static Vector3 GetAngleOffset(Vector3 dir, float coneAngle)
    {
        var look = Angles.Look(dir, Vector3.UnitY);
        var axis = new Vector3(look.X, look.Y, look.Z);
        axis = axis.LengthSquared() < 1e-12f ? Vector3.UnitX : Vector3.Normalize(axis);
        return Vector3.Transform(Vector3.UnitZ, Quaternion.CreateFromAxisAngle(axis, coneAngle * Angles.ToRadians) * look);
    }

    public static float GetXZDistance(Vector3 pos1, Vector3 pos2) => GetXZDistance(pos1.X, pos1.Y, pos1.Z, pos2.X, pos2.Y, pos2.Z);

    public static float GetXZDistance(float x1, float y1, float z1, float x2, float y2, float z2) =>
        MathF.Sqrt((x1 - x2) * (x1 - x2) + (z1 - z2) * (z1 - z2));

    public static bool IsSame(Zr.Game.Vector3 a, Vector3 b) =>
        Math.Abs(a.X - b.X) < SamePlace && Math.Abs(a.Y - b.Y) < SamePlace && Math.Abs(a.Z - b.Z) < SamePlace;

    public static bool IsNaN(Zr.Game.Vector3 a) => float.IsNaN(a.X) || float.IsNaN(a.Y) || float.IsNaN(a.Z);

    /// <summary>Rounds to the given number of decimals. A value halfway between two goes to the even one.</summary>
    public static float Round(float from, int d) => (float)Math.Round((double)from, d);
    public static Vector3 Round(Vector3 from, int d) => new(Round(from.X, d), Round(from.Y, d), Round(from.Z, d));

    /// <summary>The root mean square, rounded down.</summary>
    public static uint GetSquareAvg(List<uint> data)
    {
        if (data.Count == 0) return 0;
        if (data.Count == 1) return data[0];
        var sum = 0.0;
        foreach (var n in data) sum += (double)n * n;
        return (uint)Math.Sqrt(sum / data.Count);
    }

    /// <summary>
    /// The point on a plane in the world that is seen at a point of the screen. If the plane is behind the camera, the result is mirrored to the
    /// front.
    /// </summary>
    public static Vector3 ScreenPointToWorldPointOnPlane(Vector3 screenPoint, Plane plane, Camera camera) =>
        PlaneRayIntersection(plane, camera.ScreenRay(new Vector2(screenPoint.X, screenPoint.Y)));

    public static Vector3 PlaneRayIntersection(Plane plane, Ray ray)
    {
        var along = Vector3.Dot(plane.Normal, ray.Direction);
        return ray.At(MathF.Abs(along) < 1e-6f ? 0 : Math.Abs((Vector3.Dot(plane.Normal, ray.Origin) + plane.D) / along));
    }
}
