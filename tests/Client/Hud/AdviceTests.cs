/*
 * Brings the client to the point where it offers help, then checks whether that help stays, steps
 * aside, returns or goes. The tests about dying share DieAndWake, which kills the hero through the
 * server and revives him through the death window. The others prepare needs, materials or a
 * position, and look for windows and signs by their paths in the scene.
 */
extern alias server;
using Nerrin.Client.Tests.Gathering;
using server::Nerrin.Server;

namespace Nerrin.Client.Tests.Hud;

/// <summary>Windows that the client opens by itself to help a newcomer.</summary>
public sealed class AdviceTests : PlayedTests
{
    [Fact]
    public void The_first_death_from_hunger_is_explained_and_later_ones_are_not()
    {
        game.WalkIn();
        DieAndWake();
        game.UntilText("Mind your food and water", "FirstDeath");
        game.Until("it to close", () => Scenes.Find("FirstDeath") == null, 30);

        DieAndWake();
        game.Play(1);
        Assert.Null(Scenes.Find("FirstDeath"));
    }

    [Fact]
    public void Advice_makes_room_for_a_conversation_and_returns_afterwards()
    {
        const int Bert = 101;
        game.WalkIn();
        DieAndWake();
        game.Find("FirstDeath");
        game.TalkTo(Bert);
        game.Find("Dialog");
        // The short limit matters: the advice also closes by itself in time, and that must not
        // pass for making room.
        game.Until("the advice to make room", () => Scenes.Find("FirstDeath") == null, 0.5);
        game.ReadOn();
        game.Press(Key.Escape);
        game.Find("FirstDeath");
    }

    [Fact]
    public void Advice_that_has_been_read_does_not_return_after_a_conversation()
    {
        const int Bert = 101;
        game.WalkIn();
        DieAndWake();
        game.Find("FirstDeath");
        game.Play(9);
        game.TalkTo(Bert);
        game.Find("Dialog");
        game.Press(Key.Escape);
        game.Find("FirstDeath");
        // The advice does come back when the talk ends. Nine seconds of it had passed before the
        // talk, and seven more have to be enough to see it gone.
        game.Play(7);
        Assert.Null(Scenes.Find("FirstDeath"));
    }

    [Fact]
    public void The_dogs_needs_are_hidden_while_the_player_talks_or_builds()
    {
        const int Bert = 101;
        game.WalkIn();
        game.StandAt(new(-1, 0, -14));
        game.Play(0.5);
        Mox.Manager.PanelManager.CheckShow(Mox.GUI.PanelId.PET_DEBRIS_NEED_PANEL);
        game.Find("PetNeeds");
        Mox.GUI.TouchPickMgr.Instance.OnHitNpc(Mox.Engine.GameMgr.Instance.NpcMgr.FindMgr[Bert]!.Value.Pid);
        game.Find("Dialog");
        game.Until("the advice to make room", () => Scenes.Find("PetNeeds") == null, 1);
        game.Press(Key.Escape);
        game.Find("PetNeeds");
        game.Press(Key.B);
        game.Find("BuildList");
        game.Until("the advice to make room", () => Scenes.Find("PetNeeds") == null, 1);
        game.Play(0.6);
        game.Press(Key.Escape);
        game.Find("PetNeeds");
        game.Until("the end of the advice", () => Scenes.Find("PetNeeds") == null, 16);
    }

    /// <summary>
    /// Clicks the Revive button, whereas the extension method of the same name in Wild sends the
    /// revive message itself. The death window therefore has to appear and work for these tests to
    /// pass.
    /// </summary>
    void DieAndWake()
    {
        game.OnServer((world, me) => world.Get<Fights>().Harm(me, 1000));
        game.Click("Death/Revive");
        game.UntilHome();
    }

    [Fact]
    public void A_player_with_the_materials_for_a_missing_tool_is_led_to_its_recipe()
    {
        const int Pick = 2702;
        // The bag holds materials but no pick, which is what makes holding E at the stone bring up
        // the advice.
        game.Prepare("""{ "Saved": { "Bag": { "Items": "1001,3;1002,3" } } }""");
        game.WalkIn();
        game.Approach("Stone");
        game.HoldUntil(Key.E, "advice", () => Scenes.Find("MissingTool") != null);
        game.Click("MissingTool/Recipe");
        game.Click("Recipes/Main");
        game.Until("a pick", () => game.Ask((world, me) => world.Get<Bags>().Count(me, Pick)) == 1);
        Assert.Null(Scenes.Find("MissingTool"));
    }

    [Fact]
    public void A_recipe_far_down_the_list_is_in_view_even_if_the_window_was_open_before()
    {
        const int Torch = 5301, Hat = 7001;
        game.WalkIn();
        // The torch comes round again after the hat, so the third pass opens a window whose list
        // was last used for another recipe and has to bring the right row back into view.
        foreach (var (recipe, name) in new[] { (Torch, "Torch"), (Hat, "Straw hat"), (Torch, "Torch") })
        {
            Mox.Manager.PanelManager.CheckShow(Mox.GUI.PanelId.BLUEPRINT, recipe);
            // FindIndex counts from 0 and the rows from 1, so a recipe at index 4 is in
            // Recipes/Entry5. One that is missing from the list would give Entry0.
            var row = $"Recipes/Entry{Mox.Manager.HeroMgr.Instance.BluePrintList.FindIndex(entry => entry.m_ItemID == recipe) + 1}";
            game.Reach(row);
            game.UntilText(name, row);
            game.Find($"{row}/Chosen");
            game.Press(Key.Escape);
        }
    }

    [Fact]
    public void The_hunger_sign_shows_over_the_hero_until_he_eats_or_dies()
    {
        game.Prepare("""{ "Hero": { "hunger": 19 } }""");
        game.WalkIn();
        game.Find("HungerSign");
        Assert.Null(Scenes.Find("ThirstSign"));
        game.OnServer((world, me) =>
        {
            (me.Hero.hunger, me.Hero.thirst) = (50, 10);
            // Setting the fields changes the server's hero; Tell passes the new values on to the
            // client, whose signs are checked next.
            world.Get<Heroes>().Tell(me);
        });
        // Hunger at 19 was low enough for a sign and 50 is not, while thirst at 10 now is, so the
        // two signs change places.
        Assert.Equal((false, true), (Scenes.Find("HungerSign") != null, Scenes.Find("ThirstSign") != null));
        game.OnServer((world, me) => world.Get<Fights>().Harm(me, 1000));
        game.Until("the sign to go", () => Scenes.Find("ThirstSign") == null);
    }
}
