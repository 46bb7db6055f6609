using JqConfig.TwoDimConfig;

namespace Mox.Units;

// Place and facing as the game sees them, and corrections of both.
public partial class BaseUnit
{
    public int FieldEdgeHalf;

    bool OnUnitLayer => PlayerObj.Parent == GameDataMgr.Instance.UnitLayer.Transform;

    public override Vector3 LocalPosition
    {
        get
        {
            if (!PlayerObj.Alive())
            {
                LogUtils.Warn("访问的unit已经销毁了", Pid, baseClientData.Name);
                return Vector3.Zero;
            }
            return MountUnit != null || !OnUnitLayer ? PlayerObj.Position : PlayerObj.LocalPosition;
        }
        set
        {
            if (!PlayerObj.Alive()) return;
            if (!OnUnitLayer && !isMountUnit && PlayerObj.Parent?.Name != "Escalator")
            {
                LogUtils.Warn("设置LocalPosition的时候,绑定在", PlayerObj.Parent);
                return;
            }
            PlayerObj.LocalPosition = value;
        }
    }

    /// <summary>Takes the unit off whatever carried it; it stays where it is, upright and in its own size.</summary>
    public void StandFree()
    {
        if (OnUnitLayer) return;
        PlayerObj.SetParent(GameDataMgr.Instance.UnitLayer.Transform);
        (PlayerObj.LocalScale, PlayerObj.LocalRotation) = (Vector3.One, Quaternion.Identity);
    }

    /// <summary>Where to aim at.</summary>
    public Vector3 UpBodyPosition =>
        !CanUseRes ? LocalPosition
        : ModelSlot?.upbody.OrNull() is { } bone ? bone.Position
        : LocalPosition + new Vector3(0, HitCollider.Height * 0.5f, 0);

    /// <summary>A correction of place and facing. False: it came while the own walk had only begun, and is ignored.</summary>
    public override bool SetPositionAndDirection(Zr.Game.Vector3 nextPos, float dir, float moveTime, bool forceSetPos, bool forceSetDirection, int navType)
    {
        if (!forceSetPos && forceSetDirection)
        {
            if (!CanUseRes) { State.KeyDownDirection = Angles.Direction(dir); return true; }
            Face(dir);
            checkPlayRotationAction(Motor.FacingDirection);
            return true;
        }
        if (!forceSetPos && State.IsMe && PreMoving)
        {
            State.PlayerEnterIdle();
            return false;
        }
        if (float.IsNaN(nextPos.X + nextPos.Y + nextPos.Z)) return true;

        var from = LocalPosition + Vector3.UnitY;
        var place = new Vector3(nextPos.X, LocalPosition.Y, nextPos.Z);
        if (IsJump) LocalPosition = place;
        // A forced stop that left the walking target alone would do nothing visible.
        else if (forceSetPos) { LocalPosition = place; ForceStopUnitMove(); }
        OnProbe(forceSetPos, from, LocalPosition + Vector3.UnitY);

        if (FacingDirection != dir && State.NoChangeFaceTime <= 0 && State.CanChangeDirectionInNav() && !StateMachine.IsEventForbidden(UnitState.Move) && !IsDead)
        {
            FacingDirection = dir;
            if (State.IsMe) State.KeyDownDirection = Angles.Direction(dir);
        }
        return true;
    }

    /// <summary>The own hero may enter or leave a room on his way.</summary>
    public override void OnProbe(bool forceSetPos, Vector3 from, Vector3 to)
    {
        if (!State.IsMe || GameDataMgr.Instance.IsRaidCompleted || forceSetPos) return;
        // TODO RoomMgr: test the way against the scene's rooms
    }

    public override void SetJumpY(float jumpY) { if (IsJump) LocalPosition = LocalPosition with { Y = jumpY }; }
    public float GetLandY(Vector3 pos) => pos.Y;
    public uint GetNavTags() => 0;
    public uint NavTags => 0;

    /// <summary>Half the edge of the scene's field; 0 while no scene is known.</summary>
    public int GetFieldEdgeHalf()
    {
        if (FieldEdgeHalf == 0 && RaidConfig.GetConfig(GameDataMgr.Instance.CurrentRaidId) is { } raid && SceneConfig.GetConfig(raid.SceneId) is { } scene)
            FieldEdgeHalf = (int)scene.FieldEdge / 2;
        return FieldEdgeHalf;
    }
}

/// <summary>The square that the own hero can't leave.</summary>
static class FieldEdge
{
    /// <summary>An unknown field holds nobody.</summary>
    public static Vector3 Hold(Vector3 at, int half) =>
        half == 0 ? at : new Vector3(Math.Clamp(at.X, -half - 1, half + 1), at.Y, Math.Clamp(at.Z, -half - 1, half + 1));
}
