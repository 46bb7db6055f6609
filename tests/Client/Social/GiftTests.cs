extern alias server;
using common;
using Jq.ConfigGen;
using Mox.Constants;
using Mox.Engine;
using Mox.Loot;
using Nerrin.Client.Tests.Gathering;
using server::Nerrin.Server;
using static Mox.Network.ClientRequestId;
using static Nerrin.Driving.Driver;

namespace Nerrin.Client.Tests.Social;

/// <summary>Both players can see and take what one of them drops.</summary>
public sealed class GiftTests : SocialGame
{
    const int DryCreek = 23000104, Mate = 50, Stone = 1002, Axe = 2701;

    static DroppedItem[] Lying => [.. Scenes.FindAll<DroppedItem>()];

    int Count(long uid, int item) => game.Ask((world, _) => world.Get<Bags>().Count(world.Find(uid)!, item));

    Net.Peer Meet()
    {
        game.TravelTo(DryCreek);
        game.Click("MessageBox/Yes");
        game.Pacify();
        return Companion(Mate, DryCreek);
    }

    void LayDown(string thing)
    {
        game.Press(Key.I);
        game.Click(thing);
        game.UntilText("Drop", "Bag/Throw");
        var button = game.Reach("Bag/Throw");
        game.Line.Stall(1);
        game.Click(button);
        game.Play(0.5);
        game.Click(button);
        game.Play(1);
        game.Press(Key.I);
        game.Play(1);
    }

    static request.UseItemReq LaysDown(int item, int count) => new() { item = { new ItemSpec { itemId = item, itemCount = count } }, optType = 1 };

    void Throw(Net.Peer peer, int item, int count) => Send(peer, DELETE_ITEM, LaysDown(item, count));

    static LongArrayInfo Wish(DroppedItem gift) => new() { array = { (long)gift.Id, (long)gift.Id } };

    [Fact]
    public void Berries_go_from_one_player_to_the_other_and_some_come_back()
    {
        const int Berries = 1701, Stack = 50;
        var mate = Meet();
        game.OnServer((world, me) => world.Get<Bags>().Give(me, Goods.Of(Berries, Stack)));
        var (all, his) = (Count(Data.LoginUid, Berries), Count(Mate, Berries));
        LayDown("Bag/List/Slot1");
        game.UntilText($"{Stack} × Berries");
        Assert.Equal(all - Stack, Count(Data.LoginUid, Berries));
        Send(mate, SCENE_PICK_LOOT, Wish(Assert.Single(Lying)));
        game.Until("the ground to be bare", () => Lying.Length == 0);
        Assert.Equal(Stack + his, Count(Mate, Berries));

        Throw(mate, Berries, 3);
        Assert.All(Assert.Single(Lying).Object.GetComponentsInChildren<Renderer>(), part => Assert.True(part.Enabled));
        game.StandAt(Assert.Single(Lying).loot.Position + new Vector3(0.5f, 0, 0));
        game.Play(1);
        game.Press(Key.E);
        game.UntilText("+3 Berries");
        Assert.Equal((all - Stack + 3, Stack + his - 3), (Count(Data.LoginUid, Berries), Count(Mate, Berries)));
    }

    [Fact]
    public void On_a_server_that_destroys_dropped_things_the_bag_says_so_and_asks()
    {
        game.Server.IsPlain = true;
        game.LogInAgain();
        game.TravelTo(DryCreek);
        game.Click("MessageBox/Yes");
        game.Pacify();
        var bag = Bag();
        game.Press(Key.I);
        game.Click("Bag/List/Slot1");
        game.UntilText("Throw away", "Bag/Throw");
        game.Click("Bag/Throw");
        game.UntilText("lose this for good");
        Assert.Equal(bag, Bag());

        string Bag() => game.Account("Saved.Bag.Items")!.ToString();
    }

    [Fact]
    public void Five_of_twenty_planks_land_at_the_friends_feet()
    {
        const int Plank = 1703;
        var mate = Meet();
        game.OnServer((world, me) =>
        {
            Bags.Of(me).Items = "";
            world.Get<Bags>().Give(me, Goods.Of(Plank, 20));
            world.Find(Mate)!.Account.X = me.Position.X + 5;
        });
        game.Press(Key.I);
        game.Click("Bag/List/Slot1");
        game.UntilText("Drop 20", "Bag/Throw");
        game.Find("Bag/Part").GetComponent<Slider>()!.Value = 4 / 19f;
        game.Click("Bag/Throw");
        game.UntilText("5 × Plank");
        Assert.Equal(15, Count(Data.LoginUid, Plank));
        var place = game.Ask((world, _) => world.Find(Mate)!.Position);
        var gift = Assert.Single(Lying);
        Assert.InRange(Vector2.Distance(place, new(gift.loot.Position.X, gift.loot.Position.Z)), 0, 2);
        Send(mate, SCENE_PICK_LOOT, Wish(gift));
        game.Until("the ground to be bare", () => Lying.Length == 0);
        Assert.Equal(5, Count(Mate, Plank));
    }

    [Fact]
    public void Nobody_can_drop_more_than_he_has_or_less_than_one()
    {
        var mate = Meet();
        foreach (var count in new[] { 0, -5, 8, int.MaxValue }) Refused(mate, DELETE_ITEM, LaysDown(Wood, count));
        Refused(mate, DELETE_ITEM, new request.UseItemReq { item = { new ItemSpec { itemId = Wood, itemCount = 5 }, new ItemSpec { itemId = Wood, itemCount = 5 } } });
        Assert.Equal((7, 0), (Count(Mate, Wood), Lying.Length));
    }

    [Fact]
    public void A_gift_waits_for_room_in_the_bag_and_survives_a_reconnect_and_a_restart_but_not_its_time_limit()
    {
        var mate = Meet();
        Throw(mate, Wood, 7);
        game.OnServer((world, me) =>
        {
            while (world.Get<Bags>().Fits(me, Goods.Of(Stone, 100))) world.Get<Bags>().Give(me, Goods.Of(Stone, 100));
        });
        game.StandAt(Assert.Single(Lying).loot.Position + new Vector3(0.5f, 0, 0));
        game.Play(1);
        game.Press(Key.E);
        game.UntilText("Your bag is full");
        game.LogInAgain();
        Assert.Single(Lying);
        game.Restart();
        game.WalkIn();
        game.OnServer((world, me) => world.Get<Bags>().Pay(me, Goods.Of(Stone, 100)));
        game.Until("the ring", () => GatherMgr.Instance.CurrentOptEntityInfo?.icon == "Hand");
        game.Press(Key.E);
        game.UntilText("+7 Wood");

        LayDown("Bag/List/Slot1");
        Assert.Single(Lying);
        game.Skip(ItemDropConfig.ToAllItemDisappearkTime + 1);
        game.Until("the ground to be bare", () => Lying.Length == 0 && game.Ask((world, _) => world.Get<Gifts>().All.Count) == 0);
    }

    [Fact]
    public void When_two_players_take_a_worn_axe_at_once_one_gets_it_with_the_same_wear()
    {
        var mate = Meet();
        game.OnServer((world, _) =>
        {
            var bag = Bags.Of(world.Find(Mate)!);
            bag.PutIn(bag.Make(Axe, durability: 9).equipId);
        });
        var piece = game.Ask((world, _) => Bags.Of(world.Find(Mate)!).Loose().First(loose => loose.itemId == Axe).equipId);
        Assert.Equal((int)ServerErrorCode.EQUIP_NOT_EXIST, Refused(mate, DELETE_ITEM, LaysDown(Axe, 1)));
        Throw(mate, piece, 1);
        var wish = Wish(Assert.Single(Lying));
        Data.SendData(wish, SCENE_PICK_LOOT);
        Send(mate, SCENE_PICK_LOOT, wish);
        Assert.Equal([9], game.Ask((world, me) => new[] { me, world.Find(Mate)! }.SelectMany(one => Bags.Of(one).Loose()).Where(loose => loose.itemId == Axe).Select(axe => axe.durability).ToArray()));
    }

    [Fact]
    public void Nobody_sees_or_takes_another_players_loot()
    {
        var mate = Meet();
        game.OnServer((world, me) =>
        {
            world.Get<Loots>().Drop(me, [new(Stone, 1)], me.Position + new System.Numerics.Vector2(0, 8));
            world.Get<Loots>().Drop(world.Find(Mate)!, [new(Axe, 1)], me.Position);
        });
        game.Play(1);
        var own = Assert.Single(Lying);
        Assert.Equal(Stone, (int)own.TemplateId);
        Send(mate, SCENE_PICK_LOOT, Wish(own));
        Data.SendData(new LongArrayInfo { array = { (long)own.Id + 1 } }, SCENE_PICK_LOOT);
        game.Play(0.5);
        Assert.Equal((0, 0), (Count(Mate, Stone), Count(Data.LoginUid, Axe)));
        game.LogInAgain();
        Assert.Equal(Stone, (int)Assert.Single(Lying).TemplateId);
    }

    [Fact]
    public void Nobody_can_take_from_afar_or_when_dead_or_drop_things_without_limit()
    {
        var mate = Meet();
        game.OnServer((world, me) => world.Get<Bags>().Give(me, Goods.Of(Wood, 60)));
        for (var i = 0; i < 41; i++) Data.SendData(LaysDown(Wood, 1), DELETE_ITEM);
        game.UntilFault($"Error Code: {(int)ServerErrorCode.CHEST_IS_FULL}");
        Assert.Equal((40, 20), (Lying.Length, Count(Data.LoginUid, Wood)));
        var gift = Lying[0];
        game.OnServer((world, _) => world.Find(Mate)!.Account.X = 30);
        Assert.Equal((int)ServerErrorCode.GATHER_DISTANCE_ERROR, Refused(mate, SCENE_PICK_LOOT, Wish(gift)));
        game.OnServer((world, me) => (world.Find(Mate)!.Account.X, world.Find(Mate)!.Hero.hp) = (me.Position.X, 0));
        Assert.Equal((int)ServerErrorCode.GATHER_STATE_INVALID, Refused(mate, SCENE_PICK_LOOT, Wish(gift)));
        Assert.Equal(7, Count(Mate, Wood));
    }
}
