namespace JqClient.Utils;

// Walking by keys: a direction on the screen becomes a heading in the world.
public partial class BaseUnitUtils
{
    /// <summary>Degrees between "up" on the screen and the heading of a camera at angle 0.</summary>
    const float ScreenTurn = 90.001f;

    // Of several keys that are still held after one was released, the first in this list decides.
    static readonly (Key Key, Vector3 Way)[] walkKeys =
        [(Key.D, Vector3.UnitX), (Key.A, -Vector3.UnitX), (Key.W, Vector3.UnitZ), (Key.S, -Vector3.UnitZ)];

    public static bool IsWASDKey(Key code) => walkKeys.Any(k => k.Key == code);

    /// <summary>The angles that the hero faces after a key went down; a held key at a right angle to it turns him halfway.</summary>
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

    /// <summary>The angles that the hero faces after a key went up, from a key that is still held; zero without one.</summary>
    public static Vector3 GetIdleSpeed(Key downKeyCode, float cameraHorizonAngle)
    {
        if (!IsWASDKey(downKeyCode)) return Vector3.Zero;
        foreach (var (key, _) in walkKeys)
            if (Keys.Held(key)) return GetMoveSpeed(key, cameraHorizonAngle);
        return Vector3.Zero;
    }
}
