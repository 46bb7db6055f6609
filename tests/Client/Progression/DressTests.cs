extern alias server;
using server::Nerrin.Server;
using static Nerrin.Client.Tests.PlayedGame;

namespace Nerrin.Client.Tests.Progression;

/// <summary>What the player can do in his windows with the mouse alone, and how he sees what is worth wearing.</summary>
public sealed class DressTests : PlayedTests
{
    const int Hat = 2703, Axe = 2701, Berries = 1701, Wood = 1001;

    static bool WearsHat => HeroMgr.Instance.MainHero!.equipSlot1 != 0;

    /// <summary>The slot of a list that holds such an item.</summary>
    static string SlotOf(int item, string list) => Enumerable.Range(1, 20).Select(place => $"{list}/Slot{place}")
        .First(slot => Driver.Lua($"require('Mox/GUI/Engine/View').ItemIn(Engine.Scenes.Find('{slot}')) == {item}") is true);

    void OpenBag()
    {
        game.WalkIn();
        game.OnServer((world, me) => world.Get<Bags>().Give(me, Goods.Of(new ItemCount[] { new(Hat, 1), new(Axe, 1), new(Berries, 4) })));
        game.Reach("BagButton");
        game.Press(Key.I);
        game.Reach("Bag/Close");
        game.Play(0.6);
    }

    void Click(params string[] quickly)
    {
        foreach (var place in Array.ConvertAll(quickly, name => game.Reach(name)))
        {
            game.Click(place);
            game.Play(0.1);
        }
    }

    [Fact]
    public void A_double_click_puts_clothes_on_and_takes_them_off()
    {
        OpenBag();
        var slot = SlotOf(Hat, "Bag/List");
        Click(slot, slot);
        game.Until("the hat on the hero's head", () => WearsHat);
        game.OnServer((world, me) => world.Get<Fights>().Heal(me, 50));
        game.Play(1);
        Assert.Equal(110, HeroMgr.Instance.MainHero!.hp);
        Click("Worn/Hat", "Worn/Hat");
        game.Until("the hero's bare head", () => !WearsHat);
        Assert.Equal(100, HeroMgr.Instance.MainHero.hp);
    }

    /// <summary>On a slow connection, a second request would be refused, and the refusal would fail the test. On a faster one, it would take the hat off.</summary>
    [Theory]
    [InlineData("", "Bag/Main", "", 150)]
    [InlineData("", "", "Worn/Hat", 150)]
    [InlineData("Worn/Hat", "", "Worn/Hat", 150)]
    [InlineData("Worn/Hat", "", "Worn/Hat", 30)]
    public void A_third_quick_click_changes_nothing(string first, string second, string third, int delay)
    {
        OpenBag();
        var hat = SlotOf(Hat, "Bag/List");
        game.Click(hat);   // shows the button
        game.Play(1);
        game.Line.Delay(delay);
        Click(Array.ConvertAll([first, second, third], place => place == "" ? hat : place));
        game.Play(1);
        Assert.True(WearsHat);
    }

    [Fact]
    public void A_click_on_clothes_that_have_just_been_dragged_onto_the_hero_does_not_take_them_off()
    {
        OpenBag();
        game.Drag(SlotOf(Hat, "Bag/List"), "Worn/Hat");
        game.Play(0.3);
        game.Click("Worn/Hat");
        game.Play(1);
        Assert.True(WearsHat);
    }

    /// <summary>E comes before the server's answer, as on a slow line. The server would refuse the second request, and the refusal would fail the test.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void E_does_not_repeat_what_the_mouse_has_just_asked_of_the_server(bool isDragged)
    {
        OpenBag();
        var slot = game.Reach(SlotOf(isDragged ? Hat : Axe, "Bag/List"));
        if (!isDragged) game.Click(slot);
        game.Grab(slot);
        if (isDragged) game.MoveMouse(game.Reach("Worn/Hat"));
        RawInput.Left = false;
        game.Press(Key.E);
        game.Play(0.2);
        Assert.True(isDragged ? WearsHat : HeroMgr.Instance.MainHero!.HasEquip(Axe));
    }

    [Fact]
    public void A_quick_click_after_Throw_away_throws_nothing_away()
    {
        OpenBag();
        game.Click(SlotOf(Hat, "Bag/List"));
        game.Click("Bag/Throw");
        game.Play(0.2);
        game.Click(Driver.PlaceOf(Scenes.Find("MessageBox/Yes")!));
        game.Play(0.6);
        Assert.NotNull(SlotOf(Hat, "Bag/List"));
        game.Click("MessageBox/Yes");
        game.Until("its end", () => Mox.Game.PlayerItemManager.Instance.GetItem(Hat) == null);
    }

    [Fact]
    public void Clothes_can_be_dragged_onto_their_position_and_back()
    {
        OpenBag();
        var slot = SlotOf(Hat, "Bag/List");
        game.Drag(slot, "Worn/Hat");
        game.Until("the hat on the hero's head", () => WearsHat);
        game.Play(1);
        game.Drag("Worn/Hat", slot);
        game.Until("the hero's bare head", () => !WearsHat);
    }

    [Fact]
    public void Items_better_than_what_the_hero_wears_are_marked()
    {
        OpenBag();
        Assert.Equal((true, false, false), (IsMarked(Hat), IsMarked(Axe), IsMarked(Berries)));

        static bool IsMarked(int item) => Scenes.Find($"{SlotOf(item, "Bag/List")}/Better") != null;
    }

    [Fact]
    public void In_the_dogs_window_every_item_keeps_its_place()
    {
        game.Prepare("""{ "Saved": { "Bag": { "Items": "1701,4;2703,1;1001,5" }, "Kennel": { "Pet": { "petId": 10700009, "name": "Rex", "hp": 80, "hunger": 50, "state": 2 } } } }""");
        game.WalkIn();
        PanelManager.CheckShow(Mox.GUI.PanelId.PET_HOUSE);
        game.Reach("Pet/Close");
        game.Play(0.6);
        var (food, wood) = (SlotOf(Berries, "Pet/Carried/List"), SlotOf(Wood, "Pet/Carried/List"));
        game.Click(food);
        game.Until("food in the bowl", () => Mox.Game.PlayerItemManager.Instance.GetItem(Berries) == null);
        game.Play(0.3);
        Assert.Equal(wood, SlotOf(Wood, "Pet/Carried/List"));
    }

    [Fact]
    public void Dragging_a_lists_scroll_bar_down_shows_the_later_entries()
    {
        game.WalkIn();
        game.Reach("BagButton");
        game.Press(Key.K);
        game.Reach("Recipes/Close");
        game.Play(0.6);
        var list = game.Find("Recipes/List");
        list.GetComponent<ScrollView>()!.ResetPosition();
        game.Frame();
        var content = Scenes.Find("Recipes/List/Content")!.Transform;
        var top = content.LocalPosition.Y;
        game.Grab(Driver.PlaceOf(game.Find("Recipes/List/Thumb")));
        game.MoveMouse(RawInput.Pointer - new Vector2(0, 60));
        game.Drop();
        Assert.True(content.LocalPosition.Y > top + 60);
    }
}
