extern alias server;
using Jq.ConfigGen;
using Mox.Build;
using Mox.GUI;
using server::Nerrin.Server;
using static Nerrin.Client.Tests.PlayedGame;

namespace Nerrin.Client.Tests.Combinations;

/// <summary>One wish or event in one state, and the three questions asked of every cell.</summary>
sealed class Cell(State state, Wish wish)
{
    /// <summary>What the hero may have achieved by the time an event is over.</summary>
    static string Fruits => string.Join(' ', ((string[])["Crate", "Dialog"]).Where(Sight.Shows)) + Mox.Game.PlayerItemManager.Instance.CommonItems.Sum(item => item.m_ItemCount);

    /// <summary>What a player would complain about, or null if there is nothing.</summary>
    public string? Play(PlayedGame game)
    {
        if (!wish.Exists()) return null;
        var (had, sight, isFree, isMeant) = (Possessions.Of(game), new Sight(), IsFree || wish.LeavesWindow(), wish.Brings != "" && wish.Needs());
        var (isTyping, isBuilding, begun, fruits) = (Keys.Typing, BuildModeMgr.Instance.InBuildMode, Clock.Frame, Fruits);
        // If the key is already held, the hero goes on with what it started.
        var isAnew = !Keys.Held(wish.Key);
        wish.Do(game);
        game.Play(wish.IsEvent ? 2 : 0.6);
        var isGranted = sight.Has(wish.Brings);
        List<string> complaints = [];
        if (isFree && isMeant && !isGranted && !sight.IsTold) complaints.Add("no answer");
        if (wish.Key != Key.None && isAnew && !isTyping && sight.Changes.Count == 0 && !Keys.WasTaken(wish.Key, begun)) complaints.Add("the key does nothing");
        if (wish.IsAlwaysGranted && !isGranted && !(Cutscene.HoldsHero && sight.IsTold && state.Lasts)) complaints.Add("not granted");
        // In build mode a click uses no crate and talks to nobody, but it has to change the view or highlight a button.
        if (isBuilding && wish.Name.StartsWith("a click", StringComparison.Ordinal) && sight.Changes.Count == 0) complaints.Add("the click does nothing");
        // After returning to the place, the hero goes on with what he was doing. After a restart, a notice that it has ended is enough.
        var isOver = !state.Lasts && (wish.LeadsBack
            ? state.GoesOn && !sight.Changes.Exists(change => change.Contains("stopped what you were doing", StringComparison.Ordinal))
            : !isGranted && !(wish.IsEvent && sight.IsTold) && (isFree || sight.Changes.Count == 0));
        game.Play(1.4);
        // What the hero has gathered reaches his bag a moment after his work is over.
        if (isOver && !(wish.IsEvent && fruits != Fruits)) complaints.Add("it has interrupted the hero for nothing");
        // The hero mustn't be disturbed on his way to something clicked, nor just before its window opens.
        for (var left = 8.0; left > 0 && Mox.Engine.Doing.Now is Mox.Engine.Errand or Mox.Engine.Gathering or Mox.Engine.Deed; left -= 0.5) game.Play(0.5);
        game.Play(0.2);
        sight.Dispose();
        if (Data.myPlayerUnit is { IsDead: true, CanUseRes: true } && Data.CurrentRaidId != RaidConfig.World && state.Shows != "Death" && wish.Brings != "Death") complaints.Add("the hero has died");
        // Whether the hero survives the blows doesn't matter here, only what he can do.
        if (Mox.Engine.FightManager.IsInFight && Data.myPlayerUnit is { IsDead: false }) game.OnServer((world, me) => world.Get<Fights>().Heal(me, 1000));
        // Two Escapes quit the game, but only if the first one found nothing else to end.
        if (GameLoop.QuitAsked && sight.Changes.Contains("+MessageBox")) return null;
        if (GameLoop.QuitAsked) complaints.Add("the game has ended");
        else if (Hindrance(game) is { } hindrance) complaints.Add(hindrance);
        if (Possessions.Missing(had, Possessions.Of(game), sight.Changes.Contains("+dead")) is not "" and var lost && lost != wish.Costs) complaints.Add($"the hero has lost {lost}");
        return complaints.Count == 0 ? null : $"{string.Join(", ", complaints)} ({string.Join(" ", sight.Changes)})";
    }

    /// <summary>Whether the player has the game in front of him, and no window, question or field that takes his keys.</summary>
    static bool IsFree => !Keys.Typing && !WindowCover.Shows && !BuildModeMgr.Instance.InBuildMode && Data.myPlayerUnit is { IsDead: false }
        && Scenes.Find("BagButton") is { } button && WidgetEvents.InReach(button);

    /// <summary>Tries to walk, to strike and to open the bag. Before each, windows that had given way to something else may come back.</summary>
    static string? Hindrance(PlayedGame game)
    {
        Keys.ReleaseAll();
        RawInput.Left = false;
        return Uncover(game) ?? Walk(game) ?? Uncover(game) ?? Strike(game) ?? Uncover(game) ?? OpenBag(game);
    }

    static string? Walk(PlayedGame game)
    {
        if (Driver.Hero.IsRideOn) game.Press(Key.E);
        game.Play(0.5);
        var from = Driver.Hero.LocalPosition;
        foreach (var key in (Key[])[Key.S, Key.D, Key.W, Key.A])
        {
            if (Uncover(game) is { } cover) return cover;
            game.Hold(key, 0.4);
            if (Vector3.Distance(from, Driver.Hero.LocalPosition) >= 0.5f) return null;
        }
        return $"the hero can't walk from {from.X:0.0} {from.Z:0.0}";
    }

    static string? Strike(PlayedGame game)
    {
        using var sight = new Sight();
        game.Press(Key.Space);
        game.Play(0.5);
        return sight.Has("strikes Striking") ? null : "the hero can't strike";
    }

    static string? OpenBag(PlayedGame game)
    {
        game.Press(Key.I);
        game.Play(0.3);
        return Sight.Shows("Bag") ? null : "the bag doesn't open";
    }

    /// <summary>Closes whatever covers the game. Returns what can't be closed, or null if there is nothing.</summary>
    static string? Uncover(PlayedGame game)
    {
        for (var tries = 0; !IsFree || Data.CurrentRaidId == RaidConfig.World || Scenes.Find("Tutorial/Lesson") != null; tries++)
        {
            if (tries == 10) return $"the player can't get back to the game: {string.Join(" ", Sight.Windows())}";
            if (Scenes.Find("Login") != null) game.WalkIn();
            // The cutscene's camera covers all windows.
            else if (Cutscene.HoldsHero) game.Press(Key.Escape);
            else if (Sight.Shows("MessageBox")) game.Press(Key.Escape);
            else if (Scenes.Find("Death/Revive") != null) { game.Click("Death/Revive"); game.UntilHome(); }
            else if (Data.CurrentRaidId == RaidConfig.World) { RaidManager.Instance.TryEnterRaid(RaidConfig.Home); game.UntilHome(); }
            else game.Press(Key.Escape);
            game.Play(0.6);
        }
        return null;
    }
}
