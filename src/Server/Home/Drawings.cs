using static Mox.Constants.ServerErrorCode;

namespace Nerrin.Server;

sealed class Plans
{
    /// <summary>The blueprints in the player's bag, which names each by its own number.</summary>
    public List<UserBuildingBluePrintsInfo> Owned { get; init; } = [];
    public List<PlayerBluePrintsBuilding> LaidOut { get; init; } = [];
    /// <summary>The kinds of blueprints that the player has finished at least once.</summary>
    public HashSet<int> EverFinished { get; init; } = [];
}

sealed record DrawingLaidOut(Player Player, int Item);

sealed record DrawingFinished(Player Player, int Item);

/// <summary>
/// Blueprints. Each can be laid out as often as its durability says, and then leaves the bag. It counts as finished as long as all its parts are
/// standing and undamaged, and returns to the bag when the last of them is gone.
/// </summary>
sealed class Drawings : Feature
{
    public const uint Category = 7;
    const int Unfinished = 0, Finished = 1, Damaged = 2;
    /// <summary>The first number of a blueprint in a bag. The client tells blueprints from equipment by this range.</summary>
    const int FirstOwned = 1_000_002;
    /// <summary>
    /// The experience for each part of a blueprint when the player first finishes it. Later there is none, since he can take the parts back and build them again.
    /// </summary>
    const int ExpForPart = 4;

    const int HelpText = 5300013;

    public override void Start()
    {
        On<PlaceBluePrintsBuildingReq>(ClientRequestId.BULE_PRINTS_BUILDING_PLACE, LayOut);
        On<IntInfo>(ClientRequestId.BULE_PRINTS_BUILDING_RETRIEVE, TakeBack);
        On<IntInfo>(ClientRequestId.BULE_PRINTS_BUILDING_REPAIR, Repair);
        On<IntInfo>(ClientRequestId.LOCAL_HELP_BUILD, Help);
        Listen<StructureHit>(hit => Inspect(hit.Player));
        Listen<HomeChanged>(change => Inspect(change.Player));
    }

    public override void Welcome(Account account)
    {
        for (var i = 0; i < ItemConfig.count; i++)
            if (ConfigLoader.GetItemConfigByIndex(i) is { Categry: Category } item) Give(account, (int)item.Id, (int)(Sketch((int)item.Id)?.Durable ?? 0));
    }

    public override void FillLogin(Player player, LoginResponse reply) => reply.buildingBluePrintsList.AddRange(player.Account.Saved<Plans>().Owned);

    public override void FillScene(Player player, SceneContents contents)
    {
        if (Get<Places>().Householder(player.Place) is { } owner) contents.House.bluePrintsBuildingList.AddRange(owner.Saved<Plans>().LaidOut);
    }

    void LayOut(Player player, PlaceBluePrintsBuildingReq request)
    {
        var plans = player.Account.Saved<Plans>();
        var lying = request.buildingBluePrintsId == 0 ? null : OwnUnfinished(player, request.buildingBluePrintsId);
        var owned = lying != null ? null : plans.Owned.Find(plan => plan.bluePrintsId == request.itemId) ?? throw new Refusal(ITEM_NOT_ENOUGH);
        var id = lying?.buildingId ?? plans.LaidOut.Select(plan => plan.buildingId).DefaultIfEmpty().Max() + 1;
        var laid = new PlayerBluePrintsBuilding
        {
            buildingId = id, unitId = UnitIds.OfDrawing(id), itemId = lying?.itemId ?? owned!.itemId, x = request.x, z = request.z, rotation = request.rotation,
        };
        Require(Get<Places>().IsAtHome(player) && plans.LaidOut.All(other => other == lying || other.status != Unfinished), ACTION_ERROR);
        Require(request.rotation is 0 or 90 or 180 or 270, INVALID_REQUEST_DATA);
        var home = new HomePlan(Rules, player.Account.Saved<House>());
        var taken = plans.LaidOut.Where(other => other != lying).SelectMany(Parts).Select(part => (part.X, part.Z)).ToHashSet();
        Require(Parts(laid).All(part => home.HasRoom(part.X, part.Z, part.Side) && !taken.Contains((part.X, part.Z))), FURNITURE_CANNOT_PLACE);

        plans.LaidOut.Remove(lying!);
        plans.LaidOut.Add(laid);
        player.Send(ClientRequestId.BULE_PRINTS_BUILDING_PLACE, laid);
        if (owned != null) UseUp(player, owned);
        Announce(new DrawingLaidOut(player, laid.itemId));
        Announce(new HomeChanged(player));
    }

    void TakeBack(Player player, IntInfo id)
    {
        var lying = OwnUnfinished(player, id.value);
        player.Account.Saved<Plans>().LaidOut.Remove(lying);
        player.Send(ClientRequestId.BULE_PRINTS_BUILDING_RETRIEVE, id);
        GiveBack(player, lying.itemId);
        Announce(new HomeChanged(player));
    }

    /// <summary>Gives the player a blueprint that he needs, if he has none in his bag, in a chest, or laid out at home.</summary>
    public static void ReplaceLost(Player player, int item)
    {
        var plans = player.Account.Saved<Plans>();
        if (Sketch(item) != null && InBag(player.Account, item) == null && !PlanBoxes.Holds(player.Account, item) && !plans.LaidOut.Exists(plan => plan.itemId == item)) GiveBack(player, item);
    }

    static UserBuildingBluePrintsInfo? InBag(Account account, int item) => account.Saved<Plans>().Owned.Find(plan =>
        plan.itemId == item && ItemCount.Entries(account.Saved<Bag>().Items, 1).Any(entry => entry[0] == plan.bluePrintsId));

    /// <summary>Takes one use from a blueprint in the bag, named by its own number. Returns its item.</summary>
    public static int TakeUse(Player player, int id)
    {
        var plan = player.Account.Saved<Plans>().Owned.Find(plan => plan.bluePrintsId == id);
        Require(plan != null && InBag(player.Account, plan.itemId) != null, ITEM_NOT_ENOUGH);
        UseUp(player, plan);
        return plan.itemId;
    }

    /// <summary>Gives the player one use of a blueprint.</summary>
    public static void GiveBack(Player player, int item)
    {
        Give(player.Account, item, uses: 1);
        Tell(player);
        Bags.Tell(player);
    }

    /// <summary>Sends the player his blueprints. This has to happen before he is sent his bag, whose text only has their numbers.</summary>
    public static void Tell(Player player)
    {
        var owned = new BuildingBluePrintsAddResp();
        owned.addBuildingBluePrintsList.AddRange(player.Account.Saved<Plans>().Owned);
        player.Send(ServerPushId.BUILDUING_BLUEPRINT_ADD, owned);
    }

    /// <summary>Repairs all damaged pieces of a blueprint at once. The player has to replace missing ones himself.</summary>
    void Repair(Player player, IntInfo id)
    {
        var plan = player.Account.Saved<Plans>().LaidOut.Find(plan => plan.buildingId == id.value);
        Require(plan != null && Get<Places>().IsAtHome(player), FURNITURE_NOT_EXIST);
        var harmed = Harmed(new HomePlan(Rules, player.Account.Saved<House>()), plan).ToList();
        Require(harmed.Count > 0, ACTION_ERROR);
        Get<Buildings>().Repair(player, player, harmed);
    }

    /// <summary>Lets a guest build the next part of his host's blueprint, with materials from his own bag.</summary>
    void Help(Player guest, IntInfo id)
    {
        var host = Get<Visits>().HostOf(guest);
        var plan = host.Account.Saved<Plans>().LaidOut.Find(plan => plan.buildingId == id.value && plan.status == Unfinished) ?? throw new Refusal(FURNITURE_NOT_EXIST);
        var home = new HomePlan(Rules, host.Account.Saved<House>());
        var next = (from part in Parts(plan)
                    let kind = Rules.Placeables.GetValueOrDefault(part.Item)
                    where kind != null && home.Fits(kind, null, part.X, part.Z, part.Side)
                    select (Part: part, Kind: kind)).FirstOrDefault();
        Require(next.Kind != null, FURNITURE_CANNOT_PLACE);
        var price = next.Kind.PriceFor(Bags.Of(guest).Items) ?? throw new Refusal(ITEM_NOT_ENOUGH);

        var piece = Buildings.SetUp(host.Account, next.Part.Item, next.Part.X, next.Part.Z, next.Part.Side);
        // A host who is looking at the map isn't told: his client gets the whole house when he returns.
        foreach (var witness in guest.Place.Witnesses) witness.Send(ClientRequestId.LOCAL_HELP_BUILD, piece);
        Get<Bags>().Pay(guest, Goods.Of(price));
        Visits.TellOfHelp(host, guest, HelpText, plan.buildingId);
        Announce(new HomeChanged(host));
    }

    static IEnumerable<PlayerBuilding> Harmed(HomePlan home, PlayerBluePrintsBuilding plan) =>
        from part in Parts(plan)
        let piece = home.PieceAt(part.X, part.Z, part.Side)
        where piece != null && !Buildings.IsWhole(piece) && Upgrades.Serves(piece.itemId, part.Item)
        select piece;

    public static void Give(Account account, int item, int uses)
    {
        if (InBag(account, item) is { } kept)
        {
            kept.durability += uses;
            return;
        }
        var owned = account.Saved<Plans>().Owned;
        var id = owned.Select(plan => plan.bluePrintsId + 1).DefaultIfEmpty(FirstOwned).Max();
        owned.Add(new UserBuildingBluePrintsInfo { bluePrintsId = id, itemId = item, durability = uses });
        account.Saved<Bag>().PutIn(id);
    }

    static void UseUp(Player player, UserBuildingBluePrintsInfo plan)
    {
        if (--plan.durability > 0)
        {
            player.Send(ServerPushId.BUILDUING_BLUEPRINT_INFO, plan);
            // The client has already taken the blueprint out of its bag, and has to be told that it is still there.
            Bags.Tell(player);
            return;
        }
        player.Account.Saved<Plans>().Owned.Remove(plan);
        Bags.Of(player).TakeOut(plan.bluePrintsId);
        Bags.Tell(player);
        player.Send(ServerPushId.BUILDUING_BLUEPRINT_REMOVE, new BuildingBluePrintsRemoveResp { bluePrintsIdList = { plan.bluePrintsId } });
    }

    void Inspect(Player player)
    {
        var home = new HomePlan(Rules, player.Account.Saved<House>());
        foreach (var plan in player.Account.Saved<Plans>().LaidOut.ToArray())
        {
            if (plan.status != Unfinished && !Parts(plan).Any(part => home.Stands(part.Item, part.X, part.Z, part.Side)))
            {
                RollUp(player, plan);
                continue;
            }
            var (before, isWhole) = (plan.status, Parts(plan).All(part => home.Stands(part.Item, part.X, part.Z, part.Side)));
            if (before == Unfinished) plan.status = isWhole ? Finished : Unfinished;
            else plan.status = isWhole && !Harmed(home, plan).Any() ? Finished : Damaged;
            if (plan.status != before) player.Send(ServerPushId.BLUEPRINT_BUILDUING_INFO, plan);
            if (!isWhole || before != Unfinished) continue;
            if (player.Account.Saved<Plans>().EverFinished.Add(plan.itemId)) Get<Heroes>().GainExp(player, ExpForPart * Parts(plan).Count());
            Announce(new DrawingFinished(player, plan.itemId));
        }
    }

    /// <summary>
    /// Gives a blueprint back to the player once nothing of it is left standing. If it stayed on the ground, no other blueprint could be laid out
    /// there, and it would ask for repairs for ever.
    /// </summary>
    static void RollUp(Player player, PlayerBluePrintsBuilding plan)
    {
        player.Account.Saved<Plans>().LaidOut.Remove(plan);
        player.Send(ServerPushId.BLUEPRINT_BUILDUING_DELETE, new IntInfo { value = plan.buildingId });
        GiveBack(player, plan.itemId);
    }

    PlayerBluePrintsBuilding OwnUnfinished(Player player, int id) =>
        player.Account.Saved<Plans>().LaidOut.Find(plan => plan.buildingId == id) is { status: Unfinished } own && Get<Places>().IsAtHome(player)
            ? own
            : throw new Refusal(FURNITURE_NOT_EXIST);

    static SketchConfig? Sketch(int item) => SketchConfig.GetConfig(ItemConfig.GetConfig((uint)item)?.RelatedId ?? 0);

    /// <summary>The pieces and furniture of the blueprint, turned clockwise around its middle cell.</summary>
    static IEnumerable<(int X, int Z, int Side, int Item)> Parts(PlayerBluePrintsBuilding plan)
    {
        if (Sketch(plan.itemId) is not { } sketch) yield break;
        var (middleX, middleZ) = ((int)(plan.x + (sketch.Length - 1) * 0.5), (int)(plan.z + (sketch.Width - 1) * 0.5));
        foreach (var entry in ItemCount.Entries(sketch.List, 4))
        {
            var (x, z, side) = (plan.x + entry[0] - middleX, plan.z + entry[1] - middleZ, entry[2]);
            for (var turned = 0; turned < plan.rotation; turned += 90) (x, z, side) = (z, -x, side == 1 ? 4 : Math.Max(0, side - 1));
            yield return (middleX + x, middleZ + z, side, entry[3]);
        }
    }
}
