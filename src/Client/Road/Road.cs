using Mox.Build;

namespace Mox.Manager;

/// <summary>
/// The road of a press: from what lies in front to what lies behind, and the first that takes it keeps it. Buttons take theirs by themselves (<see
/// cref="KeyTwin"/>). For a press that means something farther behind, what lies before that makes room, if the press leads out of it. Otherwise what can be
/// pressed lights up.
/// </summary>
public static class Road
{
    /// <summary>From front to back. What a window's file says about "yields" is the part of <see cref="PanelManager.Windows"/>.</summary>
    static readonly Cover[] covers = [PanelManager.Windows, CameraManager.Flight, Conjuring.Cast, Resting.Bed, BuildModeMgr.View];

    /// <summary>What Escape ends, from the first to the last, when it has led out of no cover. If there is nothing to end, the player is asked whether to leave the game.</summary>
    static readonly (string Name, Func<bool> Ends)[] endings =
    [
        ("closes what he has just opened", static () => PanelManager.DropAwaited()), ("gives up the aim", GUI.SkillAreaPanel.GiveUp),
        ("ends what he does", Doing.Escape), ("lets go whom he has chosen", CurrentTarget.GiveUp),
    ];

    const string NoChatNow = "1000303";

    /// <summary>What kept the last press from the game.</summary>
    static string barrier = "";

    /// <summary>When Escape was last pressed, and when that has last brought the question whether to leave.</summary>
    static double escapedAt = double.NegativeInfinity, askedAt = double.NegativeInfinity;
    /// <summary>Whether the player goes on pressing Escape, without a pause.</summary>
    static bool escapesOn;

    static Road() => GameLoop.Resetting += static () => escapedAt = askedAt = double.NegativeInfinity;

    /// <summary>To be called when the player presses a key, or the mouse ("None"), before anybody gets the press.</summary>
    public static void MakeRoom(Key key)
    {
        barrier = "";
        if (MoxMain.Instance?.HasHungUp == true)
        {
            Take(key, "brings the player back");
            return;
        }
        if (key == Key.Escape) (escapesOn, escapedAt) = (Sight.IsNew(escapedAt), Sight.Now);
        // A film lies in front of everything else.
        if (key == Key.Escape && Keys.Pressed(key) && Cutscene.SkipOne()) End(key, "skips the film");
        // The player can't have read the question yet, so this is no answer to it.
        else if (key == Key.Escape && Sight.IsNew(askedAt)) LeaveAtOnce();
        // Escape closes what has just opened by itself. Any other key was meant for what the player saw before that.
        if (key == Key.Escape) return;
        Unasked.Instance.MakeRoom();
        if (key != Key.None && !Keys.Pressed(key)) return;
        var under = key == Key.None ? UnderMouse() : default;
        // The stick is the twin of the walking keys. Beside it the mouse means the world, though the stick takes touches there.
        var stick = under.What?.GetComponent<GUI.Common.SimpleJoyStick>();
        if (WalkKeys.Begin(key) || stick is { IsUnderFinger: true }) Clear(Way.Step);
        else if (ButtonBehind(key) is { } button) MakeRoomFor(button, key);
        else if (key == Key.None && (under.What == null || under.IsBehind || stick != null)) Clear(Way.Click);
    }

    /// <summary>Decides for a button that lies behind something whether its press works there, is refused, or clears the way to it.</summary>
    static void MakeRoomFor(SceneObject button, Key key)
    {
        if (IsGameHidden) return;
        if (button.GetComponent<WorksBehindWindows>() != null)
        {
            if (Data.myPlayerUnit is { IsDead: false, CanUseRes: true }) Give(key, button);
        }
        else if (key == Key.E)
        {
            // The press that has opened something, repeated at once, must not close it again.
            if (Sight.Allows(key, default, null)) Clear(Way.GoOn, key);
        }
        // The button of an open window does what its key does there: it closes the window.
        else if (button.GetComponent<OpensPanel>() is { } opens && PanelManager.CrossOf(opens.panel) is { } cross) Give(key, cross);
        else if (button.GetComponent<IOpensWindow>() != null)
        {
            Clear(Way.Menu);
            // The chat covers nothing, so it opens beside what stays, such as a dialogue, a lesson or the view for building.
            if (button.GetComponent<OpensPanel>() is { OpensBeside: true } && ButtonBehind(key) == button) Give(key, button);
        }
        // The hero can't do it now: the player is told why, and his window stays open.
        else if (LeadsOut(Way.Attack) && button.GetComponent<MayRefuse>()?.Refuses?.Invoke() == true) Take(key, "refused");
        else Clear(Way.Attack);
    }

    /// <summary>Whether the player sees a film or the loading screen: no button behind them has a meaning for him.</summary>
    static bool IsGameHidden => Cutscene.HoldsHero || PanelManager.IsLoadingShown;

    static SceneObject? Hud => GUI.GuiMgr.panelCache[(int)(RaidUtils.CheckInWorldRaid(Data.CurrentRaidId) ? GUI.PanelId.WorldHUD : GUI.PanelId.HUD)];

    /// <summary>The button of the HUD, or of the map's, that the player has pressed though something lies before it.</summary>
    static SceneObject? ButtonBehind(Key key) => (key == Key.None ? ButtonUnderMouse() : WithKey(key)) is { } button && button.GetComponentInParent<StaysBehindWindows>() == null ? button : null;

    /// <summary>The rule of a button that hides itself while it is of no use.</summary>
    static MayRefuse? RuleOf(Key key) => Hud?.GetComponentsInChildren<KeyTwin>(includeInactive: true).Find(twin => !twin.Object.ActiveSelf && twin.IsMissed(key))?.GetComponent<MayRefuse>();

    static SceneObject? WithKey(Key key) => Hud?.GetComponentsInChildren<KeyTwin>(includeInactive: true).Find(twin => twin.Object.ActiveSelf && twin.IsMissed(key))?.Object;

    /// <summary>The button that shows through the cover of a window.</summary>
    static SceneObject? ButtonUnderMouse() =>
        UnderMouse() is { IsBehind: true, What: { } behind } && Hud?.GetComponentsInChildren<Button>().Exists(button => button.Object == behind) == true ? behind : null;

    /// <summary>What the player sees under the mouse, which may be behind the cover of a window; null for the world.</summary>
    static (SceneObject? What, bool IsBehind) UnderMouse()
    {
        List<SceneObject> hits = [];
        WidgetEvents.HitAll(Touches.Current!.Position, hits);
        var seen = hits.Find(static hit => hit.GetComponent<WindowCover>() == null);
        return (seen, seen != hits.FirstOrDefault());
    }

    /// <summary>Takes the press from all others.</summary>
    static bool Take(Key key, string by)
    {
        if (key != Key.None) return Keys.Take(key, by);
        Keys.Journal?.Invoke($"the mouse: {by}");
        return Touches.Current!.NoClick = true;
    }

    /// <summary>Gives the press to that button, whatever lies before it. The second click of a double click does nothing.</summary>
    static void Give(Key key, SceneObject button)
    {
        var isMeant = key != Key.None || Sight.Allows(key, Touches.Current!.Position, button);
        if (Take(key, button.Path) && isMeant) WidgetEvents.Execute(button, "OnClick");
    }

    /// <summary>Takes the press by which the player has ended something. If he presses the key again at once, that does nothing.</summary>
    static bool End(Key key, string by)
    {
        Sight.NoteGone(key);
        return Keys.Take(key, by);
    }

    /// <summary>
    /// Whether the player can get at the buttons of the HUD, if only by leaving what lies before them. Otherwise that alone keeps a key from doing anything: a film, a
    /// talk, the hero's death. What the key would lack in the game is then no answer.
    /// </summary>
    public static bool LeadsToHud => !IsGameHidden
        && (LeadsOut(Way.Attack) || Hud?.GetComponentsInChildren<KeyTwin>().Exists(static twin => WidgetEvents.InReach(twin.Object)) == true);

    static bool LeadsOut(Way way) => Array.Find(covers, static cover => cover.LeftBy() != null)?.LeftBy() is { } ways && ways.HasFlag(way);

    /// <summary>Ends what lies before the game, from the front to the first from which the press doesn't lead out.</summary>
    /// <param name="key">The key whose press is used up by that.</param>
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

    /// <summary>To be called once a frame, after all who may take Escape.</summary>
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
        // Who closes one thing after the other in haste doesn't mean to leave.
        if (!escapesOn) InputManager.PressOnce();
        new GUI.MessageBox(Title, MoxMain.HasGuests?.Invoke() == true ? WithGuests : Question) { Yes = Leave, No = Stay, Event = EventConstants.BC_GAME_QUIT }.Show();
    }

    static void LeaveAtOnce()
    {
        if (Keys.Take(Key.Escape, "the second of two quick presses")) InputManager.PressAgain();
    }

    /// <summary>To be called at the end of each frame: what nobody has taken is refused by the rule that has hidden its button, or shows the player what he can press.</summary>
    public static void Answer()
    {
        foreach (var key in Keys.Left) if (LeadsToHud && RuleOf(key)?.Refuses?.Invoke() == true) Take(key, "refused");
        foreach (var key in Keys.Left) Keys.Journal?.Invoke($"{key}: nobody{(barrier == "" ? "" : $", since {barrier} lies before the game")}");
        if (KeyTwin.WasVain || Keys.Left.Length > 0) GUI.Beckons.PlayAll();
        if (Keys.Left.Contains(Key.Enter) && Hud != null) GuiUtils.ShowNotice(NoChatNow);
    }
}
