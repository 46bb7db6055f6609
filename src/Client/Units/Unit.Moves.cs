using JqClient.Move;

namespace JqClient;

// Forced moves: knock-backs, pulls, falls.
public partial class Unit
{
    /// <summary>The timers of stages that have not begun.</summary>
    public List<ulong> MoveDelayIds = [];

    /// <summary>Starts a forced move, after its delay. While it lasts the unit neither walks nor idles by itself.</summary>
    public void Move(BaseSkillMoveData? moveData, bool cancelMove)
    {
        if (cancelMove) ClearAllMoveDelay();
        if (moveData == null) return;
        if (clientState != null) clientState.IgnorePositionTime = moveData.AllTime + moveData.DelayTime;
        if (moveData.Type == BaseSkillMoveData.Staged) MoveInStages(moveData);
        else if (moveData.DelayTime > 0) Later(moveData.DelayTime, delayMove, moveData);
        else delayMove(moveData);
    }

    /// <summary>Up into the air, along an arc, and down to the end point; each stage has its own start and length.</summary>
    void MoveInStages(BaseSkillMoveData move)
    {
        ClearAllMoveDelay();
        if (move.moveOtherData is not { Length: >= 9 } v)
        {
            LogUtils.Error("a move in stages needs nine values, unit", Pid);
            return;
        }
        Later(v[1], delayMoveWithoutIdle, new BaseSkillMoveData(Pid)
            { Type = BaseSkillMoveData.Straight, EndPos = LocalPosition + new Vector3(0, v[0], 0), AllTime = v[2] });
        Later(v[4], delayMoveWithoutIdle, new BaseSkillMoveData(Pid)
            { Type = BaseSkillMoveData.Arc, EndPos = move.EndPos + new Vector3(0, v[6], 0), HitHeight = v[3], AllTime = v[5] });
        Later(v[7], delayMove, new BaseSkillMoveData(Pid) { Type = BaseSkillMoveData.Straight, EndPos = move.EndPos, AllTime = v[8] });
    }

    void Later(float seconds, Action<object?> start, BaseSkillMoveData move) => MoveDelayIds.Add(TimerMgr.Instance.Delay(seconds, start, move));

    public void delayMove(object? data)
    {
        clientState.PlayerEnterIdle();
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
