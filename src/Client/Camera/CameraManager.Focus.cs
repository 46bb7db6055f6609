using HideType = Mox.Share.CameraFocusEvent.UIHideType;

namespace Mox.Manager;

// The camera leaves its target to show a place, stays there for a while, and comes back.
public partial class CameraManager
{
    /// <summary>Whether the camera has left its target to show a place, or is on its way there or back.</summary>
    bool isFocusing;
    Routine? focus;
    ulong comingBack;
    CameraLockMode savedMode;
    HideType hideType;
    /// <summary>The way from the followed target to the camera, before the camera left it.</summary>
    Vector3? offset;

    [NotData] public bool isDeathFocus;
    /// <summary>Where the last enemy of a raid fell; set by scripts.</summary>
    [NotData] public Vector3 finalEnemyPos;
    /// <summary>The share of its distance to the hero's head that the camera keeps in <see cref="EnemyDeathFocus"/>.</summary>
    public float raio = 0.6f;

    /// <summary>A flight of the camera may hide the interface. Any key that means something then brings both back; a click means what he sees there.</summary>
    internal static readonly Cover Flight = new("the camera's flight", static () => Data.cameraManager is { HidesInterface: true } ? Way.AnyKey : null, static () =>
    {
        Data.cameraManager!.EndFlight();
        return true;
    });

    bool HidesInterface => hideUI || hideType != HideType.NONE;

    /// <summary>Brings the camera and the interface back, if a flight has taken them away.</summary>
    internal void EndFlight()
    {
        if (!HidesInterface) return;
        StopAllCameraAnimation();
        MoveEnd();
    }

    /// <summary>Moves the camera to show a place, from the same side and distance as the followed target.</summary>
    /// <param name="finalPath">Whether the move ends even without the way back. If there is neither, the camera stays until it gets another mode.</param>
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

    /// <summary>Moves the camera back to the hero after a while, unless the flight has ended before.</summary>
    public void ReturnToHero(float seconds, float delay)
    {
        if (delay > 0) comingBack = TimerMgr.Instance.Delay(delay, _ => ReturnToHero(seconds, 0));
        else if (Data.myPlayerUnit is { } me) SetCameraMove(seconds, 0, 0, moveToTarget: true, me.LocalPosition, HideType.HIDE, moveBack: false, finalPath: true);
    }

    /// <summary>Slowly moves the camera closer to the hero, or at the end of a raid to his last enemy, and back again; not while it is on another flight.</summary>
    public void EnemyDeathFocus(bool raidEnd)
    {
        LogUtils.Debug("LockMode:", LockMode);
        if (isDeathFocus || lookAtMode || Eye is not { } eye || Data.myPlayerUnit is not { } hero) return;
        var head = hero.ModelSlot?.headSlot.OrNull()?.Position ?? hero.UpBodyPosition;
        var start = eye.Position;
        var near = (raidEnd && finalEnemyPos != Vector3.Zero ? finalEnemyPos : head) + (start - head) * raio;
        BeginFocus(HideType.NONE);
        isDeathFocus = true;
        // There is no slow motion where players meet, since time goes on for all of them.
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

    /// <summary>Prepares a new move, and ends one that is still under way. Afterwards the camera gets back the mode that it had before both.</summary>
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

    /// <summary>Ends the move, even before its time: the camera gets its old mode back, and the player his interface.</summary>
    void MoveEnd()
    {
        if (!isFocusing) return;
        focus?.Stop();
        TimerMgr.Instance.Cancel(comingBack);
        offset = null;
        isFocusing = isDeathFocus = false;
        if (LockMode == CameraLockMode.Focus) LockMode = savedMode;

        if (hideType == HideType.NONE) return;
        // Who presses Escape just as the flight ends by itself still means to end it.
        Sight.NoteGone(Key.Escape);
        if (hideType == HideType.SPEAK) GuiUtils.MoveHud(toFront: false);
        hideType = HideType.NONE;
        if (Data.dontShowUIAfterCameraFocusEvent) Data.dontShowUIAfterCameraFocusEvent = false;
        else ShowInterface(true);
    }

    static void ShowInterface(bool show) => GuiUtils.SetUIVisibleMode(show ? GuiUtils.UIVisibleMode.ALL : GuiUtils.UIVisibleMode.FRONT);
}
