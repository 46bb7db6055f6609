namespace Mox.Manager;

/// <summary>
/// Opens panels that the player hasn't asked for, one at a time. Each waits for the conditions in its file, and is dropped if it is out of date by then. Danger
/// closes the open panel, which opens again afterwards. Panels that the player has opened stay open, except when a fight begins.
/// </summary>
public sealed class Unasked : Singleton<Unasked>
{
    /// <param name="About">What the notice is about. While it waits, a second one about the same thing isn't added.</param>
    /// <param name="Open">Opens the panel. Called only when it is the notice's turn, so that the text is up to date.</param>
    /// <param name="IsTrue">Whether the notice is still true; when it isn't, it is dropped.</param>
    /// <param name="MeetsHim">Whether the hero has just walked into what the notice is about. It then appears even if the player is holding a key or enemies
    /// are standing nearby.</param>
    sealed record Notice(PanelId Panel, object? About, Action Open, Func<bool> IsTrue, bool MeetsHim)
    {
        public bool IsTime => !Keys.Typing && (MeetsHim ? WaitsFor(Panel) & ~(Calm.Hands | Calm.Solitude) : WaitsFor(Panel)).Reigns();
        /// <summary>
        /// Whether the panel has already made room for a press. It does so only once, or it would keep coming and going while the player goes on pressing.
        /// </summary>
        public bool HasMadeRoom { get; set; }
        /// <summary>How many seconds the panel still has to show, if it closes by itself. Kept when danger interrupts it.</summary>
        public double Left { get; set; } = double.PositiveInfinity;
        public double GoesAt { get; set; } = double.PositiveInfinity;
    }

    /// <summary>The open panel closes when one of these conditions ends. The others only delay panels that aren't open yet.</summary>
    const Calm Dangers = Calm.Peace | Calm.Safety;
    /// <summary>An interrupted panel with no more seconds left than this doesn't open again.</summary>
    const double Glance = 2;
    const string Attacked = "5300008", AttackedAndClosed = "5300006";

    readonly List<Notice> waiting = [];
    Notice? shown, opening;
    bool wasInPeace;
    double unseenAt;

    public bool Shows => shown != null;
    internal bool HasOpened(PanelId panel) => shown?.Panel == panel;

    /// <summary>The conditions that the panel's file names.</summary>
    static Calm WaitsFor(PanelId panel) => GuiMgr.panelCache.GetUICacheEntry((int)panel)?.WaitsFor ?? default;

    /// <summary>
    /// Whether the panel's conditions hold now and the player isn't typing, since a panel would cover his text. For scripts that open a panel by themselves,
    /// such as a tutorial.
    /// </summary>
    public static bool IsTimeFor(PanelId panel) => !Keys.Typing && WaitsFor(panel).Reigns();

    /// <summary>
    /// The same for a panel that belongs to an open window, or to something already under way: the player is busy with that, so the hero needn't be standing
    /// still or alone.
    /// </summary>
    public static bool MayGoOn(PanelId panel) => !Keys.Typing && (WaitsFor(panel) & ~(Calm.Rest | Calm.Hands | Calm.Solitude)).Reigns();

    /// <summary>A check that stays true as long as the hero is in his current place.</summary>
    internal static Func<bool> Here()
    {
        var place = Data.CurrentRaidId;
        return () => Data.CurrentRaidId == place;
    }

    internal void Ask(PanelId panel, object? about, Action open, Func<bool>? isTrue = null, bool meetsHim = false)
    {
        if ((WaitsFor(panel) & ~(Calm.Hands | Calm.Safety)) == default) Log.Error($"the file of the panel {panel} doesn't say what it waits for");
        if (!waiting.Exists(other => other.Panel == panel && Equals(other.About, about))) waiting.Add(new Notice(panel, about, open, isTrue ?? (static () => true), meetsHim));
    }

    /// <summary>Called in every frame. Closes the open panel when it is out of date or the hero is in danger; if none is open, opens the next one.</summary>
    internal void Step()
    {
        // The beginning of a fight ends even a dialogue that the player started, since he can talk to that person again. If he starts one during the fight, he
        // knows about the fight, so it stays open.
        var isInPeace = Calm.Peace.Reigns();
        if (shown == null && wasInPeace && !isInPeace && PanelManager.IsPanelOpened(PanelId.DIALOG))
        {
            PanelManager.TakeAway(PanelId.DIALOG);
            if (FightManager.IsInFight) GuiUtils.ShowNotice(AttackedAndClosed);
        }
        wasInPeace = isInPeace;
        waiting.RemoveAll(static notice => !notice.IsTrue());
        if (shown is { } open)
        {
            if (!open.IsTrue() || !(WaitsFor(open.Panel) & Dangers).Reigns()) GiveWay();
            else if (!PanelManager.IsPanelOpened(open.Panel)) unseenAt = Sight.Now;
        }
        else if (waiting.Find(static notice => notice.IsTime) is { } next)
        {
            waiting.Remove(next);
            (opening, unseenAt) = (next, Sight.Now);
            try { next.Open(); }
            finally { opening = null; }
        }
    }

    /// <summary>
    /// Called when the player presses something. If the panel is still loading or has only just appeared, he can't have seen it, so he means the game behind
    /// it: the panel closes, the press reaches the game, and the panel comes back later.
    /// </summary>
    internal void MakeRoom()
    {
        if (shown is not { } notice || !WaitsFor(notice.Panel).HasFlag(Calm.Hands)) return;
        if (PanelManager.IsPanelOpened(notice.Panel))
        {
            if (notice.HasMadeRoom || !Sight.IsNew(unseenAt)) return;
            notice.HasMadeRoom = true;
        }
        GiveWay();
    }

    /// <summary>Tells a panel that it is closing only because of danger, or because the player has opened something else.</summary>
    const string Interrupted = "interrupted";

    /// <summary>Closes the panel that has opened by itself. If its news is still true, the panel opens again once its conditions hold.</summary>
    internal void GiveWay()
    {
        if (shown is not { } open) return;
        PanelManager.TakeAway(open.Panel, Interrupted);
        (open.Left, open.GoesAt) = (Math.Min(open.Left, open.GoesAt - Clock.RealNow), double.PositiveInfinity);
        if (open.IsTrue() && open.Left > Glance) waiting.Insert(0, open);
    }

    /// <summary>
    /// How long a panel that closes by itself stays open, given its full time in seconds. If it opened by itself and was interrupted, it gets only the rest of
    /// that time.
    /// </summary>
    public double TimeFor(PanelId panel, double seconds)
    {
        if (shown is not { } notice || notice.Panel != panel) return seconds;
        notice.Left = Math.Min(notice.Left, seconds);
        notice.GoesAt = Clock.RealNow + notice.Left;
        return notice.Left;
    }

    /// <summary>
    /// Call this when a panel opens. If the player has opened the current notice again himself, danger no longer closes it, except for a dialogue, which opens
    /// again for each of its lines. If a dialogue begins while a notice is open, the notice closes and comes back afterwards.
    /// </summary>
    /// <returns>Whether the panel has opened by itself.</returns>
    internal bool NoteOpened(PanelId panel)
    {
        if (opening?.Panel == panel) shown = opening;
        else if (shown?.Panel == panel) shown = panel == PanelId.DIALOG ? shown : null;
        else if (panel == PanelId.DIALOG) GiveWay();
        return opening?.Panel == panel;
    }

    internal void NoteClosed(PanelId panel)
    {
        if (shown?.Panel == panel) shown = null;
    }

    /// <summary>
    /// Call this when an enemy's hit begins a fight. Closes the windows that keep the player from fighting back, and says why. If he is being asked a question,
    /// all windows stay open, since it may be about them; a window that he is typing in stays open, too. He is then only told about the attack. A hero who is
    /// resting, which hides the game's buttons, gets up.
    /// </summary>
    internal static void YieldToFight()
    {
        var open = PanelManager.IsPanelOpened(PanelId.MESSAGE) ? [] : Array.FindAll(PanelManager.Yielding, static panel => !Instance.HasOpened(panel));
        foreach (var panel in open) PanelManager.TakeAway(panel);
        var rests = Doing.Now is Resting;
        if (rests) Doing.Stop();
        if (open.Length > 0 && !WindowCover.Shows) GuiUtils.ShowNotice(AttackedAndClosed);
        else if (rests || WindowCover.Shows || Keys.Typing) GuiUtils.ShowNotice(Attacked);
    }

    /// <summary>Called at logout, since another player may log in next.</summary>
    internal void Forget()
    {
        waiting.Clear();
        shown = null;
    }
}
