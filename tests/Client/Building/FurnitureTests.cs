extern alias server;
using common;
using Mox.Build;
using Mox.Engine;
using Mox.Game;
using Nerrin.Client.Tests.Gathering;
using response;
using server::Nerrin.Server;
using State = Jq.ConfigGen.UnitStateConfig.TwoDimRow;

namespace Nerrin.Client.Tests.Building;

public sealed class FurnitureTests : PlayedTests
{
    const int Wood = 1001, Berries = 1701, Plank = 1703, Water = 1704, Meat = 1705, Axe = 2701, Chest = 4101, BoundChest = 4102, Workbench = 4103, Grill = 4104, Bed = 4105, Shower = 4106, Rug = 4108;

    static FurnitureMgr Furnishing => FurnitureMgr.Instance;
    static BaseUnit Hero => PlayedGame.Data.myPlayerUnit!;

    public FurnitureTests()
    {
        game.Prepare("""{ "Saved": { "Bag": { "Items": "1001,20;1002,2;1703,4;1705,5;4101,1;4103,1;4104,1", "FreeGold": 5 } } }""");
        game.WalkIn();
    }

    Furniture Place(int item, int x, int z)
    {
        var furniture = Furniture.Of(new UserFurniture { itemId = item, hp = -1, x = x, z = z })!;
        furniture.DoBuild(0);
        furniture.CancelBuild();
        game.Play(0.2);
        return furniture;
    }

    Furniture PlaceGift(int item, int x, int z)
    {
        game.OnServer((world, me) => world.Get<Bags>().Give(me, Goods.Of(item)));
        return Place(item, x, z);
    }

    int InBag(int item) => game.Ask((world, me) => world.Get<Bags>().Count(me, item));

    void Move(int from, int to, int id, int count)
    {
        FurnitureItemMgr.Instance.ItemMoveMessage([new ItemSpec { itemId = id, itemCount = count }], to, from, 0);
        game.Play(0.1);
    }

    void Fill(Furniture bench, int item, int count, int slot)
    {
        Furnishing.ChangeWorkbenchItem(bench.GetBuildingId(), item, count, slot, 1);
        game.Play(0.1);
    }

    [Theory]
    [InlineData(Chest, 2, 3, 0, true)]
    [InlineData(Chest, 0, 3, 0, false)] // the bed
    [InlineData(Chest, 1, 2, 0, false)] // the rug's second cell
    [InlineData(Chest, 4, -4, 0, false)] // no floor
    [InlineData(Workbench, 4, -4, 0, true)]
    [InlineData(Workbench, 4, -2, 0, false)] // the well
    [InlineData(Grill, 2, 3, 0, false)] // not on wood
    [InlineData(Rug, 2, 1, 0, false)] // through the wall
    [InlineData(Rug, 2, 1, 90, true)]
    public void Client_and_server_agree_on_where_furniture_may_stand(int item, int x, int z, int rotation, bool fits)
    {
        game.OnServer((world, me) => world.Get<Bags>().Give(me, Goods.Of(item)));
        var before = Furnishing.GetFurnitureCount(item);
        var furniture = Furniture.Of(new UserFurniture { itemId = item, hp = -1, x = x, z = z, rotation = rotation })!;
        Assert.Equal(fits, furniture.CheckCanPlace(false));
        furniture.DoBuild(0);
        if (fits) game.Play(0.2);
        else game.UntilFault("Error Code: 1005");
        Assert.Equal(before + (fits ? 1 : 0), Furnishing.GetFurnitureCount(item));
        Assert.Equal(fits, furniture.GetBuildingGO() != null);
    }

    [Fact]
    public void A_refused_move_restores_the_model_and_its_cells()
    {
        var bed = Furnishing.GetFurnitureByItemId(Bed)!;
        var place = bed.GetBuildingGO()!.Transform.Position;
        bed.EnterPlaceingOld1();
        bed.SetPosition(4, -4);
        Furnishing.SendPlaceFurniture(bed.userFurniture);
        game.UntilFault("Error Code: 1005");
        Assert.Equal((place, bed.GetBuildingId(), 0), (bed.GetBuildingGO()!.Transform.Position, Furnishing.GetFurnitureIdByGrid(0, 3), Furnishing.GetFurnitureIdByGrid(4, -4)));
    }

    [Fact]
    public void After_build_mode_each_part_of_the_bed_has_its_own_material_back()
    {
        var bed = Furnishing.GetFurnitureByItemId(Bed)!;
        var before = Materials();
        bed.SwitchXRayMat(true);
        bed.SwitchXRayMat(false);
        Assert.Equal(before, Materials());

        Material[] Materials() => [.. bed.GetBuildingGO()!.GetComponentsInChildren<Renderer>(includeInactive: true).SelectMany(part => part.SharedMaterials)];
    }

    [Fact]
    public void New_furniture_is_whole_even_if_the_server_does_not_say_so()
    {
        var chest = Furniture.Of(new UserFurniture { itemId = Chest, hp = -1, x = 2, z = 3 })!;
        Furnishing.AddNewFurniture(chest);
        Furnishing.HandlePlaceCmd(new UserFurniture { furnitureId = 99, unitId = 99, itemId = Chest, x = 2, z = 3 });
        Assert.False(chest.NeedRepair());
    }

    [Fact]
    public void A_chest_keeps_the_wear_of_equipment_and_refuses_what_does_not_fit()
    {
        var chest = Place(Chest, 2, 3).GetBuildingId();
        game.OnServer((world, me) => world.Get<Bags>().Give(me, Goods.Of(Axe)));
        game.OnServer((world, me) => world.Get<Equipment>().Wear(me, Axe));
        var axe = game.Ask((world, me) => world.Get<Equipment>().Find(me, Axe)!);
        Move(0, chest, axe.equipId, 1);
        Assert.Equal(0, InBag(Axe));
        Furnishing.SendTakeFurniture(chest);
        game.UntilFault("Error Code: 1004");

        game.OnServer((world, me) => world.Get<Bags>().Give(me.Account, Goods.Of(Wood, 881)));
        Move(0, chest, Wood, 901);
        game.UntilText("There's no more room");
        game.UntilFault("Error Code: 1006");
        Move(0, chest, Wood, 900);

        game.Restart();
        game.WalkIn();
        Assert.Equal(10, FurnitureItemMgr.Instance.GetItemsDataByFurnitureID(chest).Count);
        Move(chest, 0, axe.equipId, 1);
        Assert.Equal(axe.durability, game.Ask((world, me) => world.Get<Equipment>().Find(me, Axe)!.durability));
    }

    [Fact]
    public void A_chest_keeps_several_plans_and_gives_them_back_one_by_one()
    {
        const int Shed = 40701;
        game.OnServer((_, me) =>
        {
            Drawings.ReplaceLost(me, Shed);
            me.Account.Saved<Plans>().Owned[^1].durability = 2;
        });
        static int Carried() => PlayerItemManager.Instance.DrawingItems.Count;
        var chest = Place(Chest, 2, 3).GetBuildingId();
        PanelManager.CheckShow((Mox.GUI.PanelId)1410, chest);
        var slot = $"Chest/Carried/Slot{PlayerItemManager.Instance.PackItems.FindIndex(stack => stack.m_ItemID == Shed) + 1}";
        game.Click(slot);
        game.Until("one plan in the chest and one in the bag", () => HeroMgr.Instance.BPDrawingMap.GetValueOrDefault(chest) is [{ itemCount: 1 }] && Carried() == 1);
        game.Click(slot);
        game.Until("both in the chest", () => HeroMgr.Instance.BPDrawingMap[chest] is [{ itemId: Shed, itemCount: 2 }] && Carried() == 0);
        Furnishing.SendTakeFurniture(chest);
        game.UntilFault("Error Code: 1004");
        game.LogInAgain();
        Assert.Equal(2, HeroMgr.Instance.BPDrawingMap[chest].Single().itemCount);

        PanelManager.CheckShow((Mox.GUI.PanelId)1410, chest);
        game.Click("Chest/Kept/Slot11");
        game.Until("one back", () => HeroMgr.Instance.BPDrawingMap[chest].Single().itemCount == 1 && Carried() == 1);
    }

    [Theory]
    [InlineData(Workbench, Wood, 7, 0, 25, 2, 3, true)]
    [InlineData(Workbench, Wood, 7, 0, 3600, 3, 1, false)]
    [InlineData(Grill, Meat, 5, 2, 3600, 2, 3, false)] // forty seconds of fire
    public void A_workbench_keeps_working_while_the_player_is_away(int item, int material, int count, int fuel, int away, int made, int left, bool goesOn)
    {
        var bench = Place(item, 4, -4);
        Fill(bench, material, count, 1);
        if (fuel > 0) Fill(bench, Wood, fuel, 5);
        game.Restart(away);
        game.WalkIn();
        var record = Furnishing.GetFurnitureByItemId(item)!.userFurniture;
        Assert.Equal((made, left), (record.m_ProductItemCount, record.m_FirstItemCount));
        Assert.Equal(goesOn, TimeManager.Instance!.SearchTimerByName($"WB{record.furnitureId}")?.m_IsStart == true);
    }

    [Fact]
    public void Gold_finishes_the_work_but_never_for_more_than_was_shown()
    {
        var bench = Place(Workbench, 4, -4);
        Fill(bench, Wood, 6, 1);
        Furnishing.AccelerateItem(bench.GetBuildingId(), true, 2);
        game.UntilFault("Error Code: 11");
        Furnishing.AccelerateItem(bench.GetBuildingId(), true, 3);
        game.Until("the planks", () => bench.userFurniture.m_ProductItemCount == 3);
        Assert.Equal(2, game.Ask((_, me) => Bags.Of(me).FreeGold));
        Fill(bench, Plank, 3, 6);
        Assert.Equal((7, 14), (InBag(Plank), InBag(Wood)));
    }

    [Fact]
    public void By_products_arrive_with_the_product_or_wait_for_room()
    {
        const int Fibre = 1702, Stone = 1002;
        var (formula, before) = (server::Jq.ConfigGen.FurnitureFormulaConfig.GetConfig(4101)!, InBag(Fibre));
        var usual = formula.Prob2;
        formula.Prob2 = 100;
        try
        {
            var bench = Place(Workbench, 4, -4);
            Fill(bench, Wood, 6, 1);
            game.Restart(3600);
            game.WalkIn();
            game.OnServer((world, me) =>
            {
                while (world.Get<Bags>().Fits(me, Goods.Of(Stone, 100))) world.Get<Bags>().Give(me, Goods.Of(Stone, 100));
            });
            var planks = InBag(Plank);
            foreach (var count in new[] { 1, 2 }) Fill(Furnishing.GetFurnitureByItemId(Workbench)!, Plank, count, 6);
            Assert.Equal((planks + 3, before), (InBag(Plank), InBag(Fibre)));
            game.UntilText("Your bag is full");
            game.OnServer((world, me) => world.Get<Bags>().Pay(me, Goods.Of(Stone, 100)));
            game.Until("the fibre", () => InBag(Fibre) > before);
            game.Play(0.5);
            Assert.Equal(before + 3, InBag(Fibre));
        }
        finally
        {
            formula.Prob2 = usual;
        }
    }

    [Fact]
    public void A_workbench_offers_all_its_recipes_and_every_fuel()
    {
        const int Roasting = 4102, Sawing = 4101;
        var (row, recipe) = (server::Jq.ConfigGen.FurnitureConfig.GetConfig(Grill)!, server::Jq.ConfigGen.FurnitureFormulaConfig.GetConfig(Roasting)!);
        var usual = (row.Formula, recipe.FuelItemId, recipe.FuelAddTime);
        (row.Formula, recipe.FuelItemId, recipe.FuelAddTime) = ([Roasting, Sawing], [Wood, Plank], [20, 30]);
        Driver.Lua($"rawset(Config.Furniture[{Grill}], 'Formula', {{ {Roasting}, {Sawing} }})");
        Driver.Lua($"rawset(Config.FurnitureFormula[{Roasting}], 'FuelItemId', {{ {Wood}, {Plank} }})");
        Driver.Lua($"rawset(Config.FurnitureFormula[{Roasting}], 'FuelAddTime', {{ 20, 30 }})");
        try
        {
            var grill = Place(Grill, 4, -4).userFurniture;
            PanelManager.CheckShow(Mox.GUI.PanelId.WORKBENCH, grill.furnitureId);
            game.UntilText("Grill", "Workbench");
            game.Click("Workbench/Recipe2");
            game.Click("Workbench/Input1/Add");
            game.Until("a plank", () => (grill.m_ProductItemID, grill.m_ProductItemCount) == (Plank, 1));

            game.Click("Workbench/Recipe1");
            game.Click("Workbench/Input1/Add");
            game.UntilText("Take what's ready first", "Workbench");
            game.Click("Workbench/Take");
            game.UntilText("Needs wood", "Workbench");
            game.Click("Workbench/Input3/Add");
            game.Until("the fire", () => grill.fuelEndTime - grill.fuelBeginTime == 30);
            game.UntilText("Next one in", "Workbench");
        }
        finally
        {
            (row.Formula, recipe.FuelItemId, recipe.FuelAddTime) = usual;
        }
    }

    [Fact]
    public void An_upgrade_takes_its_time_across_a_restart_and_the_client_reports_its_end()
    {
        Furnishing.UpgradeFurniture(Place(Chest, 2, 3).GetBuildingId());
        game.Until("the job", () => QueueListManage.Instance.GetAllQueueList().Count == 1);
        game.Restart(5);
        game.WalkIn();
        var end = QueueListManage.Instance.GetAllQueueList().Single().UserQueue!.endTime;
        game.Until("the upgrade", () => Furnishing.GetFurnitureByItemId(BoundChest)?.GetBuildingGO() != null);
        Assert.InRange(PlayedGame.Data.GetClientSeconds() - end, 0, 1.9);
        Assert.Equal(0, InBag(Plank));
    }

    [Fact]
    public void A_cancelled_upgrade_refunds_its_cost_once()
    {
        var chest = Place(Chest, 2, 3);
        var before = InBag(Plank);
        for (var round = 0; round < 2; round++)
        {
            Furnishing.UpgradeFurniture(chest.GetBuildingId());
            game.Until("the job", () => chest.userFurniture.nextStartTime > 0 && InBag(Plank) < before);
            for (var times = 0; times < 2; times++) Furnishing.CancelUpgrade(chest.GetBuildingId());
            game.Until("the end of the job", () => chest.userFurniture.nextStartTime == 0);
        }
        Furnishing.CancelUpgrade(chest.GetBuildingId());
        game.Play(0.2);
        Assert.Equal((before, 0), (InBag(Plank), chest.userFurniture.nextStartTime));
        game.Skip(30);
        Assert.Equal(Chest, chest.userFurniture.itemId);
    }

    /// <summary>Sets up a shower, and presses E in front of it with enough water in the bag.</summary>
    void TakeShower()
    {
        var shower = PlaceGift(Shower, 4, -4);
        game.OnServer((world, me) => world.Get<Bags>().Give(me, Goods.Of(Water)));
        game.StandAt(shower.GetBuildingGO()!.Transform.Position - Vector3.UnitZ * 1.2f);
        game.Press(Key.E);
    }

    [Fact]
    public void A_clean_hero_is_asked_before_he_pays_for_a_shower()
    {
        TakeShower();
        var had = InBag(Water);
        game.UntilText("You're already clean. Wash anyway?", seconds: 1);
        game.Play(0.5);
        // One tap too many doesn't pay.
        game.Press(Key.E);
        game.Play(0.5);
        Assert.Equal(had, InBag(Water));
        game.Click("MessageBox/Yes");
        game.Until("the price", () => InBag(Water) == had - 1, 2);
    }

    [Fact]
    public void A_shower_washes_off_all_dirt()
    {
        game.OnServer((world, me) =>
        {
            me.Hero.dirty = 70;
            world.Get<Heroes>().Tell(me);
        });
        Assert.Equal(70, HeroMgr.Instance.MainHero!.dirty);
        TakeShower();
        game.Until("a clean hero", () => HeroMgr.Instance.MainHero.dirty == 0, 10);
    }

    [Fact]
    public void Dying_in_the_shower_refunds_the_water_even_if_its_slot_has_been_filled()
    {
        const int Stone = 1002;
        var shower = PlaceGift(Shower, 4, -4);
        game.OnServer((world, me) => world.Get<Bags>().Trade(me, Goods.Of(Water, world.Get<Bags>().Count(me, Water)), Goods.Of(Water)));
        PlayedGame.Data.SendData(new request.IdReq { id = shower.GetBuildingId() }, Mox.Network.ClientRequestId.SCENE_SHOWER);
        game.Until("the price", () => InBag(Water) == 0);
        game.OnServer((world, me) =>
        {
            while (world.Get<Bags>().Fits(me, Goods.Of(Stone, 100))) world.Get<Bags>().Give(me, Goods.Of(Stone, 100));
            world.Get<Fights>().Harm(me, 1000);
        });
        HeroMgr.Instance.SendReviveMessage();
        game.UntilHome();
        game.OnServer((world, me) => world.Get<Bags>().Pay(me, Goods.Of(Stone, 100)));
        game.LogInAgain();
        Assert.Equal(1, InBag(Water));
    }

    [Fact]
    public void A_damaged_workbench_stops_until_it_is_repaired()
    {
        var bench = Place(Workbench, 4, -4);
        Fill(bench, Wood, 6, 1);
        game.OnServer((world, me) => world.Announce(new StructureHit(me, bench.GetGlobalId(), 80)));
        game.Until("the sign", () => Scenes.Find("RepairPlate") != null && bench.userFurniture.endTime == 0);
        BuildModeMgr.Instance.Repair($"{bench.GetGlobalId()}");
        game.Until("the plank", () => bench.userFurniture.m_ProductItemCount == 1);
        Assert.Equal((11, null), (InBag(Wood), Scenes.Find("RepairPlate")));
    }

    [Theory]
    [InlineData("time", 6.5)]
    [InlineData("stop", 0.3)] // before he is lying down
    [InlineData("stop", 2)]
    [InlineData("a step", 2)]
    [InlineData("a click", 2)]
    [InlineData("death", 2)]
    [InlineData("disconnection", 2)]
    public void The_hero_stands_free_again_however_his_sleep_ends(string end, double after)
    {
        foreach (var (x, z) in new[] { (1f, -1f), (1f, 3f), (0.2f, 4.2f) }) game.WalkTo(new Vector3(x, 0, z));
        game.Play(0.5);
        var (bed, stood) = ((FurnitureBed)Furnishing.GetFurnitureByItemId(Bed)!, Hero.LocalPosition);
        game.Press(Key.E);
        game.Play(after);
        Assert.True(Hero.StateMachine.HasState(State.Sleep));
        Assert.False(HasOutline());
        Assert.Equal((after > 1, after > 1), (Hero.PlayerObj.Parent == bed.GetBuildingGO()!.Transform, HasShutEyes()));

        if (end == "stop") bed.StopFunction();
        else if (end == "a step") game.HoldUntil(Key.S, "the hero to get up", () => !Hero.StateMachine.HasState(State.Sleep), 0.2);
        else if (end == "a click") game.Click(new Vector2(640, 120));
        else if (end == "death") game.OnServer((world, me) => world.Get<Fights>().Harm(me, 9999));
        else if (end == "disconnection") game.LogInAgain();
        game.Play(end == "time" ? 6 : 2);
        Assert.Equal((false, false), (Hero.StateMachine.HasState(State.Sleep), HasShutEyes()));
        Assert.Same(PlayedGame.Data.UnitLayer.Transform, Hero.PlayerObj.Parent);
        Assert.InRange(Vector3.Distance(stood, Hero.LocalPosition), 0, 0.3);
        // A rest that ended in death doesn't count.
        Assert.InRange(((FurnitureBed)Furnishing.GetFurnitureByItemId(Bed)!).GetCDLeftTime(), end == "death" ? 0 : 110, end == "death" ? 0 : 127);
        Assert.Equal(end == "death", game.Ask((_, me) => me.Account.Saved<RestTimes>().ReadyAt.Count == 0));
        if (end != "death") game.Find("Hud/Build");
        Assert.True(HasOutline());

        static bool HasOutline() => Hero.ModelSlot!.rendererList[0].SharedMaterials.Any(material => material.Name == "XRayMat");
        static bool HasShutEyes() => Hero.PlayerObj.Object.GetComponentsInChildren<Renderer>().Single(part => part.Name == "eye.l").Materials[0].MainTexture?.Name.Contains("shut") == true;
    }

    [Fact]
    public void A_draught_that_wears_off_in_bed_leaves_neither_an_outline_nor_pale_clothes()
    {
        const int Shade = 1602;
        foreach (var (x, z) in new[] { (1f, -1f), (1f, 3f), (0.2f, 4.2f) }) game.WalkTo(new Vector3(x, 0, z));
        game.OnServer((world, me) => world.Get<Bags>().Give(me, Goods.Of(Shade)));
        PlayerItemManager.Instance.UseSupplyItem(Shade, PlayedGame.Data.myProfile!.mainHeroId, 0, 0);
        game.Until("the draught", () => Hero.EffectSwitchAlplaShader);
        game.Play(11);
        game.Press(Key.E);
        game.Play(2);
        Assert.Equal((true, true), (Hero.StateMachine.HasState(State.Sleep), Hero.EffectSwitchAlplaShader));
        game.Until("its end", () => !Hero.EffectSwitchAlplaShader);
        game.Play(0.5);
        Assert.True(Hero.StateMachine.HasState(State.Sleep));
        Assert.DoesNotContain(Worn(), material => material.Name == "XRayMat");

        game.Until("the hero to get up", () => !Hero.StateMachine.HasState(State.Sleep));
        game.Play(2);
        Assert.Contains(Worn(), material => material.Name == "XRayMat");
        Assert.All(Worn().Where(material => material.Name != "XRayMat"), material => Assert.Equal(1, material.Color.A));

        static Material[] Worn() => [.. Hero.ModelSlot!.rendererList.Where(part => part.Object.ActiveInHierarchy).SelectMany(part => part.SharedMaterials)];
    }

    [Theory]
    [InlineData((Key)'1', "No enemy within reach")]
    [InlineData((Key)'3', "No enemy within reach")]
    [InlineData(Key.Tab, "No enemy within reach")]
    [InlineData(Key.T, "badly hurt")]
    public void A_refused_action_leaves_the_hero_in_bed(Key key, string why)
    {
        foreach (var (x, z) in new[] { (1f, -1f), (1f, 3f), (0.2f, 4.2f) }) game.WalkTo(new Vector3(x, 0, z));
        game.OnServer((world, me) => world.Get<Fights>().Harm(me, (int)me.Hero.hp - 20));
        game.Play(0.5);
        game.Press(Key.E);
        game.Play(2);
        game.Press(key);
        game.UntilText(why);
        game.Play(0.5);
        Assert.True(Hero.StateMachine.HasState(State.Sleep));
    }

    [Fact]
    public void A_starving_hero_sleeps_on_and_recovers()
    {
        foreach (var (x, z) in new[] { (1f, -1f), (1f, 3f), (0.2f, 4.2f) }) game.WalkTo(new Vector3(x, 0, z));
        game.Play(0.5);
        game.OnServer((world, me) => world.Get<Fights>().Harm(me, 60));
        game.Press(Key.E);
        game.Play(2);
        game.OnServer((world, me) => world.Get<Fights>().Harm(me, 1));
        var hurt = game.Ask((_, me) => me.Hero.hp);
        game.Play(0.5);
        Assert.Equal((true, hurt), (Hero.StateMachine.HasState(State.Sleep), game.Ask((_, me) => me.Hero.hp)));
        game.Play(6);
        Assert.True(game.Ask((_, me) => me.Hero.hp) > hurt);
    }

    [Fact]
    public void A_hero_in_wolf_shape_gets_up_when_he_changes_back_in_bed()
    {
        const uint Wolf = 601;
        foreach (var (x, z) in new[] { (1f, -1f), (1f, 3f), (0.2f, 4.2f) }) game.WalkTo(new Vector3(x, 0, z));
        var stood = Hero.LocalPosition;
        FightManager.Transform(Hero.Pid, Wolf);
        game.Play(2);
        game.Press(Key.E);
        game.Play(2);
        Assert.True(Hero.StateMachine.HasState(State.Sleep));
        FightManager.RestoreTransform(Hero.Pid);
        game.Play(2);
        Assert.Equal((false, PlayedGame.Data.UnitLayer.Transform), (Hero.StateMachine.HasState(State.Sleep), Hero.PlayerObj.Parent));
        Assert.InRange(Vector3.Distance(stood, Hero.LocalPosition), 0, 0.3);
    }

    [Fact]
    public void Lying_down_while_aiming_casts_nothing_and_the_hero_can_get_up_again()
    {
        foreach (var (x, z) in new[] { (1f, -1f), (1f, 3f), (0.2f, 4.2f) }) game.WalkTo(new Vector3(x, 0, z));
        game.Play(0.5);
        game.Holding((Key)'2', () =>
        {
            game.Play(0.3);
            Assert.NotEqual(0u, FightManager.CurrentSkillCircle);
            game.Press(Key.E);
            game.Play(1);
        });
        Assert.True(Hero.StateMachine.HasState(State.Sleep));
        game.Hold(Key.S, 0.5);
        Assert.Equal((false, CameraLockMode.None), (Hero.StateMachine.HasState(State.Sleep), PlayedGame.Data.cameraManager!.LockMode));
    }

    [Theory]
    [InlineData(-3, true)] // from the yard into the house
    [InlineData(7, true)] // from behind the house
    [InlineData(3, false)]
    public void Clicking_the_door_walks_the_hero_through_it(float z, bool intoHouse)
    {
        game.StandAt(new Vector3(1, 0, z));
        game.Play(1);
        game.Click(new Vector3(1, z < 0 ? 1 : 0.1f, 0));
        game.Until("the other side", () => (Hero.LocalPosition.Z is > 0.4f and < 6) == intoHouse && !Hero.State.IsMove);
    }

    [Fact]
    public void A_hero_stopped_by_furniture_behind_a_door_says_that_he_gets_no_nearer()
    {
        Place(Workbench, 1, 1);
        game.StandAt(new Vector3(1, 0, -3));
        game.Play(1);
        game.Click(new Vector3(1, 1, 0));
        game.UntilText("You can't get any closer", "Notices");
    }

    [Fact]
    public void The_bed_can_be_used_from_a_step_away_or_by_a_click_from_the_door()
    {
        var bed = Furnishing.GetFurnitureByItemId(Bed)!;
        game.StandAt(new Vector3(0, 0, 2.8f));
        game.Until("its ring", () => Mox.Manager.GatherMgr.Instance.CurrentOptFurnitureId == bed.GetBuildingId());
        game.StandAt(new Vector3(1, 0, 0.5f));
        game.Play(1);
        game.Click(bed.GetBuildingGO()!.Transform.Position with { Y = 0.4f });
        game.Until("a sleep", () => Hero.StateMachine.HasState(State.Sleep));
    }

    [Fact]
    public void The_hero_turns_to_the_workbench_that_he_uses()
    {
        var bench = Place(Workbench, 4, -4);
        game.StandAt(bench.GetBuildingGO()!.Transform.Position - Vector3.UnitZ * 1.5f);
        Hero.SetFacing(180);
        game.Reach("Use");
        GatherMgr.Instance.UseFromAfar(bench.GetGlobalId());
        game.Find("Workbench");
        game.Until("the turn", () => MathF.Abs(Angles.Turn(Hero.LocalEulerAngles.Y, 0)) < 1, 1);
    }

    [Fact]
    public void A_script_that_only_reports_presses_of_the_Use_button_keeps_the_workbench_and_gathers()
    {
        var bench = Place(Workbench, 4, -4);
        game.StandAt(bench.GetBuildingGO()!.Transform.Position - Vector3.UnitZ * 1.5f);
        game.Reach("Use");
        GatherMgr.Instance.IsPressingGatherBtn = true;
        game.Play(0.5);
        Assert.Equal(bench.GetBuildingId(), GatherMgr.Instance.CurrentOptFurnitureId);
        GatherMgr.Instance.IsPressingGatherBtn = false;
        game.Approach("Berry bush");
        GatherMgr.Instance.IsPressingGatherBtn = true;
        game.Until("berries", () => InBag(Berries) > 0);
    }

    [Fact]
    public void The_hero_keeps_facing_his_bush_when_the_player_clicks_a_ruined_grill()
    {
        var grill = Place(Grill, 4, -4);
        grill.userFurniture.hp = 0;
        grill.CheckState();
        game.Approach("Berry bush");
        game.Hold(Key.E, 0.1);
        GatherMgr.Instance.GatherFromAfar(GatherMgr.Instance.CurrentGatherId);
        game.Until("the picking", () => Hero.StateMachine.HasState(State.GatherS));
        var facing = Hero.LocalEulerAngles.Y;
        GatherMgr.Instance.UseFromAfar(grill.GetGlobalId());
        game.UntilText("stone", "Notices");
        Assert.Equal(facing, Hero.LocalEulerAngles.Y, 1f);
    }

    [Fact]
    public void The_hero_walks_round_the_house_to_a_bed_behind_its_wall()
    {
        game.StandAt(new Vector3(-2.8f, 0, 5));
        game.Reach("Use");
        GatherMgr.Instance.UseFromAfar(Furnishing.GetFurnitureByItemId(Bed)!.GetGlobalId());
        game.Play(0.5);
        Assert.False(Hero.StateMachine.HasState(State.Sleep));
        game.Until("a sleep", () => Hero.StateMachine.HasState(State.Sleep));
    }

    [Fact]
    public void Somebody_standing_in_the_doorway_lets_the_hero_through()
    {
        var bert = GameMgr.Instance.NpcMgr.FindMgr[101u]!.Value!;
        bert.LocalPosition = new Vector3(1, 0, 0);
        game.StandAt(new Vector3(1, 0, -3));
        game.Reach("Use");
        GatherMgr.Instance.UseFromAfar(Furnishing.GetFurnitureByItemId(Bed)!.GetGlobalId());
        game.Until("a sleep", () =>
        {
            bert.LocalPosition = new Vector3(1, 0, 0);
            return Hero.StateMachine.HasState(State.Sleep);
        }, 5);
    }

    [Fact]
    public void The_bed_is_out_of_reach_everywhere_along_the_wall_in_front_of_it()
    {
        var bed = Furnishing.GetFurnitureByItemId(Bed)!.GetBuildingGO()!.Transform.Position;
        for (var z = 2.5f; z < 6.5f; z += 0.05f) Assert.False(Mox.Build.Room.CanReach(new Vector3(-2.5f, 0, z), bed), $"from z {z}");
    }

    [Theory]
    [InlineData(-1)]
    [InlineData(1)]
    public void A_wall_can_be_repaired_from_both_sides(float z) => Assert.True(Mox.Build.Room.CanReach(new Vector3(-0.6f, 0, z), new Vector3(-1, 0, 0)));

    [Fact]
    public void A_repair_without_the_wood_says_so_and_interrupts_nothing()
    {
        var wall = BuildingManager.Instance.GetBuildingByGrid(0, 1, BUILDING_SIDE.FRONT)!;
        game.OnServer((world, me) => world.Get<Bags>().Pay(me, Goods.Of(Wood, world.Get<Bags>().Count(me, Wood))));
        BuildingManager.Instance.UpdateBuilding(new PlayerBuilding
        {
            buildingId = wall.GetBuildingId(), unitId = wall.GetGlobalId(), itemId = wall.GetItemId(), level = 1, x = 0, z = 1, side = 1, hp = 50,
        });
        game.Reach("Use");
        game.Press(Key.T);
        game.Until("Auto", () => PlayedGame.Data.IsInAuto);
        GatherMgr.Instance.UseFromAfar(wall.GetGlobalId());
        game.UntilText("Wooden wall: you need", seconds: 1);
        Assert.True(PlayedGame.Data.IsInAuto);
    }

    [Fact]
    public void A_player_with_a_dog_house_he_has_not_set_up_cannot_make_a_second()
    {
        const int DogHouse = 10030061, ItsRecipe = 4109, Make = 2;
        game.OnServer((world, me) => world.Get<Bags>().Give(me, Goods.Of(Wood, 16) + Goods.Of(1702, 4)));
        HeroMgr.Instance.SendBluePrintMessage(ItsRecipe, Make);
        game.Until("a dog house", () => InBag(DogHouse) == 1);
        HeroMgr.Instance.SendBluePrintMessage(ItsRecipe, Make);
        game.UntilFault("Error Code: 1003");
        Assert.Equal(1, InBag(DogHouse));
    }

    [Fact]
    public void A_visitor_sees_the_neighbours_furniture_but_cannot_take_it()
    {
        game.Server.World.Ask(() => game.Server.World.PatchAccount(77, System.Text.Json.Nodes.JsonNode.Parse(
            """{ "Saved": { "House": { "Furniture": [ { "furnitureId": 1, "unitId": 5000000001, "itemId": 4103, "x": 4, "z": -4, "hp": -1, "inItem1": "1001,2" } ] } } }""")!.AsObject()));
        game.LogInAgain();
        game.TravelTo((uint)game.Ask((world, _) => world.Rules.Raids.First(raid => raid.Neighbor == 1).Id));
        Assert.Equal(0, Furnishing.GetFurnitureCount(Bed));
        game.Until("the neighbour's plank", () => Furnishing.GetFurnitureByItemId(Workbench)!.userFurniture.m_ProductItemCount == 1);
        Furnishing.SendTakeFurniture(1);
        game.UntilFault("Error Code: 1001");
        game.Click("MessageBox/Yes");
        game.Click(Furnishing.GetFurnitureByItemId(Workbench)!.GetBuildingGO()!.Transform.Position + Vector3.UnitY * 0.5f);
        game.UntilText("This belongs to Survivor 77");
        game.Play(4);
        game.Click(Driver.Resource("Berry bush")._objTransform!.Position + Vector3.UnitY * 0.4f);
        game.UntilText("This belongs to Survivor 77", seconds: 1);
        game.Play(4);
        game.WalkTo(Furnishing.GetFurnitureByItemId(Workbench)!.GetBuildingGO()!, 1.1f);
        game.Play(0.6);
        game.Press(Key.E);
        game.UntilText("This belongs to Survivor 77", seconds: 1);
        game.Play(4);
        var door = FurnitureAndBuildingMgr.Instance._allFurnitureAndBuildings.Values.OfType<BuildingDoor>().First();
        game.WalkTo(door.GetBuildingGO()!, 2.5f);
        game.Play(0.6);
        game.Click(door.GetBuildingGO()!.Transform.Position + Vector3.UnitY * 0.8f);
        game.UntilText("This belongs to Survivor 77", seconds: 1);
    }

    [Fact]
    public void Things_that_others_can_be_upgraded_to_are_never_unlocked_before_them()
    {
        var pairs = from first in Jq.ConfigGen.BlueprintConfig.All
                    from later in Jq.ConfigGen.BlueprintConfig.All
                    where Jq.ConfigGen.GeneralBuildingConfig.GetConfig(Jq.ConfigGen.ItemConfig.GetConfig(first.ProductId)?.RelatedId ?? 0)?.NextLevelId == later.ProductId
                    select (first, later);
        Assert.NotEmpty(pairs);
        Assert.All(pairs, pair => Assert.InRange(pair.first.UnlockNum, 0u, pair.later.UnlockNum));
    }

    [Fact]
    public void Setting_up_or_taking_back_pigeons_changes_the_chat_at_once_even_without_news_from_the_server()
    {
        const int Perch = 10030013, Dovecote = 10030015;
        game.Server.IsPlain = true;
        game.LogInAgain();
        var changes = 0;
        EventConstants.MESSAGE_CHAT_FURNITURE_UPDATE.Listen(_ => changes++);
        var perch = PlaceGift(Perch, 4, -4);
        Assert.Equal((true, false), Chat());
        // Other servers may let the player set up both.
        var (id, unit) = game.Ask((_, me) => Furnishings.SetUp(me.Account, new() { itemId = Dovecote, x = 6, z = -4 }) is var second ? (second.furnitureId, second.unitId) : default);
        Furnishing.SyncFurnitureList([perch.userFurniture, new() { furnitureId = id, unitId = unit, itemId = Dovecote, x = 6, z = -4, hp = -1 }]);
        Take(perch.GetBuildingId());
        Assert.Equal((true, true), Chat());
        Take(id);
        Assert.Equal((false, false), Chat());
        Assert.Equal(3, changes);

        static (bool, bool) Chat() => (Furnishing.JudgeShowChatMain(), Furnishing.JudgeCanSendMessage());
        void Take(int id)
        {
            Furnishing.SendTakeFurniture(id);
            game.Until("the ground to be bare", () => Furnishing.GetFurnitureById(id) == null);
        }
    }

    [Fact]
    public void In_the_wild_a_pigeon_perch_lets_the_player_read_the_chat_and_a_dovecote_write_in_it()
    {
        const int Perch = 10030013, ItsRecipe = 5303, Make = 2, Hollow = 23000201;
        void GoAndChat(string expected)
        {
            game.TravelTo(Hollow);
            Driving.Driver.Lua("require('Mox/GUI/Engine/PanelMgr').Close(Mox.GUI.PanelId.MESSAGE)");
            game.Click("Hud/ChatButton");
            game.UntilText(expected, "ChatWindow");
        }

        Mox.Chat.ChatController.Instance!.SendCountryMessage("from home", 0);
        GoAndChat("craft a pigeon perch");
        Assert.DoesNotContain("from home", Driving.Driver.Text("ChatWindow"), StringComparison.Ordinal);
        game.TravelTo(Jq.ConfigGen.RaidConfig.Home);
        // Two friends will want to chat from their first evening on.
        Assert.Equal(1, Driver.Data.myPlayerUnit!.userHeroData!.level);
        game.OnServer((world, me) => world.Get<Bags>().Give(me, Goods.Of(Berries, 2)));
        HeroMgr.Instance.SendBluePrintMessage(ItsRecipe, Make);
        game.Until("a perch", () => InBag(Perch) == 1);
        var id = Place(Perch, 4, -4).GetBuildingId();
        Furnishing.UpgradeFurniture(id);
        PlaceGift(Perch, 5, -4);
        game.UntilFault("Error Code: 1003");
        GoAndChat("upgrade your pigeons to a dovecote");
        game.UntilText("from home", "ChatWindow");
        Mox.Chat.ChatController.Instance.SendCountryMessage("too early", 0);
        game.UntilFault("Error Code: 7110");

        game.TravelTo(Jq.ConfigGen.RaidConfig.Home);
        Furnishing.UpgradeFurniture(id);
        GoAndChat("upgrade your pigeons to a dovecote");
        game.Until("a dovecote, which is finished while he is away", Furnishing.JudgeCanSendMessage, 25);
        game.UntilText("Send", "ChatWindow");
        game.Restart();
        game.WalkIn();
        game.TravelTo(Jq.ConfigGen.RaidConfig.Home);
        GoAndChat("Send");
        game.Type("from afar");
        game.Press(Key.Enter);
        game.UntilText("from afar", "ChatWindow/Lines");

        PlayedGame.Data.ClearConnect();
        PlayedGame.Data.UpdateCacheUid(77);
        game.WalkIn();
        Assert.False(Furnishing.JudgeShowChatMain());
    }

    [Fact]
    public void A_berry_bed_shows_its_plants_while_they_grow_and_its_crop_until_it_is_picked()
    {
        const int BerryBed = 10030003;
        var bed = PlaceGift(BerryBed, 4, -4);
        (bool, bool) Shown() => (bed.GetBuildingGO()!.Transform.FindChild("working")!.Object.ActiveSelf, bed.GetBuildingGO()!.Transform.FindChild("finish")!.Object.ActiveSelf);
        game.OnServer((world, me) => world.Get<Bags>().Give(me, Goods.Of(Berries) + Goods.Of(Water)));
        Assert.Equal((2, (false, false)), (Furnishing.GetWorkBenchType(bed.userFurniture), Shown()));
        Furnishing.ChangeWorkbenchItem(bed.GetBuildingId(), Berries, 1, 1, 1);
        Furnishing.ChangeWorkbenchItem(bed.GetBuildingId(), Water, 1, 2, 1);
        game.Until("the plants", () => Shown() == (true, false));
        game.Skip(120);
        game.Until("the crop", () => Shown() == (true, true));
        Furnishing.ChangeWorkbenchItem(bed.GetBuildingId(), Berries, 10, 6, 2);
        game.Until("bare earth", () => Shown() == (false, false));
        Assert.Equal(10, InBag(Berries));
    }

    [Fact]
    public void A_cauldron_brews_from_four_ingredients_and_rattles_meanwhile()
    {
        const int Cauldron = 5307, Gale = 1532;
        var pot = PlaceGift(Cauldron, 4, -4);
        var needs = ItemCount.Parse("1704,1;1801,1;1701,3;1702,2;1001,2");
        game.OnServer((world, me) => world.Get<Bags>().Give(me, Goods.Of(needs)));
        Assert.Equal(4, Furnishing.GetWorkBenchType(pot.userFurniture));
        foreach (var (slot, need) in needs.Index())
        {
            Assert.Equal(0, pot.userFurniture.endTime);
            Furnishing.ChangeWorkbenchItem(pot.GetBuildingId(), need.Item, need.Count, slot + 1, 1);
            game.Play(0.1);
        }
        Assert.True(pot.FurnitureAnimation!.IsPlaying("working"));
        game.Skip(40);
        game.Until("a gale", () => pot.userFurniture.m_ProductItemID == Gale && pot.FurnitureAnimation.IsPlaying("idlebattle"));
        Assert.Equal("", pot.userFurniture.inItem1 + pot.userFurniture.inItem2 + pot.userFurniture.inItem3 + pot.userFurniture.inItem4);
    }

    [Theory]
    [InlineData(10030013, "ChatWindow")]
    [InlineData(10030049, "ClanSearch")]
    public void Pigeons_and_the_banner_open_their_windows(int item, string window)
    {
        game.Reach("Use");
        PlaceGift(item, 2, -1);
        Assert.Equal((window == "ClanSearch", window == "ClanSearch"), (Furnishing.CanUseAlliance, ClanMgr.Instance.IsUnlockClan));
        game.WalkTo(new Vector3(2, 0, -3.4f));
        game.Until("a choice", () => GatherMgr.Instance.CurrentOptFurnitureId != 0);
        game.Click("Use");
        game.Find(window);
    }

    /// <summary>Custom tables may do this.</summary>
    [Fact]
    public void Furniture_whose_upgrades_lead_back_to_itself_is_still_counted()
    {
        const int Perch = 10030013, PigeonBox = 10030014, Dovecote = 10030015;
        foreach (var (item, next) in new[] { (Perch, PigeonBox), (PigeonBox, Dovecote), (Dovecote, PigeonBox) })
        {
            var row = Jq.ConfigGen.FurnitureConfig.GetConfig(Jq.ConfigGen.ItemConfig.GetConfig((uint)item)!.RelatedId)!;
            (row.NextLevelId, row.MaxNum) = ((uint)next, 1);
        }
        Assert.False(Furnishing.HasAll(Dovecote));
        PlaceGift(Perch, 4, -4);
        Assert.True(Furnishing.HasAll(Dovecote));
        Assert.False(Jq.ConfigGen.Upgrades.Serves(Chest, wanted: Perch));
    }

    [Fact]
    public void A_dog_does_not_stay_for_a_basket_until_it_is_upgraded_to_a_house()
    {
        var basket = PlaceGift(10030012, 4, -4);
        Assert.Equal(2, PetMgr.Instance.OpenPetPanelStateCheck());
        Furnishing.UpgradeFurniture(basket.GetBuildingId());
        game.Until("a dog", () => PetMgr.Instance.GetMyPet(PetMgr.TruePetEnemyCfgId) != null);
    }
}
