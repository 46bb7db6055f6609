extern alias server;
using Jq.ConfigGen;
using Nerrin.Client.Tests.Gathering;
using server::Nerrin.Server;
using static Nerrin.Client.Tests.PlayedGame;

namespace Nerrin.Client.Tests.Combinations;

/// <summary>
/// Plays wish after wish in one state. A wish may follow the last one if that left nothing to complain about: then the hero is free, and the game needn't
/// start again. But a difference only counts if a new account shows it, too.
/// </summary>
sealed class Row(State state) : IDisposable
{
    public const string Account = """
        { "RaidId": #, "Hero": { "level": 6, "hp": 150, "equipSlot6": 3000001, "equipSlot7": 3000002 },
          "Saved": {
            "Bag": { "Items": "3000003;3000004;1701,8;1702,6;1705,3;1001,20;1541,1;1542,1;1603,1;1000002", "FreeGold": 150, "PiecesMade": 4, "Pieces": [
              { "equipId": 3000001, "itemId": 2501, "durability": 300 }, { "equipId": 3000002, "itemId": 2502, "durability": 100 },
              { "equipId": 3000003, "itemId": 2701, "durability": 100 }, { "equipId": 3000004, "itemId": 2702, "durability": 100 } ] },
            "House": { "FurnitureMade": 9, "Furniture": [
              { "furnitureId": 1, "unitId": 5000000001, "itemId": 4105, "x": 0, "z": 3, "rotation": 180, "hp": -1 },
              { "furnitureId": 7, "unitId": 5000000007, "itemId": 4101, "x": 6, "z": -3, "hp": -1 },
              { "furnitureId": 8, "unitId": 5000000008, "itemId": 4103, "x": 2, "z": -1, "hp": -1 },
              { "furnitureId": 9, "unitId": 5000000009, "itemId": 10030061, "x": 5, "z": -1, "hp": -1 } ] },
            "Journal": { "Quests": [ { "Id": 60005101, "IsHandedIn": true } ] },
            "Stored": { "Items": { "7": "1002,5" } },
            "Kennel": { "Pet": { "petId": 10700009, "name": "Rex", "hp": 80, "hunger": 50, "state": 2 } } } }
        """;

    PlayedGame? game;
    Vector3 entrance;

    uint Place => state.Place == 0 ? RaidConfig.Home : state.Place;

    /// <summary>What a player would complain about, or null if there is nothing.</summary>
    public string? Play(Wish wish)
    {
        if (game != null && Try(wish) == null) return null;
        Dispose();
        var complaint = Try(wish);
        // Nobody knows what state that game is in now.
        if (complaint != null) Dispose();
        return complaint;
    }

    string? Try(Wish wish)
    {
        try
        {
            if (game == null) Begin();
            state.Begin(game!);
            game!.Until($"the hero to be {state}", () => state.Lasts);
            game.Play(0.1);
            if (new Cell(state, wish).Play(game) is { } complaint) return complaint;
            if (Data.CurrentRaidId == Place && !GameLoop.QuitAsked) Tidy(game);
            else Dispose();
            return null;
        }
        // Whatever goes wrong in one cell, the rest of the row is still played.
        catch (Exception e) { return e.Message.Split(';')[0]; }
        finally { game?.TakeFaults(); }
    }

    void Begin()
    {
        game = new PlayedGame();
        Prefs.SetInt(PlayerPrefsKeyConstants.FIRST_GO_TO_HOME2, 1);
        game.Prepare(Account.Replace("#", $"{Place}", StringComparison.Ordinal));
        game.WalkIn();
        game.Play(1);
        entrance = Driver.Hero.LocalPosition;
    }

    /// <summary>Returns the hero to where he began, with nothing in the way of the next wish.</summary>
    void Tidy(PlayedGame game)
    {
        Screen.Resize(1280, 720);
        game.Press(Key.Escape);
        game.StandAt(entrance);
        game.OnServer((world, me) => world.Get<Fights>().Heal(me, 1000));
        if (Driver.Hero.StateMachine.HasState(UnitStateConfig.TwoDimRow.Sneak)) Driver.Hero.OnChangeCurSneakState();
        Data.ClearAllSkillCd();
        game.Play(1.2);
    }

    public void Dispose()
    {
        game?.TakeFaults();
        game?.Dispose();
        game = null;
    }
}
