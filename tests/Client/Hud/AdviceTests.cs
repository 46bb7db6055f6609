extern alias server;
using System;
using Nerrin.Engine;
using server::Nerrin.Server;
using Xunit;

namespace Nerrin.Client.Tests.Hud;

/// <summary>Windows that the client opens by itself to help a newcomer.</summary>
public sealed class AdviceTests : IDisposable
{
    readonly PlayedGame game = new();

    public void Dispose() => game.Dispose();

    [Fact]
    public void Who_starves_for_the_first_time_is_told_why_and_only_then()
    {
        game.WalkIn();
        DieAndWake();
        game.UntilText("Mind your food and water", "FirstDeath");
        game.Until("its going", () => Scenes.Find("FirstDeath") == null, 30);

        DieAndWake();
        game.Play(1);
        Assert.Null(Scenes.Find("FirstDeath"));
    }

    void DieAndWake()
    {
        game.OnServer((world, me) => world.Get<Fights>().Harm(me, 1000));
        game.Click("Death/Revive");
        game.UntilHome();
    }

    [Fact]
    public void Who_has_the_materials_for_a_missing_tool_is_led_to_its_recipe()
    {
        const int Pick = 2702;
        game.Prepare("""{ "Saved": { "Bag": { "Items": "1001,3;1002,3" } } }""");
        game.WalkIn();
        game.Approach("Stone");
        game.HoldUntil(Key.E, "advice", () => Scenes.Find("MissingTool") != null);
        game.Click("MissingTool/Recipe");
        game.Click("Recipes/Main");
        game.Until("a pick", () => game.Ask((world, me) => world.Get<Bags>().Count(me, Pick)) == 1);
        Assert.Null(Scenes.Find("MissingTool"));
    }
}
