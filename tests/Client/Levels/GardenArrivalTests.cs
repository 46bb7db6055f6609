namespace Nerrin.Client.Tests.Levels;

public sealed class GardenArrivalTests : PlayedTests
{
    const string Hint = "Follow the lane";

    [Theory]
    [InlineData(-28, true)]
    [InlineData(24, false)]
    public void The_way_to_the_gate_is_explained_only_to_a_hero_in_front_of_it(int z, bool isTold)
    {
        game.Prepare($$"""{ "RaidId": 23005201, "X": 0.5, "Z": {{z}} }""");
        Prefs.SetInt("CutsceneSeen1garden", 1);
        game.LogIn();
        game.UntilHome();
        var hasRead = false;
        for (var i = 0; i < 200; i++)
        {
            game.Frame();
            hasRead |= Driver.Text("UIRoot")?.Contains(Hint, StringComparison.Ordinal) == true;
        }
        Assert.Equal(isTold, hasRead);
    }

    [Fact]
    public void A_click_skips_a_cutscene()
    {
        game.Prepare("""{ "RaidId": 23005201 }""");
        game.LogIn();
        game.UntilHome();
        game.Until("the cutscene", () => Cutscene.Find("garden") is { playing: true });
        game.Play(0.5);
        game.Click("Skip");
        game.Play(0.1);
        Assert.False(Cutscene.Find("garden") is { playing: true });
    }
}
