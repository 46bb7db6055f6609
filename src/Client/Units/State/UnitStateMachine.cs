using Row = Jq.ConfigGen.UnitStateConfig.TwoDimRow;

namespace Mox.Units;

/// <summary>The states that a unit is in, oldest first. For each state, a table says which events it forbids, and which events end it.</summary>
public partial class UnitStateMachine
{
    internal const uint Forbidden = 0, Ends = 2;

    /// <summary>The state that each event puts the unit into.</summary>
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
    /// <summary>The key of the sound of the unit's steps while it plays.</summary>
    string? stepSound;

    public UnitStateMachine(ulong pid)
    {
        Pid = pid;
        RegisterStateChangeEvents();
    }

    public ulong Pid { get; }

    /// <summary>Whether a stagger has cost the unit an attack. If so, it can't be staggered again until it has attacked.</summary>
    internal bool HasLostBlow { get; set; }

    /// <summary>Called by the constructor, so that each kind of unit can add its handlers before the first state.</summary>
    public virtual void RegisterStateChangeEvents() { }

    /// <summary>
    /// Adds a handler, which gets true when the unit enters the state and false when it leaves it. Handlers run in the order in which they were
    /// added.
    /// </summary>
    public void AddStateChangeEvents(Row state, Action<bool> handler)
    {
        if (stateChangeHandlerDic.TryGetValue((uint)state, out var earlier)) handler = earlier + handler;
        // Every unit with a handler for walking gets the sound of its steps too.
        else if (state == Row.MoveS) handler += AddUnitMoveAudio;
        stateChangeHandlerDic[(uint)state] = handler;
    }

    public void RaiseEvent(UnitState evt) => RaiseEvent((int)evt);

    /// <summary>Raises an event. Nothing happens if one of the unit's states forbids it.</summary>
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
        HasLostBlow = false;
        for (var i = stateList.Count - 1; i >= 0; i--)
            if (i < stateList.Count) RemoveState(stateList[i]);
    }

    /// <summary>Sends the event to the server, where the server decides about states. It answers with the new states and those that have ended.</summary>
    public void SendToServerRaiseEvent(UnitState evt) =>
        Data.SendData(new common.IntInfo { value = (int)evt }, ClientRequestId.SCENE_UNIT_STATE_CHANGE);

    /// <summary>Starts or stops the sound of the unit's steps. The sound is stopped by its key, since the unit may have left the scene.</summary>
    public void AddUnitMoveAudio(bool isAdd)
    {
        if (stepSound != null) AudioManager.Instance.StopActionAudio(stepSound);
        stepSound = null;
        if (!isAdd || Data.GetPlayerUnit(Pid)?.AnimationControl is not { } control) return;
        if (control.GetAnimationData(ActionTypes.Walk) is not ActionConfigData walk) return;
        control.PlayAnimationAudio(ActionTypes.Walk, $"{Pid}");
        stepSound = $"{Pid}_{walk.ActionAudioName}";
    }

    /// <summary>A hit that makes a unit stagger cancels its attack.</summary>
    protected void OnChangeStiffStateHandler(bool isAdd)
    {
        if (Data.GetPlayerUnit(Pid) is not { } unit) return;
        if (isAdd) unit.DropBlow();
        else
        {
            CoroutineMgr.Instance.CancelCoroutine(unit.stiffCo);
            unit.stiffCo = null;
        }
    }

    /// <summary>Silences the unit's steps when it has gone. Its states stay as they are.</summary>
    public virtual void OnDestroyUnit() => AddUnitMoveAudio(false);
}
