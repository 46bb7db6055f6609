using Mox.Engine;

namespace Mox.Manager;

/// <summary>W A S D walk the own hero, by the same calls as the stick on the screen. Up is away from the camera.</summary>
public sealed class WalkKeys : Component
{
    bool walking;

    /// <summary>Before the units step, so that a key moves the hero in the same frame.</summary>
    public override int StepOrder => -100;

    public override void FrameStep()
    {
        if (GameDataMgr.Instance.myPlayerUnit is not { IsDestroy: false } hero) return;
        var stick = new Vector2(Axis(Key.D, Key.A), Axis(Key.W, Key.S));
        if (stick == Vector2.Zero || GameDataMgr.Instance.IsLeaveScene) { Stop(hero); return; }
        if (!walking) hero.State.OnMoveStart();
        walking = true;
        Walk(hero, stick);
    }

    static int Axis(Key more, Key less) => (Keys.Held(more) ? 1 : 0) - (Keys.Held(less) ? 1 : 0);

    static void Walk(PlayerUnit hero, Vector2 stick)
    {
        var angle = Heading(stick, GameDataMgr.Instance.cameraManager?.cameraHorizonAngle ?? -90);
        var direction = Angles.Direction(angle);
        hero.State.EnterWASDMove(direction, true);
        hero.State.OnMoving(angle, direction);
    }

    /// <summary>The way in the world that a push of the stick means: right on the screen is right.</summary>
    public static float Heading(Vector2 stick, float cameraHorizonAngle) =>
        BaseUnitUtils.GetAngleYByDirection(stick) - 90 - cameraHorizonAngle;

    void Stop(PlayerUnit hero)
    {
        if (!walking) return;
        walking = false;
        hero.State.OnMoveEnd();
        if (hero.State.CanIdle()) hero.State.PlayerEnterIdle();
    }
}
