using Mox.Network;
using JqConfig.TwoDimConfig;
using Row = Jq.ConfigGen.UnitStateConfig.TwoDimRow;

namespace Mox.Units;

/// <summary>
/// The set of states a unit is in, oldest first. Others raise events; the unit-state table decides for every pair of state and event
/// whether the state forbids it (0), ends with it (2) or stays. Handlers may raise events and remove states themselves.
/// </summary>
public partial class UnitStateMachine
{
    internal const uint Forbidden = 0, Ends = 2;

    /// <summary>The state that an event brings along.</summary>
    static readonly Dictionary<UnitState, Row> stateOfEvent = new()
    {
        [UnitState.Move] = Row.MoveS,
        [UnitState.Gather] = Row.GatherS,
        [UnitState.Skill] = Row.CastSkill,
        [UnitState.Death] = Row.DeadS,
        [UnitState.Fight] = Row.FightS,
        [UnitState.Stiff] = Row.StiffS,
        [UnitState.CanSing] = Row.SingSkill,
        [UnitState.CanSneak] = Row.Sneak,
        [UnitState.CanShower] = Row.Shower,
        [UnitState.CanMount] = Row.Mount,
        [UnitState.CanSleep] = Row.Sleep,
    };

    readonly List<uint> stateList = [];
    readonly Dictionary<uint, Action<bool>> stateChangeHandlerDic = [];
    /// <summary>The key of the walking sound while it plays.</summary>
    string? stepSound;
    bool hasLostBlow;

    public UnitStateMachine(ulong pid)
    {
        Pid = pid;
        RegisterStateChangeEvents();
    }

    public ulong Pid { get; }

    /// <summary>Runs inside the constructor: a kind's handlers are there before the first state.</summary>
    public virtual void RegisterStateChangeEvents() { }

    /// <summary>The handler gets true when the state comes and false when it goes. Several run in the order they were added.</summary>
    public void AddStateChangeEvents(Row state, Action<bool> handler)
    {
        if (stateChangeHandlerDic.TryGetValue((uint)state, out var earlier)) handler = earlier + handler;
        // Whoever reacts to walking walks audibly.
        else if (state == Row.MoveS) handler += AddUnitMoveAudio;
        stateChangeHandlerDic[(uint)state] = handler;
    }

    public void RaiseEvent(UnitState evt) => RaiseEvent((int)evt);

    /// <summary>Does nothing where a state forbids it.</summary>
    public void RaiseEvent(int evt)
    {
        if (evt == (int)UnitState.NoEvent || IsEventForbidden(evt)) return;
        for (var i = stateList.Count - 1; i >= 0; i--)
            if (i < stateList.Count && UnitStateConfig.GetUInt(stateList[i], evt) == Ends) RemoveState(stateList[i]);
        if (stateOfEvent.TryGetValue((UnitState)evt, out var state)) AddState((uint)state);
    }

    public bool IsEventForbidden(UnitState evt) => IsEventForbidden((int)evt);

    public bool IsEventForbidden(int evt)
    {
        if (evt == (int)UnitState.NoEvent) return false;
        foreach (var state in stateList)
            if (UnitStateConfig.GetUInt(state, evt) == Forbidden) return true;
        return false;
    }

    public bool HasState(Row state) => HasState((uint)state);
    public bool HasState(uint state) => stateList.Contains(state);

    public void AddState(uint state)
    {
        if (stateList.Contains(state)) return;
        stateList.Add(state);
        ExcudeHandler(state, true);
    }

    public void RemoveState(Row state) => RemoveState((uint)state);

    public void RemoveState(uint state)
    {
        if (stateList.Remove(state)) ExcudeHandler(state, false);
    }

    public void ExcudeHandler(uint state, bool isEnter) => stateChangeHandlerDic.GetValueOrDefault(state)?.Invoke(isEnter);

    public void AddCurrentStates(List<int> addStates) => addStates.ForEach(state => AddState((uint)state));
    public void RemoveCurrentStates(List<int> removeStates) => removeStates.ForEach(state => RemoveState((uint)state));

    public void ClearStateMachine()
    {
        for (var i = stateList.Count - 1; i >= 0; i--)
            if (i < stateList.Count) RemoveState(stateList[i]);
    }

    /// <summary>Where the server decides: it answers with the states that come and go.</summary>
    public void SendToServerRaiseEvent(UnitState evt) =>
        GameDataMgr.Instance.SendData(new common.IntInfo { value = (int)evt }, ClientRequestId.SCENE_UNIT_STATE_CHANGE);

    /// <summary>Starts or stops the walking sound. Stopping needs no unit: one that has left the scene can't be found any more.</summary>
    public void AddUnitMoveAudio(bool isAdd)
    {
        if (stepSound != null) AudioManager.Instance.StopActionAudio(stepSound);
        stepSound = null;
        if (!isAdd || GameDataMgr.Instance.GetPlayerUnit(Pid)?.AnimationControl is not { } control) return;
        if (control.GetAnimationData(ActionTypes.Walk) is not ActionConfigData walk) return;
        control.PlayAnimationAudio(ActionTypes.Walk, $"{Pid}");
        stepSound = $"{Pid}_{walk.ActionAudioName}";
    }

    /// <summary>
    /// A stiffened unit's attack never lands. Back on its feet it is steady until its next one has, or quick blows would keep it from ever striking back.
    /// Stiffness that ends early needs no task to end it.
    /// </summary>
    protected void OnChangeStiffStateHandler(bool isAdd)
    {
        if (GameDataMgr.Instance.GetPlayerUnit(Pid) is not { } unit) return;
        ref var task = ref isAdd ? ref unit.delayAttackEffectiveCo : ref unit.stiffCo;
        if (isAdd) hasLostBlow = task is { isDone: false } && !unit.State.IsMe;
        else if (hasLostBlow) AddState((uint)Row.MianYinS);
        CoroutineMgr.Instance.CancelCoroutine(task);
        task = null;
    }

    /// <summary>The unit is gone. Its states stay as they are; only its steps fall silent.</summary>
    public virtual void OnDestroyUnit() => AddUnitMoveAudio(false);
}
