using HideType = Mox.Share.CameraFocusEvent.UIHideType;

namespace Mox.Manager;

// The camera leaves its target to show a place, stays there for a while, and comes back.
public partial class CameraManager
{
    /// <summary>Whether the camera is showing a place instead of its target, or is on its way there or back.</summary>
    bool isFocusing;
    Routine? focus;
    ulong comingBack;
    CameraLockMode savedMode;
    HideType hideType;
    /// <summary>The offset of the camera from the followed target, before the camera left it.</summary>
    Vector3? offset;

    [NotData] public bool isDeathFocus;
    /// <summary>Where the last enemy of a raid died.</summary>
    [NotData] public Vector3 finalEnemyPos;
    /// <summary>How close <see cref="EnemyDeathFocus"/> moves the camera to the hero's head, as a share of its usual distance.</summary>
    public float raio = 0.6f;

    /// <summary>
    /// A camera flight may hide the interface. Any key that has a meaning then brings back the interface and the camera. A click is meant for what the player
    /// sees there.
    /// </summary>
    internal static readonly Cover Flight = new("the camera's flight", static () => Data.cameraManager is { HidesInterface: true } ? Way.AnyKey : null, static () =>
    {
        Data.cameraManager!.EndFlight();
        return true;
    });

    bool HidesInterface => hideUI || hideType != HideType.NONE;

    /// <summary>Brings back the camera and the interface if a flight has taken them away.</summary>
    internal void EndFlight()
    {
        if (!HidesInterface) return;
        StopAllCameraAnimation();
        MoveEnd();
    }

    /// <summary>Moves the camera to show a place, from the same side and distance as the followed target.</summary>
    /// <param name="finalPath">Whether the move ends even if the camera doesn't come back. If this and <paramref name="moveBack"/> are false, the camera stays
    /// there until its mode changes.</param>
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

    /// <summary>Moves the camera back to the hero after a while, unless the flight has already ended.</summary>
    public void ReturnToHero(float seconds, float delay)
    {
        if (delay > 0) comingBack = TimerMgr.Instance.Delay(delay, _ => ReturnToHero(seconds, 0));
        else if (Data.myPlayerUnit is { } me) SetCameraMove(seconds, 0, 0, moveToTarget: true, me.LocalPosition, HideType.HIDE, moveBack: false, finalPath: true);
    }

    /// <summary>
    /// Slowly moves the camera closer to the hero, or at the end of a raid to his last enemy, and back again. Does nothing during another flight.
    /// </summary>
    public void EnemyDeathFocus(bool raidEnd)
    {
        LogUtils.Debug("LockMode:", LockMode);
        if (isDeathFocus || lookAtMode || Eye is not { } eye || Data.myPlayerUnit is not { } hero) return;
        var head = hero.ModelSlot?.headSlot.OrNull()?.Position ?? hero.UpBodyPosition;
        var start = eye.Position;
        var near = (raidEnd && finalEnemyPos != Vector3.Zero ? finalEnemyPos : head) + (start - head) * raio;
        BeginFocus(HideType.NONE);
        isDeathFocus = true;
        // There is no slow motion where players meet, since they all share the same time.
        if (!Data.IsAmongPlayers) EffectMgr.Instance.PlayEffects(EffectConfig.SlowMotion, hero.LocalPosition);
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

    /// <summary>
    /// Prepares a new move, and ends the previous one if it is still under way. Afterwards, the camera returns to the mode that it had before both.
    /// </summary>
    void BeginFocus(HideType hide)
    {
        focus?.Stop();
        isFocusing = true;
        isDeathFocus = false;
        if (LockMode != CameraLockMode.Focus) savedMode = LockMode;
        LockMode = CameraLockMode.Focus;
        // If the interface is already hidden, it stays so until the end of this move.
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

    /// <summary>Ends the move, even if it isn't complete. The camera returns to its old mode, and the interface reappears.</summary>
    void MoveEnd()
    {
        if (!isFocusing) return;
        focus?.Stop();
        TimerMgr.Instance.Cancel(comingBack);
        offset = null;
        isFocusing = isDeathFocus = false;
        if (LockMode == CameraLockMode.Focus) LockMode = savedMode;

        if (hideType == HideType.NONE) return;
        // If the player presses Escape just as the flight ends by itself, he still means the flight.
        Sight.NoteGone(Key.Escape);
        if (hideType == HideType.SPEAK) GuiUtils.MoveHud(toFront: false);
        hideType = HideType.NONE;
        if (Data.dontShowUIAfterCameraFocusEvent) Data.dontShowUIAfterCameraFocusEvent = false;
        else ShowInterface(true);
    }

    static void ShowInterface(bool show) => GuiUtils.SetUIVisibleMode(show ? GuiUtils.UIVisibleMode.ALL : GuiUtils.UIVisibleMode.FRONT);
}
