using Jq.ConfigGen;
using Mox.Build;
using Mox.GUI;
using static Nerrin.Client.Tests.PlayedGame;

namespace Nerrin.Client.Tests.Combinations;

/// <summary>One wish or event in one state, each time with a new account, and the three questions that are asked of every cell.</summary>
sealed class Cell(State state, Wish wish)
{
    const string Account = """
        { "RaidId": #, "Hero": { "level": 6, "hp": 150, "equipSlot6": 3000001, "equipSlot7": 3000002 },
          "Saved": {
            "Bag": { "Items": "3000003;3000004;1701,8;1702,6;1705,3;1001,20;1541,1;1542,1;1603,1;1000002", "FreeGold": 150, "PiecesMade": 4, "Pieces": [
              { "equipId": 3000001, "itemId": 2501, "durability": 300 }, { "equipId": 3000002, "itemId": 2502, "durability": 100 },
              { "equipId": 3000003, "itemId": 2701, "durability": 100 }, { "equipId": 3000004, "itemId": 2702, "durability": 100 } ] },
            "House": { "FurnitureMade": 9, "Furniture": [
              { "furnitureId": 1, "unitId": 5000000001, "itemId": 4105, "x": 0, "z": 3, "rotation": 180, "hp": -1 },
              { "furnitureId": 7, "unitId": 5000000007, "itemId": 4101, "x": 6, "z": -3, "hp": -1 },
              { "furnitureId": 8, "unitId": 5000000008, "itemId": 4103, "x": 2, "z": -1, "hp": -1 } ] },
            "Stored": { "Items": { "7": "1002,5" } },
            "Kennel": { "Pet": { "petId": 10700009, "name": "Rex", "hp": 80, "hunger": 50, "state": 2 } } } }
        """;

    /// <summary>What a player would complain of; null if nothing.</summary>
    public string? Play()
    {
        using var game = new PlayedGame();
        try
        {
            Prefs.SetInt(PlayerPrefsKeyConstants.FIRST_GO_TO_HOME2, 1);
            game.Prepare(Account.Replace("#", $"{(state.Place == 0 ? RaidConfig.Home : state.Place)}", StringComparison.Ordinal));
            game.WalkIn();
            game.Play(1);
            state.Begin(game);
            game.Until($"hero {state}", () => Lasts);
            game.Play(0.1);
            return Play(game);
        }
        catch (PlayException e) { return e.Message.Split(';')[0]; }
        finally { game.TakeFaults(); }
    }

    string? Play(PlayedGame game)
    {
        var had = Possessions.Of(game);
        var (sight, isFree) = (new Sight(), IsFree);
        var isMeant = wish.Brings != "" && wish.Needs?.Invoke() != false;
        if (wish.Name.StartsWith("a click", StringComparison.Ordinal) && !isMeant) return null;
        wish.Do(game);
        game.Play(0.6);
        var isGranted = sight.Has(wish.Brings);
        List<string> complaints = [];
        if (isFree && isMeant && !isGranted && !sight.IsTold) complaints.Add("no answer");
        if (!isGranted && !Lasts && !(wish.IsEvent && sight.IsTold) && (isFree || sight.Changes.Count == 0)) complaints.Add("it has cost him what he did");
        game.Play(1.4);
        // On his way to what he has clicked he isn't to be disturbed.
        for (var left = 8.0; left > 0 && Mox.Engine.Doing.Now is Mox.Engine.Errand or Mox.Engine.Gathering; left -= 0.5) game.Play(0.5);
        sight.Dispose();
        // Escape twice ends the game, but only where the first one has found nothing else to end.
        if (GameLoop.QuitAsked && isFree && sight.Has("MessageBox")) return null;
        if (GameLoop.QuitAsked) complaints.Add("the game has ended");
        else if (Hindrance(game) is { } hindrance) complaints.Add(hindrance);
        if (Possessions.Missing(had, Possessions.Of(game)) is not "" and var lost && lost != wish.Costs) complaints.Add($"he has lost {lost}");
        return complaints.Count == 0 ? null : $"{string.Join(", ", complaints)} ({string.Join(" ", sight.Changes)})";
    }

    bool Lasts => (state.Does == null || Mox.Engine.Doing.Now?.GetType() == state.Does) && (state.Shows == null || Sight.Shows(state.Shows));

    /// <summary>Whether the player has the game before him, and no window, question or field that takes his keys.</summary>
    static bool IsFree => !Keys.Typing && !WindowCover.Shows && !BuildModeMgr.Instance.InBuildMode && Data.myPlayerUnit is { IsDead: false }
        && Scenes.Find("BagButton") is { } button && WidgetEvents.InReach(button);

    /// <summary>Closes what covers the game, and then tries to walk, to strike and to open the bag.</summary>
    static string? Hindrance(PlayedGame game)
    {
        Keys.ReleaseAll();
        RawInput.Left = false;
        for (var tries = 0; !IsFree; tries++)
        {
            if (tries == 10) return $"he can't get back to the game: {string.Join(" ", Sight.Windows())}";
            if (Scenes.Find("Login") != null) game.WalkIn();
            else if (Scenes.Find("Death/Revive") != null) { game.Click("Death/Revive"); game.UntilHome(); }
            else if (Data.CurrentRaidId == RaidConfig.World) { RaidManager.Instance.TryEnterRaid(RaidConfig.Home); game.UntilHome(); }
            else game.Press(Key.Escape);
            game.Play(0.6);
        }
        if (Driver.Hero.IsRideOn) game.Press(Key.E);
        game.Play(0.5);
        var from = Driver.Hero.LocalPosition;
        foreach (var key in (Key[])[Key.S, Key.D, Key.W, Key.A])
            if (Vector3.Distance(from, Driver.Hero.LocalPosition) < 0.5f) game.Hold(key, 0.4);
        if (Vector3.Distance(from, Driver.Hero.LocalPosition) < 0.5f) return "he can't walk";
        using var sight = new Sight();
        game.Press(Key.Space);
        game.Play(0.5);
        if (!sight.Has("strikes Striking")) return "he can't strike";
        game.Press(Key.I);
        game.Play(0.3);
        return Sight.Shows("Bag") ? null : "the bag doesn't open";
    }
}
