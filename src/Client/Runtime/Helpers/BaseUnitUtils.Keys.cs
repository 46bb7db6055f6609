namespace JqClient.Utils;

// Turns the walking keys into directions in the world, so that the hero walks the way the player sees on the screen.
public partial class BaseUnitUtils
{
    /// <summary>The angle in the world that is "up" on the screen when the camera's own angle is 0.</summary>
    const float ScreenTurn = 90.001f;

    // The walking keys. When the player releases one and still holds several others, the first of those in this list decides.
    static readonly (Key Key, Vector3 Way)[] walkKeys =
        [(Key.D, Vector3.UnitX), (Key.A, -Vector3.UnitX), (Key.W, Vector3.UnitZ), (Key.S, -Vector3.UnitZ)];

    public static bool IsWASDKey(Key code) => walkKeys.Any(k => k.Key == code);

    /// <summary>The angles that the hero faces after a key was pressed. If a key for a direction at right angles is held too, he walks diagonally.</summary>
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

    /// <summary>The angles that the hero faces after a key was released. They follow from a key that is still held, and are zero when none is.</summary>
    public static Vector3 GetIdleSpeed(Key downKeyCode, float cameraHorizonAngle)
    {
        if (!IsWASDKey(downKeyCode)) return Vector3.Zero;
        foreach (var (key, _) in walkKeys)
            if (Keys.Held(key)) return GetMoveSpeed(key, cameraHorizonAngle);
        return Vector3.Zero;
    }
}
