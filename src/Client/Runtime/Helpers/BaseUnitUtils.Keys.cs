using System.Linq;

namespace JqClient.Utils;

// Walking by keys: a direction on the screen becomes a heading in the world.
public partial class BaseUnitUtils
{
    /// <summary>From the screen's up to the heading of a camera at angle 0.</summary>
    const float ScreenTurn = 90.001f;

    // Of several keys still held, the first one here leads.
    static readonly (Key Key, Vector3 Way)[] walkKeys =
        [(Key.D, Vector3.UnitX), (Key.A, -Vector3.UnitX), (Key.W, Vector3.UnitZ), (Key.S, -Vector3.UnitZ)];

    public static bool IsWASDKey(Key code) => walkKeys.Any(k => k.Key == code);

    /// <summary>The facing angles for a key that went down, together with the keys held across it.</summary>
    public static Vector3 GetMoveSpeed(Key downKeyCode, float cameraHorizonAngle)
    {
        var lead = walkKeys.FirstOrDefault(k => k.Key == downKeyCode).Way;
        var way = lead;
        foreach (var (key, other) in walkKeys)
        {
            var isAcross = lead != Vector3.Zero && Vector3.Dot(lead, other) == 0;
            if (isAcross && Keys.Held(key)) way += other;
        }
        var facing = Angles.ToEuler(Angles.Look(way, Vector3.UnitY));
        return facing with { Y = facing.Y - ScreenTurn - cameraHorizonAngle };
    }

    /// <summary>After a key went up: the way of one still held, else none.</summary>
    public static Vector3 GetIdleSpeed(Key downKeyCode, float cameraHorizonAngle)
    {
        if (!IsWASDKey(downKeyCode)) return Vector3.Zero;
        foreach (var (key, _) in walkKeys)
            if (Keys.Held(key)) return GetMoveSpeed(key, cameraHorizonAngle);
        return Vector3.Zero;
    }
}
