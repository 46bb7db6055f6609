namespace Mox.Units;

public enum BuffStateType { IsFreezeAction, IsTriggerFloat }

// What buffs do to the unit. The fight code keeps the lists of buffs and calls these methods when one comes or goes.
public partial class BaseUnit
{
    const float FloatSpeed = 2, FloatHeight = 2, FloatTurn = 720;
    /// <summary>
    /// Buffs that hold a unit last a little longer than announced, so that there is no gap if the server's message about the next one is late.
    /// </summary>
    const float BuffOverhang = 1.1f;
    /// <summary>For how many seconds a buff counts as just gained.</summary>
    const float JustGained = 2;
    const string FlagWon = "1009006";

    public Dictionary<uint, BuffViewData> Buffs = [];
    public List<BuffViewData> BuffsTimeSorted = [];
    bool _isRuningFloatingBuffAction;

    static bool Freezes(BuffConfig buff) => buff.IsFreezeAction;
    static bool Floats(BuffConfig buff) => Array.IndexOf(buff.UnitStateId ?? [], (uint)UnitStateConfig.TwoDimRow.FloatS) >= 0;
    static bool MovesCamera(BuffConfig buff) =>
        buff.ChangeCameraDistance != 0 || buff.ChangeVerticalAngle != 0 || buff.ChangeHorizonAngle != 0;

    /// <summary>What a buff does only to the player's hero; called before <see cref="RefreshBuffState"/>.</summary>
    /// <param name="isOverlap">Whether the buff is new, not just prolonged.</param>
    public void RefreshMyBuffState(uint buffId, float t, ulong releaserId, bool isOverlap)
    {
        if (BuffConfig.GetConfig(buffId) is not { } buff) return;
        // In each new place, the hero's buffs start again with the time that is left. Only a new buff is announced.
        if (buffId == BuffConfig.GuanningFlagBuff && t > buff.Duration - JustGained && Mox.GUI.GuiMgr.Instance.displayMgr is { } display)
            LuaUtils.CallLuaFunction("ShowMessageContent", display, Language.LanguageString.GetLang(FlagWon));
        if (!MovesCamera(buff)) return;
        Data.resetTransformResetCamera = true;
        Data.cameraManager?.CameraZoom(
            0, 1, buff.ChangeCameraDistance, buff.ChangeVerticalAngle, buff.ChangeHorizonAngle, 0.5f, 0.5f,
            isLinear: false, saveData: true, relativeDistance: false, isResetCameraTween: false, null, false);
    }

    /// <param name="t">Seconds left.</param>
    public void RefreshBuffState(uint buffId, float t, ulong releaserId)
    {
        if (BuffConfig.GetConfig(buffId) is not { } buff) return;
        if (Freezes(buff) || Floats(buff)) DropBlow();
        if (Freezes(buff)) SetBuffIsFreezeAction(t * BuffOverhang);
        if (Floats(buff)) SetBuffIsTriggerFloatAction(t * BuffOverhang);
    }

    /// <summary>Undoes what a buff did to the player's hero, once it has left the lists.</summary>
    public void RemoveMyBuffState(uint buffId)
    {
        if (BuffConfig.GetConfig(buffId) is not { } buff) return;
        if (Freezes(buff) && !CheckHasBuffTime(BuffStateType.IsFreezeAction)) State.ClearIsFreezeAction();
        if (Floats(buff) && !CheckHasBuffTime(BuffStateType.IsTriggerFloat)) State.ClearBuffTriggerFloatTime();
        if (!MovesCamera(buff) || !Data.resetTransformResetCamera) return;
        Data.resetTransformResetCamera = false;
        // The camera can't be reset while it is still zooming, so the zoom is stopped first.
        Data.cameraManager?.StopCameraTween();
        Data.cameraManager?.ResetCameraTween(0.5f, 0);
    }

    protected void ForgetBuffs()
    {
        // Only the buffs in Buffs have been shown and must be undone. BuffsTimeSorted may hold others as well.
        var old = new List<BuffViewData>(Buffs.Values);
        BuffsTimeSorted.Clear();
        Buffs.Clear();
        foreach (var buff in old)
        {
            FightManager.RemoveBuffEffect(Pid, buff.Id);
            RemoveMyBuffState(buff.Id);
        }
        ClearIsFreezeAction();
    }

    /// <summary>Whether a buff makes the hero as hard to see as if he were sneaking.</summary>
    internal bool IsHardToSee => BuffsTimeSorted.Exists(static b => BuffConfig.GetConfig(b.Id) is { IsInvisible: true });

    /// <summary>The factor by which buffs speed the unit up.</summary>
    public float BuffedPace => Buffs.Keys.Aggregate(1f, static (pace, id) => pace * (BuffConfig.GetConfig(id)?.Pace ?? 1));

    public bool CheckHasBuffTime(uint buffId) => BuffsTimeSorted.Exists(b => b.Id == buffId);

    public bool CheckHasBuffTime(BuffStateType type) => BuffsTimeSorted.Exists(b =>
        BuffConfig.GetConfig(b.Id) is { } buff && (type == BuffStateType.IsFreezeAction ? Freezes(buff) : Floats(buff)));

    public virtual void SetBuffIsFreezeAction(float remainTime)
    {
        pauseActionDelay.Cancel();
        State.IsFreezeActionTime = remainTime;
        AddHurtPause(remainTime, true, 0);
        if (State.ActionStateData != null) AddSkillPause(remainTime, 0, true);
        BaseFightManager.RemoveActionEffect(Pid);
        FightManager.StopSkillEffect(Pid);
    }

    public void SetBuffIsTriggerFloatAction(float remainTime)
    {
        State.BuffTriggerFloatTime = remainTime;
        CoroutineMgr.Instance.StartCoroutine(FloatingBuffAction());
    }

    public bool hasFloatingBuff() => State.BuffTriggerFloatTime > 0;

    /// <summary>The unit's body hovers and spins, while the unit itself stays where it is. A second buff prolongs the first.</summary>
    public IEnumerator FloatingBuffAction()
    {
        if (_isRuningFloatingBuffAction || IsDestroy || ModelSlot?.body is not { } body) yield break;
        _isRuningFloatingBuffAction = true;
        var (rest, turn) = (body.LocalPosition, body.LocalRotation);
        while (hasFloatingBuff() && !IsDestroy && body.Alive() && Hover(body, rest)) yield return null;
        if (body.Alive()) (body.LocalPosition, body.LocalRotation) = (rest, turn);
        _isRuningFloatingBuffAction = false;
    }

    /// <summary>Moves the hovering body by one frame. False once it is back on the ground.</summary>
    bool Hover(Transform body, Vector3 rest)
    {
        body.LocalRotation = Angles.FromEuler(0, -FloatTurn * Clock.Delta, 0) * body.LocalRotation;
        var height = body.LocalPosition.Y - rest.Y;
        var sinks = IsDead || State.BuffTriggerFloatTime - Clock.Delta <= height / FloatSpeed;
        if (sinks) height = Math.Max(0, height - FloatSpeed * Clock.Delta);
        else if (height < FloatHeight) height += FloatSpeed * Clock.Delta;
        var ahead = Vector3.Transform(Vector3.UnitZ, body.LocalRotation) * height * 0.2f;
        body.LocalPosition = new Vector3(rest.X + ahead.X, rest.Y + height, rest.Z + ahead.Z);
        return !sinks || height > 0;
    }
}
