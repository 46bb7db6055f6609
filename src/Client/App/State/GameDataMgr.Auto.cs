namespace Mox.Engine;

// Auto-combat and the timed windows around it.
partial class GameDataMgr
{
    // On the unscaled clock, so that a pause doesn't stretch them.
    double _IsTouchCastTime, checkAutoSkillTime;

    /// <summary>Seconds left; setting one only ever extends it.</summary>
    public float TouchCastTime { get => Left(_IsTouchCastTime); set => Extend(ref _IsTouchCastTime, value); }
    public float CheckAutoSkillTime { get => Left(checkAutoSkillTime); set => Extend(ref checkAutoSkillTime, value); }

    static float Left(double until) => (float)Math.Max(0, until - Clock.UnscaledTime);
    static void Extend(ref double until, float seconds) => until = Math.Max(until, Clock.UnscaledTime + seconds);

    public bool IsInAuto
    {
        get => isInAuto;
        set
        {
            if (isInAuto == value) return;
            EventConstants.MESSAGE_AUTO_STATE_REFRESH.Send(value);
            isInAuto = value;
        }
    }

    /// <summary>Switches auto-combat on or off. Some raids forbid it, and so does riding.</summary>
    public void SendServerToChangeAutoState()
    {
        if (!IsInAuto)
        {
            if (RaidConfig.GetConfig(CurrentRaidId) is { Auto: 0 } || myPlayerUnit is { IsRideOn: true }) return;
            GatherMgr.Instance.ClearGatherLock();
            if (autoFollowingUnitId != 0)
            {
                IsUseSmallCheckRange = false;
                autoFollowingUnitId = 0;
                canCheckLockUnit = true;
            }
        }
        IsInAuto = !IsInAuto;
        // Else the way that he was on would go on counting, even against a wall.
        if (!IsInAuto && !GUI.GuiMgr.Instance.isOnJoystickMove && myPlayerUnit is { State.IsMove: true } hero) hero.State.OnMoveEnd();
    }
}
