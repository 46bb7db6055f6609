namespace Mox.Utils;

// Which layers of the interface show.
public static partial class GuiUtils
{
    public enum UIVisibleMode { ALL, FRONT, ONLYJOYSTICK, ALLBUTJOYSTICK, NONE }

    public static void SetUIVisibleMode(UIVisibleMode mode) => SetUIVisibleMode(mode, 0);
    public static void SetUIVisibleMode(UIVisibleMode mode, UIVisibleModeState state) => SetUIVisibleMode(mode, (int)state);

    /// <summary>Asks at a depth that only a part of the interface shows; ALL withdraws the request. Without an interface nothing happens.</summary>
    public static void SetUIVisibleMode(UIVisibleMode mode, int depth)
    {
        var gui = GuiMgr.Instance;
        if (!gui.uiTrans.Alive() || !gui.frontUiTrans.Alive()) return;
        var now = gui.SaveUIVisibleModeDepth(mode, depth);
        LogUtils.Debug("UIVisibleMode Change", now, depth);
        if (now > UIVisibleMode.NONE) return;
        var showsMain = now is UIVisibleMode.ALL or UIVisibleMode.ALLBUTJOYSTICK;
        gui.uiTrans.Object.SetActive(showsMain);
        if (!showsMain) OnMainUIClose();
        gui.frontUiTrans.Object.SetActive(now != UIVisibleMode.NONE);
        gui.staticJoystick?.Visible = now is UIVisibleMode.ALL or UIVisibleMode.ONLYJOYSTICK;
    }

    /// <summary>Moves the HUD to the front layer, where it stays visible while the main interface is hidden, or back.</summary>
    public static void MoveHud(bool toFront)
    {
        var layer = toFront ? GuiMgr.Instance.frontUiTrans : GuiMgr.Instance.uiTrans;
        if (layer.Alive()) GuiMgr.panelCache[(int)PanelId.HUD]?.Transform.SetParent(layer, keepWorld: false);
    }

    /// <summary>Ends what a button was holding: one that vanishes under the finger is never told of its release.</summary>
    public static void OnMainUIClose()
    {
        Doing.LetGo();
        Data.myPlayerUnit?.State.MoveTweenRate = 0;
    }
}
