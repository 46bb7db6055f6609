using System.Collections;
using HideType = Mox.Share.CameraFocusEvent.UIHideType;

namespace Mox.Share
{
    public partial class CameraFocusEvent
    {
        /// <summary>The interface while the camera is away: as it is; gone on the ways, there during the stay; gone; gone but for the HUD.</summary>
        public enum UIHideType { NONE, STAY_SHOW, HIDE, SPEAK }
    }
}

namespace Mox.Manager
{
    // The camera leaves its target to show a place, stays there for a while, and comes back.
    public partial class CameraManager
    {
        Routine? visit;
        CameraLockMode? savedMode;
        HideType hideType;
        /// <summary>From the followed target to the camera, before it left.</summary>
        Vector3? offset;

        [NotData] public bool isDeathFocus;
        /// <summary>Where the last enemy of a raid fell; set by scripts.</summary>
        [NotData] public Vector3 finalEnemyPos;
        /// <summary>How much of the way to the hero's head the death focus keeps.</summary>
        public float raio = 0.6f;

        /// <summary>Shows a place as the target was seen. Neither coming back nor final, the camera stays there until something else moves it.</summary>
        public void SetCameraMove(float focusInTime, float focusStayTime, float focusOutTime, bool moveToTarget, Vector3 position, HideType hideType, bool moveBack, bool finalPath)
        {
            if (!viewTarget.Alive() || eye == null) return;
            offset ??= eye.Position - viewTarget.Position;
            Leave(hideType);
            visit = StartRoutine(Visit(position + offset.Value, focusInTime, focusStayTime, focusOutTime, Ease.Linear, moveBack, moveBack || finalPath));
        }

        /// <summary>Slowly closes in on the hero, or on his last enemy.</summary>
        public void EnemyDeathFocus(bool raidEnd)
        {
            LogUtils.Debug("LockMode:", LockMode);
            if (isDeathFocus || eye == null || GameDataMgr.Instance.myPlayerUnit is not { } hero) return;
            var head = hero.ModelSlot?.headSlot.OrNull()?.Position ?? hero.UpBodyPosition;
            var point = raidEnd && finalEnemyPos != Vector3.Zero ? finalEnemyPos : head;
            // TODO BaseEffectMgr.PlayEffects: EffectConfig.SlowMotion
            Leave(HideType.NONE);
            isDeathFocus = true;
            visit = StartRoutine(Visit(point + (eye.Position - head) * raio, GameConfig.EnemyDeathFocusIn, GameConfig.EnemyDeathFocusStay, GameConfig.EnemyDeathFocusOut,
                Ease.OutCubic, returns: true, ends: true));
        }

        void Leave(HideType hide)
        {
            // One that is still away goes on from where it is.
            visit?.Stop();
            if (hideType == HideType.SPEAK) GuiUtils.MoveHud(toFront: false);
            savedMode ??= LockMode;
            LockMode = CameraLockMode.Focus;
            hideType = hide;
            if (hide == HideType.SPEAK) GuiUtils.MoveHud(toFront: true);
            if (hide != HideType.NONE) GuiUtils.SetUIVisibleMode(GuiUtils.UIVisibleMode.FRONT);
        }

        IEnumerator Visit(Vector3 to, float there, float stay, float back, Func<float, float> ease, bool returns, bool ends)
        {
            var from = eye!.Position;
            yield return Fly(to, there, ease);
            if (hideType == HideType.STAY_SHOW) GuiUtils.SetUIVisibleMode(GuiUtils.UIVisibleMode.ALL);
            yield return new WaitSeconds(stay);
            if (hideType == HideType.STAY_SHOW) GuiUtils.SetUIVisibleMode(GuiUtils.UIVisibleMode.FRONT);
            if (!ends) yield break;
            if (returns) yield return Fly(from, back, ease);
            else yield return new WaitSeconds(back);
            EndVisit();
        }

        IEnumerator Fly(Vector3 to, float seconds, Func<float, float> ease)
        {
            var from = eye!.Position;
            for (var time = 0f; time < seconds; time += Clock.Delta)
            {
                SetCameraPos(Vector3.Lerp(from, to, ease(time / seconds)));
                yield return null;
            }
            SetCameraPos(to);
        }

        /// <summary>Also for one cut short: else the view would stay frozen, and the interface hidden.</summary>
        void EndVisit()
        {
            if (savedMode is not { } mode) return;
            visit?.Stop();
            var hid = hideType;
            (visit, savedMode, offset, isDeathFocus, hideType) = (null, null, null, false, HideType.NONE);
            if (LockMode == CameraLockMode.Focus) LockMode = mode;
            if (hid == HideType.SPEAK) GuiUtils.MoveHud(toFront: false);
            var game = GameDataMgr.Instance;
            if (hid != HideType.NONE && !game.dontShowUIAfterCameraFocusEvent) GuiUtils.SetUIVisibleMode(GuiUtils.UIVisibleMode.ALL);
            if (hid != HideType.NONE) game.dontShowUIAfterCameraFocusEvent = false;
        }
    }
}
