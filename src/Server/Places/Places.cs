using Jq.Game;

namespace Nerrin.Server;

/// <summary>In seconds since 1970; 0 for who has never been away.</summary>
sealed class Absence
{
    public int Since { get; set; }
}

/// <summary>Entering a place takes two steps: the client is sent there, and when it has loaded the scene it is told what is in it.</summary>
sealed class Places : Feature
{
    /// <summary>Seconds after which somebody has been away, and not only without a line.</summary>
    const int LongestOutage = 10;

    readonly List<Place> places = [];

    public IReadOnlyList<Place> Opened => places;

    public override void Start() => On<C2S_ready>(ClientRequestId.SCENE_READY, Show);

    /// <summary>In his own home, not a neighbour's.</summary>
    public bool IsAtHome(Player player) => player.Place.Raid == Rules.Home;

    /// <summary>Whose house stands in a place, be he there or a visitor; null in the wild.</summary>
    public Account? Householder(Place place) => place.Raid == Rules.Home || place.Raid.IsNeighborHome ? World.FindAccount(place.Owner) : null;

    /// <summary>Sends him to the entrance of a raid, without asking whether he may.</summary>
    public void Enter(Player player, Raid raid)
    {
        TakeOut(player);
        player.Account.PutAtEntrance(raid);
        Send(player, raid);
    }

    /// <summary>Out of his place and onto the map, whether he likes it or not.</summary>
    public void TurnOut(Player player) => Enter(player, Rules.FindRaid(Rules.MapId) ?? Rules.Home);

    /// <summary>
    /// Sends him to where he stood last; home when that is gone. Whoever he had beaten there is back: one who has been away doesn't find
    /// himself among them, but at the entrance.
    /// </summary>
    public void Resume(Player player)
    {
        var account = player.Account;
        if (Get<Neighbors>().FindRaid(account, account.RaidId) is not { } raid)
        {
            Enter(player, Rules.Home);
            return;
        }
        var place = FindOrOpen(account, raid);
        var since = account.Saved<Absence>().Since;
        if (since > 0 && Seconds - since > LongestOutage && place.Players.Count == 0 && Creatures.Beset(place, player.Position)) account.PutAtEntrance(raid);
        Send(player, raid);
    }

    public override void LogOut(Player player) => player.Account.Saved<Absence>().Since = Seconds;

    public void TakeOut(Player player)
    {
        if (player.Place is not { } place) return;
        var departure = new S2C_actorLeaveScene();
        if (player.IsReady) departure.actorIds.AddRange(Party(player).Select(unit => unit.actorId));
        World.Each(feature => feature.Leave(player));
        place.Players.Remove(player);
        if (place.Players.Count == 0) places.Remove(place);
        if (player.IsReady) place.Tell(ServerPushId.LEAVE_SCENE_ACTOR_LIST, departure);
        player.Place = null!;
        player.IsReady = player.IsWalking = false;
    }

    void Send(Player player, Raid raid)
    {
        var account = player.Account;
        player.Place = FindOrOpen(account, raid);
        player.Place.Players.Add(player);
        var scene = new S2C_sceneInfo { raidId = raid.Id, actorId = account.Uid, x = account.X, y = account.Z, angle = account.Angle };
        World.Each(feature => feature.BeforeScene(player, scene));
        player.Send(ServerPushId.ENTER_SCENE, scene);
        World.Each(feature => feature.AfterScene(player));
    }

    /// <summary>The <see cref="Place.Owner"/> of the copy that he comes to.</summary>
    public long OwnerFor(Account account, Raid raid) =>
        raid.IsForClans ? -Get<Clans>().Of(account.Uid)?.Id ?? 0 : Get<Neighbors>().Owner(account, raid)?.Uid ?? (raid.Shared ? 0 : account.Uid);

    /// <summary>Neither in a home nor on the map.</summary>
    public bool IsInTheWild(Player player) => Householder(player.Place) == null && !Get<Marches>().IsOnMap(player);

    Place FindOrOpen(Account account, Raid raid)
    {
        var owner = OwnerFor(account, raid);
        // One visitor's first neighbour is another's second: they come to the same house.
        bool IsSame(Raid other) => other == raid || other.IsNeighborHome && raid.IsNeighborHome;
        if (places.Find(place => place.Owner == owner && IsSame(place.Raid)) is { } open) return open;
        var opened = new Place(raid, owner);
        places.Add(opened);
        World.Each(feature => feature.Open(opened));
        return opened;
    }

    void Show(Player player, C2S_ready ready)
    {
        var place = player.Place;
        // Some scenes make the client say it once more, with the scene's id; the units would enter twice as well.
        if (player.IsReady) return;
        // Said just before the client learned that it has to go elsewhere.
        if (ready.raidId != player.Account.RaidId && ready.raidId != place.Raid.SceneId) return;
        World.Log($"{player} is in raid {player.Account.RaidId}");

        var party = Party(player);
        var contents = new SceneContents();
        contents.Units.AddRange([.. place.Witnesses.SelectMany(Party), .. party.Skip(1)]);
        World.Each(feature => feature.FillScene(player, contents));
        // The loading screen waits for each of these, even when there is nothing to tell.
        player.Send(ServerPushId.SCENE_RES, contents.Resources);
        player.Send(ServerPushId.SYNC_SCENE_GRASS, contents.Grass);
        player.Send(ServerPushId.SYNC_SCENE_FURNITURE_AND_BUILDING, contents.House);
        player.Send(ServerPushId.ENTER_SCENE_ACTOR_LIST, Arrival(contents.Units));
        place.Tell(ServerPushId.ENTER_SCENE_ACTOR_LIST, Arrival(party));
        player.IsReady = true;
        World.Each(feature => feature.AfterReady(player));
    }

    /// <summary>The message that makes units appear.</summary>
    public static S2C_actorEnterScene Arrival(IEnumerable<ProtoSceneUnit> units)
    {
        var arrival = new S2C_actorEnterScene();
        arrival.units.AddRange(units);
        return arrival;
    }

    List<ProtoSceneUnit> Party(Player player)
    {
        var account = player.Account;
        List<ProtoSceneUnit> party =
        [
            new()
            {
                actorId = account.Uid, type = (int)EntityType.Player, configId = account.Hero.heroId,
                mainHero = account.Hero, hp = account.Hero.hp,
                // The one message that has the angle of a standing unit in radians.
                x = account.X, z = account.Z, angle = float.DegreesToRadians(account.Angle),
            },
        ];
        World.Each(feature => feature.FillParty(player, party));
        return party;
    }
}
