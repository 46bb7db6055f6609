using static Mox.Constants.ServerErrorCode;

namespace Nerrin.Server;

/// <summary>The floors, walls, doors and fences at home, and its furniture.</summary>
sealed class House
{
    public List<PlayerBuilding> Pieces { get; init; } = [];
    public List<UserFurniture> Furniture { get; init; } = [];
    public int FurnitureMade { get; set; }
}

/// <summary>Something has been built, moved, changed or taken back at home. Announced after the player has been told.</summary>
sealed record HomeChanged(Player Player);

/// <summary>The player has built a new piece, or upgraded an old one.</summary>
sealed record PieceBuilt(Player Player, int Item);

/// <summary>What players build at home. Only the owner builds, and only while he is there; his guests can help him.</summary>
sealed class Buildings : Feature
{
    const int RepairText = 5300014;

    public override void Start()
    {
        On<PlaceBuildingReq>(ClientRequestId.BUILDING_PLACE, PlaceOrMove);
        On<IntInfo>(ClientRequestId.BUILDING_RETRIEVE, Take);
        On<IntInfo>(ClientRequestId.BUILDING_UPGRADE, Upgrade);
        On<LongInfo>(ClientRequestId.REPAIR_GENERAL_BUILDING, Repair);
    }

    /// <summary>Builds the house that a new player begins with.</summary>
    public override void Welcome(Account account)
    {
        foreach (var kind in Rules.Placeables.Values)
            foreach (var (x, z, side) in kind.Born) SetUp(account, kind.Item, x, z, side);
    }

    public override void FillScene(Player player, SceneContents contents)
    {
        if (Get<Places>().Householder(player.Place) is { } owner) contents.House.buildingList.AddRange(owner.Saved<House>().Pieces);
    }

    /// <summary>Builds a new piece, which has to be paid for, if the request names building 0. Otherwise it moves the building that the request names.</summary>
    void PlaceOrMove(Player player, PlaceBuildingReq request)
    {
        var piece = request.buildingId == 0 ? null : OwnPiece(player, request.buildingId);
        var kind = Kind(piece?.itemId ?? request.itemId);
        Require(Get<Places>().IsAtHome(player), ACTION_ERROR);
        Require(Plan(player).Fits(kind, piece, request.x, request.z, request.side), FURNITURE_CANNOT_PLACE);
        var price = piece != null ? [] : kind.PriceFor(player.Account.Saved<Bag>().Items) ?? throw new Refusal(ITEM_NOT_ENOUGH);

        var isNew = piece == null;
        piece ??= Add(player.Account, request.itemId);
        Put(piece, request.x, request.z, request.side);
        player.Send(ClientRequestId.BUILDING_PLACE, piece);
        Get<Bags>().Pay(player, Goods.Of(price));
        if (isNew) Announce(new PieceBuilt(player, piece.itemId));
        Announce(new HomeChanged(player));
    }

    void Take(Player player, IntInfo id)
    {
        var piece = OwnPiece(player, id.value);
        var reward = Goods.Of(piece.itemId);
        Require(Kind(piece.itemId).CanBeTaken && IsWhole(piece) && Plan(player).CanLeave(piece), ACTION_ERROR);
        Get<Bags>().Check(player, Goods.None, reward);

        player.Account.Saved<House>().Pieces.Remove(piece);
        player.Send(ClientRequestId.BUILDING_RETRIEVE, id);
        Get<Bags>().Give(player, reward);
        Announce(new HomeChanged(player));
    }

    void Upgrade(Player player, IntInfo id)
    {
        var piece = OwnPiece(player, id.value);
        var kind = Kind(piece.itemId);
        var price = Goods.Of(kind.Upgrade);
        Require(kind.Next > 0, ACTION_ERROR);
        Get<Bags>().Check(player, price);

        piece.itemId = kind.Next;
        piece.level++;
        piece.hp = GeneralBuildingConfig.Unharmed;
        player.Send(ClientRequestId.BUILDING_UPGRADE, piece);
        Get<Bags>().Pay(player, price);
        Announce(new PieceBuilt(player, piece.itemId));
        Announce(new HomeChanged(player));
    }

    /// <summary>
    /// Repairs a piece or furniture, at home or in the home of the friend that the player is visiting. Only a refusal is answered; otherwise the
    /// player is sent what he has repaired.
    /// </summary>
    void Repair(Player player, LongInfo unit)
    {
        var host = Get<Places>().IsAtHome(player) ? player : Get<Visits>().HostOf(player);
        var house = host.Account.Saved<House>();
        if (house.Furniture.Find(thing => thing.unitId == unit.value) is { } furniture) Get<Furnishings>().Repair(player, host, furniture);
        else
        {
            var piece = house.Pieces.Find(piece => piece.unitId == unit.value) ?? throw new Refusal(FURNITURE_NOT_EXIST);
            Require(!IsWhole(piece), ACTION_ERROR);
            Repair(player, host, [piece]);
        }
        if (host != player) Visits.TellOfHelp(host, player, RepairText);
    }

    /// <summary>Repairs all these pieces of the host's house, or none if the player can't pay for all.</summary>
    public void Repair(Player player, Player host, List<PlayerBuilding> harmed)
    {
        Get<Bags>().Pay(player, harmed.Aggregate(Goods.None, (sum, piece) => sum + RepairPrice(piece.itemId, piece.hp)));
        foreach (var piece in harmed)
        {
            piece.hp = GeneralBuildingConfig.Unharmed;
            host.Place.Tell(ServerPushId.BUILDING_INFO, piece);
        }
        Announce(new HomeChanged(host));
    }

    /// <summary>Whether the piece is undamaged. Pieces without a row can't be damaged.</summary>
    public static bool IsWhole(PlayerBuilding piece) => GeneralBuildingConfig.Of(piece.itemId)?.IsWhole(piece.hp) != false;

    public static Goods RepairPrice(int item, int hp)
    {
        var row = GeneralBuildingConfig.Of(item) ?? throw new Refusal(CONFIG_NOT_EXIST);
        return Goods.Of(ItemCount.Parse(row.FixMaterial).Select(part => part with { Count = part.Count * row.PortionsToRepair(hp) }));
    }

    HomePlan Plan(Player player) => new(Rules, player.Account.Saved<House>());

    /// <summary>The player's piece with that id. He can't change anything while he is away from home.</summary>
    PlayerBuilding OwnPiece(Player player, int id) =>
        player.Account.Saved<House>().Pieces.Find(piece => piece.buildingId == id) is { } own && Get<Places>().IsAtHome(player)
            ? own
            : throw new Refusal(FURNITURE_NOT_EXIST);

    Placeable Kind(int item) => Rules.Placeables.GetValueOrDefault(item) ?? throw new Refusal(ACTION_ERROR);

    static PlayerBuilding Add(Account account, int item)
    {
        var pieces = account.Saved<House>().Pieces;
        var id = pieces.Select(piece => piece.buildingId).DefaultIfEmpty().Max() + 1;
        pieces.Add(new PlayerBuilding { buildingId = id, unitId = UnitIds.OfPiece(id), itemId = item, level = 1, hp = GeneralBuildingConfig.Unharmed });
        return pieces[^1];
    }

    /// <summary>Adds a new piece to the house.</summary>
    public static PlayerBuilding SetUp(Account account, int item, int x, int z, int side)
    {
        var piece = Add(account, item);
        Put(piece, x, z, side);
        return piece;
    }

    static void Put(PlayerBuilding piece, int x, int z, int side) => (piece.x, piece.z, piece.side) = (x, z, side);
}
