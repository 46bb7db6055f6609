namespace Mox.Build;

/// <summary>
/// What the keys do in build mode where no button answers to them: those for walking move the view, R turns what the player holds, E leaves a new thing where it
/// is, and the letters of the hidden menu lead there.
/// </summary>
public sealed class BuildKeys : Component
{
    const float MetresPerSecond = 10;
    const string ChooseFirst = "1000368";

    static BuildModeMgr Mode => BuildModeMgr.Instance;

    public override void FrameStep()
    {
        Data.cameraManager?.MoveView(WalkKeys.Wish, MetresPerSecond);
        if (!Keys.AnyPressed || WindowCover.Shows) return;
        WalkKeys.Take();
        if (Mode.EnterShareMode) return;
        if (Keys.Take(Key.R)) Turn();
        if (Mode.EnterMoveFurniture) return;
        if (Mode.HoldsNew && Keys.Take(Key.E)) Mode.LeaveNewHere();
        if (HiddenButton() is { } button) LeaveFor(button);
    }

    static void Turn()
    {
        if (Mode.InHand == null) Held.Tip(ChooseFirst);
        else Mode.RotateBuilding();
    }

    /// <summary>The button of the menu whose letter the player has pressed.</summary>
    static KeyTwin? HiddenButton() =>
        GuiMgr.panelCache[(int)PanelId.HUD]?.GetComponentsInChildren<KeyTwin>(includeInactive: true)
            .Find(twin => twin.Object.ActiveSelf && twin.GetComponent<IOpensWindow>() != null && twin.Missed);

    static void LeaveFor(KeyTwin button)
    {
        Mode.Exit(byClickClose: true);
        // While the view is still changing, he can't leave.
        if (!Mode.InBuildMode) WidgetEvents.Execute(button.Object, "OnClick");
    }
}
