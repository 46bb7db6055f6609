using JqClient.Move;

namespace JqClient;

// Forced moves: knock-backs, pulls, falls.
public partial class Unit
{
    /// <summary>The timers of a forced move's stages that haven't begun yet.</summary>
    public List<ulong> MoveDelayIds = [];

    /// <summary>Starts a forced move after its delay. During the move, the unit neither walks nor plays idle actions.</summary>
    public void Move(BaseSkillMoveData? moveData, bool cancelMove)
    {
        if (cancelMove) ClearAllMoveDelay();
        if (moveData == null) return;
        if (clientState != null) clientState.IgnorePositionTime = moveData.AllTime + moveData.DelayTime;
        if (moveData.Type == BaseSkillMoveData.Staged) MoveInStages(moveData);
        else if (moveData.DelayTime > 0) Later(moveData.DelayTime, delayMove, moveData);
        else delayMove(moveData);
    }

    /// <summary>Moves the unit up into the air, along an arc, and down to the end point. Each stage has its own start time and duration.</summary>
    void MoveInStages(BaseSkillMoveData move)
    {
        ClearAllMoveDelay();
        if (move.moveOtherData is not
            [var rise, var riseAt, var riseTime, var arc, var flyAt, var flyTime, var aboveEnd, var landAt, var landTime, ..])
        {
            LogUtils.Error("a move in stages needs nine values, unit", Pid);
            return;
        }
        Later(riseAt, delayMoveWithoutIdle, Stage(BaseSkillMoveData.Straight, LocalPosition + Vector3.UnitY * rise, riseTime));
        Later(flyAt, delayMoveWithoutIdle, Stage(BaseSkillMoveData.Arc, move.EndPos + Vector3.UnitY * aboveEnd, flyTime, arc));
        Later(landAt, delayMove, Stage(BaseSkillMoveData.Straight, move.EndPos, landTime));
    }

    BaseSkillMoveData Stage(uint type, Vector3 end, float seconds, float height = 0) =>
        new(Pid) { Type = type, EndPos = end, AllTime = seconds, HitHeight = height };

    void Later(float seconds, Action<object?> start, BaseSkillMoveData move) =>
        MoveDelayIds.Add(TimerMgr.Instance.Delay(seconds, start, move));

    public void delayMove(object? data)
    {
        // If the unit is thrown again while it is in the air, it flies on from there.
        var place = LocalPosition;
        clientState.PlayerEnterIdle();
        LocalPosition = place;
        delayMoveWithoutIdle(data);
    }

    public void delayMoveWithoutIdle(object? data)
    {
        if (data is not BaseSkillMoveData move) return;
        move.StartPos = LocalPosition;
        Motor.SetMoveData(move);
    }

    public void ClearAllMoveDelay()
    {
        foreach (var id in MoveDelayIds) TimerMgr.Instance.Cancel(id);
        MoveDelayIds.Clear();
    }
}
