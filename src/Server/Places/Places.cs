using Jq.Game;

namespace Nerrin.Server;

/// <summary>
/// When the player was here last, in seconds since 1970; 0 if he never was. The world's own record says when any player last was. While he plays,
/// this may be some seconds old.
/// </summary>
sealed class Absence
{
    public int Since { get; set; }
}

/// <summary>A hero has come to a place, and his client shows it. Whoever has only looked at the map has been there all the time.</summary>
sealed record HeroArrived(Player Player);

/// <summary>Entering a place takes two steps: the client is sent there, and when it has loaded the scene it is told what is in it.</summary>
sealed class Places : Feature
{
    /// <summary>
    /// Seconds after which a player counts as having been away, and not only as having lost his connection: a client needs fifteen to notice
    /// that and connect again.
    /// </summary>
    const int LongestOutage = 30;

    /// <summary>How old a player's <see cref="Absence"/> may get, in seconds, while he plays. After a crash only the file tells how long he was away.</summary>
    const int Freshness = 10;

    /// <summary>
    /// How long a place waits for a player without a connection. When his client has failed to connect, it asks him what to do, and he may take
    /// his time.
    /// </summary>
    static readonly TimeSpan Patience = TimeSpan.FromMinutes(10);

    readonly List<Place> places = [];
    DateTimeOffset lastTick;

    public IReadOnlyList<Place> Opened => places;

    public override void Start()
    {
        lastTick = Now;
        On<C2S_ready>(ClientRequestId.SCENE_READY, Fill);
        // Whoever is struck, or dies, sees it.
        Listen<BlowTaken>(blow => ShowAgain(blow.Player, blow.Attacker.Id));
        Listen<HeroDied>(death => ShowAgain(death.Player));
        // At home the host's client plays the dead. While he looks at the map they stand still, so a guest's blow brings him back.
        Listen<BlowDealt>(blow => { if (Host(blow.Player.Place) is { } host) ShowAgain(host, blow.Player.Uid); });
    }

    void ShowAgain(Player player, long striker = 0)
    {
        if (player.IsLooking) Look(player, atMap: false, striker);
    }

    /// <summary>Whether the player is in his own home, not a neighbour's.</summary>
    public bool IsAtHome(Player player) => player.Raid == Rules.Home;

    /// <summary>Who owns the house of a place; null in the wild.</summary>
    public Account? Householder(Place place) => place.Raid == Rules.Home ? World.FindAccount(place.Owner) : null;

    /// <summary>The owner of the home that the place is, if he is there; null elsewhere.</summary>
    public Player? Host(Place place) => place.Present.FirstOrDefault(IsAtHome);

    /// <summary>Sends the player to the entrance of a raid, without checking whether he may go there.</summary>
    public void Enter(Player player, Raid raid)
    {
        TakeOut(player);
        player.Account.PutAtEntrance(raid);
        Join(player, raid);
        Show(player, raid);
    }

    /// <summary>Shows the player the map, or his place again. His hero stands there all the time.</summary>
    /// <param name="striker">Whose blow leads him back; 0 if he himself wants to see his place.</param>
    public void Look(Player player, bool atMap, long striker = 0)
    {
        player.IsLooking = atMap;
        Moves.Halt(player);
        Show(player, Rules.FindRaid(atMap ? Rules.MapId : player.Account.RaidId)!, striker: striker);
    }

    /// <summary>The player sets out from the place where his hero stands. His client shows the map already.</summary>
    public void SetOut(Player player)
    {
        if (!player.IsLooking) return;
        var map = Rules.FindRaid(Rules.MapId)!;
        TakeOut(player);
        player.Account.PutAtEntrance(map);
        Join(player, map);
        player.HasArrived = player.IsReady = true;
    }

    /// <summary>Sends the player out of his place and onto the map, whether he likes it or not.</summary>
    public void SendToMap(Player player) => Enter(player, Rules.FindRaid(Rules.MapId) ?? Rules.Home);

    /// <summary>Sends the player to where he stood last, or home if that place is gone.</summary>
    public void Resume(Player player)
    {
        if (Get<Neighbors>().FindRaid(player.Account, player.Account.RaidId) is not { } raid)
        {
            Enter(player, Rules.Home);
            return;
        }
        Join(player, raid);
        Show(player, raid, returns: true);
    }

    public override void LogOut(Player player) => NotePresence(player);

    void NotePresence(Player player) =>
        World.Saved<Absence>().Since = player.Account.Saved<Absence>().Since = (int)player.Session.LastHeard.ToUnixTimeSeconds();

    public override void Tick()
    {
        Forget(place => place.Awaited.Values.All(until => until <= Now));
        foreach (var place in places.Where(place => place.StandsStill)) place.Stood += Now - lastTick;
        lastTick = Now;
        foreach (var player in World.Players)
            if (Seconds - player.Account.Saved<Absence>().Since > Freshness) NotePresence(player);
    }

    /// <summary>The player's connection has gone. The place stays as it is for him, unless he comes back to another one.</summary>
    public void Await(Player player)
    {
        player.Place?.Awaited[player.Uid] = Now + Patience;
        TakeOut(player);
    }

    void TakeOut(Player player)
    {
        if (player.Place is not { } place) return;
        var departure = new S2C_actorLeaveScene();
        if (player.HasArrived) departure.actorIds.AddRange(Party(player).Select(unit => unit.actorId));
        World.Each(feature => feature.Leave(player));
        place.Players.Remove(player);
        Forget(place => place.Awaited.Count == 0);
        if (player.HasArrived) place.Tell(ServerPushId.LEAVE_SCENE_ACTOR_LIST, departure);
        player.Place = null!;
        player.HasArrived = player.IsReady = player.IsLooking = player.IsWalking = false;
    }

    /// <summary>Closes the places without players for which the condition holds.</summary>
    void Forget(Predicate<Place> which)
    {
        foreach (var place in places.FindAll(place => place.Players.Count == 0 && which(place)))
        {
            places.Remove(place);
            World.Saved<Memories>().Places.Remove(Memories.KeyOf(place.Raid, place.Owner));
        }
    }

    /// <summary>Notes what the places remember. To be called before each save.</summary>
    public void Remember()
    {
        var memories = World.Saved<Memories>().Places;
        foreach (var (key, _) in memories.Where(old => old.Value.Awaited.Values.All(until => until <= Seconds)).ToArray()) memories.Remove(key);
        foreach (var place in places.Where(place => place.Raid.Id != Rules.MapId))
        {
            var memory = memories[Memories.KeyOf(place.Raid, place.Owner)] = new Memory { Since = place.Since };
            foreach (var (uid, until) in place.Awaited) memory.Awaited[uid] = (int)until.ToUnixTimeSeconds();
            // The time is rounded, or a place where nothing happens would have to be written every time.
            foreach (var player in place.Players) memory.Awaited[player.Uid] = Seconds / Freshness * Freshness + (int)Patience.TotalSeconds;
            World.Each(feature => feature.Remember(place, memory));
        }
    }

    void Join(Player player, Raid raid)
    {
        player.Raid = raid;
        player.Place = Find(player.Account, raid) ?? Open(player.Account, raid);
        player.Place.Players.Add(player);
        places.ForEach(other => other.Awaited.Remove(player.Uid));
        Forget(other => other.Awaited.Count == 0);
    }

    /// <summary>Sends the client to a scene: the player's place, or the map while he looks at it.</summary>
    void Show(Player player, Raid raid, bool returns = false, long striker = 0)
    {
        var (account, place) = (player.Account, player.Place);
        player.IsReady = false;
        var scene = new S2C_sceneInfo { raidId = raid.Id, actorId = account.Uid, hasStayed = player.HasArrived, placeSince = place.Since, strikerId = striker };
        World.Each(feature => feature.BeforeScene(player, scene));
        // While the player was away, enemies may have come back. If they would see him where he stood, he begins at the entrance instead. After a
        // mere outage he goes on where he stood, also when another server has taken over.
        if (returns && account.Saved<Absence>().Since is > 0 and var since && Seconds - since > LongestOutage
            && place.Players.Count == 1 && Creatures.IsWatched(place, player.Position)) account.PutAtEntrance(raid);
        (scene.x, scene.y, scene.angle) = (account.X, account.Z, account.Angle);
        player.Send(ServerPushId.ENTER_SCENE, scene);
        World.Each(feature => feature.AfterScene(player));
    }

    /// <summary>The <see cref="Place.Owner"/> of the copy of the raid that the player enters.</summary>
    public long OwnerFor(Account account, Raid raid) =>
        raid.IsForClans ? -Get<Clans>().Of(account.Uid)?.Id ?? 0 : Get<Neighbors>().Owner(account, raid) ?? (raid.Shared ? 0 : account.Uid);

    /// <summary>The raid of the place where the players are who enter that raid: guests enter the home in which its owner lives.</summary>
    Raid Ground(Raid raid) => raid.IsNeighborHome ? Rules.Home : raid;

    /// <summary>Whether the hero is neither in a home nor on his way over the map.</summary>
    public bool IsInTheWild(Player player) => Householder(player.Place) == null && player.Raid.Id != Rules.MapId;

    /// <summary>Whether the player would find the place as somebody has left it, and not a new copy.</summary>
    public bool IsOpen(Account account, Raid raid) => Find(account, raid) != null;

    Place? Find(Account account, Raid raid)
    {
        var owner = OwnerFor(account, raid);
        return places.Find(place => place.Owner == owner && place.Raid == Ground(raid));
    }

    Place Open(Account account, Raid raid)
    {
        var owner = OwnerFor(account, raid);
        raid = Ground(raid);
        World.Saved<Memories>().Places.Remove(Memories.KeyOf(raid, owner), out var memory);
        if (memory?.Awaited.Values.All(until => until <= Seconds) == true) memory = null;
        var opened = new Place(raid, owner) { Memory = memory, Since = memory?.Since ?? Now.ToUnixTimeMilliseconds() };
        foreach (var (uid, until) in memory?.Awaited ?? []) opened.Awaited[uid] = DateTimeOffset.FromUnixTimeSeconds(until);
        places.Add(opened);
        World.Each(feature => feature.Open(opened));
        return opened;
    }

    void Fill(Player player, C2S_ready ready)
    {
        var place = player.Place;
        // In some scenes the client says twice that it is ready, the second time with the scene's id. Another answer would make the units enter twice.
        if (player.IsReady || player.IsLooking) return;
        // The client says that it has loaded another place: it didn't know yet that it has to leave there.
        if (ready.raidId != player.Account.RaidId && ready.raidId != player.Raid.SceneId) return;
        World.Log($"{player} is in raid {player.Account.RaidId}");

        var party = Party(player);
        var contents = new SceneContents();
        contents.Units.AddRange([.. place.Present.Where(other => other != player).SelectMany(Party), .. party.Skip(1)]);
        World.Each(feature => feature.FillScene(player, contents));
        // The client's loading screen waits for each of these messages, even if its list is empty.
        player.Send(ServerPushId.SCENE_RES, contents.Resources);
        player.Send(ServerPushId.SYNC_SCENE_GRASS, contents.Grass);
        player.Send(ServerPushId.SYNC_SCENE_FURNITURE_AND_BUILDING, contents.House);
        player.Send(ServerPushId.ENTER_SCENE_ACTOR_LIST, Arrival(contents.Units));
        player.IsReady = true;
        if (!player.HasArrived)
        {
            place.Tell(ServerPushId.ENTER_SCENE_ACTOR_LIST, Arrival(party), except: player);
            player.HasArrived = true;
            Announce(new HeroArrived(player));
        }
        World.Each(feature => feature.AfterReady(player));
    }

    /// <summary>The message that makes these units appear.</summary>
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
                // In this message alone a standing unit's angle is in radians.
                x = account.X, z = account.Z, angle = float.DegreesToRadians(account.Angle),
            },
        ];
        World.Each(feature => feature.FillParty(player, party));
        return party;
    }
}
