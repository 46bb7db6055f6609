using Mox.Network;
using JqConfig.TwoDimConfig;

namespace Mox.Units;

/// <summary>
/// The set of states a unit is in, oldest first. Others raise events; the unit-state table decides for every pair of state and event
/// whether the state forbids it (0), ends with it (2) or stays. Handlers may raise events and remove states themselves.
/// </summary>
public partial class UnitStateMachine
{
    const uint Forbidden = 0, Ends = 2;

    /// <summary>The state that an event brings along.</summary>
    static readonly Dictionary<int, uint> stateOfEvent = new()
    {
        [(int)UnitState.Move] = (uint)UnitStateConfig.TwoDimRow.MoveS,
        [(int)UnitState.Gather] = (uint)UnitStateConfig.TwoDimRow.GatherS,
        [(int)UnitState.Skill] = (uint)UnitStateConfig.TwoDimRow.CastSkill,
        [(int)UnitState.Death] = (uint)UnitStateConfig.TwoDimRow.DeadS,
        [(int)UnitState.Fight] = (uint)UnitStateConfig.TwoDimRow.FightS,
        [(int)UnitState.Stiff] = (uint)UnitStateConfig.TwoDimRow.StiffS,
        [(int)UnitState.CanSing] = (uint)UnitStateConfig.TwoDimRow.SingSkill,
        [(int)UnitState.CanSneak] = (uint)UnitStateConfig.TwoDimRow.Sneak,
        [(int)UnitState.CanShower] = (uint)UnitStateConfig.TwoDimRow.Shower,
        [(int)UnitState.CanMount] = (uint)UnitStateConfig.TwoDimRow.Mount,
        [(int)UnitState.CanSleep] = (uint)UnitStateConfig.TwoDimRow.Sleep,
    };

    readonly List<uint> stateList = [];
    readonly Dictionary<uint, Action<bool>> stateChangeHandlerDic = [];

    public UnitStateMachine(ulong pid)
    {
        Pid = pid;
        RegisterStateChangeEvents();
    }

    public ulong Pid { get; }

    /// <summary>Runs inside the constructor: a kind's handlers are there before the first state.</summary>
    public virtual void RegisterStateChangeEvents() { }

    /// <summary>The handler gets true when the state comes and false when it goes. Several run in the order they were added.</summary>
    public void AddStateChangeEvents(UnitStateConfig.TwoDimRow state, Action<bool> handler)
    {
        if (stateChangeHandlerDic.TryGetValue((uint)state, out var earlier)) handler = earlier + handler;
        // Whoever reacts to walking walks audibly.
        else if (state == UnitStateConfig.TwoDimRow.MoveS) handler += AddUnitMoveAudio;
        stateChangeHandlerDic[(uint)state] = handler;
    }

    public void RaiseEvent(UnitState evt) => RaiseEvent((int)evt);

    /// <summary>Does nothing where a state forbids it.</summary>
    public void RaiseEvent(int evt)
    {
        if (evt == (int)UnitState.NoEvent || IsEventForbidden(evt)) return;
        for (var i = stateList.Count - 1; i >= 0; i--)
            if (i < stateList.Count && UnitStateConfig.GetUInt(stateList[i], evt) == Ends) RemoveState(stateList[i]);
        if (stateOfEvent.TryGetValue(evt, out var state)) AddState(state);
    }

    public bool IsEventForbidden(UnitState evt) => IsEventForbidden((int)evt);

    public bool IsEventForbidden(int evt)
    {
        if (evt == (int)UnitState.NoEvent) return false;
        foreach (var state in stateList) if (UnitStateConfig.GetUInt(state, evt) == Forbidden) return true;
        return false;
    }

    public bool HasState(UnitStateConfig.TwoDimRow state) => HasState((uint)state);
    public bool HasState(uint state) => stateList.Contains(state);

    public void AddState(uint state)
    {
        if (stateList.Contains(state)) return;
        stateList.Add(state);
        ExcudeHandler(state, true);
    }

    public void RemoveState(UnitStateConfig.TwoDimRow state) => RemoveState((uint)state);
    public void RemoveState(uint state) { if (stateList.Remove(state)) ExcudeHandler(state, false); }

    public void ExcudeHandler(uint state, bool isEnter) => stateChangeHandlerDic.GetValueOrDefault(state)?.Invoke(isEnter);

    public void AddCurrentStates(List<int> addStates) { foreach (var state in addStates) AddState((uint)state); }
    public void RemoveCurrentStates(List<int> removeStates) { foreach (var state in removeStates) RemoveState((uint)state); }

    public void ClearStateMachine()
    {
        for (var i = stateList.Count - 1; i >= 0; i--)
            if (i < stateList.Count) RemoveState(stateList[i]);
    }

    /// <summary>Where the server decides: it answers with the states that come and go.</summary>
    public void SendToServerRaiseEvent(UnitState evt) =>
        GameDataMgr.Instance.SendData(new common.IntInfo { value = (int)evt }, ClientRequestId.SCENE_UNIT_STATE_CHANGE);

    public void AddUnitMoveAudio(bool isAdd)
    {
        if (isAdd) GameDataMgr.Instance.GetPlayerUnit(Pid)?.AnimationControl.PlayAnimationAudio(1101, $"{Pid}");
        else if (GameDataMgr.Instance.GetPlayerUnit(Pid)?.AnimationControl.MainAnimation?.GetAnimationData(1101) is ActionConfigData walk)
            AudioManager.Instance.StopActionAudio($"{Pid}_{walk.ActionAudioName}");
    }

    /// <summary>The unit is gone. Its states stay as they are; only its steps fall silent.</summary>
    public virtual void OnDestroyUnit() => AddUnitMoveAudio(false);
}
