using System.Linq;

namespace JqClient.Utils;

// Walking by keys: a direction on the screen becomes a heading in the world.
public partial class BaseUnitUtils
{
    const float ScreenTurn = 90.001f;

    static readonly (Key Key, Vector3 Way)[] walkKeys = [(Key.D, Vector3.UnitX), (Key.A, -Vector3.UnitX), (Key.W, Vector3.UnitZ), (Key.S, -Vector3.UnitZ)];

    public static bool IsWASDKey(Key code) => walkKeys.Any(k => k.Key == code);

    /// <summary>The facing angles for a key that went down, together with the keys held across it.</summary>
    public static Vector3 GetMoveSpeed(Key downKeyCode, float cameraHorizonAngle)
    {
        var way = walkKeys.FirstOrDefault(k => k.Key == downKeyCode).Way;
        foreach (var (key, across) in walkKeys) if (way != Vector3.Zero && Vector3.Dot(way, across) == 0 && Keys.Held(key)) way += across;
        var facing = way == Vector3.Zero ? Vector3.Zero : Angles.ToEuler(Angles.Look(way, Vector3.UnitY));
        return facing with { Y = facing.Y - ScreenTurn - cameraHorizonAngle };
    }

    /// <summary>After a key went up: the way of one still held, else none.</summary>
    public static Vector3 GetIdleSpeed(Key downKeyCode, float cameraHorizonAngle)
    {
        if (!IsWASDKey(downKeyCode)) return Vector3.Zero;
        foreach (var key in new[] { Key.D, Key.A, Key.W, Key.S }) if (Keys.Held(key)) return GetMoveSpeed(key, cameraHorizonAngle);
        return Vector3.Zero;
    }
}
