namespace JqClient.Actions;

// Actions that end or fade by themselves after a while. Each action has one timer of each kind.
public partial class UnitAnimation
{
    readonly Dictionary<uint, TimerSlot> playCallBackDict = [], blendCallBackDict = [];

    bool CanEnd => animationComponent.Alive() && state is { BaseUnit.IsDead: false };

    /// <summary>Ends the action after this many seconds.</summary>
    public void AddPlayCallBack(uint actionId, float actionTime)
    {
        StopPlayCallBack(actionId, true);
        playCallBackDict[actionId] = new TimerSlot();
        playCallBackDict[actionId].Start(actionTime, () => playOverCallBack(actionId));
    }

    void playOverCallBack(uint action)
    {
        if (!CanEnd || needCheckPauseActionGroup) return;
        if (state!.InSkill()) AnimationUtil.Stop(action, animationComponent, modelId, actionDict, Group, Equip);
        else AnimationUtil.FadeOut(action, animationComponent, modelId, Group, Equip, actionDict, QuickFade);
    }

    /// <param name="cancel">False lets the timer run out, but allows a new one for the action.</param>
    public void StopPlayCallBack(uint actionId, bool cancel)
    {
        if (!playCallBackDict.TryGetValue(actionId, out var slot)) return;
        if (cancel) slot.Cancel();
        else playCallBackDict[actionId] = new TimerSlot();
    }

    /// <summary>Stops every action that has an end set by <see cref="AddPlayCallBack"/>, even if it has already ended.</summary>
    public void ClearAllPlayCallBack() => ClearAll(playCallBackDict);

    /// <summary>Changes the action's weight to a given value after this many seconds.</summary>
    public void AddBlendCallBack(uint actionId, float actionTime, float fadeOutTime, float fadeOutValue)
    {
        StopBlendCallBack(actionId, true);
        blendCallBackDict[actionId] = new TimerSlot();
        blendCallBackDict[actionId].Start(actionTime, () => BlendOverCallBack(actionId, fadeOutTime, fadeOutValue));
    }

    void BlendOverCallBack(uint action, float seconds, float weight)
    {
        blendCallBackDict.Remove(action);
        if (CanEnd && !state!.InSkill()) Blend(action, weight, seconds);
    }

    public void StopBlendCallBack(uint actionId, bool cancel)
    {
        if (blendCallBackDict.Remove(actionId, out var slot) && cancel) slot.Cancel();
    }

    public void ClearAllBlendCallBack() => ClearAll(blendCallBackDict);

    void ClearAll(Dictionary<uint, TimerSlot> timers)
    {
        foreach (var (action, slot) in timers)
        {
            if (CanEnd) Stop(action, false);
            slot.Cancel();
        }
        timers.Clear();
    }
}
