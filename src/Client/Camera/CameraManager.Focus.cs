using HideType = Mox.Share.CameraFocusEvent.UIHideType;

namespace Mox.Manager;

// The camera leaves its target to show a place, stays there for a while, and comes back.
public partial class CameraManager
{
    /// <summary>A focus move is under way, or has arrived and stays.</summary>
    bool isFocusing;
    Routine? focus;
    CameraLockMode savedMode;
    HideType hideType;
    /// <summary>The way from the followed target to the camera, before the camera left it.</summary>
    Vector3? offset;

    [NotData] public bool isDeathFocus;
    /// <summary>Where the last enemy of a raid fell; set by scripts.</summary>
    [NotData] public Vector3 finalEnemyPos;
    /// <summary>How much of its distance to the hero's head the death focus keeps.</summary>
    public float raio = 0.6f;

    /// <summary>Shows a place from where the followed target was seen.</summary>
    /// <param name="finalPath">Ends the move even without the way back. With neither, the camera stays until it gets another mode.</param>
    public void SetCameraMove(float focusInTime, float focusStayTime, float focusOutTime, bool moveToTarget, Vector3 position,
        HideType hideType, bool moveBack, bool finalPath)
    {
        if (!viewTarget.Alive() || Eye is not { } eye) return;
        var from = eye.Position;
        var to = position + (offset ??= from - viewTarget.Position);
        BeginFocus(hideType);
        focus = StartRoutine(Move());

        IEnumerator Move()
        {
            yield return Fly(from, to, focusInTime, Ease.Linear);
            if (hideType == HideType.STAY_SHOW) ShowInterface(true);
            yield return new WaitSeconds(focusStayTime);
            if (hideType == HideType.STAY_SHOW) ShowInterface(false);
            if (moveBack) yield return Fly(to, from, focusOutTime, Ease.Linear);
            else if (finalPath) yield return new WaitSeconds(focusOutTime);
            else yield break;
            MoveEnd();
        }
    }

    /// <summary>Slowly closes in on the hero, or on his last enemy.</summary>
    public void EnemyDeathFocus(bool raidEnd)
    {
        LogUtils.Debug("LockMode:", LockMode);
        if (isDeathFocus || Eye is not { } eye || Data.myPlayerUnit is not { } hero) return;
        var head = hero.ModelSlot?.headSlot.OrNull()?.Position ?? hero.UpBodyPosition;
        var start = eye.Position;
        var near = (raidEnd && finalEnemyPos != Vector3.Zero ? finalEnemyPos : head) + (start - head) * raio;
        BeginFocus(HideType.NONE);
        isDeathFocus = true;
        // Where players meet, time goes on for all.
        if (!Data.IsInPvpRaid) EffectMgr.Instance.PlayEffects(EffectConfig.SlowMotion, hero.LocalPosition);
        focus = StartRoutine(Move());

        IEnumerator Move()
        {
            yield return Fly(start, near, GameConfig.EnemyDeathFocusIn, Ease.OutCubic);
            yield return new WaitSeconds(GameConfig.EnemyDeathFocusStay);
            yield return Fly(near, start, GameConfig.EnemyDeathFocusOut, Ease.OutCubic);
            DeathFocusComplete();
        }
    }

    public void DeathFocusComplete() => MoveEnd();

    /// <summary>Ends a move that is still under way. The new one will end in the mode that the camera had before both.</summary>
    void BeginFocus(HideType hide)
    {
        focus?.Stop();
        isFocusing = true;
        isDeathFocus = false;
        if (LockMode != CameraLockMode.Focus) savedMode = LockMode;
        LockMode = CameraLockMode.Focus;
        // An interface that is hidden already stays so, and comes back with the end of this move.
        if (hide == HideType.NONE) return;
        if (hide == HideType.SPEAK || hideType == HideType.SPEAK) GuiUtils.MoveHud(toFront: hide == HideType.SPEAK);
        hideType = hide;
        ShowInterface(false);
    }

    IEnumerator Fly(Vector3 from, Vector3 to, float seconds, Func<float, float> ease)
    {
        for (var time = 0f; time < seconds; time += Clock.Delta)
        {
            SetCameraPos(Vector3.Lerp(from, to, ease(time / seconds)));
            yield return null;
        }
        SetCameraPos(to);
    }

    /// <summary>Gives mode and interface back, also after a move that was cut short.</summary>
    void MoveEnd()
    {
        if (!isFocusing) return;
        focus?.Stop();
        offset = null;
        isFocusing = isDeathFocus = false;
        if (LockMode == CameraLockMode.Focus) LockMode = savedMode;

        if (hideType == HideType.NONE) return;
        if (hideType == HideType.SPEAK) GuiUtils.MoveHud(toFront: false);
        hideType = HideType.NONE;
        if (Data.dontShowUIAfterCameraFocusEvent) Data.dontShowUIAfterCameraFocusEvent = false;
        else ShowInterface(true);
    }

    static void ShowInterface(bool show) => GuiUtils.SetUIVisibleMode(show ? GuiUtils.UIVisibleMode.ALL : GuiUtils.UIVisibleMode.FRONT);
}
