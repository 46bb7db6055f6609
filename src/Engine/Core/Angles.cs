namespace Nerrin.Engine;

/// <summary>Calculations with angles. All are in degrees; yaw 0 looks along +z, 90 along +x.</summary>
public static class Angles
{
    public const float ToRadians = MathF.PI / 180f, ToDegrees = 180f / MathF.PI;

    public static Quaternion FromEuler(Vector3 e) =>
        Quaternion.CreateFromYawPitchRoll(e.Y * ToRadians, e.X * ToRadians, e.Z * ToRadians);

    public static Quaternion FromEuler(float x, float y, float z) => FromEuler(new Vector3(x, y, z));

    /// <summary>The angles of a rotation, each from 0 to 360.</summary>
    public static Vector3 ToEuler(Quaternion q)
    {
        var m = Matrix4x4.CreateFromQuaternion(q);
        var sinPitch = Math.Clamp(-m.M32, -1f, 1f);
        var pitch = MathF.Asin(sinPitch);
        float yaw, roll;
        if (MathF.Abs(sinPitch) > 0.99999f)
        {
            yaw = MathF.Atan2(-m.M13, m.M11);
            roll = 0;
        }
        else
        {
            yaw = MathF.Atan2(m.M31, m.M33);
            roll = MathF.Atan2(m.M12, m.M22);
        }
        return new Vector3(Positive(pitch), Positive(yaw), Positive(roll));
        static float Positive(float radians) { var d = radians * ToDegrees; return d < 0 ? d + 360f : d; }
    }

    /// <summary>The rotation whose forward axis is the direction; for a zero direction, no rotation.</summary>
    public static Quaternion Look(Vector3 direction, Vector3 up)
    {
        if (direction.LengthSquared() < 1e-12f) return Quaternion.Identity;
        var z = Vector3.Normalize(direction);
        var x = Vector3.Cross(up, z);
        // The direction is "up" itself, so another axis has to replace it.
        if (x.LengthSquared() < 1e-10f) x = Vector3.Cross(MathF.Abs(z.Y) > 0.9f ? Vector3.UnitZ : Vector3.UnitY, z);
        x = Vector3.Normalize(x);
        var y = Vector3.Cross(z, x);
        return Quaternion.CreateFromRotationMatrix(new Matrix4x4(x.X, x.Y, x.Z, 0, y.X, y.Y, y.Z, 0, z.X, z.Y, z.Z, 0, 0, 0, 0, 1));
    }

    /// <summary>The angle as a value from 0 to 360; 0 for an infinite one.</summary>
    public static float Wrap(float degrees)
    {
        if (!float.IsFinite(degrees)) return 0;
        var d = degrees % 360f;
        return d < 0 ? d + 360f : d;
    }

    /// <summary>The shortest turn from one angle to another, from -180 to 180.</summary>
    public static float Turn(float from, float to) => MathF.IEEERemainder(to - from, 360);

    /// <summary>The yaw of a direction, from -180 to 180; its height is ignored.</summary>
    public static float Heading(Vector3 direction) => MathF.Atan2(direction.X, direction.Z) * ToDegrees;

    public static Vector3 Direction(float yaw) => new(MathF.Sin(yaw * ToRadians), 0, MathF.Cos(yaw * ToRadians));
}
