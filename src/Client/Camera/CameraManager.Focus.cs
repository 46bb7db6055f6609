using System.Collections;
using Mox.GUI;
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
            // One that is still away goes on from where it is, and comes back to where the first began.
            visit?.Stop();
            if (hideType == HideType.SPEAK) MoveHud(toFront: false);
            savedMode ??= LockMode;
            LockMode = CameraLockMode.Focus;
            hideType = hide;
            if (hide == HideType.SPEAK) MoveHud(toFront: true);
            if (hide != HideType.NONE) GuiUtils.SetUIVisibleMode(GuiUtils.UIVisibleMode.FRONT);
        }

        IEnumerator Visit(Vector3 to, float there, float stay, float back, Func<float, float> ease, bool returns, bool ends)
        {
            var from = eye!.Position;
            CameraPositionMove(from, to, 0, there, ease);
            yield return new WaitSeconds(there);
            if (hideType == HideType.STAY_SHOW) GuiUtils.SetUIVisibleMode(GuiUtils.UIVisibleMode.ALL);
            yield return new WaitSeconds(stay);
            if (hideType == HideType.STAY_SHOW) GuiUtils.SetUIVisibleMode(GuiUtils.UIVisibleMode.FRONT);
            if (!ends) yield break;
            if (returns) CameraPositionMove(to, from, 0, back, ease);
            yield return new WaitSeconds(back);
            EndVisit();
        }

        /// <summary>Also for one cut short: else the view would stay frozen, and the interface hidden.</summary>
        void EndVisit()
        {
            if (savedMode is not { } mode) return;
            visit?.Stop();
            var hid = hideType;
            (visit, savedMode, offset, isDeathFocus, hideType) = (null, null, null, false, HideType.NONE);
            if (LockMode == CameraLockMode.Focus) LockMode = mode;
            if (hid == HideType.SPEAK) MoveHud(toFront: false);
            var game = GameDataMgr.Instance;
            if (hid != HideType.NONE && !game.dontShowUIAfterCameraFocusEvent) GuiUtils.SetUIVisibleMode(GuiUtils.UIVisibleMode.ALL);
            if (hid != HideType.NONE) game.dontShowUIAfterCameraFocusEvent = false;
        }

        static void MoveHud(bool toFront)
        {
            var layer = toFront ? GuiMgr.Instance.frontUiTrans : GuiMgr.Instance.uiTrans;
            if (layer.Alive()) GuiMgr.panelCache[(int)PanelId.HUD]?.Transform.SetParent(layer, keepWorld: false);
        }
    }
}
