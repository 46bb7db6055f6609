using Mox.Build;

namespace Mox.Manager;

/// <summary>
/// Decides what a press does. It is offered to everything on the screen from front to back, and the first that wants it keeps it. Buttons take their
/// own presses (<see cref="KeyTwin"/>). If a press is meant for something further back, the covers in front of it close, provided that the press can
/// close them. Otherwise everything that can be pressed lights up.
/// </summary>
public static class Road
{
    /// <summary>
    /// From front to back. <see cref="PanelManager.Windows"/> stands for all windows; the "yields" in a window's file says whether it closes.
    /// </summary>
    static readonly Cover[] covers = [PanelManager.Windows, CameraManager.Flight, Conjuring.Cast, Resting.Bed, BuildModeMgr.View];

    /// <summary>
    /// What Escape ends if it hasn't closed a cover, in this order. If there is nothing to end, the player is asked whether to leave the game.
    /// </summary>
    static readonly (string Name, Func<bool> Ends)[] endings =
    [
        ("closes what he has just opened", static () => PanelManager.DropAwaited()), ("gives up the aim", GUI.SkillAreaPanel.GiveUp),
        ("ends what he does", Doing.Escape), ("lets go whom he has chosen", CurrentTarget.GiveUp),
    ];

    const string NoChatNow = "1000303";

    /// <summary>The cover that kept the last press from reaching the game.</summary>
    static string barrier = "";

    /// <summary>When Escape was last pressed, and when it last brought up the question whether to leave.</summary>
    static double escapedAt = double.NegativeInfinity, askedAt = double.NegativeInfinity;
    /// <summary>Whether the player is pressing Escape again and again, without a pause.</summary>
    static bool escapesOn;

    static Road() => GameLoop.Resetting += static () => escapedAt = askedAt = double.NegativeInfinity;

    /// <summary>Call this when the player presses a key, or the mouse ("None"), before anything else gets the press.</summary>
    public static void MakeRoom(Key key)
    {
        barrier = "";
        if (MoxMain.Instance?.IsResting == true)
        {
            Take(key, "brings the player back");
            return;
        }
        if (key == Key.Escape) (escapesOn, escapedAt) = (Sight.IsNew(escapedAt), Sight.Now);
        // A cutscene covers everything else.
        if (key == Key.Escape && Keys.Pressed(key) && Cutscene.SkipOne()) End(key, "skips the film");
        // The player can't have read the question yet, so this press isn't his answer.
        else if (key == Key.Escape && Sight.IsNew(askedAt)) LeaveAtOnce();
        // Escape closes a window that has just opened by itself. Any other key was meant for what the player saw before, so that window makes way.
        if (key == Key.Escape) return;
        Unasked.Instance.MakeRoom();
        if (key != Key.None && !Keys.Pressed(key)) return;
        var under = key == Key.None ? UnderMouse() : default;
        // Clicking the stick is the same as pressing the walking keys. A click next to the stick is meant for the world, although the stick accepts
        // touches there.
        var stick = under.What?.GetComponent<GUI.Common.SimpleJoyStick>();
        if (WalkKeys.Begin(key) || stick is { IsUnderFinger: true }) Clear(Way.Step);
        else if (ButtonBehind(key) is { } button) MakeRoomFor(button, key);
        else if (key == Key.None && (under.What == null || under.IsBehind || stick != null)) Clear(Way.Click);
    }

    /// <summary>For a button that is covered by something: decides whether its press works there, is refused, or closes the covers.</summary>
    static void MakeRoomFor(SceneObject button, Key key)
    {
        if (IsGameHidden) return;
        if (button.GetComponent<WorksBehindWindows>() != null)
        {
            if (Data.myPlayerUnit is { IsDead: false, CanUseRes: true }) Give(key, button);
        }
        else if (key == Key.E)
        {
            // If the player repeats a press at once, it must not close what the first press has opened.
            if (Sight.Allows(key, default, null)) Clear(Way.GoOn, key);
        }
        // If the button's window is already open, the button closes it, as its key does.
        else if (button.GetComponent<OpensPanel>() is { } opens && PanelManager.CrossOf(opens.panel) is { } cross) Give(key, cross);
        else if (button.GetComponent<IOpensWindow>() != null)
        {
            Clear(Way.Menu);
            // The chat covers nothing, so it opens next to whatever remains, such as a dialogue, a tutorial or build mode.
            if (button.GetComponent<OpensPanel>() is { OpensBeside: true } && ButtonBehind(key) == button) Give(key, button);
        }
        // The hero can't do this now, so the player is told why, and his window stays open.
        else if (LeadsOut(Way.Attack) && button.GetComponent<MayRefuse>()?.Refuses?.Invoke() == true) Take(key, "refused");
        else Clear(Way.Attack);
    }

    /// <summary>Whether the player is watching a cutscene or the loading screen, so that he can't mean any button behind it.</summary>
    static bool IsGameHidden => Cutscene.HoldsHero || PanelManager.IsLoadingShown;

    static SceneObject? Hud => GUI.GuiMgr.panelCache[(int)(RaidUtils.CheckInWorldRaid(Data.CurrentRaidId) ? GUI.PanelId.WorldHUD : GUI.PanelId.HUD)];

    /// <summary>The button of the HUD, or of the map's HUD, that the player has pressed even though something covers it.</summary>
    static SceneObject? ButtonBehind(Key key) => (key == Key.None ? ButtonUnderMouse() : WithKey(key)) is { } button && button.GetComponentInParent<StaysBehindWindows>() == null ? button : null;

    /// <summary>The rule of a button that is hidden because it can't be used at the moment.</summary>
    static MayRefuse? RuleOf(Key key) => Hud?.GetComponentsInChildren<KeyTwin>(includeInactive: true).Find(twin => !twin.Object.ActiveSelf && twin.IsMissed(key))?.GetComponent<MayRefuse>();

    static SceneObject? WithKey(Key key) => Hud?.GetComponentsInChildren<KeyTwin>(includeInactive: true).Find(twin => twin.Object.ActiveSelf && twin.IsMissed(key))?.Object;

    /// <summary>The button under the mouse that is visible behind a window.</summary>
    static SceneObject? ButtonUnderMouse() =>
        UnderMouse() is { IsBehind: true, What: { } behind } && Hud?.GetComponentsInChildren<Button>().Exists(button => button.Object == behind) == true ? behind : null;

    /// <summary>What the player sees under the mouse, which may be behind a window; null for the world.</summary>
    static (SceneObject? What, bool IsBehind) UnderMouse()
    {
        List<SceneObject> hits = [];
        WidgetEvents.HitAll(Touches.Current!.Position, hits);
        var seen = hits.Find(static hit => hit.GetComponent<WindowCover>() == null);
        return (seen, seen != hits.FirstOrDefault());
    }

    /// <summary>Takes the press, so that nothing else gets it.</summary>
    static bool Take(Key key, string by)
    {
        if (key != Key.None) return Keys.Take(key, by);
        Keys.Journal?.Invoke($"the mouse: {by}");
        return Touches.Current!.NoClick = true;
    }

    /// <summary>Gives the press to that button, whatever covers it. The second click of a double click does nothing.</summary>
    static void Give(Key key, SceneObject button)
    {
        var isMeant = key != Key.None || Sight.Allows(key, Touches.Current!.Position, button);
        if (Take(key, button.Path) && isMeant) WidgetEvents.Execute(button, "OnClick");
    }

    /// <summary>Takes a press that has ended something. If the player repeats the press at once, it does nothing.</summary>
    static bool End(Key key, string by)
    {
        Sight.NoteGone(key);
        return Keys.Take(key, by);
    }

    /// <summary>
    /// Whether the player can use the buttons of the HUD, even if he has to close something first. If he can't, because of a cutscene, a dialogue or
    /// the hero's death, that is the reason why a key does nothing, and its button's own rule would give the wrong one.
    /// </summary>
    public static bool LeadsToHud => !IsGameHidden
        && (LeadsOut(Way.Attack) || Hud?.GetComponentsInChildren<KeyTwin>().Exists(static twin => WidgetEvents.InReach(twin.Object)) == true);

    static bool LeadsOut(Way way) => Array.Find(covers, static cover => cover.LeftBy() != null)?.LeftBy() is { } ways && ways.HasFlag(way);

    /// <summary>Closes what covers the game, from front to back, up to the first cover that the press can't close.</summary>
    /// <param name="key">If given, the press of this key is used up by closing one cover.</param>
    static bool Clear(Way way, Key key = Key.None)
    {
        foreach (var cover in covers)
            while (cover.LeftBy() is { } ways)
            {
                if (ways.HasFlag(way) && cover.Leave())
                {
                    if (key != Key.None) return End(key, $"leaves {cover.Name}");
                    continue;
                }
                barrier = cover.Name;
                return false;
            }
        return false;
    }

    /// <summary>Call this once a frame, after everything else that may take Escape.</summary>
    public static void Escape()
    {
        if (!Keys.Pressed(Key.Escape) || Clear(Way.Escape, Key.Escape) || barrier != "") return;
        foreach (var (name, ends) in endings)
            if (ends())
            {
                End(Key.Escape, name);
                return;
            }
        AskToQuit();
    }

    static void AskToQuit()
    {
        const string Title = "1000301", Question = "1000294", WithGuests = "1000297", Leave = "1000296", Stay = "1000295";
        Keys.Take(Key.Escape, "asks whether to leave");
        askedAt = Sight.Now;
        // A player who is quickly closing one thing after another doesn't mean to leave the game.
        if (!escapesOn) InputManager.PressOnce();
        new GUI.MessageBox(Title, MoxMain.HasGuests?.Invoke() == true ? WithGuests : Question) { Yes = Leave, No = Stay, Event = EventConstants.BC_GAME_QUIT }.Show();
    }

    static void LeaveAtOnce()
    {
        if (Keys.Take(Key.Escape, "the second of two quick presses")) InputManager.PressAgain();
    }

    /// <summary>
    /// Call this at the end of each frame. If nothing has taken a press, its hidden button's rule tells the player why, or everything that can be
    /// pressed lights up.
    /// </summary>
    public static void Answer()
    {
        foreach (var key in Keys.Left) if (LeadsToHud && RuleOf(key)?.Refuses?.Invoke() == true) Take(key, "refused");
        foreach (var key in Keys.Left) Keys.Journal?.Invoke($"{key}: nobody{(barrier == "" ? "" : $", since {barrier} lies before the game")}");
        if (KeyTwin.WasVain || Keys.Left.Length > 0) GUI.Beckons.PlayAll();
        if (Keys.Left.Contains(Key.Enter) && Hud != null) GuiUtils.ShowNotice(NoChatNow);
    }
}
