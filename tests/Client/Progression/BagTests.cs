extern alias server;
using common;
using Jq.ConfigGen;
using Mox.Game;
using Mox.Network;
using Nerrin.Client.Tests.Gathering;
using request;
using Server = server::Nerrin.Server;

namespace Nerrin.Client.Tests.Progression;

/// <summary>The bag, from its window to the server's file.</summary>
public sealed class BagTests : PlayedTests
{
    const int Wood = 1001, Berries = 1701, Fibre = 1702, RawMeat = 1705, Meat = 1706, Sword = 2501, Axe = 2701, Pick = 2702, Hat = 2703, Pack = 2704, Tea = 7201, ShedPlan = 40701, MarasChest = 10030016;

    static PlayerItemManager Bag => PlayerItemManager.Instance;
    static UserHero Hero => HeroMgr.Instance.MainHero!;
    static string Contents => string.Join(' ', Bag.PackItems.Select(stack => $"{stack.m_ItemID}x{stack.m_ItemCount}#{stack.m_EquipUUID}"));

    static int Count(int item) => Bag.PackItems.Where(stack => stack.m_ItemID == item).Sum(stack => stack.m_ItemCount);
    static bool Shows(string part) => Driver.Hero.PlayerObj.Object.GetComponentsInChildren<Renderer>().Any(shown => shown.Name == part);

    static string NameOf(int item) => Mox.Language.LanguageString.GetLang(ItemConfig.GetConfig((uint)item)!.Name);

    void Give(int item, int count = 1)
    {
        game.OnServer((world, me) => world.Get<Server.Bags>().Give(me, Server.Goods.Of(item, count)));
        game.Until("the gift", () => Count(item) >= count);
    }

    [Fact]
    public void Q_goes_back_to_the_food_the_player_has_chosen_and_wastes_none()
    {
        const int AtHand = 8;
        game.Prepare("""{ "Hero": { "hunger": 50 }, "Saved": { "Bag": { "Items": "1706,1;1701,5" } } }""");
        game.WalkIn();
        HeroMgr.Instance.PutonEquipment(Hero.heroId, AtHand, Meat, 0, 0);
        game.Until("a roast at hand", () => Hero.equipSlot8 == Meat);
        game.Reach("AtHand/Eat");
        game.Press(Key.Q);
        game.Until("its end", () => Count(Meat) == 0);
        game.UntilText("5", "Hud/Actions/Eat");
        game.Play(1);
        Give(Meat, 3);
        game.UntilText("3", "Hud/Actions/Eat");
        game.Play(6);
        game.Press(Key.Q);
        game.UntilText("Save it for later");
        Assert.Equal(3, Count(Meat));
    }

    [Fact]
    public void He_is_seen_eating_while_he_walks_on()
    {
        game.Prepare("""{ "Hero": { "hunger": 50 }, "Saved": { "Bag": { "Items": "1706,1" } } }""");
        game.WalkIn();
        game.Reach("AtHand/Eat");
        game.Press(Key.Q);
        game.HoldUntil(Key.S, "a bite on the way", () => Driver.Hero.State.IsMove
            && Driver.Hero.ModelSlot!.action!.States.Any(clip => clip.Name.EndsWith("drink") && clip is { Enabled: true, Weight: > 0.9f }), 1);
    }

    [Fact]
    public void Food_eaten_from_the_bag_feeds_or_heals_the_hero_and_is_otherwise_kept()
    {
        game.Prepare("""{ "Hero": { "hunger": 99 }, "Saved": { "Bag": { "Items": "1706,3" } } }""");
        game.WalkIn();
        Choose(Meat);
        game.Click("Bag/Main");
        game.UntilText("Save it for later");
        game.Play(1);
        Assert.Equal(3, Count(Meat));
        game.OnServer((world, me) => world.Get<Server.Fights>().Harm(me, 5));
        game.Until("the wound", () => Hero.hp < Hero.hpMax);
        game.Click("Bag/Main");
        game.Until("a bite", () => Count(Meat) == 2 && Hero.hp == Hero.hpMax);

        // In custom tables, food may contain more than food.
        Driving.Driver.Lua($"rawset(Config.Consumable[{Meat}], 'Diamond', 5)");
        game.Play(7);
        game.Click("Bag/Main");
        game.Until("the find", () => Count(Meat) == 1);

        // Berries also contain water.
        Give(Berries);
        game.OnServer((_, me) => me.Hero.thirst = 10);
        game.LogInAgain();
        var berries = Count(Berries);
        Choose(Berries);
        game.Click("Bag/Main");
        game.Until("a drink", () => Count(Berries) == berries - 1);
    }

    /// <summary>In custom tables food may give energy, as tea does here.</summary>
    [Fact]
    public void Food_that_gives_energy_is_eaten_only_when_the_hero_needs_some()
    {
        game.WalkIn();
        Driving.Driver.Lua($"rawset(Config.Consumable[{Meat}], 'Energy', 5)");
        Give(Tea);
        Choose(Meat);
        var meals = Count(Meat);
        game.Click("Bag/Main");
        game.UntilText("Save it for later");
        game.OnServer((world, me) => world.Get<Server.Energy>().Spend(me, 40));
        game.Click("Bag/Main");
        game.Until("a bite", () => Count(Meat) == meals - 1);
        game.Play(7);
        Choose(Tea);
        game.Click("Bag/Main");
        game.Until("the new energy", () => Driver.Data.energyInfo!.actionEnergy == 90);
    }

    [Fact]
    public void Pressing_Q_too_soon_again_and_again_shows_only_one_notice()
    {
        game.Prepare("""{ "Hero": { "hp": 30 }, "Saved": { "Bag": { "Items": "1706,5" } } }""");
        game.WalkIn();
        game.Reach("AtHand/Eat");
        game.Press(Key.Q);
        game.UntilText("4", "Hud/Actions/Eat");
        for (var press = 0; press < 3; press++)
        {
            game.Press(Key.Q);
            game.Play(1);
        }
        Assert.Single(Scenes.FindAll<Mox.GUI.BubbleMsg.BubbleMsg>(), text => text.msgType == Mox.GUI.BubbleMsg.BubbleMsgPanel.MsgType.BILLBOARD);
    }

    [Fact]
    public void Picking_berries_does_not_change_what_Q_eats()
    {
        game.Prepare("""{ "Hero": { "hp": 39 } }""");
        game.WalkIn();
        game.Reach("AtHand/Eat");
        Give(Meat, 17);
        game.UntilText("18", "Hud/Actions/Eat");
        Give(Berries);
        game.Play(1);
        game.Press(Key.Q);
        game.UntilText("17", "Hud/Actions/Eat");
        // Dragging off food that was only offered changes nothing, since the player hasn't chosen any.
        game.Press(Key.I);
        game.Drag("Bag/Worn/Food", "Bag/List/Slot3");
        game.Play(1);
        Assert.Equal(0, Hero.equipSlot8);
    }

    /// <summary>In these accounts, the server had put the first berries at hand.</summary>
    [Theory]
    [InlineData(Berries, 0)]
    [InlineData(Meat, Meat)]
    public void An_older_account_keeps_only_the_food_that_its_player_has_put_at_hand_himself(int atHand, int kept)
    {
        game.Prepare($$"""{ "Hero": { "equipSlot8": {{atHand}} }, "WelcomedBy": [ "Bags", "Equipment" ] }""");
        game.WalkIn();
        Assert.Equal(kept, Hero.equipSlot8);
    }

    [Fact]
    public void In_a_fight_Q_wastes_no_food_that_does_not_heal()
    {
        game.Prepare("""{ "RaidId": 23000201, "Hero": { "hp": 40 }, "Saved": { "Bag": { "Items": "1705,5" } } }""");
        game.WalkIn();
        Combinations.State.All.Single(state => state.Name == "under attack").Begin(game);
        game.Press(Key.Q);
        game.UntilText("This won't heal you");
        Assert.Equal(5, Count(RawMeat));
    }

    [Fact]
    public void Pressing_Q_between_two_bites_counts_once_after_the_pause()
    {
        game.Prepare("""{ "Hero": { "hunger": 10 }, "Saved": { "Bag": { "Items": "1701,9" } } }""");
        game.WalkIn();
        game.Reach("AtHand/Eat");
        game.Press(Key.Q);
        game.Until("a bite", () => Count(Berries) == 8);
        for (var i = 0; i < 3; i++)
        {
            game.Play(0.2);
            game.Press(Key.Q);
        }
        game.Play(3);
        Assert.Equal(7, Count(Berries));
    }

    [Fact]
    public void Tapping_Q_over_a_slow_connection_leads_to_no_refusal()
    {
        game.Prepare("""{ "Hero": { "hunger": 10 }, "Saved": { "Bag": { "Items": "1701,9" } } }""");
        game.WalkIn();
        game.Reach("AtHand/Eat");
        game.Line.Delay(100);
        for (var i = 0; i < 20; i++)
        {
            game.Press(Key.Q);
            game.Play(0.1);
        }
        game.Play(3);
        Assert.Empty(game.TakeFaults());
        Assert.InRange(Count(Berries), 5, 7);
    }

    void PutOn(int item, int position)
    {
        var id = Bag.GetItem(item)!.m_EquipUUID;
        HeroMgr.Instance.PutonEquipment(Hero.heroId, position, id, 0, 0);
        game.Until("the change of clothes", () => Hero.GetEquipSlotId(position) == id);
    }

    void Choose(int item)
    {
        // Each thing keeps its place while the bag is open. When it is opened again, everything is sorted.
        if (Scenes.Find("Bag/Window") != null)
        {
            game.Press(Key.I);
            game.Until("the bag to close", () => Scenes.Find("Bag/Window") == null);
        }
        game.Click("BagButton");
        game.Click($"Bag/List/Slot{Bag.PackItems.FindIndex(stack => stack.m_ItemID == item) + 1}");
    }

    [Fact]
    public void Eating_dressing_and_throwing_away_are_all_kept_after_a_restart()
    {
        game.Prepare("""{ "Hero": { "hp": 50, "hunger": 95, "thirst": 10 } }""");
        game.WalkIn();
        Assert.Equal(Sword, Hero.equipSlot6ItemId);
        Assert.Equal((true, false, false, false), (Shows("hair"), Shows("straw hat"), Shows("bag"), Shows("axe")));
        var berries = Count(Berries);
        Choose(Berries);
        game.Press(Key.E);
        game.Press(Key.E);
        game.Play(0.3);
        Assert.Equal((berries - 1, 55, 100, 13), (Count(Berries), Hero.hp, Hero.hunger, Hero.thirst));

        foreach (var item in new[] { Hat, Pack, Axe })
        {
            Give(item);
            Choose(item);
            game.Click(item == Axe ? "Bag/Other" : "Bag/Main");
            game.Until("the hero to put it on", () => Hero.HasEquip(item));
        }
        game.UntilText("/ 25", "Bag/Room");
        Choose(Sword);
        game.Click("Bag/Throw");
        game.Click("MessageBox/Yes");
        game.Until("the loss of the sword", () => Count(Sword) == 0);

        var before = Contents;
        game.Restart();
        game.WalkIn();
        Assert.Equal(before, Contents);
        Assert.Equal((false, true, true, true), (Shows("hair"), Shows("straw hat"), Shows("bag"), Shows("axe")));
        Assert.Equal(3, game.Ask((_, me) => Server.Bags.Of(me).Pieces.Count));
    }

    [Fact]
    public void A_full_bag_accepts_a_backpack_that_makes_room()
    {
        game.WalkIn();
        Give(Wood, 100 * (20 - Bag.PackItems.Count));
        bool Fits(int item) => game.Ask((world, me) => world.Get<Server.Bags>().Fits(me, Server.Goods.Of(item)));
        Assert.Equal((false, true), (Fits(Hat), Fits(Pack)));
        Give(Pack);
        Assert.False(Fits(Pack));
        PutOn(Pack, 5);
        Assert.Equal((true, true), (Fits(Hat), Fits(Pack)));
    }

    [Theory]
    [InlineData(6, true)]
    [InlineData(7, false)]
    public void With_a_full_bag_the_hero_can_craft_what_the_used_material_leaves_room_for(int fibre, bool fits)
    {
        const int HatRecipe = 7001, Make = 2;
        game.Prepare($$"""{ "Saved": { "Bag": { "Items": "{{Wood}},1900;{{Fibre}},{{fibre}}" } } }""");
        game.WalkIn();
        HeroMgr.Instance.SendBluePrintMessage(HatRecipe, Make);
        if (!fits) game.UntilFault("Your bag is full");
        game.Play(0.2);
        Assert.Equal((fits ? 1 : 0, fits ? 0 : fibre), (Count(Hat), Count(Fibre)));
    }

    [Fact]
    public void A_new_level_that_brings_room_takes_the_word_full_off_the_bags_button()
    {
        game.Prepare($$"""{ "Hero": { "level": 2 }, "Saved": { "Bag": { "Items": "{{Wood}},2000" } } }""");
        game.WalkIn();
        game.UntilText("Full", "BagButton");
        game.OnServer((world, me) => world.Get<Server.Heroes>().GainExp(me, (int)PlayedGame.Rules.LevelSteps[1]));
        game.Until("the picture of a bag", () => Driver.Text("BagButton")?.Contains("Full") != true, 1);
    }

    [Fact]
    public void Impossible_or_repeated_requests_are_refused_with_a_reason_and_lose_nothing()
    {
        game.WalkIn();
        Give(Pack);
        Give(Hat);
        PutOn(Pack, 5);
        Give(Wood, 100 * (25 - Bag.PackItems.Count));
        var (pack, hat) = (Hero.equipSlot5, Bag.GetItem(Hat)!.m_EquipUUID);
        var heroes = HeroMgr.Instance;
        Bag.UseSupplyItem(Berries, Hero.heroId, 0, 0);
        game.Play(0.15);
        (Action Ask, string Answer)[] cases =
        [
            (() => Bag.UseSupplyItem(Berries, Hero.heroId, 0, 0), "can't do that now"),
            (() => heroes.TakeoffEquipment(Hero.heroId, 5, pack), "bag is full"),
            (() => heroes.PutonEquipment(Hero.heroId, 5, pack, 0, 0), "Already equipped"),
            (() => heroes.PutonEquipment(Hero.heroId, 6, hat, 0, 0), "doesn't go there"),
            (() => heroes.TakeoffEquipment(Hero.heroId, 1, hat), "no longer have this"),
            (() => Bag.DeleteItem(Fibre, 99, 1, 0, 0), "Not enough of this item"),
            (() => Bag.DeleteItem(Fibre, -5, 1, 0, 0), "didn't understand"),
            (() => heroes.SendBluePrintMessage(7004, 1), "level is too low"),
            (() => heroes.SendBluePrintMessage(7004, 2), "don't know this yet"),
        ];
        var before = Contents;
        foreach (var (ask, answer) in cases)
        {
            ask();
            game.UntilText(answer);
            Assert.Single(game.TakeFaults());
            Assert.Equal(before, Contents);
        }
        game.UntilText("Full", "BagButton");
        Assert.True(game.Ask((world, me) => world.Get<Server.Bags>().Fits(me, Server.Goods.Of(Berries))));
        Assert.False(game.Ask((world, me) => world.Get<Server.Bags>().Fits(me, Server.Goods.Of(Axe))));
    }

    [Theory]
    [InlineData("1706,2;1705,9;1701,3", 10, 100, "2")]
    [InlineData("1706,2;1705,9;1701,3", 100, 10, "2")]
    [InlineData("1706,2;1705,9;1701,3", 100, 94, "3")]
    [InlineData("1706,2;1705,9;1701,3", 100, 100, "3")]
    [InlineData("1922,1;1706,2;1705,9", 100, 100, "2")]
    [InlineData("1706,2;1705,9", 85, 100, "2")]
    [InlineData("1705,9;1701,3", 10, 100, "3")]
    [InlineData("1603,1;1705,9", 10, 100, "9")]
    [InlineData("1603,1", 10, 100, "")]
    public void The_food_that_best_meets_the_heros_needs_replaces_food_that_is_used_up(string bag, int hunger, int health, string offers)
    {
        game.Prepare($$"""{ "Hero": { "hunger": {{hunger}}, "hp": {{health}}, "equipSlot8": 1801 }, "Saved": { "Bag": { "Items": "{{bag}}" } } }""");
        game.WalkIn();
        if (offers == "") Assert.Null(Scenes.Find("AtHand/Eat"));
        else game.UntilText(offers, "Hud/Actions/Eat");
        game.Press(Key.I);
        game.UntilText(offers == "" ? "0" : offers, "Bag/Food");
    }

    [Fact]
    public void The_two_weapons_are_swapped_only_once_when_the_request_comes_twice()
    {
        game.WalkIn();
        Give(Axe);
        PutOn(Axe, 7);
        game.Click("AtHand/Swap");
        game.Until("the axe in the hero's hand", () => Shows("axe"));
        var sword = Hero.equipSlot7;
        HeroMgr.Instance.SwapEquipment(Hero.heroId, sword);
        HeroMgr.Instance.SwapEquipment(Hero.heroId, sword);
        game.UntilFault("Command Id: 173");
        Assert.Equal((Sword, false), (Hero.equipSlot6ItemId, Shows("axe")));
    }

    [Fact]
    public void Client_and_server_wear_a_weapon_down_in_step_until_it_breaks()
    {
        game.WalkIn();
        var (id, skill) = (Hero.equipSlot6, Driver.Hero.GetCurrentNormalSkill());
        game.OnServer((_, me) => Server.Bags.Of(me).Piece(id)!.durability = 2);
        game.LogInAgain();
        void Strike()
        {
            Driver.Data.SendData(new FightInfo { attUnitId = Hero.userId, skillId = (int)skill }, ClientRequestId.FIGHT_INFO);
            Driver.Hero.OnAttackToReduceDurable(skill);
        }
        Strike();
        game.Play(1);
        Assert.Equal(1, EquipmentMgr.Instance.GetEquipById(id)!.durability);
        Strike();
        Assert.Equal((0, null), (Hero.equipSlot6, EquipmentMgr.Instance.GetEquipById(id)));
        game.UntilText("Worn out and gone: Sword");
        game.Play(1);
        Assert.Equal((0, 0), game.Ask((_, me) => (me.Hero.equipSlot6, Server.Bags.Of(me).Pieces.Count)));
        Assert.NotEqual(skill, Driver.Hero.GetCurrentNormalSkill());
    }

    [Fact]
    public void A_tool_in_the_bag_breaks_there_and_payments_take_the_most_worn_piece()
    {
        game.WalkIn();
        Give(Axe, 3);
        game.OnServer((world, me) =>
        {
            for (var use = 0; use < 121; use++) world.Get<Server.Equipment>().Wear(me, Axe);
            world.Get<Server.Bags>().Pay(me, Server.Goods.Of(Axe));
        });
        game.Until("one axe", () => Count(Axe) == 1);
        Assert.Equal(120, EquipmentMgr.Instance.GetEquipById(Bag.GetItem(Axe)!.m_EquipUUID)!.durability);
    }

    /// <summary>Trees need an axe and rocks a pick, and both tools take wood and stone: without either, the player would be stuck.</summary>
    [Theory]
    [InlineData(Axe)]
    [InlineData(Pick)]
    public void The_player_is_warned_once_while_his_last_tool_can_still_gather_what_a_new_one_takes(int tool)
    {
        const int Uses = 15;
        game.WalkIn();
        for (var i = 0; i < 2; i++) game.OnServer((world, me) => world.Get<Server.Bags>().Give(me, Server.Goods.Of(tool) with { Wear = 120 - Uses }));
        game.Play(1);
        List<int> warnings = [];
        var isWarning = false;
        for (var left = 2 * Uses; left >= 0; left--)
        {
            for (var i = 0; i < 20; i++)
            {
                game.Frame();
                var warns = Scenes.FindAll<Mox.GUI.BubbleMsg.BubbleMsg>().Any(said => said.label!.Text.Contains("nearly worn out"));
                if (warns && !isWarning) warnings.Add(left);
                isWarning = warns;
            }
            game.OnServer((world, me) => world.Get<Server.Equipment>().Wear(me, tool));
        }
        var uses = Assert.Single(warnings);
        Assert.InRange(uses, 1, Uses);
        var recipe = BlueprintConfig.GetConfig(ItemConfig.GetConfig((uint)tool)!.BluePrintId)!;
        var yields = GatherConfig.All.Where(row => row.GatherCond == $"BagItemMult,{tool}").Select(row => ItemText.Numbers(row.GatherDrop!)!).ToList();
        Assert.Contains(yields, yield => Array.IndexOf(recipe.Raw, (uint)yield[0]) is >= 0 and var at && uses * yield[1] >= recipe.Num[at]);
    }

    [Fact]
    public void Equipping_a_new_axe_brings_no_warning_about_the_old_one_in_the_bag()
    {
        game.WalkIn();
        Give(Axe);
        var newAxe = Bag.GetItem(Axe)!.m_EquipUUID;
        game.OnServer((world, me) => world.Get<Server.Bags>().Give(me, Server.Goods.Of(Axe) with { Wear = 115 }));
        game.Play(5);   // news waits until the player has read the name of the place
        HeroMgr.Instance.PutonEquipment(Hero.heroId, 6, newAxe, 0, 0);
        game.Until("the new axe in his hand", () => Hero.equipSlot6 == newAxe);
        game.Play(1);
        Assert.DoesNotContain(Scenes.FindAll<Mox.GUI.BubbleMsg.BubbleMsg>(), said => said.label!.Text.Contains("nearly worn out"));
    }

    [Fact]
    public void Forgotten_supplies_get_a_player_without_tools_wood_and_stone_out_of_trouble()
    {
        const int AxeRecipe = 7002, PickRecipe = 7003, Make = 2;
        game.Prepare("""{ "RaidId": 23000104, "Saved": { "Bag": { "Items": "" } } }""");
        game.WalkIn();
        game.Pacify();
        game.StandAt((Driver.Resource("Forgotten supplies")._objTransform!.Position - Vector3.UnitZ) with { Y = 0 });
        game.Search("Forgotten supplies");
        game.Play(1);
        game.Click("Crate/TakeAll");
        game.Play(1);
        HeroMgr.Instance.SendBluePrintMessage(AxeRecipe, Make);
        game.Until("an axe", () => Count(Axe) == 1);
        game.Approach("Tree");
        game.HoldUntil(Key.E, "some wood", () => Count(Wood) >= 3);
        HeroMgr.Instance.SendBluePrintMessage(PickRecipe, Make);
        game.Until("a pick", () => Count(Pick) == 1);
    }

    /// <summary>Other people's tables may leave out the number.</summary>
    [Fact]
    public void Recipes_and_food_without_a_ProductNum_give_one_piece()
    {
        const int Fuel = 6101, FuelRecipe = 6101, Make = 2;
        var (recipe, food) = (server::Jq.ConfigGen.BlueprintConfig.GetConfig(FuelRecipe)!, server::Jq.ConfigGen.ConsumableConfig.GetConfig(Berries)!);
        try
        {
            (recipe.ProductNum, food.ProductId) = (0, Fibre);
            game.Prepare($$"""{ "Saved": { "Bag": { "Items": "{{Berries}},5;{{Wood}},2" } } }""");
            game.WalkIn();
            HeroMgr.Instance.SendBluePrintMessage(FuelRecipe, Make);
            game.Until("the fuel", () => Count(Fuel) == 1);
            Bag.UseSupplyItem(Berries, Hero.heroId, 0, 0);
            game.Until("the fibre", () => Count(Fibre) == 1);
        }
        finally { (recipe.ProductNum, food.ProductId) = (1, 0); }
    }

    [Fact]
    public void The_hero_lifts_food_and_drink_to_his_mouth_but_not_packages()
    {
        const int Hide = 1707;
        game.WalkIn();
        // In custom tables, food may leave something behind.
        ConsumableConfig.GetConfig(Meat)!.ProductId = Hide;
        var supplies = ItemConfig.All.Where(item => item is { Categry: 1, Type: 2, GivesBuff: 0 }).ToList();
        Assert.Equal(["Trapper's bundle"], supplies.Where(item => !IsLifted((int)item.Id)).Select(item => NameOf((int)item.Id)));

        bool IsLifted(int item)
        {
            Bag.UseSupplyItem(item, Hero.heroId, 0, 0);
            game.Play(0.3);
            var isLifted = Driver.Hero.ModelSlot!.action!.States.Any(clip => clip.Name.EndsWith("drink") && clip is { Enabled: true, Weight: > 0.5f });
            game.Play(3);
            game.TakeFaults();
            return isLifted;
        }
    }

    [Theory]
    [InlineData(Wood, true)]
    [InlineData(Sword, true)]
    [InlineData(ShedPlan, false)]
    [InlineData(MarasChest, false)]
    public void The_bag_offers_to_throw_away_only_what_the_server_lets_the_player_lose(int item, bool isOffered)
    {
        game.WalkIn();
        Give(item);
        Choose(item);
        game.UntilText(NameOf(item), "Bag/Detail");
        Assert.Equal(isOffered, Scenes.Find("Bag/Throw") != null);
        var stack = Bag.GetItem(item)!;
        Driver.Data.SendData(new UseItemReq { item = { new ItemSpec { itemId = stack.m_EquipUUID == 0 ? item : stack.m_EquipUUID, itemCount = 1 } }, heroId = (int)stack.m_ItemCategry }, ClientRequestId.DELETE_ITEM);
        game.Play(0.5);
        Assert.Equal(isOffered, game.TakeFaults().Length == 0);
    }

    [Theory]
    [InlineData(1, 50)]
    [InlineData(50, 1)]
    public void Hunger_and_thirst_each_grow_and_then_cost_health_until_the_hero_dies_and_wakes_refreshed(int hunger, int thirst)
    {
        game.Prepare($$"""{ "Hero": { "hp": 8, "hunger": {{hunger}}, "thirst": {{thirst}} } }""");
        game.WalkIn();
        var pace = SceneConfig.GetConfig(RaidConfig.GetConfig(RaidConfig.Home)!.SceneId)!.HungerFrequency + 1;
        game.Until("an empty need", () => Math.Min(Hero.hunger, Hero.thirst) == 0, pace);
        Assert.Equal((8, 49), (Hero.hp, Math.Max(Hero.hunger, Hero.thirst)));
        game.Until("the loss of health", () => Hero.hp == 3, pace);
        game.Until("the hero's death", () => Driver.Hero.IsDead, pace);
        game.Click("Death/Revive");
        game.UntilHome();
        // Eating adds nothing to a full need.
        Bag.UseSupplyItem(Berries, Hero.heroId, 0, 0);
        game.Play(0.5);
        Assert.Equal((100, 100), (Hero.hunger, Hero.thirst));
    }

    [Fact]
    public void A_new_level_brings_points_for_a_recipe_which_makes_its_item_and_can_be_forgotten()
    {
        game.WalkIn();
        Give(Wood, 2);
        Give(Fibre, 4);
        game.OnServer((world, me) => world.Get<Server.Heroes>().GainExp(me, 50));
        game.Until("the points", () => Driver.Data.myProfile!.bluePrintPoint == 2);
        game.LogInAgain();
        game.Click("RecipesButton");
        game.Click("Recipes/Clothing");
        game.Click("Recipes/Entry2");
        game.Click("Recipes/Main");
        game.UntilText("Craft", "Recipes/Main");
        game.Click("Recipes/Main");
        game.Until("the pack", () => Count(Pack) == 1);
        Assert.Equal((0, 0, 0), (Count(Wood), Count(Fibre), Driver.Data.myProfile!.bluePrintPoint));

        game.Click("Recipes/Forget");
        game.Click("MessageBox/Yes");
        game.UntilText("Learn", "Recipes/Main");
        Assert.Equal((2, true), (Driver.Data.myProfile.bluePrintPoint, HeroMgr.Instance.IsBluePrintUnlocked(7001)));
    }
}
