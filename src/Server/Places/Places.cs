using Jq.Game;

namespace Nerrin.Server;

/// <summary>In seconds since 1970; 0 for who has never been away. The world keeps that of whoever left last.</summary>
sealed class Absence
{
    public int Since { get; set; }
}

/// <summary>Entering a place takes two steps: the client is sent there, and when it has loaded the scene it is told what is in it.</summary>
sealed class Places : Feature
{
    /// <summary>Seconds after which somebody has been away, and not only without a line: a client needs fifteen to lay a dead one anew.</summary>
    const int LongestOutage = 30;

    /// <summary>A client that has tried in vain asks its player, who may take his time.</summary>
    static readonly TimeSpan Patience = TimeSpan.FromMinutes(10);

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

    /// <summary>Sends him to where he stood last; home when that is gone.</summary>
    public void Resume(Player player)
    {
        if (Get<Neighbors>().FindRaid(player.Account, player.Account.RaidId) is { } raid) Send(player, raid, returns: true);
        else Enter(player, Rules.Home);
    }

    public override void LogOut(Player player) =>
        World.Saved<Absence>().Since = player.Account.Saved<Absence>().Since = (int)player.Session.LastHeard.ToUnixTimeSeconds();

    public override void Tick() => Forget(place => place.Awaited.Values.All(until => until <= Now));

    /// <summary>His line has gone. The place stays as it is for him, unless he comes back to another one.</summary>
    public void Await(Player player)
    {
        player.Place?.Awaited[player.Uid] = Now + Patience;
        TakeOut(player);
    }

    void TakeOut(Player player)
    {
        if (player.Place is not { } place) return;
        var departure = new S2C_actorLeaveScene();
        if (player.IsReady) departure.actorIds.AddRange(Party(player).Select(unit => unit.actorId));
        World.Each(feature => feature.Leave(player));
        place.Players.Remove(player);
        Forget(place => place.Awaited.Count == 0);
        if (player.IsReady) place.Tell(ServerPushId.LEAVE_SCENE_ACTOR_LIST, departure);
        player.Place = null!;
        player.IsReady = player.IsWalking = false;
    }

    /// <summary>Of the places where nobody is.</summary>
    void Forget(Predicate<Place> which) => places.RemoveAll(place => place.Players.Count == 0 && which(place));

    void Send(Player player, Raid raid, bool returns = false)
    {
        var account = player.Account;
        var kept = Find(account, raid);
        var place = player.Place = kept ?? Open(account, raid);
        place.Players.Add(player);
        places.ForEach(other => other.Awaited.Remove(player.Uid));
        Forget(other => other.Awaited.Count == 0);
        var scene = new S2C_sceneInfo { raidId = raid.Id, actorId = account.Uid };
        World.Each(feature => feature.BeforeScene(player, scene));
        // Whom he had beaten may be back, and others may have come: he doesn't find himself among them, but at the entrance.
        if (returns && account.Saved<Absence>().Since is > 0 and var since && (kept == null || Seconds - since > LongestOutage)
            && place.Players.Count == 1 && Creatures.Beset(place, player.Position)) account.PutAtEntrance(raid);
        (scene.x, scene.y, scene.angle) = (account.X, account.Z, account.Angle);
        player.Send(ServerPushId.ENTER_SCENE, scene);
        World.Each(feature => feature.AfterScene(player));
    }

    /// <summary>The <see cref="Place.Owner"/> of the copy that he comes to.</summary>
    public long OwnerFor(Account account, Raid raid) =>
        raid.IsForClans ? -Get<Clans>().Of(account.Uid)?.Id ?? 0 : Get<Neighbors>().Owner(account, raid)?.Uid ?? (raid.Shared ? 0 : account.Uid);

    /// <summary>Neither in a home nor on the map.</summary>
    public bool IsInTheWild(Player player) => Householder(player.Place) == null && !Get<Marches>().IsOnMap(player);

    Place? Find(Account account, Raid raid)
    {
        var owner = OwnerFor(account, raid);
        // One visitor's first neighbour is another's second: they come to the same house.
        return places.Find(place => place.Owner == owner && (place.Raid == raid || place.Raid.IsNeighborHome && raid.IsNeighborHome));
    }

    Place Open(Account account, Raid raid)
    {
        var opened = new Place(raid, OwnerFor(account, raid));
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
