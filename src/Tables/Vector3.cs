using System;
using System.Globalization;

namespace Zr
{
    [AttributeUsage(AttributeTargets.Field)]
    public sealed class FieldIndexAttribute : Attribute
    {
        public byte Index { get; set; }
    }
}

namespace Zr.Game
{
    /// <summary>The vector used in tables and messages. Vectors that are very close count as equal, so it can't be a key.</summary>
    public struct Vector3(float x, float y, float z)
    {
        public const float kEpsilon = 0.001f;

        [FieldIndex(Index = 1)] public float X = x;
        [FieldIndex(Index = 2)] public float Y = y;
        [FieldIndex(Index = 3)] public float Z = z;

        public static readonly Vector3 Zero;
        public static readonly Vector3 MaxValue = new(float.MaxValue, float.MaxValue, float.MaxValue);
        public static readonly Vector3 One = new(1, 1, 1);
        public static readonly Vector3 Up = new(0, 1, 0);
        public static readonly Vector3 Forward = new(0, 0, 1);
        public static readonly Vector3 Right = new(1, 0, 0);
        public static readonly Vector3 NaN = new(QuietNaN, QuietNaN, QuietNaN);

        // Unlike float.NaN, this value has no sign bit.
        private static float QuietNaN => BitConverter.Int32BitsToSingle(0x7FC00000);

        public static implicit operator System.Numerics.Vector3(Vector3 v) => new(v.X, v.Y, v.Z);
        public static implicit operator Vector3(System.Numerics.Vector3 v) => new(v.X, v.Y, v.Z);

        public static Vector3 operator -(Vector3 a, Vector3 b) => new(a.X - b.X, a.Y - b.Y, a.Z - b.Z);
        public static Vector3 operator *(Vector3 a, float d) => new(a.X * d, a.Y * d, a.Z * d);
        public static Vector3 operator /(Vector3 a, float d) => new(a.X / d, a.Y / d, a.Z / d);
        public static bool operator ==(Vector3 lhs, Vector3 rhs) => SqrMagnitude(lhs - rhs) < kEpsilon * kEpsilon;
        public static bool operator !=(Vector3 lhs, Vector3 rhs) => !(lhs == rhs);

        public override readonly bool Equals(object? other) => other is Vector3 v && this == v;
        public override readonly int GetHashCode() => Bits.Hash(X, Y, Z);
        public override readonly string ToString() => string.Create(CultureInfo.InvariantCulture, $"V3({X},{Y},{Z})");

        public readonly float Magnitude => GetMagnitude(this);
        public readonly float sqrMagnitude => SqrMagnitude(this);
        public readonly float XZMagnitude => Mathf.Sqrt(X * X + Z * Z);
        public readonly Vector3 Normalized => Normalize(this);

        public static float SqrMagnitude(Vector3 a) => a.X * a.X + a.Y * a.Y + a.Z * a.Z;
        public static float GetMagnitude(Vector3 a) => Mathf.Sqrt(SqrMagnitude(a));
        public static float Distance(Vector3 from, Vector3 to) => GetMagnitude(from - to);

        public void Normalize() => this = Normalize(this);
        public static Vector3 Normalize(Vector3 value) => Shorten(value, value.Magnitude);

        /// <summary>Divides all three parts by the horizontal length, y as well.</summary>
        public readonly Vector3 XZNormalize() => Shorten(this, XZMagnitude);

        /// <summary>The horizontal direction of a heading in degrees: 0 looks along z, 90 along x.</summary>
        public static Vector3 GetVectorByAngleY(float angleY)
        {
            var (sin, cos) = Math.SinCos(angleY * 0.017453292519943295);
            return new((float)sin, 0, (float)cos);
        }

        /// <summary>The heading in degrees, from 0 to 360.</summary>
        public readonly float GetAngleY()
        {
            var degrees = GetAngleYRad() / 3.1415927f * 180;
            return X < 0 ? 360 - degrees : degrees;
        }

        /// <summary>The angle to the z axis, from 0 to π on either side.</summary>
        public readonly float GetAngleYRad() => X == 0 && Z == 0 ? 0 : Mathf.Acos(Z / XZMagnitude);

        private static Vector3 Shorten(Vector3 v, float length) => length > kEpsilon ? v / length : Zero;
    }
}
