/*
 * Plays the client against a server and checks how loot falls, lies, is picked up, is kept for
 * later or vanishes, and how herbs are gathered. A typical test changes the world through
 * game.OnServer, lets time pass with Play, Until or Skip, and then compares what lies in the
 * client's scene with what the server counts in the bag. The two sides learn of a change at
 * different moments, so most checks come after a wait. Client singletons such as DropMgr and
 * RaidDropMgr are called directly where a test needs a request or a drop that play alone would not
 * produce on cue.
 */
extern alias server;
using common;
using Jq.ConfigGen;
using Jq.Game;
using Mox;
using Mox.CutGrass;
using Mox.Loot;
using Mox.Engine;
using Mox.GUI.BubbleMsg;
using Mox.Network;
using Mox.Units.Npc;
using server::Nerrin.Server;

namespace Nerrin.Client.Tests.Gathering;

/// <summary>
/// The hero's position, bag and gold carry over from step to step within a test, so the order of
/// the steps matters. Gold is compared with a total read beforehand, while most items are expected
/// in absolute numbers and rely on the hero starting without them.
/// </summary>
public sealed class LootTests : PlayedTests
{
    /// <summary>
    /// Both sides use the same item ids: they go to the server's Drop and Count and are compared
    /// with the client's TemplateId. Home, Hollow and DryCreek are the places passed to TravelTo.
    /// </summary>
    const int Stone = 1002, Water = 1704, Meat = 1705, Hide = 1707, MoonRoot = 1603, Moonwort = 1801, Coin = 1821, Wolf = 10700002, Home = 23000001, Hollow = 23000201, DryCreek = 23000104;

    /// <summary>
    /// xUnit builds a new instance for every fact and every row of a theory, so each case starts
    /// with the hero freshly walked in.
    /// </summary>
    public LootTests() => game.WalkIn();

    /// <summary>
    /// Searches the scene anew on every use. Conditions given to Until therefore see the current
    /// state, while an array kept in a variable is a snapshot that may hold items already picked
    /// up.
    /// </summary>
    static DroppedItem[] Lying => [.. Scenes.FindAll<DroppedItem>()];

    /// <summary>
    /// Can't tell a new bubble from one that is still fading, so a test that expects no second
    /// message must first wait until this is false.
    /// </summary>
    static bool IsFullTold => Scenes.FindAll<BubbleMsg>().Any(bubble => bubble.label!.Text == "Your bag is full");

    /// <summary>
    /// Reads the bag on the server, so an item that is merely shown as picked up on the client
    /// doesn't count.
    /// </summary>
    int Count(int item) => game.Ask((world, me) => world.Get<Bags>().Count(me, item));
    /// <summary>
    /// Announces a death without needing a living wolf there. Server positions have two
    /// coordinates, and the second one is the client's Z.
    /// </summary>
    void KillWolfAt(float x, float z) => game.OnServer((world, me) => world.Announce(new EnemyKilled(me, Wolf, 0, new(x, z))));

    [Fact]
    public void Loot_lies_on_the_ground_until_the_hero_comes_and_reaches_the_bag_once()
    {
        KillWolfAt(3, -12);
        game.Play(3);
        var items = Lying;
        // One wolf leaves two stacks, the meat and the hide, and nothing may be in the bag before
        // the hero comes.
        Assert.Equal((2, 0), (items.Length, Count(Meat)));
        Assert.All(items, item => Assert.Equal(item.loot.Position, item.itemObj!.Transform.Position));
        foreach (var item in items) game.WalkTo(item.loot.Position, 2.5f);
        game.Until("everything to be picked up", () => Lying.Length == 0);
        // The snapshot still holds the loot that is now gone, so this asks for the same two stacks
        // a second time. The counts below must stay at 2 and 1.
        DropMgr.Instance.PickUpLoot([.. items.Select(item => item.loot)]);
        game.Frame();
        Assert.Equal((2, 1), (Count(Meat), Count(Hide)));
    }

    [Fact]
    public void No_loot_falls_where_the_hero_would_leave_the_field_to_fetch_it()
    {
        const float Edge = 22;
        // x takes the seven values from -15 to 15, and two stacks per wolf make the 14 expected
        // below. The wolves die at Z = -21.2, but loot must lie at -21 or further in, so a drop
        // right at the body would fail.
        for (var x = -15; x <= 15; x += 5) KillWolfAt(x, -Edge + 0.8f);
        game.Play(2);
        Assert.Equal(14, Lying.Length);
        Assert.All(Lying, item => Assert.InRange(item.loot.Position.Z, -Edge + 1, Edge));
    }

    [Fact]
    public void No_loot_falls_among_the_fenced_in_vegetables()
    {
        // The bed covers X from -5.4 to -3 and Z from 0.8 to 3.2. The wolves die at Z = 0.8, right
        // on its border, where a scatter that ignored the bed would soon put something inside.
        var (bed, half) = (new Vector3(-4.2f, 0, 2), 1.2f);
        // The hero waits about 19 units away, so that he doesn't pick up any of the ten stacks
        // before they are counted.
        game.StandAt(new(10, 0, -12));
        for (var i = 0; i < 5; i++) KillWolfAt(bed.X, bed.Z - half);
        game.Play(2);
        Assert.Equal(10, Lying.Length);
        Assert.DoesNotContain(Lying, item => Math.Abs(item.loot.Position.X - bed.X) < half && Math.Abs(item.loot.Position.Z - bed.Z) < half);
    }

    [Fact]
    public void The_shaman_drops_each_card_once_and_gold_every_time()
    {
        const int Shaman = 10702005, Wisps = 1541, Fire = 1542;
        void Kill() => game.OnServer((world, me) => world.Announce(new EnemyKilled(me, Shaman, 0, me.Position)));
        // Some of the loot falls out of the hero's reach.
        void Fetch()
        {
            game.Play(1);
            // The loop runs over the array found at its start, so items that vanish as the hero
            // reaches them don't disturb it.
            foreach (var item in Lying) game.StandAt(item.loot.Position);
        }
        var gold = Driver.Data.GetTotalGold();
        Kill();
        Fetch();
        // Waits for the sum of the cards, whichever comes first. That there is one of each is
        // checked at the end.
        game.Until("the first gold", () => Driver.Data.GetTotalGold() == gold + 10 && Count(Wisps) + Count(Fire) == 2);
        Kill();
        Fetch();
        game.Until("more gold", () => Driver.Data.GetTotalGold() == gold + 20);
        // Gives a wrongly repeated card time to arrive, since the wait above ends as soon as the
        // gold is there.
        game.Play(4);
        Assert.Equal((1, 1), (Count(Wisps), Count(Fire)));
    }

    [Fact]
    public void A_herb_dropped_while_a_dialogue_hides_all_signs_has_its_name_afterwards()
    {
        // The dialogue has to be open before the drop, so that the sign is made while signs are
        // hidden.
        GuiUtils.ShowDialog(52021);
        game.Play(1);
        game.OnServer((world, me) => world.Get<Loots>().Drop(me, [new(Moonwort, 1)], me.Position));
        game.Until("its sign", () => Lying is [{ dropUI: not null }]);
        // Without includeInactive the search would skip a label whose object is switched off.
        Assert.Equal("Moonwort", Lying[0].dropUI!.GetComponentInChildren<Label>(includeInactive: true)!.Text);
    }

    [Fact]
    public void Even_loot_without_its_own_model_reaches_the_bag()
    {
        // Gathers every item that some enemy's row can yield, taken from the server's own tables.
        // The alias is needed because both sides have a namespace Jq.ConfigGen.
        var dropped = game.Ask((_, _) => server::Jq.ConfigGen.EnemyConfig.All.SelectMany(row => Loots.Yield((int)row.Id)).Select(entry => entry.Item).Distinct().ToArray());
        var plain = Array.FindAll(dropped, item => Jq.ConfigGen.RuneConfig.GetConfig((uint)item) == null);
        // With an empty list the rest would pass without checking anything.
        Assert.NotEmpty(plain);
        game.OnServer((world, me) => world.Get<Loots>().Drop(me, plain.Select(item => new ItemCount(item, 1)), new(3, -14)));
        game.Play(1);
        foreach (var item in Lying)
        {
            game.StandAt(item.loot.Position);
            game.Play(1);
        }
        // Asks for exactly one of each, so an item that was granted twice would keep this waiting
        // until it fails.
        game.Until("all in the bag", () => Array.TrueForAll(plain, item => Count(item) == 1) && Lying.Length == 0);
    }

    [Theory]
    [InlineData(Home)]
    [InlineData(Hollow)]
    [InlineData(DryCreek)]
    public void Loot_survives_a_disconnection_and_a_new_server_but_what_the_hero_has_picked_up_does_not_return(int raid)
    {
        if (raid != Home) game.TravelTo((uint)raid);
        game.Pacify();
        // Twelve units keep the loot out of the hero's reach, so that just the meat asked for
        // below is picked up.
        var far = game.Ask((_, me) => me.Position + new System.Numerics.Vector2(0, 12));
        game.OnServer((world, me) => world.Get<Loots>().Drop(me, [new(Coin, 3), new(Meat, 2), new(Hide, 1)], far));
        game.Play(1);
        var gold = Driver.Data.GetTotalGold();
        // Asks for the meat directly, without walking there. One stack is now taken and two still
        // lie, which is the state that has to survive.
        DropMgr.Instance.PickUpLoot([Lying.Single(item => item.TemplateId == Meat).loot]);
        game.Until("the meat", () => Count(Meat) == 2);

        // The loot's time stands still while the player is away.
        game.LogInAgain();
        // Order sorts by id, and Hide (1707) comes before Coin (1821).
        Assert.Equal([Hide, Coin], Lying.Select(item => (int)item.TemplateId).Order());
        // The absence is one second longer than loot may lie, so the stacks would be gone if their
        // time ran on meanwhile.
        game.Restart(secondsAway: ItemDropConfig.ItemDisappearkTime + 1);
        game.WalkIn();
        game.Play(1);
        Assert.Equal([Hide, Coin], Lying.Select(item => (int)item.TemplateId).Order());
        Assert.Equal((2, 0, gold), (Count(Meat), Count(Hide), Driver.Data.GetTotalGold()));
        // Names every stack twice in a single request. Each must still be paid once: one hide and
        // three coins.
        DropMgr.Instance.PickUpLoot([.. Lying.Select(item => item.loot), .. Lying.Select(item => item.loot)]);
        game.Until("the ground to be bare", () => Lying.Length == 0);
        Assert.Equal((2, 1, gold + 3), (Count(Meat), Count(Hide), Driver.Data.GetTotalGold()));
    }

    [Fact]
    public void Leaving_a_place_takes_the_loot_along_and_the_rest_is_still_there_on_return()
    {
        KillWolfAt(3, -14);
        // Leaves at once, without walking to the loot, so what is in the bag afterwards was put
        // there by the departure.
        game.TravelTo(Hollow);
        Assert.Equal((0, 2, 1), (Lying.Length, Count(Meat), Count(Hide)));
        game.TravelTo(Home);
        // The way back must neither show the stacks again nor grant them a second time.
        Assert.Equal((0, 2, 1), (Lying.Length, Count(Meat), Count(Hide)));

        FillBag();
        game.OnServer((world, me) => world.Get<Loots>().Drop(me, [new ItemCount(MoonRoot, 50)], me.Position));
        // With a full bag the departure can't take the roots along, so they have to stay behind in
        // the old place.
        game.TravelTo(Hollow);
        Assert.Equal((0, 0), (Lying.Length, Count(MoonRoot)));
        // The rest doesn't follow the hero, even when there is room.
        game.OnServer((world, me) => world.Get<Bags>().Pay(me, Goods.Of(Stone, world.Get<Bags>().Count(me, Stone))));
        // Logging in again makes the client load the place afresh, which would reveal roots that
        // were wrongly tied to the hero instead of the place.
        game.LogInAgain();
        Assert.Equal((0, 0), (Lying.Length, Count(MoonRoot)));
        game.TravelTo(Home);
        game.StandAt(Assert.Single(Lying).loot.Position);
        game.Until("the roots", () => Count(MoonRoot) == 50);
    }

    /// <summary>The hero stays on the map for longer than loot lies anywhere.</summary>
    [Fact]
    public void Loot_left_behind_for_lack_of_room_is_as_new_when_the_hero_turns_back_and_comes_along_later()
    {
        game.TravelTo(Hollow);
        game.Pacify();
        FillBag();
        game.OnServer((world, me) => world.Get<Loots>().Drop(me, [new ItemCount(Moonwort, 10)], new(0, 9)));
        // Uses up all but ten seconds of the time that loot may lie.
        game.Play(ItemDropConfig.ItemDisappearkTime - 10);
        // A point five percent beyond the way out counts as stepping over the edge, which takes
        // the hero home.
        game.StandAt(Field.WayOut!.Value * 1.05f);
        game.UntilHome();
        // Longer than even loot free for anybody would last, but the hero is elsewhere and the
        // hollow's loot must not age.
        game.Skip(ItemDropConfig.ToAllItemDisappearkTime + 1);
        RaidManager.Instance.TryEnterRaid(Hollow);
        game.UntilHome();
        // Together with the first stay this is ten seconds more than loot may lie, so the stack is
        // still there only if its time began anew on return.
        game.Play(20);
        Assert.Single(Lying);
        // Makes room for the moonwort, which the departure below then takes along.
        game.OnServer((world, me) => world.Get<Bags>().Pay(me, Goods.Of(Stone, 100)));
        game.TravelTo(Home);
        Assert.Equal(10, Count(Moonwort));
    }

    /// <summary>Each of the two stacks would fit alone, so the client asks for both.</summary>
    [Fact]
    public void Coins_are_picked_up_even_if_something_before_them_has_no_room()
    {
        FillBag();
        game.OnServer((world, me) =>
        {
            // Frees the room of one stack of 100 stones: enough for the hides or the moonwort, but
            // not for both.
            world.Get<Bags>().Pay(me, Goods.Of(Stone, 100));
            world.Get<Loots>().Drop(me, [new(Hide, 10), new(Moonwort, 10), new(Coin, 3)], me.Position + new System.Numerics.Vector2(0, 14));
        });
        game.Play(1);
        var gold = Driver.Data.GetTotalGold();
        // Sorting by Id fixes the order in which the server meets the stacks, with the coins
        // behind the one that has no room.
        DropMgr.Instance.PickUpLoot([.. Lying.Select(item => item.loot).OrderBy(loot => loot.Id)]);
        // Coins would also come by themselves a little later.
        Assert.Equal((10, 0, gold + 3), (Count(Hide), Count(Moonwort), game.Ask((_, me) => Bags.Of(me).FreeGold + Bags.Of(me).PaidGold)));
        game.UntilFault("Your bag is full");
    }

    [Fact]
    public void With_a_full_bag_loot_stays_until_its_time_is_over()
    {
        FillBag();
        game.OnServer((world, me) => world.Get<Loots>().Drop(me, [new ItemCount(1706, 50)], me.Position));
        game.UntilText("Your bag is full");
        Assert.Single(Lying);

        // The hero stays beside it, and isn't told again.
        game.Until("silence", () => !IsFullTold);
        // Looks every tenth of a second for eight seconds, so that even a short-lived bubble is
        // noticed.
        for (var i = 0; i < 80; i++)
        {
            game.Play(0.1);
            Assert.False(IsFullTold);
        }

        // Gold needs no room.
        var gold = Driver.Data.GetTotalGold();
        game.OnServer((world, me) => world.Get<Loots>().Drop(me, [new ItemCount(Coin, 3)], me.Position));
        game.Until("three coins", () => Driver.Data.GetTotalGold() == gold + 3);
        // Skips past the end of the loot's time. The stack must go although the hero has stood
        // beside it and could never take it.
        game.Skip(ItemDropConfig.ItemDisappearkTime + 1);
        game.Until("the ground to be bare", () => Lying.Length == 0);
    }

    /// <summary>
    /// Gives stones by the hundred until the next hundred would not fit. Tests make room again by
    /// paying 100 stones, and an item of which the bag already holds some has to be removed first
    /// if it must not fit.
    /// </summary>
    void FillBag() => game.OnServer((world, me) =>
    {
        while (world.Get<Bags>().Fits(me, Goods.Of(Stone, 100))) world.Get<Bags>().Give(me, Goods.Of(Stone, 100));
    });

    [Fact]
    public void Distant_loot_without_room_says_so_once()
    {
        FillBag();
        // Eleven units away, the loot is refused before the hero has come near it.
        game.OnServer((world, me) => world.Get<Loots>().Drop(me, [new ItemCount(Hide, 50)], me.Position + new System.Numerics.Vector2(0, 11)));
        game.UntilText("Your bag is full", seconds: 2);
        game.Until("silence", () => !IsFullTold);
        // Standing right on the loot must not bring the message back, because the hero has already
        // been told about this stack.
        game.StandAt(Assert.Single(Lying).loot.Position);
        game.Play(6);
        Assert.False(IsFullTold);
    }

    /// <summary>The root has no model, and flies to the hero by itself.</summary>
    [Fact]
    public void A_moon_root_that_had_no_room_waits_until_there_is_some()
    {
        FillBag();
        game.OnServer((world, me) => world.Get<Loots>().Drop(me, [new ItemCount(MoonRoot, 1)], new(3, -14)));
        game.UntilText("Your bag is full");
        // The refusal has to come first: the root must be asked for again after one failure, now
        // that there is room.
        game.OnServer((world, me) => world.Get<Bags>().Pay(me, Goods.Of(Stone, 100)));
        game.WalkTo(Assert.Single(Lying).loot.Position, 1);
        game.Until("the root", () => Count(MoonRoot) == 1 && Lying.Length == 0);
    }

    [Fact]
    public void With_a_full_bag_the_player_is_told_before_the_hero_starts_digging()
    {
        game.TravelTo(Hollow);
        game.Pacify();
        FillBag();
        var herb = GameMgr.Instance.NpcMgr.FindMgr.OfType<GatherNpc>().First();
        game.StandAt(herb.LocalPosition - Vector3.UnitZ * 0.8f);
        // The key works on the herb whose ring is shown, so pressing it earlier would do nothing.
        game.Until("its ring", () => GatherMgr.Instance.CurrentNPCId != 0);
        game.Press(Key.E);
        game.UntilText("Your bag is full", seconds: 1);
        // No casting may have begun, and the empty list of faults below shows that no request was
        // refused either.
        Assert.False(SingManager.Instance.isSinging);
        Assert.Empty(game.TakeFaults());
    }

    [Fact]
    public void Clicking_coins_from_afar_sends_the_hero_there()
    {
        var (place, gold) = (Driver.Hero.LocalPosition + new Vector3(4.5f, 0, 0), Driver.Data.GetTotalGold());
        game.OnServer((world, me) => world.Get<Loots>().Drop(me, [new ItemCount(Coin, 3)], new(place.X, place.Z)));
        game.Play(4);
        // After four seconds the coins still lie there, so it is the click that brings them and
        // not the hero's usual reach.
        Assert.Equal(gold, Driver.Data.GetTotalGold());
        game.Click(Lying.Single().itemObj!.Transform.Position);
        game.Until("the gold", () => Driver.Data.GetTotalGold() == gold + 3);
    }

    [Fact]
    public void Clicking_something_that_does_not_fit_in_the_bag_says_so_once()
    {
        FillBag();
        var place = Driver.Hero.LocalPosition + new Vector3(4.5f, 0, 0);
        game.OnServer((world, me) => world.Get<Loots>().Drop(me, [new ItemCount(1706, 50)], new(place.X, place.Z)));
        game.Play(8);
        Assert.False(IsFullTold);
        game.Click(Lying.Single().itemObj!.Transform.Position);
        var (times, last) = (0, false);
        for (var i = 0; i < 400; i++)
        {
            game.Frame();
            // Counts the changes from no bubble to a bubble, not the frames that show one. A
            // bubble visible for 50 frames counts once, and one that goes and comes back counts
            // twice.
            if (IsFullTold && !last) times++;
            last = IsFullTold;
        }
        Assert.Equal(1, times);
    }

    /// <summary>Loot that anybody may take shows as a bundle, and the hero's own has no model.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Loot_disappears_in_time_even_after_a_request_that_nobody_answered(bool isForAnybody)
    {
        // The loot is added on the client alone, so the server has nothing to answer the request
        // with. An OwnerId of 0 means that anybody may take it.
        DropMgr.Instance.AddLoot(new LootItem { Id = 9, ItemTemplateId = MoonRoot, ItemCount = 1, OwnerId = isForAnybody ? 0 : Driver.Data.myId }, 0, playEffect: true);
        game.Play(3);
        Assert.Single(Lying).BeginAskPick();
        // With the three seconds already played, the loot is now two seconds short of its end. The
        // next skip takes it three seconds beyond, and the pending request must not hold it back.
        game.Skip((isForAnybody ? ItemDropConfig.ToAllItemDisappearkTime : ItemDropConfig.ItemDisappearkTime) - 5);
        Assert.Single(Lying);
        game.Skip(5);
        game.Until("the ground to be bare", () => Lying.Length == 0);
    }

    [Theory]
    [InlineData(1.5f, 0.6)]
    [InlineData(0, 0)]
    public void A_throw_ends_at_its_landing_point(float height, double seconds)
    {
        var (thing, end) = (new SceneObject("thing"), new Vector3(3, 0, 1));
        thing.AddComponent<DropOnFloor>().BeginThrow(Vector3.Zero, end, height, t: 0, round: 1);
        if (seconds > 0) game.Play(seconds / 2);
        // Halfway through the 0.6 seconds the thing must be at the top of its arc, 1.5 units up.
        // Without height there is no flight to wait for, and it lies at 0 from the start.
        Assert.Equal(height, thing.Transform.Position.Y, 0.05f);
        game.Play(seconds / 2 + 0.05);
        // Compares exactly, so the throw has to set the end point and undo its spin instead of
        // merely coming close.
        Assert.Equal((end, Quaternion.Identity), (thing.Transform.Position, thing.Transform.LocalRotation));
    }

    [Fact]
    public void The_second_kill_in_the_hollow_drops_what_the_server_has_planned()
    {
        game.TravelTo(Hollow);
        var (water, enemy) = (Count(Water), Driver.Data.playerUnits.GetUnits().OfType<EnemyUnit>().First());
        // The first kill drops nothing, the second one water, and the third adds nothing to it.
        foreach (var expected in new[] { 0, 1, 1 })
        {
            // The client drops what was planned and the server credits it, each on its own count
            // of kills. Both have to be told of every kill, or they would no longer agree on which
            // one is the second.
            RaidDropMgr.Instance.EnmeyDie(enemy);
            game.OnServer((world, me) => world.Announce(new EnemyKilled(me, Kind: 0, 0, default)));
            // The water is in the bag on the server while the client still shows it on the ground,
            // so picking it up there grants nothing more.
            Assert.Equal((expected, water + expected), (Lying.Count(item => item is { isClient: true, TemplateId: Water }), Count(Water)));
        }
        game.Play(0.1);
        DropMgr.Instance.ForcePickingUpSceneDroppedItems(Driver.Data.myId);
        game.Until("the ground to be bare", () => Lying.Length == 0);
    }

    [Fact]
    public void The_hollows_planned_drops_wait_for_room_in_the_bag()
    {
        game.TravelTo(Hollow);
        // Water already carried could take in one more even when the bag is full, so all of it is
        // removed first.
        game.OnServer((world, me) => world.Get<Bags>().Pay(me, Goods.Of(Water, world.Get<Bags>().Count(me, Water))));
        FillBag();
        var enemy = Driver.Data.playerUnits.GetUnits().OfType<EnemyUnit>().First();
        // Two kills, because the water is planned for the second.
        for (var kill = 0; kill < 2; kill++)
        {
            RaidDropMgr.Instance.EnmeyDie(enemy);
            game.OnServer((world, me) => world.Announce(new EnemyKilled(me, Kind: 0, 0, me.Position)));
        }
        game.Pacify();
        game.UntilText("Your bag is full");
        // The client must not announce a gain that the server has not been able to grant.
        Assert.DoesNotContain(Scenes.FindAll<BubbleMsg>(), bubble => bubble.label!.Text == "+1 Water");
        game.OnServer((world, me) => world.Get<Bags>().Pay(me, Goods.Of(Stone, 100)));
        game.WalkTo(Assert.Single(Lying, item => item.TemplateId == Water).loot.Position, 1);
        game.UntilText("+1 Water");
        Assert.Equal(1, Count(Water));
    }

    [Fact]
    public void The_hollows_coins_are_paid_once_and_only_for_actual_kills()
    {
        game.TravelTo(Hollow);
        var (gold, drops) = (Driver.Data.GetTotalGold(), RaidDropMgr.Instance);
        // Claims a sum as the client does for coins it has picked up. The server decides how much
        // of it is paid.
        void Claim(int sum) => Driver.Data.SendData(new IntInfo { value = sum }, ClientRequestId.SCENE_PICK_COINS);
        // Nothing has been killed yet, so this claim must bring nothing.
        Claim(1000);
        game.Pacify();
        // Pacifying the place doesn't count as killing: all three coins are still to be dropped.
        Assert.Equal((gold, 3), (Driver.Data.GetTotalGold(), drops.moneyDrop.dropEnemyNum));
        while (drops.moneyDrop.dropEnemyNum > 0)
        {
            drops.moneyDrop.EnemyDie(Driver.Hero, isBoss: false);
            game.OnServer((world, me) => world.Announce(new EnemyKilled(me, Kind: 0, 0, default)));
        }
        game.Until("three coins", () => drops.NowPickMoney >= 9 && !Lying.Any());
        Claim(drops.NowPickMoney);
        game.Play(0.1);
        Assert.Equal(gold + drops.NowPickMoney, Driver.Data.GetTotalGold());
        // The three kills are worth 12 in all, so an excessive claim pays just what is left. If
        // the coins came to 10, the claim before paid 10 and this one adds 2.
        Claim(1000);
        game.Play(0.1);
        Assert.Equal(gold + 12, Driver.Data.GetTotalGold());
    }

    [Fact]
    public void Looking_at_the_map_costs_none_of_the_coins_on_the_ground()
    {
        game.TravelTo(Hollow);
        game.Pacify();
        // The server has to know of a kill before it pays for a coin. The coin itself is laid down
        // on the client, nine units away and out of reach.
        game.OnServer((world, me) => world.Announce(new EnemyKilled(me, Kind: 0, 0, default)));
        var gold = Driver.Data.GetTotalGold();
        DropMgr.Instance.AddClientLoot(Coin, 0, Driver.Hero.LocalPosition + new Vector3(0, 0, 9), 0);
        game.Play(3);
        Assert.Equal(gold, Driver.Data.GetTotalGold());
        game.Click("MessageBox/Yes");
        game.Press(Key.M);
        // The coin's worth varies a little, so 3 and 4 are both right, but it may be paid only
        // once.
        game.Until("the coin", () => Driver.Data.GetTotalGold() is var now && now >= gold + 3 && now <= gold + 4);
    }

    [Theory]
    [InlineData("death")]
    [InlineData("a step over the edge")]
    public void Coins_left_in_the_hollow_still_reach_the_hero_after(string by)
    {
        game.TravelTo(Hollow);
        game.Pacify();
        game.OnServer((world, me) => world.Announce(new EnemyKilled(me, Kind: 0, 0, default)));
        var gold = Driver.Data.GetTotalGold();
        DropMgr.Instance.AddClientLoot(Coin, 0, Driver.Hero.LocalPosition + new Vector3(0, 0, 9), 0);
        game.Play(1);
        game.Click("MessageBox/Yes");
        if (by == "death")
        {
            game.OnServer((world, me) => world.Get<Fights>().Harm(me, 1000));
            game.Click("Death/Revive");
        }
        else game.StandAt(Field.WayOut!.Value * 1.05f);
        game.UntilHome();
        // The claim has to go through although the hero has left the hollow, and the limit of two
        // seconds keeps it tied to the return.
        game.Until("the coin", () => Driver.Data.GetTotalGold() is var now && now >= gold + 3 && now <= gold + 4, 2);
    }

    [Fact]
    public void Loot_dropped_during_a_look_at_the_map_shows_afterwards()
    {
        game.TravelTo(Hollow);
        game.Pacify();
        game.Click("MessageBox/Yes");
        game.Press(Key.M);
        game.UntilHome();
        game.OnServer((world, me) => world.Get<Loots>().Drop(me, [new ItemCount(Meat, 1)], new(0, 9)));
        game.Play(1);
        // The drop has been made on the server, but the client must not show it in the scene of
        // the map.
        Assert.Empty(Lying);
        game.Press(Key.M);
        game.UntilHome();
        game.Until("the meat", () => Lying is [{ TemplateId: Meat }]);
    }

    [Fact]
    public void A_partly_paid_coin_is_not_dropped_again_after_a_disconnection()
    {
        game.TravelTo(Hollow);
        game.OnServer((world, me) => world.Announce(new EnemyKilled(me, Kind: 0, 0, default)));
        var gold = Driver.Data.GetTotalGold();
        // Claims 2, which is less than the kill is worth, so one coin is paid in part.
        Driver.Data.SendData(new IntInfo { value = 2 }, ClientRequestId.SCENE_PICK_COINS);
        game.Play(0.1);
        Assert.Equal(gold + 2, Driver.Data.GetTotalGold());
        game.LogInAgain();
        // Of three coins two remain: the one begun counts as dropped, or the hero could collect it
        // again after each new login.
        Assert.Equal(2, RaidDropMgr.Instance.moneyDrop.dropEnemyNum);
    }

    [Fact]
    public void Coins_are_spread_over_the_kills_and_extra_kills_do_no_harm()
    {
        var coins = new MoneyDropControl();
        coins.Begin(coins: 3, enemies: 1, value: 10);
        // Three coins are planned for a single enemy, so the first death must account for all of
        // them, and the other three must not push the counters below zero.
        for (var i = 0; i < 4; i++) coins.EnemyDie(Driver.Hero, isBoss: false);
        Assert.Equal((0, 0), (coins.dropEnemyNum, coins.leftEnemyNum));
        coins.GetCoin();
        // One coin of value 10 may differ by one in either direction.
        Assert.InRange(coins.NowPickMoney, 9, 11);
    }

    [Fact]
    public void The_auto_pickup_setting_survives_bad_entries()
    {
        // The entry with x has no number, 7 has no flag, and the second 5 repeats a type. The
        // first two are skipped and the earlier 5 wins, which leaves 5 on and 6 off.
        Prefs.SetString("AutoPickTypes", "5,1;6,0;x,1;7;5,0");
        DropMgr.Instance.InitPickTypes();
        Assert.Equal([(5u, true), (6u, false)], DropMgr.Instance.AutoPickTypes.Select(entry => (entry.Key, entry.Value)));
        // Pins the first number drawn from seed 0, so a change to the generator is noticed here.
        Assert.Equal(38, new CSimpleRandom(0).Random());
    }

    [Fact]
    public void Plants_that_need_a_buff_wait_for_it_and_riders_cannot_take_a_vehicles_gift()
    {
        const uint Haste = 602, FromNoItem = 605;
        game.TravelTo(Hollow);
        var (herb, me) = (GameMgr.Instance.NpcMgr.FindMgr.OfType<GatherNpc>().First(), Driver.Hero);
        game.Click("MessageBox/Yes");
        game.Pacify();
        game.StandAt(herb.LocalPosition + Vector3.UnitX);
        game.Play(0.5);
        // Changes the client's row of this herb, so that it asks for an effect the hero doesn't
        // have.
        herb.cfg!.RequireBuffId = FromNoItem;
        herb.Objection(me)!.Tell();
        game.UntilText("You need this effect: Frozen stiff");
        (herb.cfg.RequireBuffId, herb.cfg.ActiveVehicleId) = (Haste, 1);
        herb.OnHit();
        // Without the effect, the hit must neither start the work nor leave the herb as the hero's
        // target.
        Assert.Equal((false, false), (SingManager.Instance.isSinging, Driver.Data.MouseClickTargetId == herb.Pid));

        // From here on the hero has the required effect, so the next refusal can only come from
        // his being mounted.
        FightManager.RefreshBuffList(me.Pid, [new() { Id = Haste, ReleaserId = me.Pid, ExpireTime = Driver.Data.GetClientSeconds() + 20 }]);
        me.MountUnit = herb;
        herb.OnHit();
        me.MountUnit = null;
        game.UntilText(Mox.Language.LanguageString.GetLang("3800001"));
        Assert.False(SingManager.Instance.isSinging);
        herb.OnHit();
        game.Until("the herb", () => Count(Moonwort) == 1);
    }

    [Fact]
    public void Only_a_hero_under_a_shade_draught_can_pick_the_snowbell()
    {
        const int Pass = 23000171, ShadeDraught = 1602;
        const uint Haste = 602;
        game.OnServer((world, me) =>
        {
            me.Hero.level = 5;
            // Pairs of item and count, parted by semicolons. The second pair is the one draught
            // drunk below.
            world.Get<Bags>().Give(me, Goods.Parse("1951,1;1602,1"));
        });
        game.TravelTo(Pass);
        game.Pacify();
        var flower = GameMgr.Instance.NpcMgr.FindMgr.OfType<GatherNpc>().Single(herb => herb.cfg!.RequireBuffId != 0);
        game.Click("MessageBox/Yes");
        game.StandAt(flower.LocalPosition + Vector3.UnitX);
        game.Until("its ring", () => GatherMgr.Instance.CurrentNPCId == flower.Pid);
        game.Play(0.6);
        game.Press(Key.E);
        game.UntilText("You need this effect: Shade draught");
        // Sends the request past the client's own check, to show that the server refuses it too.
        Driver.Data.SendData(new IntInfo { value = (int)flower.Pid }, ClientRequestId.SCENE_PICK_HERB);
        game.UntilFault("Error Code: 17");
        Assert.Equal(0, Count(Moonwort));

        Mox.Game.PlayerItemManager.Instance.UseSupplyItem(ShadeDraught, Driver.Data.myProfile!.mainHeroId, 0, 0);
        game.Play(1.5);
        game.Press(Key.E);
        game.Until("all that it holds", () => Count(Moonwort) == 2 && Count(MoonRoot) == 1);
        Assert.True(Driver.Hero.CheckHasBuffTime(Haste));
    }

    /// <summary>Messages that the client sends while it is reconnecting reach the server before the place has loaded again.</summary>
    [Fact]
    public void Disconnecting_while_picking_leads_to_no_refusal()
    {
        game.TravelTo(Hollow);
        game.Pacify();
        // A slow line keeps messages under way when the connection breaks.
        game.Line.Delay(300);
        // The three moments after the hit let the disconnection fall into different stages of the
        // picking.
        foreach (var after in new[] { 0.8, 1.35, 1.65 })
        {
            // The herb is looked up again in each round, because logging in loads the place anew.
            var herb = GameMgr.Instance.NpcMgr.FindMgr.OfType<GatherNpc>().First();
            game.StandAt(herb.LocalPosition - Vector3.UnitZ * 0.8f);
            game.Play(0.3);
            herb.OnHit();
            game.Play(after);
            game.LogInAgain();
            game.Play(1);
        }
        Assert.Empty(game.TakeFaults());
    }

    [Theory]
    [InlineData(0.99999f, 1, false)]
    [InlineData(0.99999f, 0, true)]
    [InlineData(0.00001f, 0, false)]
    public void A_herb_yields_its_second_item_as_often_as_its_row_says_and_that_item_waits_for_room(float chance, int fibres, bool isFull)
    {
        const int Fibre = 1702;
        var chances = server::Jq.ConfigGen.GatherNpcConfig.GetConfig(801)!.GatherItemProbability;
        var usual = chances[1];
        // Chances this close to 1 and 0 make the outcome practically certain without touching the
        // random numbers. The row is shared by whatever runs in this process, so the finally block
        // has to put the usual value back.
        chances[1] = chance;
        try
        {
            game.TravelTo(Hollow);
            game.Click("MessageBox/Yes");
            game.Pacify();
            var herb = GameMgr.Instance.NpcMgr.FindMgr.OfType<GatherNpc>().First();
            game.StandAt(herb.LocalPosition + Vector3.UnitX);
            if (isFull)
            {
                game.OnServer((world, me) => world.Get<Bags>().Pay(me, Goods.Of(Fibre, world.Get<Bags>().Count(me, Fibre))));
                FillBag();
                // Swaps one stack of stones for a single moonwort. The picked moonwort can join
                // it, but the fibre finds no room.
                game.OnServer((world, me) => world.Get<Bags>().Trade(me, Goods.Of(Stone, 100), Goods.Of(Moonwort)));
            }
            var (before, roots, counted) = (Count(Fibre), Count(Moonwort), 0);
            // Counts the fibres that the herb yields, whether or not they reach the bag.
            game.OnServer((world, _) => world.Listen<ResourceGathered>(gain => counted += gain.Items.Where(item => item.Item == Fibre).Sum(item => item.Count)));
            herb.OnHit();
            game.Until("the herb", () => Count(Moonwort) == roots + 1);
            game.Play(5);
            // With a full bag the fibre is counted as yielded once but lies on the ground, and the
            // bag holds as many as before. With the tiny chance nothing is yielded, and nothing
            // lies there.
            Assert.Equal((before + fibres, isFull ? 1 : 0, chance > 0.5f ? 1 : 0), (Count(Fibre), Lying.Length, counted));
        }
        finally
        {
            chances[1] = usual;
        }
    }

    /// <summary>The herb wilts for some seconds before it is gone.</summary>
    [Fact]
    public void A_picked_herb_is_no_longer_offered()
    {
        game.TravelTo(Hollow);
        var herb = GameMgr.Instance.NpcMgr.FindMgr.OfType<GatherNpc>().First();
        game.Click("MessageBox/Yes");
        game.Pacify();
        game.StandAt(herb.LocalPosition + Vector3.UnitX);
        game.Until("the ring", () => GatherMgr.Instance.CurrentNPCId == herb.Pid);
        game.Hold(Key.E, 0.1);
        game.Until("the herb", () => Count(Moonwort) == 1);
        game.Play(0.3);
        // The herb still exists while it wilts, but the ring must already have let go of it.
        Assert.Equal((false, 0ul), (herb.IsDestroy, GatherMgr.Instance.CurrentNPCId));
    }

    [Fact]
    public void A_herb_grows_back_in_front_of_a_waiting_hero_and_he_works_on_at_another()
    {
        game.TravelTo(Hollow);
        game.Click("MessageBox/Yes");
        game.Pacify();
        GatherNpc[] Herbs() => [.. GameMgr.Instance.NpcMgr.FindMgr.OfType<GatherNpc>()];
        var places = Herbs().Select(herb => herb.LocalPosition).OrderBy(place => place.X).ToList();
        var (picked, other) = (Herbs()[0], Herbs()[1]);
        Dig(picked);
        game.Until("the herb", () => picked.IsDestroy);

        Dig(other);
        game.Play(0.5);
        // Grows the first herb back while the hero is digging at the second, which must not
        // interrupt his work.
        LetGrow();
        game.Until("a new herb", () => Herbs().Length == 2, 1);
        Assert.True(SingManager.Instance.isSinging);
        game.Until("the other herb", () => other.IsDestroy);
        Assert.Equal(2, Count(Moonwort));
        LetGrow();
        game.Until("both herbs", () => Herbs().Length == 2, 1);
        game.LogInAgain();
        // Both lists are sorted by X, since the herbs may be found in another order after a new
        // login.
        Assert.Equal(places, Herbs().Select(herb => herb.LocalPosition).OrderBy(place => place.X));

        // Moves the time of regrowth far into the past for each picked spot. Spots with GrowsAt at
        // 0 are not waiting to grow and stay untouched.
        void LetGrow() => game.OnServer((_, me) =>
        {
            foreach (var harvest in me.Account.Saved<Harvests>().Spots.Values.Where(harvest => harvest.GrowsAt > 0)) harvest.GrowsAt = 1;
        });
        void Dig(GatherNpc herb)
        {
            game.StandAt(herb.LocalPosition + Vector3.UnitX);
            game.Play(0.5);
            herb.OnHit();
        }
    }

    [Fact]
    public void The_hero_gets_a_herb_only_if_he_works_to_the_end()
    {
        game.TravelTo(Hollow);
        var herb = GameMgr.Instance.NpcMgr.FindMgr.OfType<GatherNpc>().MinBy(npc => Vector3.Distance(npc.LocalPosition, Driver.Hero.LocalPosition))!;
        game.Click("MessageBox/Yes");
        game.WalkTo(herb.LocalPosition, 1.6f);
        game.Play(0.5);
        herb.OnHit();
        game.Play(1);
        Assert.True(SingManager.Instance.isSinging);
        // A short step to the side breaks off the work. The two seconds after it would reveal a
        // herb that was granted regardless.
        game.Hold(Key.A, 0.1);
        game.Play(2);
        Assert.Equal((0, null), (Count(Moonwort), Scenes.Find("CastingBar")));

        herb.OnHit();
        game.Until("a full bar", () => !SingManager.Instance.isSinging);
        game.Frame();
        // A full bar isn't the end: the hero is still in his skill, and the herb goes a little
        // later.
        Assert.True(Driver.Hero.State.InSkill());
        game.Until("its end", () => herb.IsDestroy);
        // Asks once more for the herb just picked. The server must refuse, and the count stays at
        // one.
        Driver.Data.SendData(new IntInfo { value = (int)herb.Pid }, ClientRequestId.SCENE_PICK_HERB);
        game.UntilFault("Error Code: 1706");
        Assert.Equal(1, Count(Moonwort));
    }
}
