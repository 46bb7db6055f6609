namespace Mox.Manager;

/// <summary>
/// Opens panels that the player hasn't asked for, one at a time. Each waits for the conditions in its file, and is dropped if its news is no longer
/// true. When a danger comes up, the open panel is closed, and opens again afterwards. What the player has opened himself, only he
/// closes, but for the blow that begins a fight.
/// </summary>
public sealed class Unasked : Singleton<Unasked>
{
    /// <param name="About">What the notice is about; while one waits, another about the same is not added.</param>
    /// <param name="Open">Opens the panel. It is called only when the notice's turn comes, so the text says what is true then.</param>
    /// <param name="IsTrue">Whether what the notice tells is still true; when it isn't, the notice is dropped.</param>
    /// <param name="MeetsHim">Whether it belongs to where the hero has just walked, and so waits neither until the player lets go of the keys, nor for
    /// enemies who stand there.</param>
    sealed record Notice(PanelId Panel, object? About, Action Open, Func<bool> IsTrue, bool MeetsHim)
    {
        public bool IsTime => !Keys.Typing && (MeetsHim ? WaitsFor(Panel) & ~(Calm.Hands | Calm.Solitude) : WaitsFor(Panel)).Reigns();
        /// <summary>Whether the panel has made room for a press once. If the player presses on, it would come and go for ever.</summary>
        public bool HasMadeRoom { get; set; }
        /// <summary>For how many seconds the panel shows, if it closes by itself; how much of that is left when it has to give way.</summary>
        public double Left { get; set; } = double.PositiveInfinity;
        public double GoesAt { get; set; } = double.PositiveInfinity;
    }

    /// <summary>If one of these conditions ends, the open panel is closed. The other conditions only delay panels that aren't open yet.</summary>
    const Calm Dangers = Calm.Peace | Calm.Safety;
    /// <summary>A panel that closes by itself doesn't come again for fewer seconds than these.</summary>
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
    /// Whether the panel's conditions hold now, and nobody is typing: no panel opens over his line. For scripts that open a panel by themselves, such as a
    /// tutorial.
    /// </summary>
    public static bool IsTimeFor(PanelId panel) => !Keys.Typing && WaitsFor(panel).Reigns();

    /// <summary>The same for what belongs to a window, or to something that has begun already: the player is busy with that, and needn't rest or be alone.</summary>
    public static bool MayGoOn(PanelId panel) => !Keys.Typing && (WaitsFor(panel) & ~(Calm.Rest | Calm.Hands | Calm.Solitude)).Reigns();

    /// <summary>A check that is true as long as the hero stays in the place where he is now.</summary>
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

    /// <summary>Called in every frame: closes the open notice when it is no longer true or a danger comes up, or else opens the next.</summary>
    internal void Step()
    {
        // The beginning of a fight ends a dialogue even if the player has begun it himself, since he can talk to that person again. Whoever he talks to
        // during the fight, he has seen the fight.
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
    /// Called when the player presses something. If the panel is still loading, or has come so recently that he can't have seen it, he means the game behind
    /// it: the panel goes, the press reaches the game, and the panel comes again later.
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

    /// <summary>Tells a panel that it is being closed only because of a danger, or because the player has opened something else.</summary>
    const string Interrupted = "interrupted";

    /// <summary>Closes the panel that has opened by itself. If its news is still true, it opens again as soon as its conditions hold.</summary>
    internal void GiveWay()
    {
        if (shown is not { } open) return;
        PanelManager.TakeAway(open.Panel, Interrupted);
        (open.Left, open.GoesAt) = (Math.Min(open.Left, open.GoesAt - Clock.RealNow), double.PositiveInfinity);
        if (open.IsTrue() && open.Left > Glance) waiting.Insert(0, open);
    }

    /// <summary>
    /// For how long a panel shows that closes by itself after so many seconds. If it has opened without the player's doing and had to give way, only the rest
    /// of its time is left.
    /// </summary>
    public double TimeFor(PanelId panel, double seconds)
    {
        if (shown is not { } notice || notice.Panel != panel) return seconds;
        notice.Left = Math.Min(notice.Left, seconds);
        notice.GoesAt = Clock.RealNow + notice.Left;
        return notice.Left;
    }

    /// <summary>
    /// Notes that the player himself has opened the panel again, so that dangers no longer close it. A dialogue opens again for each of its
    /// lines, which doesn't count. Advice that lies where somebody begins to talk comes again when he has done so.
    /// </summary>
    /// <returns>Whether the panel opens by itself.</returns>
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
    /// To be called when an enemy's blow begins a fight: closes the windows behind which the player couldn't strike back, and says why. While he is being
    /// asked something there, they stay, since the question belongs to them; so does one in which he types. Then he only reads that he is attacked. From a
    /// bed or a shower, which hide the game's buttons, he gets up. What he opens during the fight, only he closes. What has come by itself goes with the
    /// peace, and comes again.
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
