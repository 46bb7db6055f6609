using Mox.GUI.BubbleMsg;
using Nerrin.Client.Tests.Combinations;
using Sight = Nerrin.Client.Tests.Combinations.Sight;

namespace Nerrin.Client.Tests.Hud;

/// <summary>Whatever the player reads when a key does nothing is true.</summary>
public sealed class ReasonTests : PlayedTests
{
    const string NoWeapon = "You have no second weapon", NoFood = "You have nothing to eat", NoCard = "the Hollow Shaman drops it", OnlyAtHome = "Build mode only works at your own home";

    string Told(Key key)
    {
        game.Play(1);
        using var sight = new Sight();
        game.Press(key);
        game.Play(0.6);
        return string.Join(" ", sight.Changes.FindAll(static change => change.StartsWith("+'", StringComparison.Ordinal)));
    }

    [Theory]
    [InlineData("in a dialogue")]
    [InlineData("on the map")]
    [InlineData("holding a floor over the well")]
    public void A_player_who_has_everything_is_not_told_that_he_lacks_it(string state)
    {
        game.Prepare(Row.Account.Replace("#", "23000001", StringComparison.Ordinal));
        game.WalkIn();
        game.Play(1);
        State.All.Single(row => row.Name == state).Begin(game);
        game.Play(0.5);
        Assert.DoesNotContain(NoWeapon, Told(Key.X));
        Assert.DoesNotContain("fallen", Told(Key.Q));
    }

    [Theory]
    [InlineData("in a cutscene")]
    [InlineData("dead")]
    [InlineData("in a dialogue")]
    public void In_a_cutscene_a_dialogue_or_death_a_key_shows_the_way_out_instead_of_what_the_hero_lacks(string name)
    {
        var state = State.All.Single(row => row.Name == name);
        game.Prepare($$"""{ "RaidId": {{(state.Place == 0 ? 23000001 : state.Place)}} }""");
        game.WalkIn();
        game.Play(1);
        state.Begin(game);
        game.Until(name, () => state.Lasts);
        Assert.All([Key.X, Key.R, Key.B], key =>
        {
            Assert.Equal("", Told(key));
            Assert.Contains(Scenes.FindAll<Mox.GUI.Beckons>(), static button => button.IsPlaying);
        });
    }

    [Fact]
    public void A_player_who_lacks_something_is_told_so()
    {
        game.Prepare("""{ "RaidId": 23000104, "Hero": { "equipSlot7": 0 }, "Saved": { "Bag": { "Items": "1001,5" } } }""");
        game.WalkIn();
        game.Play(2);
        Assert.Contains(NoWeapon, Told(Key.X));
        Assert.Contains(NoFood, Told(Key.Q));
        Assert.Contains(NoCard, Told((Key)'4'));
        Assert.Contains(OnlyAtHome, Told(Key.B));
    }
}
