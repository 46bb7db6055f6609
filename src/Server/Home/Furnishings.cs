using static Mox.Constants.ServerErrorCode;

namespace Nerrin.Server;

/// <summary>The "Type" of an item that is furniture.</summary>
enum FurnitureKind : uint { Workbench = 1, Chest, BottomlessChest, Resting, DogHouse }

sealed record FurniturePlaced(Player Player, int Item);

/// <summary>Places, moves, upgrades, repairs and takes back furniture. What a piece of furniture does is up to other features.</summary>
sealed class Furnishings : Feature
{
    const uint Category = 3;

    static IEnumerable<ItemConfig> Items => Enumerable.Range(0, ItemConfig.count).Select(ConfigLoader.GetItemConfigByIndex).Where(item => item.Categry == Category);

    public override void Start()
    {
        On<PlaceFurnitureReq>(ClientRequestId.FURNITURE_PLACE, PlaceOrMove);
        On<IntInfo>(ClientRequestId.FURNITURE_RETRIEVE, Take);
        On<IntInfo>(ClientRequestId.FURNITURE_UPGRADE, Upgrade);
        On<ItemReq>(Queues.Cancel, CancelUpgrade);
        Listen<JobDone>(FinishUpgrade);
        Listen<StructureHit>(WearDown);
    }

    public static List<UserFurniture> Of(Account account) => account.Saved<House>().Furniture;

    public static FurnitureConfig? Row(int item) => ItemConfig.GetConfig((uint)item) is { Categry: Category } row ? FurnitureConfig.GetConfig(row.RelatedId) : null;

    public static FurnitureKind KindOf(UserFurniture thing) => (FurnitureKind)(ItemConfig.GetConfig((uint)thing.itemId)?.Type ?? 0);

    /// <summary>Whether the furniture is undamaged enough to be used.</summary>
    public static bool Works(UserFurniture thing) => Row(thing.itemId)?.Works(thing.hp) == true;

    /// <summary>
    /// Places the furniture that a new player finds in his house. If an older player has built something in its place, he gets the furniture in his bag instead.
    /// </summary>
    public override void Welcome(Account account)
    {
        foreach (var item in Items.Select(row => (int)row.Id).Where(item => Row(item)?.IsBornBuilt > 0))
            foreach (var at in ItemCount.Entries(Row(item)!.BornPos, 3))
            {
                var thing = new UserFurniture { itemId = item, x = at[0], z = at[1], rotation = at[2] };
                if (Plan(account).Fits(thing)) SetUp(account, thing);
                else Get<Bags>().Give(account, Goods.Of(item));
            }
    }

    public override void FillLogin(Player player, LoginResponse reply) => reply.furnitures.AddRange(Of(player.Account));

    public override void FillScene(Player player, SceneContents contents)
    {
        if (Get<Places>().Householder(player.Place) is { } owner) contents.House.furnitureList.AddRange(Of(owner));
    }

    /// <summary>The player's furniture with that id. He can't change anything while he is away from home.</summary>
    public UserFurniture Own(Player player, int id) =>
        Of(player.Account).Find(thing => thing.furnitureId == id) is { } own && Row(own.itemId) != null && Get<Places>().IsAtHome(player)
            ? own
            : throw new Refusal(FURNITURE_NOT_EXIST);

    /// <summary>The player's furniture with that id. Refuses the request unless it is usable and of one of these kinds, and his hero is alive.</summary>
    public UserFurniture Usable(Player player, int id, params FurnitureKind[] kinds)
    {
        var thing = Own(player, id);
        Require(kinds.Contains(KindOf(thing)), ITEM_TYPE_NOT_MATCH);
        Require(player.Hero.hp > 0, HERO_IS_DEAD);
        Require(Works(thing), INVALID_STATE);
        return thing;
    }

    /// <summary>Sends the furniture to everyone who sees that home: its owner and his visitors.</summary>
    public void Show(Account owner, UserFurniture thing, Player? except = null)
    {
        foreach (var player in World.Players.Where(player => player.IsReady && player != except && Get<Places>().Householder(player.Place) == owner))
            player.Send(ServerPushId.FURNITURE_INFO, thing);
    }

    HomePlan Plan(Account account) => new(Rules, account.Saved<House>());

    /// <summary>Places furniture from the bag if the request names furniture 0. Otherwise it moves the furniture that the request names.</summary>
    void PlaceOrMove(Player player, PlaceFurnitureReq request)
    {
        var thing = request.furnitureId == 0 ? null : Own(player, request.furnitureId);
        var wish = new UserFurniture { furnitureId = request.furnitureId, itemId = thing?.itemId ?? request.itemId, x = request.x, z = request.z, rotation = request.rotation };
        Require(Row(wish.itemId) != null, ACTION_ERROR);
        var price = thing == null ? Goods.Of(wish.itemId) : Goods.None;
        Require(Get<Places>().IsAtHome(player) && request.rotation is 0 or 90 or 180 or 270, ACTION_ERROR);
        Require(thing != null || !FurnitureLimit.IsReached(wish.itemId, ItemsOf(player)), FURNITURE_NUM_LIMIT);
        Require(Plan(player.Account).Fits(wish), FURNITURE_CANNOT_PLACE);
        Get<Bags>().Check(player, price);

        thing ??= SetUp(player.Account, wish);
        (thing.x, thing.z, thing.rotation) = (wish.x, wish.z, wish.rotation);
        player.Send(ClientRequestId.FURNITURE_PLACE, thing);
        Get<Bags>().Pay(player, price);
        Show(player.Account, thing, except: player);
        if (thing == wish) Announce(new FurniturePlaced(player, thing.itemId));
        Announce(new HomeChanged(player));
    }

    /// <summary>Whether the player already has as much of that furniture as he may set up, at home and in his bag together.</summary>
    public bool HasAll(Player player, int item) => FurnitureLimit.IsReached(item, ItemsOf(player), Get<Bags>().Count(player, item));

    static IEnumerable<int> ItemsOf(Player player) => Of(player.Account).Select(thing => thing.itemId);

    /// <summary>Adds new furniture to the house. Ids are never reused, since clients store a chest's contents under its id.</summary>
    public static UserFurniture SetUp(Account account, UserFurniture thing)
    {
        var house = account.Saved<House>();
        house.FurnitureMade = Math.Max(house.FurnitureMade, house.Furniture.Select(other => other.furnitureId).DefaultIfEmpty().Max()) + 1;
        (thing.furnitureId, thing.unitId, thing.level, thing.hp) = (house.FurnitureMade, UnitIds.OfFurniture(house.FurnitureMade), 1, GeneralBuildingConfig.Unharmed);
        house.Furniture.Add(thing);
        return thing;
    }

    void Take(Player player, IntInfo id)
    {
        var thing = Own(player, id.value);
        var reward = Goods.Of(thing.itemId);
        Require(Row(thing.itemId)!.CanRetrieve && Row(thing.itemId)!.IsWhole(thing.hp), ACTION_ERROR);
        Require(Chests.IsEmpty(player.Account, thing) && PlanBoxes.IsEmpty(player.Account, thing) && new Bench(thing).IsEmpty, ACTION_ERROR);
        Require(!IsBeingUpgraded(player, thing), QUEUE_IS_FULL);
        Require(KindOf(thing) != FurnitureKind.DogHouse || !Expeditions.IsAway(player), INVALID_STATE);
        Get<Bags>().Check(player, Goods.None, reward);

        Of(player.Account).Remove(thing);
        player.Send(ClientRequestId.FURNITURE_RETRIEVE, id);
        Get<Bags>().Give(player, reward);
        Announce(new HomeChanged(player));
    }

    static bool IsBeingUpgraded(Player player, UserFurniture thing) =>
        Queues.Of(player).Exists(job => job.type == Queues.UpgradeBuilding && job.@params == thing.furnitureId);

    /// <summary>Begins an upgrade. The furniture stays usable, and its record says when the work ends.</summary>
    void Upgrade(Player player, IntInfo id)
    {
        var thing = Own(player, id.value);
        var row = Row(thing.itemId)!;
        var price = Goods.Parse(row.UpgradeStuff);
        Require(Row((int)row.NextLevelId) is { } next && (next.Length, next.Width) == (row.Length, row.Width) && row.IsWhole(thing.hp), ACTION_ERROR);
        Require(!IsBeingUpgraded(player, thing), QUEUE_IS_FULL);
        Get<Bags>().Check(player, price);

        if (row.UpgradeTime == 0) Become(thing, (int)row.NextLevelId);
        else thing.nextStartTime = Get<Queues>().Begin(player, Queues.UpgradeBuilding, (int)row.NextLevelId, thing.furnitureId, (int)row.UpgradeTime).endTime;
        player.Send(ClientRequestId.FURNITURE_UPGRADE, thing);
        Get<Bags>().Pay(player, price);
        Announce(new HomeChanged(player));
    }

    /// <summary>
    /// Cancels an upgrade and refunds what was paid for it. If the upgrade is already over, there is nothing to report: the player has
    /// pressed twice, or sees the result.
    /// </summary>
    void CancelUpgrade(Player player, ItemReq request)
    {
        if (Queues.Of(player).Find(job => job.type == Queues.UpgradeBuilding && job.qid == request.item?.itemId) is not { } job) return;
        var thing = Own(player, job.@params);
        var price = Goods.Parse(Row(thing.itemId)!.UpgradeStuff);
        Get<Bags>().Check(player, Goods.None, price);

        Queues.Of(player).Remove(job);
        thing.nextStartTime = 0;
        Show(player.Account, thing);
        Get<Bags>().Give(player, price);
    }

    static void Become(UserFurniture thing, int item) => (thing.itemId, thing.level, thing.hp, thing.nextStartTime) = (item, thing.level + 1, GeneralBuildingConfig.Unharmed, 0);

    void FinishUpgrade(JobDone done)
    {
        if (done.Job.type != Queues.UpgradeBuilding || Of(done.Player.Account).Find(thing => thing.furnitureId == done.Job.@params) is not { } thing) return;
        Become(thing, done.Job.itemId);
        Show(done.Player.Account, thing);
        Announce(new HomeChanged(done.Player));
    }

    /// <summary>Repairs the host's furniture with materials from the player's bag.</summary>
    public void Repair(Player player, Player host, UserFurniture thing)
    {
        Require(Row(thing.itemId)?.IsWhole(thing.hp) == false, ACTION_ERROR);
        Get<Bags>().Pay(player, Buildings.RepairPrice(thing.itemId, thing.hp));
        thing.hp = GeneralBuildingConfig.Unharmed;
        Show(host.Account, thing);
        Announce(new HomeChanged(host));
    }

    static void WearDown(StructureHit hit)
    {
        if (Of(hit.Player.Account).Find(thing => thing.unitId == hit.UnitId) is not { } thing || Row(thing.itemId) is not { EnemyAttackAble: true } row) return;
        thing.hp = Math.Max(0, row.HitPoints(thing.hp) - hit.Damage);
        hit.Player.Place.Tell(ServerPushId.FURNITURE_INFO, thing, except: hit.Player);
    }
}
