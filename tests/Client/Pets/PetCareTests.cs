extern alias server;
using common;
using Mox.Game;
using Mox.Network;
using Nerrin.Client.Tests.Gathering;
using server::Nerrin.Server;
using static Nerrin.Client.Tests.PlayedGame;

namespace Nerrin.Client.Tests.Pets;

public sealed class PetCareTests : PlayedTests
{
    const int PetPanel = (int)Mox.GUI.PanelId.PET_HOUSE;
    const int Dog = 10700009, Pond = 6101, Road = 6102, Wood = 1001, Meat = 1705;
    const int Join = 1, Start = 2, Recall = 3, Collect = 4, Leave = 5;

    static PetTaskMgr Tasks => PetTaskMgr.Instance;
    static bool IsHere => Data.GetPlayerPet(Data.myId) != null;

    void WalkIn(string bag = "", int hunger = 50, int gold = 0)
    {
        game.Prepare($$"""
            { "Saved": { "Bag": { "Items": "{{bag}}", "FreeGold": {{gold}} },
              "Kennel": { "Pet": { "petId": {{Dog}}, "name": "Rex", "hp": 80, "hunger": {{hunger}}, "state": 2 } } } }
            """);
        game.WalkIn();
    }

    int Ask(int action, int task)
    {
        var answer = Tasks.SendPetTaskRequest(action, task, 0, Dog);
        game.Play(0.1);
        return answer;
    }

    void Refused(string why)
    {
        game.UntilFault("Error Code");
        game.UntilText(why);
    }

    void SetOut(int task)
    {
        Ask(Join, task);
        Assert.Equal(4, Ask(Start, task));
    }

    void Move(int item, int count, int from, int to, int operation)
    {
        FurnitureItemMgr.Instance.ItemMoveMessage([new ItemSpec { itemId = item, itemCount = count }], to, from, operation);
        game.Play(0.1);
    }

    [Theory]
    [InlineData(80, Pond)]
    [InlineData(30, Road)]
    public void An_extra_E_at_the_dog_house_does_not_send_the_dog_away_and_with_food_for_one_trip_it_takes_the_long_one(int hunger, int trip)
    {
        game.Prepare($$"""
            { "Saved": { "House": { "Furniture": [ { "furnitureId": 9, "unitId": 5000000009, "itemId": 10030061, "x": 5, "z": -9, "hp": -1 } ] },
              "Kennel": { "Pet": { "petId": {{Dog}}, "name": "Rex", "hp": 80, "hunger": {{hunger}}, "state": 1 } } } }
            """);
        game.WalkIn();
        game.Reach("Use");
        game.StandAt(FurnitureMgr.Instance.GetFurnitureByItemId(10030061)!.GetBuildingGO()!.Transform.Position - Vector3.UnitZ * 1.2f);
        game.Play(1);
        for (var i = 0; i < 3; i++)
        {
            game.Press(Key.E);
            game.Play(0.15);
        }
        game.Find("Expeditions");
        game.Play(1);
        Assert.Equal(0, Tasks.GetPetTaskState(trip));
        game.Press(Key.E);
        game.Until("the expedition", () => Tasks.GetPetTaskState(trip) == 1);
    }

    /// <summary>In that window E sends the dog out, so the way to its bowl mustn't begin with E.</summary>
    [Fact]
    public void Pressing_F_in_the_expedition_window_explains_how_to_feed_the_dog()
    {
        game.Prepare($$"""
            { "Saved": { "Bag": { "Items": "{{Meat}},1" },
              "House": { "Furniture": [ { "furnitureId": 9, "unitId": 5000000009, "itemId": 10030061, "x": 5, "z": -9, "hp": -1 } ] },
              "Kennel": { "Pet": { "petId": {{Dog}}, "name": "Rex", "hp": 80, "hunger": 50, "state": 1 } } } }
            """);
        game.WalkIn();
        game.Reach("Use");
        game.StandAt(FurnitureMgr.Instance.GetFurnitureByItemId(10030061)!.GetBuildingGO()!.Transform.Position - Vector3.UnitZ * 1.2f);
        game.Play(1);
        game.Press(Key.E);
        game.Find("Expeditions");
        game.Play(1);
        game.Press(Key.F);
        game.UntilText("Click your dog or motorbike, then press F");
        game.Press(Key.Escape);
        game.Play(1);
        game.Click(Data.GetPlayerPet(Data.myId)!.LocalPosition + Vector3.UnitY * 0.4f);
        game.Until("its bowl", () => Mox.Manager.PanelManager.IsPanelOpened(Mox.GUI.PanelId.PET_HOUSE));
        game.Play(1);
        game.Press(Key.F);
        game.UntilText("The bowl is empty");
    }

    /// <summary>Only our own server keeps a hungry dog at home, and says so. The window leaves the decision to the server.</summary>
    [Fact]
    public void On_a_server_without_that_rule_a_hungry_dog_can_be_sent_out()
    {
        game.Server.IsPlain = true;
        WalkIn(hunger: 5);
        Mox.Manager.PanelManager.CheckShow(Mox.GUI.PanelId.PET_EXPEDITION_PANEL);
        game.Click("Expeditions/Go");
        game.UntilFault("Error Code");
    }

    [Fact]
    public void E_at_an_unnamed_dog_asks_for_a_name_even_in_a_fight_until_a_blow_interrupts()
    {
        game.Prepare($$"""
            { "Saved": { "House": { "Furniture": [ { "furnitureId": 9, "unitId": 5000000009, "itemId": 10030061, "x": 5, "z": -9, "hp": -1 } ] },
              "Kennel": { "Pet": { "petId": {{Dog}}, "name": "", "hp": 80, "hunger": 50, "state": 1 } } } }
            """);
        game.WalkIn();
        game.Reach("Use");
        game.Until("a dog", () => Data.GetPlayerPet(Data.myId) is { CanUseRes: true });
        game.StandAt(Data.GetPlayerPet(Data.myId)!.LocalPosition + Vector3.UnitX);
        game.Until("the Use button to mean the dog", () => GatherMgr.Instance.CurrentPetId == Data.myId);
        Mox.Engine.FightManager.NoteBlow();
        game.Press(Key.E);
        game.Until("a field for the name", () => Keys.Typing, 0.4);
        game.Play(1);
        Mox.Manager.Unasked.YieldToFight();
        game.Play(5);
        Assert.False(Keys.Typing);
    }

    [Fact]
    public void Among_enemies_the_Use_key_ignores_the_dog()
    {
        const int Sentry = 10702001, Hollow = 23000201;
        game.Prepare($$"""
            { "RaidId": {{Hollow}}, "Hero": { "level": 6, "hp": 150 },
              "Saved": { "Kennel": { "Pet": { "petId": {{Dog}}, "name": "Rex", "hp": 80, "hunger": 50, "state": 2 } } } }
            """);
        game.WalkIn();
        game.Until("the sentry", () => Data.GetEnemyByCfgId(Sentry) is { CanUseRes: true });
        game.StandAt(Data.GetEnemyByCfgId(Sentry)!.LocalPosition - Vector3.UnitZ * 1.5f);
        game.Until("an enemy to hunt the hero", () => Mox.Engine.FightManager.IsHunted);
        game.StandAt(Data.GetPlayerPet(Data.myId)!.LocalPosition + Vector3.UnitX);
        game.Play(0.3);
        Assert.True(Mox.Engine.FightManager.IsHunted);
        Assert.Equal(0u, GatherMgr.Instance.CurrentPetId);
    }

    [Fact]
    public void The_bowl_takes_only_food_and_the_pack_only_what_fits()
    {
        WalkIn("1001,500;1705,3", hunger: 60);
        var pets = PetMgr.Instance;
        Move(Wood, 1, 0, -2, 7);
        Refused("This doesn't go there");
        Move(Wood, 401, 0, -2, 0);
        Refused("There's no more room");
        Move(Wood, 225, 0, -2, 0);
        Move(Meat, 3, 0, -2, 7);
        Assert.Equal("1001,275", game.Account("Saved.Bag.Items")!.ToString());
        Assert.Equal([100, 100, 25], pets.PackItems.Select(stack => stack.m_ItemCount));

        // The third piece is refused, because the dog is full.
        for (var i = 0; i < 3; i++) pets.SendEatMessage();
        Refused("You can't do that now");
        Assert.Equal((100, 1), (pets.GetMyPet(Dog)!.hunger, pets.BowlItem!.m_ItemCount));

        game.Restart();
        game.WalkIn();
        Assert.Equal((3, Meat), (PetMgr.Instance.PackItems.Count, PetMgr.Instance.BowlItem!.m_ItemID));
    }

    [Fact]
    public void A_hungry_dog_eats_everything_it_needs_at_once()
    {
        WalkIn("1701,12", hunger: 58);
        Move(1701, 12, 0, -2, 7);
        PetMgr.Instance.SendEatMessage();
        game.Until("a meal", () => PetMgr.Instance.BowlItem!.m_ItemCount < 12);
        Assert.Equal((98, 4), (PetMgr.Instance.GetMyPet(Dog)!.hunger, PetMgr.Instance.BowlItem!.m_ItemCount));
    }

    [Fact]
    public void A_click_above_the_dog_reaches_the_bush_behind_it()
    {
        WalkIn();
        game.Play(1);
        var bush = Driving.Driver.Resource("Berry bush")._objTransform!.Position with { Y = 0 };
        game.StandAt(bush + new Vector3(1.5f, 0, -0.5f));
        game.Play(1);
        var dog = Data.GetPlayerPet(Data.myId)!;
        dog.PlayerObj.Object.GetComponent<Mox.AI.PetAgent>()!.DestroyNow();
        var near = Data.MainCamera!.Transform.Position with { Y = 0 } - bush;
        dog.LocalPosition = bush + Vector3.Normalize(near) * 0.6f;
        dog.ForceStopUnitMove();
        game.Play(0.1);
        game.Click(dog.LocalPosition + Vector3.UnitY * 1.45f);
        game.Until("the hero to head for the bush", () => Mox.Engine.Doing.Now is Mox.Engine.Gathering or Mox.Engine.Errand, 1);
    }

    [Fact]
    public void Clicking_a_dog_without_a_house_says_that_it_needs_one_and_interrupts_nothing()
    {
        WalkIn();
        game.Reach("Use");
        var bush = Driving.Driver.Resource("Berry bush");
        GatherMgr.Instance.GatherFromAfar(bush.resource.globalId);
        game.Until("the hero to set out", () => Mox.Engine.Doing.Now is Mox.Engine.Errand);
        game.Click(Data.GetPlayerPet(Data.myId)!.LocalPosition + Vector3.UnitY * 0.3f);
        game.UntilText("First craft and set up a dog house", seconds: 1);
        game.Until("the berries", () => bush.resource.hp == 0, 20);
    }

    [Fact]
    public void The_Use_button_prefers_the_dog_at_home_to_Bert_who_is_farther_away()
    {
        game.Prepare($$"""
            { "Saved": { "House": { "Furniture": [ { "furnitureId": 9, "unitId": 5000000009, "itemId": 10030061, "x": 4, "z": -4, "hp": -1 } ] },
              "Kennel": { "Pet": { "petId": {{Dog}}, "name": "Rex", "hp": 80, "hunger": 50, "state": 1 } } } }
            """);
        game.WalkIn();
        game.Until("a dog", () => Data.GetPlayerPet(Data.myId) is { CanUseRes: true });
        var bert = Mox.Engine.GameMgr.Instance.NpcMgr.FindMgr[101u]!.Value!;
        var dog = Data.GetPlayerPet(Data.myId)!;
        dog.PlayerObj.Object.GetComponent<Mox.AI.PetAgent>()!.DestroyNow();
        dog.LocalPosition = dog.ServerSyncPosition = bert.LocalPosition + new Vector3(0, 0, -1.8f);
        game.StandAt(bert.LocalPosition + new Vector3(1.8f, 0, -1.8f));
        game.Play(0.5);
        Assert.Equal(Data.myId, GatherMgr.Instance.CurrentPetId);
    }

    [Fact]
    public void An_expedition_tells_its_story_as_it_goes_survives_a_restart_and_pays_once()
    {
        WalkIn();
        Assert.Equal((3, 100, 80), (Ask(Start, Pond), Tasks.GetTaskCompleteRate(Pond, Dog), Tasks.GetTaskCompleteRate(Road, Dog)));
        SetOut(Pond);
        Assert.Equal((1, Pond, false, ""), (Tasks.GetPetTaskState(Pond), Tasks.GetPetTaskCfgIdByPetId(Dog), IsHere, Tasks.GetRewardListStr(Pond)));
        game.Play(16);
        Assert.Matches(@"^00:00:0\d\n.+\n00:00:1\d\n.+ 2 × .+\.\n$", Tasks.GetTaskScheduleStr(Pond));
        var find = Tasks.GetRewardListStr(Pond);
        Data.SendData(new IntArrayInfo { array = { Collect, Pond } }, ClientRequestId.PET_QUEST);
        Refused("You can't do that now");

        game.Restart(60);
        game.WalkIn();
        Assert.True(Tasks.HaveCanRewardTask() && !IsHere);
        var reward = Tasks.GetRewardListStr(Pond);
        Assert.Matches($"^1701,4;.*;{find}$", reward);
        Tasks.SendPetTaskRequest(Collect, Pond, 0, 0);
        Ask(Collect, Pond);
        Refused("You can't do that now");
        Assert.Equal(reward.Split(';', StringSplitOptions.RemoveEmptyEntries).Order(), game.Account("Saved.Bag.Items")!.ToString().Split(';').Order());
        Assert.Equal((0, true), (Tasks.GetPetTaskState(Pond), IsHere));
    }

    [Fact]
    public void Of_two_pets_one_comes_along_and_a_returning_one_takes_its_place()
    {
        const int Fox = 10700010;
        game.Prepare($$"""
            { "Saved": { "Kennel": { "Pet": { "petId": {{Dog}}, "name": "Rex", "hp": 80, "hunger": 50, "state": 2, "bowl": "1705,2" },
              "Others": [ { "petId": {{Fox}}, "name": "Frost", "hp": 60, "hunger": 50, "state": 1 } ] } } }
            """);
        game.WalkIn();
        Assert.Equal((Dog, Meat), (Along(), PetMgr.Instance.BowlItem!.m_ItemID));
        SetOut(Pond);
        Assert.Equal((Fox, null, 3), (Along(), PetMgr.Instance.BowlItem, PetMgr.Instance.GetMyPet(Dog)!.state));
        // A pet that is away can neither be called nor sent on another expedition.
        PetMgr.Instance.SendChangeStateMessage(Dog, 2);
        Refused("You can't do that now");
        Tasks.SendPetTaskRequest(Join, Road, 0, Dog);
        game.UntilFault("Error Code");
        Tasks.SendPetTaskRequest(Join, Road, 0, Fox);
        game.Play(0.1);
        Assert.Equal(4, Tasks.SendPetTaskRequest(Start, Road, 0, Fox));
        game.Play(0.2);
        Assert.False(IsHere);

        game.Restart(60);
        game.WalkIn();
        Ask(Collect, Pond);
        Assert.Equal((Dog, Meat), (Along(), PetMgr.Instance.BowlItem!.m_ItemID));
        game.Skip(600);
        Ask(Collect, Road);
        Assert.Equal(Fox, Along());
        PetMgr.Instance.SendChangeStateMessage(Dog, 2);
        game.Play(0.2);
        Assert.Equal((Dog, false), (Along(), PetMgr.Instance.IsFollowedByAny([Fox])));

        int Along()
        {
            Assert.Equal((uint)Data.myProfile!.mainPetId, Data.GetPlayerPet(Data.myId)!.ClientData.SubType);
            return Data.myProfile.mainPetId;
        }
    }

    [Fact]
    public void Two_pets_can_go_together_earn_a_reward_each_and_the_first_comes_along_again()
    {
        const int Fox = 10700010, Hares = 6103, NoPet = 9;
        game.Prepare($$"""
            { "Saved": { "Kennel": { "Pet": { "petId": {{Dog}}, "name": "Rex", "hp": 80, "hunger": 50, "state": 2 },
              "Others": [ { "petId": {{Fox}}, "name": "Frost", "hp": 60, "hunger": 50, "state": 1 } ] } } }
            """);
        game.WalkIn();
        Seat(Fox, 0);
        Seat(Fox, 1);
        Assert.Equal([0, Fox], Tasks.GetPetTaskByConfigId(Hares)!.petConfigIdList);
        Seat(NoPet, 0);
        game.UntilFault("Error Code");
        Seat(Dog, 0);
        Tasks.SendPetTaskRequest(Leave, Hares, 1, 0);
        game.Play(0.1);
        Assert.Equal([Dog, 0], Tasks.GetPetTaskByConfigId(Hares)!.petConfigIdList);
        Seat(Fox, 1);
        Assert.Equal(4, Ask(Start, Hares));
        game.Play(0.2);
        Assert.Equal((false, 3, 3, Hares, Hares), (IsHere, StateOf(Dog), StateOf(Fox), Tasks.GetPetTaskCfgIdByPetId(Dog), Tasks.GetPetTaskCfgIdByPetId(Fox)));

        game.Restart(400);
        game.WalkIn();
        Assert.Matches("^1705,[12];1707,1;1705,[12];1707,1;", Tasks.GetRewardListStr(Hares));
        Ask(Collect, Hares);
        game.Play(0.2);
        Assert.Equal((true, Dog, 2, 1), (IsHere, Data.myProfile!.mainPetId, StateOf(Dog), StateOf(Fox)));
        Assert.Equal((30, 30), (PetMgr.Instance.GetMyPet(Dog)!.hunger, PetMgr.Instance.GetMyPet(Fox)!.hunger));

        void Seat(int pet, int slot)
        {
            Tasks.SendPetTaskRequest(Join, Hares, slot, pet);
            game.Play(0.1);
        }

        static int StateOf(int pet) => PetMgr.Instance.GetMyPet(pet)!.state;
    }

    [Fact]
    public void A_pet_that_rests_at_home_can_be_renamed_and_goes_alone_while_the_other_stays_beside_the_hero()
    {
        const int Fox = 10700010, Hares = 6103;
        game.Prepare($$"""
            { "Saved": { "Kennel": { "Pet": { "petId": {{Dog}}, "name": "Rex", "hp": 80, "hunger": 50, "state": 1, "bowl": "1705,2" },
              "Others": [ { "petId": {{Fox}}, "name": "Frost", "hp": 60, "hunger": 40, "state": 1 } ] } } }
            """);
        game.WalkIn();
        game.Until("the dog", () => Data.GetPlayerPet(Data.myId) is { CanUseRes: true });
        var dog = Data.GetPlayerPet(Data.myId);
        PetMgr.Instance.SendChangeNameMessage(Fox, "Silver");
        game.Play(0.1);
        Check("Silver", state: 1);

        Tasks.SendPetTaskRequest(Join, Hares, 1, Fox);
        game.Play(0.1);
        Assert.Equal(4, Ask(Start, Hares));
        Check("Silver", state: 3);
        Assert.Equal((1, Hares, 0), (Tasks.GetPetTaskState(Hares), Tasks.GetPetTaskCfgIdByPetId(Fox), Tasks.GetPetTaskCfgIdByPetId(Dog)));
        game.Skip(400);
        Ask(Collect, Hares);
        Assert.Equal((Fox, 0), (Data.myProfile!.mainPetId, Tasks.GetPetTaskState(Hares)));

        void Check(string name, int state)
        {
            var (rex, fox) = (PetMgr.Instance.GetMyPet(Dog)!, PetMgr.Instance.GetMyPet(Fox)!);
            Assert.Equal((Dog, "Rex", 1, Meat, name, state), (Data.myProfile!.mainPetId, rex.name, rex.state, PetMgr.Instance.BowlItem!.m_ItemID, fox.name, fox.state));
            Assert.Equal((dog, "Rex"), (Data.GetPlayerPet(Data.myId), dog!.ClientData.Name));
        }
    }

    [Fact]
    public void A_dog_that_is_away_keeps_its_house()
    {
        const int DogHouse = 10030061;
        WalkIn();
        var house = game.Ask((_, me) => Furnishings.SetUp(me.Account, new() { itemId = DogHouse, x = 4, z = -5 }).furnitureId);
        SetOut(Pond);
        FurnitureMgr.Instance.SendTakeFurniture(house);
        Refused("You can't do that now");
        Assert.Equal(house, game.Ask((_, me) => Furnishings.Of(me.Account).Single(thing => thing.itemId == DogHouse).furnitureId));
    }

    [Fact]
    public void An_extra_E_after_a_dialogue_does_not_reach_the_dog()
    {
        WalkIn();
        game.WalkToPet();
        game.Play(0.3);
        Assert.Equal(Data.myId, GatherMgr.Instance.CurrentPetId);
        GuiUtils.ShowDialog(52021);
        game.Find("Dialog");
        game.ReadOn();
        game.Press(Key.E);
        game.Play(0.3);
        Assert.False(PanelManager.IsPanelOpened((Mox.GUI.PanelId)PetPanel));
        game.Until("the dog", () => GatherMgr.Instance.CurrentPetId == Data.myId, 5);
    }

    [Fact]
    public void The_Use_button_does_not_show_a_dog_that_has_set_out()
    {
        WalkIn();
        game.WalkToPet();
        var sign = game.Find("Hud/Use/Sign").GetComponent<Sprite>()!;
        var (paw, shown) = (sign.SpriteName, sign.Alpha);
        SetOut(Pond);
        game.Play(0.3);
        Assert.Equal(0ul, GatherMgr.Instance.CurrentPetId);
        Assert.True(sign.SpriteName != paw && sign.Alpha < shown);
    }

    [Fact]
    public void Stages_of_an_expedition_passed_in_one_long_frame_are_still_announced_once()
    {
        WalkIn();
        SetOut(Road);
        var updates = new List<int>();
        MessageManager.AddMessageListener(EventConstants.MESSAGE_ONE_PET_TASK_UPDATE, _ => updates.Add(Tasks.GetPetTaskState(Road)));
        foreach (var seconds in new[] { 100, 600 })
        {
            game.Lockstep.Time.Turn(seconds);
            game.Play(3);
        }
        Assert.Equal([1, 2], updates);
        Assert.False(TimeManager.Instance!.IsRunning(PetTaskMgr.PET_TASK_TICK));
    }

    [Fact]
    public void Recalling_a_dog_costs_by_the_minute_and_more_each_time_and_a_hungry_dog_stays()
    {
        WalkIn(hunger: 45, gold: 4);
        Ask(Join, Pond);
        Ask(Leave, Pond);
        Assert.Null(Tasks.GetPetTaskByConfigId(Pond));
        SetOut(Road);
        const int TooExpensive = 2;
        Assert.Equal((5, TooExpensive), (Tasks.GetNeedDiamondCount(Road), Ask(Recall, Road)));
        game.OnServer((world, me) => world.Get<Bags>().Give(me, new() { Gold = 12 }));
        Ask(Recall, Road);
        Assert.Equal((2, 2, 11), (Tasks.GetPetTaskState(Road), Tasks.CurDayLeftCallBackTimes, (int)Data.GetTotalGold()));
        Ask(Collect, Road);
        SetOut(Road);
        Assert.Equal(10, Tasks.GetNeedDiamondCount(Road));
        Ask(Recall, Road);
        Assert.Equal((1, 1), (Tasks.CurDayLeftCallBackTimes, (int)Data.GetTotalGold()));

        Ask(Collect, Road);
        SetOut(Pond);
        Refused("Not enough food");
        Assert.Equal(0, Tasks.GetPetTaskState(Pond));

        game.Restart(86400);
        game.WalkIn();
        Assert.Equal(3, Tasks.CurDayLeftCallBackTimes);
    }

    [Fact]
    public void A_story_line_missing_from_the_tables_affects_only_itself()
    {
        WalkIn();
        var record = new UserPetQuestInfo { questCfgId = Pond, startTs = 1, endTs = 1000 };
        record.extInfo.AddRange(new[] { (9, 0), (6101, -1), (6101, 2), (6101, 1) }.Select(line => new UserPetQuestExtInfo { extInfoCfgId = line.Item1, index = line.Item2 }));
        Tasks.OnPetTaskListResponse([record]);
        Assert.Equal("00:00:00\nA promising smell leads into the reeds.\n", Tasks.GetTaskScheduleStr(Pond));
        Assert.Equal(3, game.TakeFaults().Length);
    }

    [Fact]
    public void Nothing_of_one_players_pets_shows_under_the_next_account()
    {
        WalkIn("1001,5");
        Move(Wood, 5, 0, -2, 0);
        SetOut(Road);
        game.LogInAgain();
        Assert.Equal((1, 1), (Tasks.GetPetTaskState(Road), PetMgr.Instance.PackItems.Count));
        PlayerChange.Note(Data.myId + 1);
        Assert.Equal((0, 0, null), (Tasks.GetPetTaskState(Road), PetMgr.Instance.PackItems.Count, VehicleManager.Instance.GetVehicleByDBId(1)));
    }

    [Fact]
    public void A_click_reaches_the_dog_even_with_a_bush_beside_it()
    {
        game.Prepare("""{ "Hero": { "level": 3 } }""");
        game.WalkIn();
        game.Approach("Berry bush");
        game.Until("the puppy", () => Data.GetPlayerPet(Data.myId) is { CanUseRes: true, State.IsMove: false });
        game.Play(1.5);
        Assert.NotEqual(0, GatherMgr.Instance.CurrentGatherId);
        game.Click(Data.GetPlayerPet(Data.myId)!.LocalPosition with { Y = 0.25f });
        game.UntilText("A stray puppy");

        var puppy = Data.GetPlayerPet(Data.myId)!;
        game.Click("MessageBox/Window/Yes");
        game.Until("the puppy to run off", () => Vector3.Distance(puppy.LocalPosition, Data.myPlayerUnit!.LocalPosition) > 5);
        game.Until("the puppy to be gone", () => Data.GetPlayerPet(Data.myId) == null);
    }

    [Fact]
    public void Setting_up_a_dog_house_replaces_the_puppy_with_a_dog_that_needs_a_name()
    {
        game.Prepare("""{ "Hero": { "level": 3 }, "Saved": { "Bag": { "Items": "10030061,1" } } }""");
        game.WalkIn();
        var pets = PetMgr.Instance;
        game.Until("a puppy", () => Data.GetPlayerPet(Data.myId) is { CanUseRes: true });
        Assert.Equal((PetMgr.TempPetEnemyCfgId, 1), (Data.myProfile!.mainPetId, pets.OpenPetPanelStateCheck()));

        game.OnServer((world, me) => Furnishings.Of(me.Account).Add(new() { itemId = 10030061, furnitureId = 99, x = 4, z = -4 }));
        game.LogInAgain();
        game.Until("a dog", () => Data.GetPlayerPet(Data.myId) is { CanUseRes: true, ClientData.SubType: Dog });
        Assert.Equal([Dog], pets.GetAllMyPetId());
        Assert.Equal(4, pets.OpenPetPanelStateCheck());
        pets.SendChangeNameMessage(0, "Rex of the Long Ears");
        Refused("This name is too long");
        pets.SendChangeNameMessage(0, "Rex");
        game.Play(0.1);
        var beside = Data.myPlayerUnit!.LocalPosition;
        game.StandAt(beside - new Vector3(0, 0, 6));
        Assert.Equal(3, pets.OpenPetPanelStateCheck());
        game.StandAt(beside);
        game.WalkToPet();
        Assert.Equal(0, pets.OpenPetPanelStateCheck());
    }
}
