using Mox.GUI;
using Mox.Units.Npc;

namespace Mox.Manager;

/// <summary>The own hero works on an NPC for a while, under a bar. One such casting runs at a time.</summary>
public sealed class SingManager : Singleton<SingManager>
{
    public enum SingType { None, Gather, TargetNpc }

    /// <param name="time">Seconds.</param>
    /// <param name="data">Only carried along.</param>
    public sealed record SingEntry(SingType type, float time, string? text, BaseNpc targetNpc, object? data);

    /// <summary>Seconds by which the bar outlasts the time, and the action the bar.</summary>
    const float Margin = 0.1f;

    public BaseUnit? singNpc;
    public bool isSinging;
    /// <summary>The latest; it stays when the casting has ended.</summary>
    public SingEntry? currentEntry;
    ulong currentTimerEvent;

    /// <summary>The bar has filled. What comes of it is the listener's business.</summary>
    public event Action<SingEntry>? Completed;

    public SingManager() => PlaceChange.Clears(Forget);

    static GameDataMgr Data => GameDataMgr.Instance;

    public void StartSinging(SingEntry entry)
    {
        if (Data.myPlayerUnit is not { } me) return;
        Doing.Begin(new Digging());
        if (Doing.Now is not Digging) return;
        currentEntry = entry;
        me.CancelAndBroadCastActionState(false, false);
        PlayAction(SkillConfig.GatherState, entry.time, entry.targetNpc, me.Pid);
        if (entry.type == SingType.TargetNpc) me.State.NoMoveTime = Margin;
        (isSinging, singNpc) = (true, entry.targetNpc);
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

    /// <summary>Does nothing while none runs.</summary>
    public void CancelCasting()
    {
        if (!isSinging) return;
        TimerMgr.Instance.Cancel(currentTimerEvent);
        End();
    }

    /// <summary>The NPC goes.</summary>
    internal void CancelCastingOn(BaseUnit npc)
    {
        if (singNpc == npc) CancelCasting();
    }

    void OnSingingCompleted(object? data)
    {
        LogUtils.Debug("OnSingingCompleted,Type:", currentEntry!.type);
        End();
        Completed?.Invoke(currentEntry);
    }

    void End()
    {
        (isSinging, singNpc) = (false, null);
        PanelManager.Close(PanelId.CASTING_BAR);
    }

    /// <summary>The scene ends, and with it the timers and the NPC.</summary>
    void Forget()
    {
        CancelCasting();
        currentEntry = null;
    }
}
