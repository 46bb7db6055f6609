namespace Mox.Manager;

/// <summary>Lets the player's hero work on an NPC while a bar fills ("casting"), on one at a time.</summary>
public sealed class SingManager : Singleton<SingManager>
{
    public enum SingType { None, Gather, TargetNpc }

    /// <param name="data">Passed on to listeners, and not used here.</param>
    public sealed record SingEntry(SingType type, float time, string? text, BaseNpc targetNpc, object? data);

    /// <summary>How many seconds the bar runs longer than the work, and the hero's animation longer than the bar.</summary>
    const float Margin = 0.1f;

    public BaseUnit? singNpc;
    public bool isSinging;
    /// <summary>The current casting, or else the last one.</summary>
    public SingEntry? currentEntry;
    /// <summary>Whether the last work was finished, not interrupted.</summary>
    bool isDone;
    ulong currentTimerEvent;
    CastActionStateData? movement;

    /// <summary>Raised when the bar is full. The listener then gives the player what he has worked for.</summary>
    public event Action<SingEntry>? Completed;

    public void StartSinging(SingEntry entry)
    {
        if (Data.myPlayerUnit is not { } me) return;
        if (!Doing.Wish(new Digging())) return;
        currentEntry = entry;
        me.CancelAndBroadCastActionState(false, false);
        PlayAction(SkillConfig.GatherState, entry.time, entry.targetNpc, me.Pid);
        movement = me.State.ActionStateData;
        if (entry.type == SingType.TargetNpc) me.State.NoMoveTime = Margin;
        (isSinging, isDone, singNpc) = (true, false, entry.targetNpc);
        PanelManager.CheckShow(PanelId.CASTING_BAR, new object?[] { entry.time, entry.text });
        currentTimerEvent = TimerMgr.Instance.Delay(entry.time + Margin, OnSingingCompleted);
    }

    public void PlayAction(uint skillStateId, float time, BaseUnit targetUnit, ulong casterId)
    {
        if (Data.GetPlayerUnit(casterId) is not { } caster || Rows.Found(SkillConfig.GetConfig(skillStateId), skillStateId) is not { } row) return;
        var state = new CastActionStateData(casterId);
        state.SetSkillStateConfig(row);
        state.DynamicSetActionTime(state.StateData, time + 2 * Margin);
        (state.NoSkillTime, state.NoMoveTime) = (0, Margin);
        state.UserEulerAngles = new Vector3(0, BaseUnitUtils.GetAngleYByDirection(targetUnit.LocalPosition - caster.LocalPosition), 0);
        caster.CastActionState(state, false);
    }

    public void CancelCasting()
    {
        if (!isSinging) return;
        TimerMgr.Instance.Cancel(currentTimerEvent);
        End();
    }

    /// <summary>Ends the hero's work and its animation. If he has started something else instead, such as drinking a draught, that animation goes on.</summary>
    internal void StopWork(PlayerUnit me)
    {
        // When the work is finished, its animation ends by itself, a moment after the bar.
        if (isDone) return;
        CancelCasting();
        if (me.State.ActionStateData == movement) me.CancelAndBroadCastActionState(false, false);
    }

    /// <summary>Call this when the NPC disappears.</summary>
    internal void CancelCastingOn(BaseUnit npc)
    {
        if (singNpc == npc) CancelCasting();
    }

    void OnSingingCompleted(object? data)
    {
        LogUtils.Debug("OnSingingCompleted,Type:", currentEntry!.type);
        isDone = true;
        End();
        Completed?.Invoke(currentEntry);
    }

    void End()
    {
        (isSinging, singNpc) = (false, null);
        PanelManager.Close(PanelId.CASTING_BAR);
    }
}
