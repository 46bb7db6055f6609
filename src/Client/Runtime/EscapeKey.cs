namespace Mox.Manager;

/// <summary>
/// What Escape does when no text field and no window has taken it: the first of these that has something to end takes it. If there is nothing, the
/// player is asked whether to leave the game.
/// </summary>
static class EscapeKey
{
    /// <summary>Who presses again within so many seconds still means what the last press has ended.</summary>
    const double Haste = 0.7;

    static readonly Func<bool>[] owners =
    [
        Cutscene.SkipOne,
        static () => Keys.WasTakenWithin(Key.Escape, Haste) || PanelManager.HasJustGone || PanelManager.IsPanelOpened(PanelId.SWITCHLOADING),
        GUI.SkillAreaPanel.GiveUp,
        Doing.Escape,
        Meant.GiveUp,
        WarnsFirst,
        ClearsView,
    ];

    /// <summary>Who has just been busy, or is in a fight, wants to get out of that by his second press, and not out of the game.</summary>
    const Calm Idleness = Calm.Peace | Calm.Safety | Calm.View;
    const double Pause = 1.5;

    /// <summary>For so many seconds the player can press again to be asked whether to leave, in spite of what has come before the question.</summary>
    const double Patience = 4;

    /// <summary>"clearedAt" is when he began to clear notices.</summary>
    static double busyAt, warnedAt, clearedAt;

    static EscapeKey()
    {
        Forget();
        GameLoop.Resetting += Forget;
    }

    static void Forget() => (busyAt, warnedAt, clearedAt) = (0, double.NegativeInfinity, double.NegativeInfinity);

    /// <summary>Whether the player was idle before this press. Only then is it the first of the two that end the game: see <see cref="InputManager"/>.</summary>
    internal static bool WasIdle => Clock.UnscaledTime - busyAt > Pause;

    /// <summary>To be called once a frame, before <see cref="InputManager"/>, which doesn't see the presses that somebody has taken here.</summary>
    public static void Step()
    {
        if (!Keys.Pressed(Key.Escape))
        {
            if (Doing.Now != null || GUI.Passing.Shows || !Unasked.Instance.HandsAreStill || !Idleness.Reigns()) busyAt = Clock.UnscaledTime;
        }
        else if (Array.Exists(owners, static takes => takes())) Keys.Take(Key.Escape);
        // On the map there is no hero who could lie fallen, and his unit counts as dead.
        else if (RaidUtils.CheckInWorldRaid(Data.CurrentRaidId) || Data.myPlayerUnit is not { IsDead: true }) AskToQuit();
    }

    static bool HasJustWarned => Clock.UnscaledTime - warnedAt < Patience;

    /// <summary>
    /// In a fight he couldn't strike back behind the question, and on a journey he may only want to turn back. So it comes after a second press, for which
    /// he has some seconds.
    /// </summary>
    static bool WarnsFirst()
    {
        const string InFight = "3500006", OnTheWay = "3500007";
        var warning = FightManager.IsInFight || FightManager.IsHunted ? InFight : WorldMapMgr.Instance.IsMarching ? OnTheWay : null;
        if (warning == null || HasJustWarned) return false;
        warnedAt = Clock.UnscaledTime;
        GuiUtils.ShowNotice(warning);
        return true;
    }

    /// <summary>
    /// One notice may follow the other, and the player clears them all. But if he still has to press after some seconds, he wants to leave: where notices
    /// never end, he couldn't otherwise.
    /// </summary>
    static bool ClearsView()
    {
        const double Clearing = 3;
        var since = Clock.UnscaledTime - clearedAt;
        if (HasJustWarned || since is > Clearing and < Clearing + Patience || !GUI.Passing.EndAll()) return false;
        if (since > Clearing) clearedAt = Clock.UnscaledTime;
        return true;
    }

    static void AskToQuit()
    {
        const string Title = "1000301", Question = "1000294", QuickQuestion = "1000302", Leave = "1000296", Stay = "1000295";
        var question = Data.myPlayerUnit == null ? Question : QuickQuestion;
        new MessageBox(Title, question) { Yes = Leave, No = Stay, Event = EventConstants.BC_GAME_QUIT }.Show();
    }
}
