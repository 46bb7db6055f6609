namespace Mox.Units;

// How the player's hero follows the stick. At short intervals he gets a new target ahead of him (a "prediction"), and at longer ones the server is
// told.
public partial class ClientState
{
    /// <summary>After a short delay, the hero catches up on the predictions that he has missed. If there are more than this, he skips them.</summary>
    const int LongestCatchUp = 10;

    /// <summary>When the next prediction and the next report are due, in real time; 0 while the stick is at rest.</summary>
    double nextPrediction, nextReport;

    /// <summary>Seconds between two predictions, and between two reports.</summary>
    public float MaxIntervalTime { get; set; }
    public float MaxSyncIntervalTime { get; set; }

    public override bool IsMove => !Unit.Stands;

    /// <summary>Called when the stick is pushed in a new direction.</summary>
    public void EnterWASDMove(Vector3 sp, bool isHold)
    {
        if (!CanMove(false) || NoWasdInNavTime > 0) return;
        if (Data.myPlayerUnit?.ClientData.HasState((uint)UnitStateConfig.TwoDimRow.TauntS) == true) return;
        Unit.CancelAndBroadCastActionState(false, noclearSelectSkill: true);
        OnEnterMove();
        if (IsMe) DropAim();
        KeyDownDirection = BaseUnitUtils.Round(sp, 1);
    }

    static void DropAim()
    {
        GUI.TouchPickMgr.Instance.CheckUnholdSkill(false);
        if (GameDataMgr.openAutoGetEnemyModel != GameDataMgr.OPENAUTOGETENEMYMODEL_FREE) CurrentTarget.Aim = 0;
        else if (Aimed is { } target && !FightManager.IsInReach(target)) CurrentTarget.AimAt(0);
        GameDataMgr.LockEnemyModelTempLock = false;
        EventConstants.ON_PLAYER_ENTER_MOVE.Send();
    }

    public void OnMoveStart()
    {
        // The first prediction and the first report are due at once, so that the hero moves in this same frame.
        nextPrediction = nextReport = Clock.RealNow;
        if (Data.myPlayerUnit is { } hero) hero.ClientPreMoveStartTime = Clock.Time;
    }

    /// <summary>Call this in every frame while the stick is held. It acts only when a prediction or a report is due.</summary>
    public void OnMoving(float angle, Vector3 dir)
    {
        if (!IsMe || !CanMove(false)) return;
        if (Data.myPlayerUnit?.IsLackOilToMove() == true) return;
        var now = Clock.RealNow;
        if (now - nextPrediction > (LongestCatchUp - 1) * MaxIntervalTime) nextPrediction = nextReport = now;
        if (now < nextPrediction) return;

        angle = BaseUnitUtils.Round(angle, 1);
        var target = Unit.LocalPosition + dir * Unit.ClientData.Speed * Unit.ServerPushInterval;
        if (now >= nextReport)
        {
            // Other players' clients move this hero straight to the reported point and ignore obstacles, so the point has to be one that he can
            // reach. On a vehicle it stays ahead, since the fuel is counted by these points.
            var reached = Unit.IsRideOn ? target : CollisionManager.Instance.Glide(Unit, target);
            var step = new map.C2S_moveAction { angle = angle, x = reached.X, y = reached.Z, onMove = true };
            // The server has to hear of every part of a ride, since it counts the fuel used.
            if (Data.IsInPvpRaid || Unit.IsRideOn) Data.SendData(step, ClientRequestId.SCENE_MOVE);
            nextReport += MaxSyncIntervalTime;
        }
        Unit.UpdateMoveData(true, target.X, target.Z, angle);
        nextPrediction += MaxIntervalTime;
    }

    public void OnMoveEnd()
    {
        var yaw = Unit.LocalEulerAngles.Y;
        var at = Unit.LocalPosition;
        Unit.UpdateMoveData(false, at.X, at.Z, yaw);
        if (!IsMe || !Unit.PlayerObj.Alive()) return;
        Unit.TellPlace();
        // The server keeps the places of pets and vehicles for the next visit, even if the connection is lost before the player leaves.
        Data.SyncUnitsPosBeforeSwitch();
        nextPrediction = nextReport = 0;
    }
}
