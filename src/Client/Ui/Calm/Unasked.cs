using Mox.GUI;

namespace Mox.Manager;

/// <summary>
/// What opens without the player's doing: one thing at a time, when what its panel waits for has come, and only if it is still true by then.
/// A danger takes it from his view; afterwards it comes again.
/// </summary>
public sealed class Unasked : Singleton<Unasked>
{
    /// <param name="About">The same is asked for only once.</param>
    /// <param name="Open">Called when its turn comes; so it says what is true then.</param>
    /// <param name="IsTrue">What it belongs to: the notice goes with that.</param>
    sealed record Notice(PanelId Panel, object? About, Action Open, Func<bool> IsTrue);

    /// <summary>Only these also end what is open.</summary>
    const Calm Dangers = Calm.Peace | Calm.Safety;
    /// <summary>Seconds after the last key or touch: who has just used his hands may be about to do so again.</summary>
    const double Pause = 0.6;

    readonly List<Notice> waiting = [];
    Notice? shown, opening;
    double handsUsedAt = double.NegativeInfinity;

    public bool Shows => shown != null;
    internal bool HandsAreStill => Clock.RealNow - handsUsedAt > Pause;

    /// <summary>What its file says.</summary>
    static Calm WaitsFor(PanelId panel) => GuiMgr.panelCache.GetUICacheEntry((int)panel)?.WaitsFor ?? default;

    /// <summary>For scripts: a lesson, too, has a panel that says what it waits for.</summary>
    public static bool IsTimeFor(PanelId panel) => WaitsFor(panel).Reigns();

    /// <summary>For a notice that belongs to the place where it is asked for.</summary>
    internal static Func<bool> Here()
    {
        var place = GameDataMgr.Instance.CurrentRaidId;
        return () => GameDataMgr.Instance.CurrentRaidId == place;
    }

    internal void Ask(PanelId panel, object? about, Action open, Func<bool>? isTrue = null)
    {
        if (WaitsFor(panel) == default) Log.Error($"the file of the panel {panel} doesn't say what it waits for");
        if (!waiting.Exists(other => other.Panel == panel && Equals(other.About, about))) waiting.Add(new Notice(panel, about, open, isTrue ?? (static () => true)));
    }

    /// <summary>In every frame.</summary>
    internal void Step()
    {
        if (Keys.AnyHeld || Touches.All.Count > 0) handsUsedAt = Clock.RealNow;
        // Whoever he talked to can be asked again.
        if (shown == null && PanelManager.IsPanelOpened(PanelId.DIALOG) && !Calm.Peace.Reigns()) PanelManager.Close(PanelId.DIALOG);
        waiting.RemoveAll(static notice => !notice.IsTrue());
        if (shown is { } open)
        {
            if (open.IsTrue() && (WaitsFor(open.Panel) & Dangers).Reigns()) return;
            PanelManager.Close(open.Panel, Interrupted);
            if (open.IsTrue()) waiting.Insert(0, open);
        }
        else if (waiting.Find(static notice => IsTimeFor(notice.Panel)) is { } next)
        {
            waiting.Remove(next);
            opening = next;
            next.Open();
            opening = null;
        }
    }

    /// <summary>What a panel hears that a danger has closed.</summary>
    const string Interrupted = "interrupted";

    /// <summary>A dialogue goes on from line to line; anything else that opens again is now the player's own.</summary>
    internal void NoteOpened(PanelId panel)
    {
        if (opening?.Panel == panel) shown = opening;
        else if (shown?.Panel == panel && panel != PanelId.DIALOG) shown = null;
    }

    internal void NoteClosed(PanelId panel)
    {
        if (shown?.Panel == panel) shown = null;
    }

    /// <summary>At the log-out.</summary>
    internal void Forget()
    {
        waiting.Clear();
        shown = null;
    }
}
