/*
 * Provides the game's own rotation, four-part vector and colour types, which convert implicitly to
 * and from System.Numerics by copying each component unchanged. Quaternion turns itself into Euler
 * angles and brings each angle into range through NormalizeAngle. Its hash code and that of
 * Vector4 come from Bits, which mixes the raw bits of the floats.
 */
using System;
using System.Globalization;

namespace Zr.Game;

public struct Quaternion(float x, float y, float z, float w)
{
    private const float Degrees = 57.29578f;
    /// <summary>
    /// Half the sine of the pitch beyond which ToEulerAngles treats the rotation as straight up or
    /// down: a sine of 0.999, or about 87.4 degrees.
    /// </summary>
    private const float Pole = 0.4995f;

    public float X = x;
    public float Y = y;
    public float Z = z;
    public float W = w;

    public static implicit operator System.Numerics.Quaternion(Quaternion q) => new(q.X, q.Y, q.Z, q.W);
    public static implicit operator Quaternion(System.Numerics.Quaternion q) => new(q.X, q.Y, q.Z, q.W);

    public override readonly bool Equals(object? other) =>
        other is Quaternion q && X.Equals(q.X) && Y.Equals(q.Y) && Z.Equals(q.Z) && W.Equals(q.W);

    public override readonly int GetHashCode() => Bits.Hash(X, Y, Z, W);
    public override readonly string ToString() => string.Create(CultureInfo.InvariantCulture, $"Q({X},{Y},{Z},{W})");

    /// <summary>Makes the length 1, unless it is 0 or about 1 already.</summary>
    public void Normalise()
    {
        // This is the squared length, so the limits apply to the square: a length below about
        // 0.001 also counts as 0 and stays, which avoids dividing by almost nothing.
        var n = W * W + X * X + Y * Y + Z * Z;
        if (Mathf.Abs(n) <= 0.000001f || Mathf.Abs(n - 1) <= 0.000001f) return;
        var length = Mathf.Sqrt(n);
        this = new(X / length, Y / length, Z / length, W / length);
    }

    /// <summary>Pitch, heading and roll in degrees, each from 0 to 360.</summary>
    public readonly Vector3 ToEulerAngles()
    {
        var unit = W * W + X * X + Y * Y + Z * Z;
        // For length 1 this is half the sine of the pitch. Near a pole, heading and roll turn
        // about the same axis, so the roll is set to 0 and the heading takes the whole turn. Only
        // the pole limits scale with the squared length; the formulas below them expect length 1.
        // For example, Y = W = 0.7071 gives test 0 and a heading of Atan2(1, 0), which is 90
        // degrees.
        var test = W * X - Y * Z;
        if (test > Pole * unit) return NormalizeAngles(new(90, 2 * Atan2(Y, X) * Degrees, 0));
        if (test < -Pole * unit) return NormalizeAngles(new(-90, -2 * Atan2(Y, X) * Degrees, 0));
        return NormalizeAngles(new(
            (float)Math.Asin(2 * test) * Degrees,
            Atan2(2 * W * Y + 2 * X * Z, 1 - 2 * (X * X + Y * Y)) * Degrees,
            Atan2(2 * X * Y + 2 * W * Z, 1 - 2 * (X * X + Z * Z)) * Degrees));
    }

    public static Vector3 NormalizeAngles(Vector3 angles) =>
        new(NormalizeAngle(angles.X), NormalizeAngle(angles.Y), NormalizeAngle(angles.Z));

    /// <summary>The angle as a value from 0 to 360; 360 stays.</summary>
    public static float NormalizeAngle(float angle)
    {
        if (angle is >= 0 and <= 360 || !float.IsFinite(angle)) return angle;
        // The remainder keeps the sign of the angle: -90 stays -90 and becomes 270, and 725
        // becomes 5. A positive multiple such as 720 leaves 0 and gives 360, while -360 gives 0.
        var rest = angle % 360;
        if (rest < 0) return rest + 360;
        return rest == 0 && angle > 0 ? 360 : rest;
    }

    private static float Atan2(float y, float x) => (float)Math.Atan2(y, x);
}

public struct Vector4(float x, float y, float z, float w)
{
    public float x = x;
    public float y = y;
    public float z = z;
    public float w = w;

    public static implicit operator System.Numerics.Vector4(Vector4 v) => new(v.x, v.y, v.z, v.w);
    public static implicit operator Vector4(System.Numerics.Vector4 v) => new(v.X, v.Y, v.Z, v.W);

    public override readonly bool Equals(object? other) =>
        other is Vector4 v && x.Equals(v.x) && y.Equals(v.y) && z.Equals(v.z) && w.Equals(v.w);

    public override readonly int GetHashCode() => Bits.Hash(x, y, z, w);
}

public struct Color
{
    public float r;
    public float g;
    public float b;
    public float a;

    public static implicit operator System.Numerics.Vector4(Color c) => new(c.r, c.g, c.b, c.a);
    public static implicit operator Color(System.Numerics.Vector4 v) => new() { r = v.X, g = v.Y, b = v.Z, a = v.W };
}

public static class Mathf
{
    public static float Sqrt(float f) => MathF.Sqrt(f);
    public static float Acos(float f) => (float)Math.Acos(f);
    public static float Abs(float f) => MathF.Abs(f);
}

internal static class Bits
{
    /// <summary>
    /// The shifts make the position count. Without them, equal x and y would cancel out, and
    /// swapped components would give the same hash.
    /// </summary>
    public static int Hash(float x, float y, float z) => Of(x) ^ (Of(y) << 2) ^ (Of(z) >> 2);
    public static int Hash(float x, float y, float z, float w) => Hash(x, y, z) ^ (Of(w) >> 1);
    private static int Of(float f) => BitConverter.SingleToInt32Bits(f);
}
