using static Mox.Constants.ServerErrorCode;

namespace Nerrin.Server;

/// <summary>Workbenches work by the clock. They don't run all the time, but catch up whenever someone looks at them.</summary>
sealed class Workbenches : Feature
{
    /// <summary>What a request wants from the workbench. The two that change a slot state its entire new contents.</summary>
    const int AddToSlot = 1, SetSlot = 2, TimeIsUp = 3;

    public override void Start()
    {
        On<WorkbenchReq>(ClientRequestId.WORK_BENCH_ACT, Act);
        On<WorkbenchSpeedReq>(ClientRequestId.WORK_BENCH_SPEED, Hurry);
    }

    public override void AfterScene(Player player) => CatchUp(player);

    public override void Tick()
    {
        foreach (var player in World.Players.Where(player => player.IsReady)) CatchUp(player);
    }

    /// <summary>Lets the workbenches of the home where the player is catch up.</summary>
    void CatchUp(Player player)
    {
        if (Get<Places>().Householder(player.Place) is not { } owner) return;
        foreach (var thing in Furnishings.Of(owner).Where(thing => Furnishings.KindOf(thing) == FurnitureKind.Workbench && Furnishings.Row(thing.itemId) != null))
            if (new Bench(thing).CatchUp(Seconds, World.Random)) Get<Furnishings>().Show(owner, thing);
    }

    /// <summary>
    /// Changes one slot of a workbench. For a material, the request's text says what the slot should hold; for the product, how many the player takes.
    /// </summary>
    void Act(Player player, WorkbenchReq request)
    {
        CatchUp(player);
        // This only reports that a product is due, and visitors' clients report it too. Everyone has just been told what the workbench has made.
        if (request.actionType == TimeIsUp) return;
        var thing = Get<Furnishings>().Usable(player, request.furnitureId, FurnitureKind.Workbench);
        string[] texts = [request.inItem1, request.inItem2, request.inItem3, request.inItem4, request.inItem5, request.outItem];
        var slot = Array.FindIndex(texts, text => text != "") + 1;
        Require(request.actionType is AddToSlot or SetSlot && texts.Count(text => text != "") == 1, INVALID_REQUEST_DATA);
        var wish = ItemCount.Parse(texts[slot - 1]) is [{ Count: >= 0 } one] ? one : throw new Refusal(INVALID_REQUEST_DATA);

        if (slot == Bench.Product) TakeProduct(player, new Bench(thing), wish);
        else Fill(player, new Bench(thing), slot, wish);
        Answer(player, ClientRequestId.WORK_BENCH_ACT, thing);
    }

    void Fill(Player player, Bench bench, int slot, ItemCount wish)
    {
        Require(wish.Count == 0 || bench.Takes(slot, wish.Item), ITEM_TYPE_NOT_MATCH);
        Require(wish.Count <= bench.Room(slot), CHEST_IS_FULL);
        var held = bench[slot];
        var stays = held.Item == wish.Item ? Math.Min(held.Count, wish.Count) : 0;
        Get<Bags>().Trade(player, price: Some(wish.Item, wish.Count - stays), reward: Some(held.Item, held.Count - stays));
        bench[slot] = wish;

        static Goods Some(int item, int count) => count > 0 ? Goods.Of(item, count) : Goods.None;
    }

    void TakeProduct(Player player, Bench bench, ItemCount wish)
    {
        var made = bench[Bench.Product];
        Require(made.Item == wish.Item && wish.Count > 0 && made.Count >= wish.Count, ITEM_NOT_ENOUGH);
        Get<Bags>().Give(player, Goods.Of(wish.Item, wish.Count));
        // The byproducts drop on the ground, so that the player gets his product even if his bag has no room for them.
        Get<Loots>().Drop(player, bench.Byproducts, player.Position);
        bench.Take(wish.Count);
        Announce(new ItemMade(player, wish.Item, wish.Count));
    }

    /// <summary>Finishes work at once for gold, but never for more gold than the player was shown.</summary>
    void Hurry(Player player, WorkbenchSpeedReq request)
    {
        CatchUp(player);
        var thing = Get<Furnishings>().Usable(player, request.furnitureId, FurnitureKind.Workbench);
        var bench = new Bench(thing);
        var formula = bench.Running ?? throw new Refusal(QUEUE_IS_NOT_WORKING);
        var rounds = request.speedAll ? bench.Rounds(formula) : 1;
        Require(rounds * formula.SpeedUpCost <= request.cost, GOLD_NOT_ENOUGH);
        Get<Bags>().Pay(player, new Goods { Gold = rounds * formula.SpeedUpCost });

        for (var i = 0; i < rounds; i++) bench.Finish(formula, Seconds, World.Random);
        Answer(player, ClientRequestId.WORK_BENCH_SPEED, thing);
    }

    void Answer(Player player, ClientRequestId command, UserFurniture thing)
    {
        new Bench(thing).CatchUp(Seconds, World.Random);
        player.Send(command, thing);
        Get<Furnishings>().Show(player.Account, thing, except: player);
    }
}
