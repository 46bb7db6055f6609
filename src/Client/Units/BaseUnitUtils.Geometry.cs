namespace JqClient.Utils;

// Angles and directions on the ground, in degrees: 0 along +z, 90 along +x.
public partial class BaseUnitUtils
{
    public static float GetAngleYByDirection(Vector3 direction) => GetAngleYByDirection(direction.X, direction.Z);
    public static float GetAngleYByDirection(Vector2 direction) => GetAngleYByDirection(direction.X, direction.Y);
    public static float GetAngleYByDirection(float x, float z) => MathF.Atan2(x, z) * Angles.ToDegrees;
    public static Vector3 GetVectorByAngleY(float angleY) => Angles.Direction(angleY);

    /// <summary>Positive when the way from one to the other turns right.</summary>
    public static float GetAngle(Vector3 from, Vector3 to)
    {
        var lengths = from.Length() * to.Length();
        if (lengths == 0) return 0;
        var angle = MathF.Acos(Math.Clamp(Vector3.Dot(from, to) / lengths, -1, 1)) * Angles.ToDegrees;
        return Vector3.Cross(from, to).Y > 0 ? angle : -angle;
    }

    public static float FormatAngle(float angle) => Angles.Wrap(angle);
    public static float GetClampAngle(float angle, float min, float max) => Math.Clamp(angle, min, max);

    public static Vector3 RotateDir(Vector3 dir, float angle)
    {
        var (sin, cos) = MathF.SinCos(angle * Angles.ToRadians);
        return new Vector3(dir.X * cos - dir.Z * sin, 0, dir.X * sin + dir.Z * cos);
    }

    public static float GetXZDistance(Vector3 pos1, Vector3 pos2) => Vector2.Distance(new(pos1.X, pos1.Z), new(pos2.X, pos2.Z));
    public static bool IsNaN(Zr.Game.Vector3 a) => float.IsNaN(a.X) || float.IsNaN(a.Y) || float.IsNaN(a.Z);

    /// <summary>Halves go to the even neighbour.</summary>
    public static float Round(float from, int d) => (float)Math.Round((double)from, d);
    public static Vector3 Round(Vector3 from, int d) => new(Round(from.X, d), Round(from.Y, d), Round(from.Z, d));

    public static Vector3 CreateVector3(Zr.Game.Vector3 v) => v;
}
