namespace Mox.Manager;

/// <summary>
/// Owns each press that no button in reach answers to, so that no key seems dead. If the key belongs to a button of the HUD or walks the hero, what lies before
/// the HUD makes room, and the press goes where it was meant to. What nobody has taken by the end of the frame shows the player what he can press.
/// </summary>
static class StrayKeys
{
    /// <summary>With these the player goes on in a window, so that they never lead out of it.</summary>
    static readonly string[] keysOfWindows = ["E", "Enter", "Escape"];

    /// <summary>The keys that were down before a window covered the game: with these the player doesn't want to leave it.</summary>
    static readonly StaleKeys old = new();

    /// <summary>To be called when the player presses something, before anybody gets the press.</summary>
    public static void MakeRoom()
    {
        if (WalkKeys.BeginAnew(old)) PanelManager.StepOut();
        if (MissedButton() is not { } button) return;
        if (button.GetComponent<WorksBehindWindows>() != null) WorkFromThere(button);
        else if ((PanelManager.FrontYields || Doing.Now is Resting) && button.GetComponent<MayRefuse>()?.Refuses?.Invoke() == true) button.TakePress();
        else ClearTheWayTo(button);
    }

    /// <summary>The button of the HUD, or of the map's, whose key the player has pressed though something lies before it.</summary>
    static KeyTwin? MissedButton() => GuiMgr.panelCache[(int)(RaidUtils.CheckInWorldRaid(Data.CurrentRaidId) ? PanelId.WorldHUD : PanelId.HUD)]
        ?.GetComponentsInChildren<KeyTwin>(includeInactive: true).Find(static twin => twin.Object.ActiveSelf && twin.IsMissed && MayActFromAfar(twin));

    /// <summary>Whether the player can mean the button without seeing it. An answer, on which everything waits, he gives only when it lies before him.</summary>
    static bool MayActFromAfar(KeyTwin button) => !keysOfWindows.Contains(button.Names) && button.GetComponent<Beckons>() == null;

    static void WorkFromThere(KeyTwin button)
    {
        if (Data.myPlayerUnit is { IsDead: false, CanUseRes: true } && button.TakePress()) WidgetEvents.Execute(button.Object, "OnClick");
    }

    static void ClearTheWayTo(KeyTwin button)
    {
        if (PanelManager.StepOut() || WindowCover.Shows) return;
        if (Doing.Now is Resting) Doing.Stop();
        else BuildModeMgr.Instance.MakeRoom(isForWindow: button.GetComponent<IOpensWindow>() != null);
    }

    /// <summary>To be called at the end of each frame.</summary>
    public static void Answer()
    {
        if (WindowCover.Shows) old.Step();
        else old.Begin();
        if (Keys.AnyLeft || KeyTwin.MetDullButton) Beckons.PlayAll();
    }
}
