extern alias server;
using common;
using Mox.Game;
using Nerrin.Client.Tests.Gathering;
using Server = server::Nerrin.Server;

namespace Nerrin.Client.Tests.Progression;

/// <summary>E in the recipes, in the bag and at crates: an impatient player gets what he came for, and an extra press undoes and wastes nothing.</summary>
public sealed class SecondPressTests : PlayedTests
{
    const int Fibre = 1702, Sword = 2501, Axe = 2701, Pick = 2702, Hat = 2703;
    const int CutWood = 12700007, MakeHat = 12700005, TravelOn = 12700013, MakeSabre = 12700108;

    static UserHero Hero => HeroMgr.Instance.MainHero!;

    static int Count(int item) => PlayerItemManager.Instance.PackItems.Where(stack => stack.m_ItemID == item).Sum(stack => stack.m_ItemCount);

    void Begin(string items, int step = TravelOn)
    {
        game.Prepare($$"""{ "Saved": { "Bag": { "Items": "{{items}}" }, "Guide": { "Step": {{step}} } } }""");
        game.WalkIn();
        game.Reach("BagButton");
        game.Play(1);
    }

    void Give(int item)
    {
        game.OnServer((world, me) => world.Get<Server.Bags>().Give(me, Server.Goods.Of(item)));
        game.Until("the gift", () => Count(item) > 0);
    }

    void PressAgain(Key key)
    {
        game.Press(key);
        game.Play(0.8);
    }

    [Theory]
    [InlineData(CutWood, "1001,6;1002,4;1702,12", Axe)]
    [InlineData(MakeHat, "1001,6;1002,4;1702,12", Hat)]
    public void The_recipes_open_at_what_the_player_needs_and_a_second_E_does_not_make_another(int step, string items, int made)
    {
        Begin(items, step);
        PressAgain(Key.K);
        PressAgain(Key.E);
        Assert.Equal(1, Count(made));
        PressAgain(Key.E);
        game.UntilText("You already have one");
        Assert.Equal(1, Count(made));
        game.Click("Recipes/Main");
        game.Until("another one", () => Count(made) == 2);
    }

    [Fact]
    public void E_makes_the_recipe_that_is_selected_when_the_list_opens()
    {
        Begin("1001,6;1002,4;1702,5");
        PressAgain(Key.K);
        game.UntilText("Axe", "Recipes/Main");
        PressAgain(Key.E);
        Assert.Equal(1, Count(Axe));
    }

    [Theory]
    [InlineData(TravelOn)]
    [InlineData(MakeSabre)]
    public void A_player_who_is_told_that_he_needs_a_tool_finds_it_in_his_recipes(int step)
    {
        Begin("1001,6;1002,1;1702,12", step);
        game.Approach("Tree");
        game.Press(Key.E);
        game.UntilText("Press K for your recipes");
        PressAgain(Key.K);
        game.UntilText("Axe", "Recipes/Main");
        PressAgain(Key.E);
        game.UntilText("You need: Stone 1/2");
        Assert.Equal((12, 0), (Count(Fibre), Count(Hat)));
    }

    [Fact]
    public void E_does_not_take_off_what_it_has_just_put_on_until_it_is_selected_again()
    {
        Begin("1001,5");
        Give(Hat);
        game.Press(Key.I);
        game.Click("Bag/Worn/Hat");
        PressAgain(Key.E);
        Assert.True(Hero.HasEquip(Hat));
        PressAgain(Key.E);
        game.UntilText("Click to unequip it");
        Assert.True(Hero.HasEquip(Hat));
        game.Click("Bag/Main");
        game.Until("the hero's bare head", () => !Hero.HasEquip(Hat));
        game.Play(0.6);
        game.Click("Bag/Worn/Hat");
        PressAgain(Key.E);
        game.Click("Bag/Worn/Hat");
        PressAgain(Key.E);
        Assert.False(Hero.HasEquip(Hat));
    }

    [Fact]
    public void A_dot_marks_the_slot_that_E_fills()
    {
        Begin("1001,5");
        Give(Axe);
        game.Press(Key.I);
        game.Find("Bag/Second/Dot");
        game.Click("Bag/Worn/Second");
        game.UntilText("Second weapon", "Bag/Main");
        PressAgain(Key.E);
        Assert.Equal((Sword, true), (Hero.equipSlot6ItemId, Hero.HasEquip(Axe)));
    }

    [Fact]
    public void E_puts_an_axe_in_the_empty_place_beside_the_sword_and_X_then_brings_it_into_the_hand()
    {
        Begin("");
        Give(Axe);
        game.Press(Key.I);
        game.Click("Bag/Slot1");
        PressAgain(Key.E);
        Assert.Equal((Sword, true), (Hero.equipSlot6ItemId, Hero.HasEquip(Axe)));
        game.Press(Key.I);
        PressAgain(Key.X);
        Assert.Equal((Axe, true), (Hero.equipSlot6ItemId, Hero.HasEquip(Sword)));

        // Now both places are full, and a third weapon replaces the one in the hero's hand.
        Give(Pick);
        game.Press(Key.I);
        game.Click("Bag/Slot1");
        PressAgain(Key.E);
        Assert.Equal((Pick, true, 1), (Hero.equipSlot6ItemId, Hero.HasEquip(Sword), Count(Axe)));
    }

    /// <summary>A tap whose key is up again before the frame begins.</summary>
    void Tap(float frame)
    {
        Keys.NotePress(Key.E);
        Keys.NoteUp(Key.E);
        game.Frame(frame);
        Keys.NoteUp(Key.E);
    }

    [Theory]
    [InlineData(0.02f)]
    [InlineData(0.3f)]
    public void Tapping_E_opens_a_crate_and_takes_everything_even_at_a_low_frame_rate(float frame)
    {
        const string Crate = "Old Bert's tools";
        Begin("1001,5");
        game.Approach(Crate);
        for (var left = 6f; left > 0 && Count(Axe) == 0; left -= 0.3f)
        {
            Tap(frame);
            for (var rest = frame; rest < 0.3f; rest += frame) game.Frame(frame);
        }
        Assert.Equal(1, Count(Axe));
        game.Until("its end", () => Scenes.Find("Crate/Window") == null, 1);
    }

    [Fact]
    public void An_emptied_crate_says_so_and_opens_no_window()
    {
        const string Crate = "Forgotten supplies";
        Begin("1001,5");
        game.TravelTo(23000104);
        game.StandAt((Driver.Resource(Crate)._objTransform!.Position - Vector3.UnitZ * 1.5f) with { Y = 0 });
        // A notice about the place.
        game.Click("MessageBox/Window/Yes");
        game.Search(Crate);
        game.Play(0.6);
        game.Press(Key.E);
        game.Until("the end of the window", () => Scenes.Find("Crate/Window") == null);
        game.Play(2);
        Assert.Empty(Driver.Resource(Crate).resource.GetItems());
        game.Press(Key.E);
        game.UntilText("Nothing left");
        game.Play(1);
        Assert.Null(Scenes.Find("Crate/Window"));
    }

    [Fact]
    public void With_an_enemy_in_sight_the_fight_keys_close_the_bag()
    {
        Begin("1001,5");
        game.TravelTo(23000201);
        game.Click("MessageBox/Yes");
        game.Play(2);
        foreach (var key in (Key[])[Key.Space, (Key)'1'])
        {
            game.Until("the ring", () => Mox.Engine.CurrentTarget.Ring != 0);
            game.Press(Key.I);
            game.Find("Bag/Window");
            game.Play(0.6);
            game.Press(key);
            game.Until("the end of the bag", () => Scenes.Find("Bag/Window") == null, 1);
        }
    }

    [Fact]
    public void In_a_fight_the_attack_key_closes_a_crate_and_strikes_at_once()
    {
        Begin("1001,5");
        game.Search("Old Bert's tools");
        game.Play(0.6);
        game.Press(Key.Space);
        Assert.NotNull(Scenes.Find("Crate/Window"));
        Mox.Engine.FightManager.NoteBlow();
        Keys.Feed(Key.Space, true);
        game.Play(0.1);
        Assert.True(Mox.Engine.FightManager.IsAttackHeld);
        Keys.Feed(Key.Space, false);
        game.Until("the end of the window", () => Scenes.Find("Crate/Window") == null, 1);
    }
}
