using static Mox.Constants.ServerErrorCode;

namespace Nerrin.Server;

/// <summary>The raid where the player is on the world map, and his march from there.</summary>
sealed class Journey
{
    public int MapPlace { get; set; }
    public WorldMoveResp? March { get; set; }
    /// <summary>The raids that the player has been in.</summary>
    public HashSet<int> Entered { get; set; } = [];

    /// <summary>Places the player at that raid on the map. This ends any march.</summary>
    public void ArriveAt(int raidId)
    {
        MapPlace = raidId;
        March = null;
    }
}

/// <summary>Marches over the world map. They change only the player's position on it; entering the raid there takes a separate request.</summary>
sealed class Marches : Feature
{
    const int Run = 1, Walk = 2, Ride = 3;
    /// <summary>The client is told of the next opening this many seconds before a place closes.</summary>
    const int Ahead = 2;

    int nextOpening;

    /// <summary>The speed of marches, as a multiple of the usual one, for tests and scripted play.</summary>
    public double Pace { get; set; } = 1;

    public override void Start()
    {
        On<EnterRaidReq>(ClientRequestId.SCENE_ENTER_RAID, EnterRaid);
        On<WorldMoveReq>(ClientRequestId.SCENE_MOVE_TO_RAID, March);
    }

    public override void BeforeScene(Player player, S2C_sceneInfo scene)
    {
        scene.lastRaidId = JourneyOf(player).MapPlace;
        if (IsOnMap(player)) ShowOpenPlaces(player);
    }

    public override void AfterScene(Player player)
    {
        if (IsOnMap(player))
        {
            ShowMarches(player);
            return;
        }
        var journey = JourneyOf(player);
        journey.ArriveAt(player.Account.RaidId);
        journey.Entered.Add(player.Raid.Id);
    }

    /// <summary>Reopens a timed place as soon as it closes, and tells the players who are looking at the map.</summary>
    public override void Tick()
    {
        if (Seconds < nextOpening) return;
        foreach (var player in World.Players.Where(IsOnMap)) ShowOpenPlaces(player);
        nextOpening = Rules.Raids.Where(raid => raid.OpenTime > 0).Select(raid => Opening(raid) + raid.OpenTime - Ahead).DefaultIfEmpty(int.MaxValue).Min();
    }

    int Opening(Raid raid) => (Seconds + Ahead) / raid.OpenTime * raid.OpenTime;

    /// <summary>Whether the player sees the map, because his hero is on his way or because he is only looking at it.</summary>
    public bool IsOnMap(Player player) => player.IsLooking || player.Place?.Raid.Id == Rules.MapId;

    /// <summary>Whether the player is at his home on the map, and not on his way.</summary>
    public bool StandsAtHome(Player player) => JourneyOf(player) is { March: null, MapPlace: var place } && (place == 0 || place == Rules.Home.Id);

    /// <summary>The player's journey. A march whose time is up ends here, even if the player wasn't watching.</summary>
    Journey JourneyOf(Player player)
    {
        var journey = player.Account.Saved<Journey>();
        if (journey.March is { } march && Seconds >= march.endTime) journey.ArriveAt(march.toRaidId);
        return journey;
    }

    void EnterRaid(Player player, EnterRaidReq request)
    {
        CheckClan(player, request.raidId);
        var raid = Get<Neighbors>().FindRaid(player.Account, request.raidId) ?? throw new Refusal(RAID_CONFIG_NOT_FOUND);
        Require(player.Hero.hp > 0, HERO_IS_DEAD);
        var places = Get<Places>();
        // A player who looks at the map can always go back to where his hero stands, even if the place is full.
        if (raid.Id == player.Account.RaidId)
        {
            places.Look(player, atMap: false);
            return;
        }
        var isAlwaysNear = Rules.MapId == 0 || raid == Rules.Home || raid.Id == Rules.MapId;
        Require(isAlwaysNear || raid.Id == JourneyOf(player).MapPlace, ACTION_ERROR);
        Require(places.HasRoom(player, raid), Refusals.PlaceIsFull);
        // A hero who has walked out over the edge leaves his place even if he is being attacked. Any other hero stays there while his player looks at the map.
        var hasWalkedOut = Math.Max(Math.Abs(player.Account.X), Math.Abs(player.Account.Z)) > player.Raid.Field;
        // There are no fights in a world made up by a test.
        Require(hasWalkedOut || Rules.Folder == null || !Get<Fights>().KeepFromMap(player), Refusals.IsStruck);
        if (raid.Id == Rules.MapId && !hasWalkedOut) places.Look(player, atMap: true);
        else Require(places.Enter(player, raid), HERO_IS_DEAD);
    }

    void CheckClan(Player player, int raid)
    {
        if (Rules.FindRaid(raid) is { IsForClans: true }) Get<Clans>().Own(player);
    }

    /// <summary>Begins a march, or changes the pace of the current one.</summary>
    void March(Player player, WorldMoveReq request)
    {
        var journey = JourneyOf(player);
        var old = journey.March;
        // A player may press the button again before his client has heard that he is on his way.
        if (old != null && (old.toRaidId, old.toRaidType) == (request.toRaidId, request.toRaidType)) return;
        var (runs, rides) = (request.toRaidType == Run, request.toRaidType == Ride);
        var now = Now.ToUnixTimeMilliseconds() / 1000.0;
        var done = old == null ? 0 : Math.Clamp((now - old.startTime) / (old.endTime - old.startTime), 0, 0.99);
        var from = old?.fromRaidId ?? journey.MapPlace;
        var cost = Rules.Road(from, request.toRaidId, (float)(1 - done));
        Require(IsOnMap(player) && cost != null && request.toRaidType is Run or Walk or Ride, ACTION_ERROR);
        Require(!rides || cost.Fuel <= Get<Vehicles>().FuelAlong(player), ACTION_ERROR);
        Require(player.Hero.level >= (Rules.FindRaid(request.toRaidId)?.Level ?? 0), LEVEL_TOO_LOW);
        Require(Rules.FindRaid(request.toRaidId) is not { Gear: not 0 and var gear } || Get<Bags>().Count(player, gear) > 0, Refusals.LacksGear);
        Require(rides || Rules.FindRaid(request.toRaidId) is not { IsRiddenTo: true }, Refusals.TooFarOnFoot);
        if (old == null) CheckClan(player, request.toRaidId);
        Require(old == null || old.toRaidId == request.toRaidId, ACTION_ERROR);
        Require(!runs || cost.Energy <= Get<Energy>().Of(player.Account).actionEnergy, ENERGY_NOT_ENOUGH);

        Require(Get<Places>().SetOut(player), HERO_IS_DEAD);
        var left = (rides ? cost.MotorTime : runs ? cost.RunTime : cost.WalkTime) / Pace;
        journey.March = new WorldMoveResp
        {
            fromRaidId = from, toRaidId = request.toRaidId, toRaidType = request.toRaidType,
            uid = player.Uid, uname = player.Account.Name, ulevel = player.Hero.level,
            // The start is set as if the whole way had been walked at the new pace, so that the player goes on from where he is.
            startTime = (int)(now - left / (1 - done) * done), endTime = (int)(now + left),
        };
        player.Send(ServerPushId.SYNC_MOVE_TO_RAID, journey.March);
        if (runs) Get<Energy>().Spend(player, cost.Energy);
        if (rides) Vehicles.SetOut(player, cost.Fuel);
        foreach (var other in OthersOnMap(player)) ShowMarches(other, [player]);
    }

    IEnumerable<Player> OthersOnMap(Player player) => World.Players.Where(other => other != player && IsOnMap(other));

    /// <summary>Sends the timed places that are open now. This has to happen before the scene is sent, since the client builds the map with them.</summary>
    void ShowOpenPlaces(Player player)
    {
        var open = new SyncWorldInfo();
        foreach (var raid in Rules.Raids.Where(raid => raid.OpenTime > 0))
            open.timingRaid.Add(new TimingRaid { raidId = raid.Id, start = Opening(raid), end = Opening(raid) + raid.OpenTime });
        if (open.timingRaid.Count > 0) player.Send(ServerPushId.SYNC_WORLD_INFO, open);
    }

    /// <summary>Sends the marches of all players. This has to happen after the scene is sent, since the client forgets all marches when a scene ends.</summary>
    void ShowMarches(Player player)
    {
        if (JourneyOf(player).March is { } own) player.Send(ServerPushId.SYNC_MOVE_TO_RAID, own);
        ShowMarches(player, OthersOnMap(player));
    }

    void ShowMarches(Player player, IEnumerable<Player> others)
    {
        var marches = new OtherWorldMoveResp();
        foreach (var other in others)
            if (JourneyOf(other).March is { } march && AsSeen(march, other, player) is { } seen) marches.move.Add(seen);
        if (marches.move.Count > 0) player.Send(ServerPushId.SYNC_OTHER_MOVE_TO_RAID, marches);
    }

    /// <summary>
    /// A player's march as another player sees it. One of the two raids has to be 0, so the one at that end is named separately. A march from or to a home
    /// that isn't on the viewer's map isn't shown, unless that home is the marcher's own: the client finds a place for it.
    /// </summary>
    WorldMoveResp? AsSeen(WorldMoveResp march, Player marcher, Player viewer)
    {
        var (from, to) = (OnMap(march.fromRaidId), OnMap(march.toRaidId));
        var goesHome = march.toRaidId == Rules.Home.Id;
        if (from == 0 && march.fromRaidId != Rules.Home.Id || to == 0 && !goesHome) return null;
        return new WorldMoveResp
        {
            fromRaidId = goesHome ? from : 0, toRaidId = goesHome ? 0 : to, otherEndRaidId = goesHome ? to : from, toRaidType = march.toRaidType,
            startTime = march.startTime, endTime = march.endTime, uid = march.uid, uname = march.uname, ulevel = march.ulevel,
        };

        int OnMap(int raid) => Get<Neighbors>().OnMapOf(viewer.Account, marcher.Account, raid);
    }
}
