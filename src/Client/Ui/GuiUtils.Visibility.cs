namespace Mox.Utils;

// Shows and hides layers of the interface.
public static partial class GuiUtils
{
    public enum UIVisibleMode { ALL, FRONT, ONLYJOYSTICK, ALLBUTJOYSTICK, NONE }

    public static void SetUIVisibleMode(UIVisibleMode mode) => SetUIVisibleMode(mode, 0);
    public static void SetUIVisibleMode(UIVisibleMode mode, UIVisibleModeState state) => SetUIVisibleMode(mode, (int)state);

    /// <summary>
    /// Requests that only a part of the interface is shown. The request with the highest depth decides; ALL withdraws the one with this depth.
    /// </summary>
    public static void SetUIVisibleMode(UIVisibleMode mode, int depth)
    {
        var gui = GuiMgr.Instance;
        if (!gui.uiTrans.Alive() || !gui.frontUiTrans.Alive()) return;
        var now = gui.SaveUIVisibleModeDepth(mode, depth);
        LogUtils.Debug("UIVisibleMode Change", now, depth);
        if (now > UIVisibleMode.NONE) return;
        var showsMain = now is UIVisibleMode.ALL or UIVisibleMode.ALLBUTJOYSTICK;
        if (showsMain && !gui.uiTrans.Object.ActiveSelf) Sight.NoteBack(gui.uiTrans.Object);
        gui.uiTrans.Object.SetActive(showsMain);
        if (!showsMain) OnMainUIClose();
        gui.frontUiTrans.Object.SetActive(now != UIVisibleMode.NONE);
        gui.staticJoystick?.Visible = now is UIVisibleMode.ALL or UIVisibleMode.ONLYJOYSTICK;
    }

    /// <summary>Moves the HUD to the front layer or back. In the front layer it stays visible while the main interface is hidden.</summary>
    public static void MoveHud(bool toFront)
    {
        var layer = toFront ? GuiMgr.Instance.frontUiTrans : GuiMgr.Instance.uiTrans;
        if (layer.Alive()) GuiMgr.panelCache[(int)PanelId.HUD]?.Transform.SetParent(layer, keepWorld: false);
    }

    /// <summary>Releases the buttons that the player is pressing, since a button that is hidden while it is pressed doesn't notice when he lets go.</summary>
    public static void OnMainUIClose()
    {
        Doing.LetGo();
        Data.myPlayerUnit?.State.MoveTweenRate = 0;
    }
}
