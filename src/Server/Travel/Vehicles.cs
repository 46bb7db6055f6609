using Jq.Game;
using static Mox.Constants.ServerErrorCode;
using Event = JqConfig.TwoDimConfig.UnitState;
using State = Jq.ConfigGen.UnitStateConfig.TwoDimRow;

namespace Nerrin.Server;

sealed class Garage
{
    public UserVehicle Vehicle { get; set; } = new();
    public bool IsRidden { get; set; }

    /// <summary>Whether the player has taken the motorbike away from home. If so, it stays with him until he returns.</summary>
    public bool IsAlong { get; set; }
}

/// <summary>Every player has a motorbike. It burns fuel while he rides it, is refilled from its fuel cell, and carries a pack.</summary>
sealed class Vehicles : Feature
{
    /// <summary>The operations that stand for the motorbike's pack and its fuel cell in requests that name the motorbike as a store.</summary>
    public const int Pack = 8, Cell = 9;

    /// <summary>The motorbike's row in the vehicle table, and its id among a player's vehicles.</summary>
    const int Motorbike = 6101, OnlyOne = 1;

    /// <summary>How close the hero must be to get on. This is checked only where players meet: elsewhere the server doesn't know his position well enough.</summary>
    const float Reach = 4;

    const float ParkingAngle = 115;

    /// <summary>Nobody can stand this close to the motorbike's centre, in metres.</summary>
    const float Length = 0.9f;

    /// <summary>Where the motorbike is parked during this visit of a place.</summary>
    sealed class Parking
    {
        public Vector2? At;
        public float Angle;

        /// <summary>Where the motorbike was last seen while being ridden.</summary>
        public Vector2? SeenAt;
    }

    /// <summary>The metres ridden since fuel was last burnt. They are noted on the account, so that changing places doesn't save fuel.</summary>
    sealed class Ridden
    {
        public float Metres;
    }

    static VehicleConfig Row => VehicleConfig.GetConfig(Motorbike)!;

    public override void Start()
    {
        On<IntArrayInfo>(ClientRequestId.RIDE_VEHICLE, Ride);
        Listen<HeroDied>(death => GetOff(death.Player));
        // Furniture can be finished even while its owner is away.
        Listen<HomeChanged>(change => { if (Get<Places>().IsAtHome(change.Player)) change.Player.Place.Players.ForEach(GiveWay); });
    }

    public override void Welcome(Account account) => account.Saved<Garage>().Vehicle = new UserVehicle
    {
        id = OnlyOne, masterUid = account.Uid, actorId = UnitIds.OfVehicle(account.Uid), gasoline = (int)GameConfig.MotorInitialFuel, bowl = Row.ItemID ?? "",
    };

    public override void AfterLogin(Player player)
    {
        Tell(player);
        player.Send(ServerPushId.SYNC_ALL_VEHICLE_CFG_ID, new IntArrayInfo { array = { Motorbike } });
    }

    public override void BeforeScene(Player player, S2C_sceneInfo scene)
    {
        var garage = Of(player);
        if (Get<Marches>().IsOnMap(player)) scene.vehicleRelatedId = garage.IsAlong || IsRiding(player) ? garage.Vehicle.id : 0;
        else if (garage.IsRidden && IsHere(player)) scene.vehicleRelatedId = garage.Vehicle.actorId;
    }

    public override void FillParty(Player player, List<ProtoSceneUnit> party)
    {
        if (!IsHere(player)) return;
        var (garage, parking) = (Of(player), ParkingOf(player));
        var (at, angle) = garage.IsRidden ? (player.Position, player.Account.Angle) : (parking.At!.Value, parking.Angle);
        if (garage.IsRidden) party[0].vehicleRelatedId = garage.Vehicle.actorId;
        party.Add(new ProtoSceneUnit
        {
            actorId = garage.Vehicle.actorId, type = (int)EntityType.Vehicle, configId = Motorbike, mainVehicle = garage.Vehicle, hp = 1,
            x = at.X, z = at.Y, angle = float.DegreesToRadians(angle), vehicleRelatedId = garage.IsRidden ? player.Uid : 0,
        });
    }

    public override void AfterReady(Player player)
    {
        if (IsHere(player) && Of(player).IsRidden) Fights.Set(Fights.Of(player), State.Mount, true);
    }

    public override void Leave(Player player)
    {
        if (Get<Places>().IsAtHome(player)) Of(player).IsAlong = Of(player).IsRidden;
        player.Forget<Parking>();
    }

    public override void Tick()
    {
        foreach (var player in World.Players.Where(player => player.IsReady && Of(player).IsRidden && IsHere(player)))
        {
            var (parking, ridden) = (player.Note<Parking>(), player.Account.Note<Ridden>());
            ridden.Metres += Vector2.Distance(player.Position, parking.SeenAt ?? player.Position);
            parking.SeenAt = player.Position;
            if (ridden.Metres < GameConfig.FuelMountConsumeTime * Row.VehicleSpeed) continue;
            ridden.Metres = 0;
            Burn(player, (int)GameConfig.FuelMountConsumeValue);
        }
    }

    public bool IsRiding(Player player) => Of(player).IsRidden && IsHere(player);

    /// <summary>The speed of the hero's motorbike, which is 0 without fuel; null if he isn't riding.</summary>
    public float? Speed(Player player) => !IsRiding(player) ? null : Of(player).Vehicle.gasoline > 0 ? Row.VehicleSpeed : 0;

    /// <summary>
    /// The fuel for a march; null unless the player has the motorbike with him, or is about to set out from home, where it stands.
    /// </summary>
    public int? FuelAlong(Player player) => Of(player).IsAlong || Get<Marches>().StandsAtHome(player) ? Of(player).Vehicle.gasoline : null;

    public static void SetOut(Player player, int fuel)
    {
        Of(player).IsAlong = true;
        Burn(player, fuel);
    }

    static void Burn(Player player, int fuel)
    {
        var vehicle = Of(player).Vehicle;
        if (vehicle.gasoline == 0) return;
        vehicle.gasoline = Math.Max(0, vehicle.gasoline - fuel);
        Tell(player);
    }

    public Hold HoldOf(Player player, int id, int operation)
    {
        var vehicle = AtHand(player, id);
        return operation == Cell
            ? new Hold(vehicle.bowl, 1, items => Change(() => vehicle.bowl = items)) { Takes = item => FuelIn(item) > 0 }
            : new Hold(vehicle.pack, Hold.SlotsOf(Row.Weight), items => Change(() => vehicle.pack = items));

        void Change(Action change)
        {
            change();
            Tell(player);
        }
    }

    /// <summary>Refills the tank with one can from the fuel cell.</summary>
    public void Refuel(Player player, int id)
    {
        var vehicle = AtHand(player, id);
        var can = Hold.First(vehicle.bowl) ?? throw new Refusal(ITEM_NOT_ENOUGH);
        Require(vehicle.gasoline < GameConfig.MaxMotorFuel, INVALID_STATE);
        vehicle.bowl = ItemText.Change(vehicle.bowl, can.Item, -1);
        vehicle.gasoline = (int)Math.Min(GameConfig.MaxMotorFuel, vehicle.gasoline + FuelIn(can.Item));
        Tell(player);
    }

    void Ride(Player player, IntArrayInfo request)
    {
        Require(player.IsReady, INVALID_STATE);
        if (request.array is [0]) GetOff(player);
        else if (request.array is [1, var id]) GetOn(player, AtHand(player, id));
        else throw new Refusal(INVALID_REQUEST_DATA);
    }

    void GetOn(Player player, UserVehicle vehicle)
    {
        var (garage, parking, hero) = (Of(player), ParkingOf(player), Fights.Of(player));
        if (garage.IsRidden) return;
        Require(hero.IsAlive, HERO_IS_DEAD);
        Require(!player.FightsOnServer || Vector2.Distance(player.Position, parking.At!.Value) <= Reach, GATHER_DISTANCE_ERROR);
        Require(Fights.May(hero, Event.CanMount), INVALID_STATE);
        garage.IsRidden = true;
        (player.Account.X, player.Account.Z, player.Account.Angle) = (parking.At!.Value.X, parking.At.Value.Y, parking.Angle);
        Fights.Set(hero, State.Sneak, false);
        Fights.Set(hero, State.Mount, true);
        TellRide(player, vehicle.actorId);
    }

    void GetOff(Player player)
    {
        if (!Of(player).IsRidden) return;
        Of(player).IsRidden = false;
        var parking = player.Note<Parking>();
        (parking.At, parking.Angle, parking.SeenAt) = (player.Position, player.Account.Angle, null);
        Fights.Set(Fights.Of(player), State.Mount, false);
        Get<Moves>().GetOff(player);
        TellRide(player, 0);
    }

    /// <summary>
    /// Where the motorbike is in this place. At home it has a fixed spot, or is next to it if there is furniture on it. Elsewhere, or if the hero is
    /// standing on that spot, it waits beside him.
    /// </summary>
    Parking ParkingOf(Player player)
    {
        var parking = player.Note<Parking>();
        if (parking.At != null) return parking;
        // A hero leaning against the motorbike is exactly this close to it, and it should stay where it is.
        const float Lean = 0.1f;
        var spot = Get<Places>().IsAtHome(player) ? Moves.Ground(GameConfig.MotorcycleParkingPoint!) : player.Position;
        (parking.At, parking.Angle) = Vector2.Distance(player.Position, spot) > Length - Lean ? (InSight(player, spot), ParkingAngle) : (BesideHim(player), 0);
        return parking;
    }

    /// <summary>Moves the parked motorbike aside if furniture has been set up there.</summary>
    void GiveWay(Player player)
    {
        var parking = player.Note<Parking>();
        if (Of(player).IsRidden || parking.At is not { } old) return;
        // Otherwise the search would avoid the spot where the motorbike is now.
        parking.At = null;
        var spot = InSight(player, old);
        parking.At = spot;
        if (spot == old) return;
        player.Place.Tell(ServerPushId.SYNC_FORCE_STOP,
            new S2C_forceStopMove { actorId = Of(player).Vehicle.actorId, x = spot.X, z = spot.Y, angle = parking.Angle });
    }

    /// <summary>The spot in the home that is nearest to the desired one, and where furniture neither blocks nor hides the motorbike.</summary>
    Vector2 InSight(Player player, Vector2 wish)
    {
        // A dog house hides things up to this many metres behind it.
        const float Hidden = 1.5f;
        var home = new HomePlan(Rules, Get<Places>().Householder(player.Place)!.Saved<House>());
        return IsInSight(wish) ? wish : Get<ElbowRoom>().Near(player, wish, Length, spot => IsInSight(spot) && IsClear(player.Place, spot), from: wish) ?? wish;

        bool IsInSight(Vector2 spot) => !home.HasFurniture(spot, Length) && !home.HasFurniture(spot - Fighter.AwayFromCamera * Hidden, Length);
    }

    Vector2 BesideHim(Player player)
    {
        const float Distance = 1.8f;
        var wish = player.Position + new Vector2(Distance, 0);
        return Get<ElbowRoom>().Near(player, wish, Length, spot => IsClear(player.Place, spot)) ?? wish;
    }

    /// <summary>Whether no hero is standing where the motorbike would be.</summary>
    static bool IsClear(Place place, Vector2 spot) => place.Players.TrueForAll(other => Vector2.Distance(other.Position, spot) > Length);

    /// <summary>Whether a body of that radius would be clear of all parked motorbikes.</summary>
    public static bool LeaveFree(Place place, Vector2 spot, float radius) => place.Players.TrueForAll(owner =>
        Of(owner).IsRidden || owner.Note<Parking>().At is not { } parked || Vector2.Distance(parked, spot) > Length + radius);

    /// <summary>Whether the motorbike is in the player's place. Where vehicles can't go, it waits outside.</summary>
    bool IsHere(Player player) =>
        Get<Places>().IsAtHome(player) || Of(player).IsAlong && SceneConfig.GetConfig((uint)player.Raid.SceneId) is { CanMotor: not 0 };

    UserVehicle AtHand(Player player, int id) => id == Of(player).Vehicle.id && IsHere(player) ? Of(player).Vehicle : throw new Refusal(INVALID_OPERATION);

    static Garage Of(Player player) => player.Account.Saved<Garage>();

    static int FuelIn(int item) =>
        GameConfig.FuelItemGroup?.Contains((uint)item) == true ? (int)(ConsumableConfig.GetConfig(ItemConfig.GetConfig((uint)item)?.RelatedId ?? 0)?.FuelNum ?? 0) : 0;

    static void Tell(Player player) => player.Send(ServerPushId.SYNC_ONE_USER_VEHICLE, Of(player).Vehicle);

    static void TellRide(Player rider, long mount)
    {
        foreach (var witness in rider.Place.Witnesses) witness.Send(ClientRequestId.RIDE_VEHICLE, new LongArrayInfo { array = { mount, rider.Uid } });
    }
}
