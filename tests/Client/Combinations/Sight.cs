/*
 * Turns what the player can see into a set of short strings and records how that set changes.
 * Things builds the set from windows, texts, the hero's activity and his condition; Look compares
 * it with the last one after each frame and adds the differences to Changes. Has and IsTold search
 * those changes, while Shows and Windows look only at the present moment. A Sight must be
 * disposed, or the static FrameEnded event keeps it watching.
 */
using Jq.ConfigGen;
using Mox.GUI;
using Mox.GUI.BubbleMsg;
using MsgType = Mox.GUI.BubbleMsg.BubbleMsgPanel.MsgType;

namespace Nerrin.Client.Tests.Combinations;

/// <summary>Watches what changes in front of the player, frame by frame: windows, what the hero does, and what the player is told.</summary>
sealed class Sight : IDisposable
{
    /// <summary>Parts that come and go without anybody's doing.</summary>
    static readonly string[] mereLooks = ["Bubbles", "Hud", "Joystick", "HurtEffect", "CastingBar", "GatherProgress", "Waiting", "Loading", "Tutorial", "Opening", "StateMsg"];

    /// <summary>
    /// Taken before the constructor subscribes, so whatever is there at the start is no change.
    /// </summary>
    HashSet<string> last = [.. Things()];

    public Sight() => GameLoop.FrameEnded += Look;
    public void Dispose() => GameLoop.FrameEnded -= Look;

    /// <summary>In order and without repeats: what has appeared, with a plus, and what has gone, with a minus.</summary>
    public List<string> Changes { get; } = [];

    /// <summary>
    /// Only told texts are put in quotes, so "+'" marks a new one. A text that was already there,
    /// or that merely goes, doesn't count.
    /// </summary>
    public bool IsTold => Changes.Exists(change => change.StartsWith("+'", StringComparison.Ordinal));

    /// <summary>Whether anything that begins with one of these words has appeared or gone. What the hero is already doing may also just go on.</summary>
    public bool Has(string words) => words.Split(' ', StringSplitOptions.RemoveEmptyEntries)
        .Any(word => Changes.Exists(change => change[1..].StartsWith(word, StringComparison.Ordinal)) || Mox.Engine.Doing.Now?.GetType().Name == word && word != "AutoPlay");

    void Look()
    {
        HashSet<string> now = [.. Things()];
        // A changed value gives two entries: from "wields 1" to "wields 2" adds "+wields 2" and
        // then "-wields 1".
        foreach (var change in now.Except(last).Select(thing => "+" + thing).Concat(last.Except(now).Select(thing => "-" + thing)))
            if (!Changes.Contains(change)) Changes.Add(change);
        last = now;
    }

    /// <summary>
    /// Needs the whole string, unlike Has, which is content with its beginning.
    /// </summary>
    public static bool Shows(string thing) => Things().Contains(thing);

    /// <summary>
    /// A panel that is still active but already leaving counts as closed.
    /// </summary>
    public static IEnumerable<string> Windows() =>
        from entry in GuiMgr.panelCache.panelDict.Values
        where entry.panelObject.OrNull() is { ActiveInHierarchy: true } panel && panel.GetComponent<Panel>() is not { Leaving: true }
        where !mereLooks.Contains(entry.name)
        select entry.name;

    static IEnumerable<string> Things()
    {
        foreach (var window in Windows()) yield return window;
        foreach (var text in Scenes.FindAll<BubbleMsg>())
            if (text.msgType is MsgType.ERROR or MsgType.BILLBOARD && text.label != null) yield return $"'{text.label.Text}'";
        foreach (var button in Scenes.FindAll<Beckons>()) if (button.IsPlaying) yield return $"beckons {button.Name}";
        if (Scenes.Find("Dialog/Line1/Text")?.GetComponent<Label>() is { } line) yield return $"says {line.Text}";
        // Listed only once the text ends in a full stop, so half-typed words make no change. Has
        // splits its argument at spaces; with underscores, "writes:come_here." can be looked for
        // as one word.
        if (Scenes.FindAll<InputField>().Find(static field => field.IsSelected) is { Value: [.., '.'] words }) yield return $"writes:{words.Replace(' ', '_')}";
        if (Cutscene.HoldsHero) yield return "film";
        // Rounded to whole numbers, so a tiny drift of the camera isn't a change.
        if (Mox.Build.BuildModeMgr.Instance.InBuildMode || PlayedGame.Data.CurrentRaidId == RaidConfig.World) yield return $"looks at {PlayedGame.Data.cameraManager?.moveOffPosition:0}";
        if (Mox.Build.BuildModeMgr.Instance is { InBuildMode: true, InHand: var held }) yield return held == null ? "emptyhanded" : $"holds {held.Thing.Name} {held.Thing.GetItemId()}";
        if (Mox.Engine.Doing.Now is { } activity) yield return activity.GetType().Name;
        // Without a usable hero the list ends here, so all that follows disappears at once,
        // "place" included.
        if (PlayedGame.Data.myPlayerUnit is not { CanUseRes: true } hero) yield break;
        yield return PlayedGame.Data.CurrentRaidId == RaidConfig.World ? "map" : "place";
        yield return $"means {Mox.Engine.CurrentTarget.Ring} {Mox.Engine.CurrentTarget.Chosen}";
        if (hero.State.IsMove) yield return "walks";
        if (hero.State.InSkill()) yield return $"strikes {hero.State.ActionStateData?.StateData.Id}";
        if (hero.IsRideOn) yield return "rides";
        foreach (var draught in hero.Buffs.Keys) yield return $"is under {draught}";
        if (hero.IsDead) yield return "dead";
        if (hero.StateMachine.HasState(Jq.ConfigGen.UnitStateConfig.TwoDimRow.Sneak)) yield return "sneaks";
        yield return $"wields {hero.userHeroData?.equipSlot6}";
        yield return $"carries {Mox.Game.PlayerItemManager.Instance.CommonItems.Sum(item => item.m_ItemCount)}";
    }
}
