using Jq.Game;

namespace Nerrin.Server;

/// <summary>
/// When the player was last here, in seconds since 1970; 0 if he never was. The world's own record says when any player last was. While someone is
/// playing, these times may be a few seconds old.
/// </summary>
sealed class Absence
{
    public int Since { get; set; }
}

/// <summary>A hero has come to a place, and his client is showing it. Not announced after a mere look at the map, or if he turned back on the way.</summary>
sealed record HeroArrived(Player Player);

/// <summary>The hero is about to leave his place, in whatever way. Anything on its way to him has to reach him now.</summary>
sealed record Parting(Player Player);

/// <summary>A hero has left a place for good: he has entered another one, died, or didn't return in time. Until then the place has waited for him.</summary>
sealed record HeroLeft(long Uid, Place Place);

/// <summary>The player has come back after others took his spot, so he is now in front of the place on the map.</summary>
sealed record FoundNoRoom(Player Player);

/// <summary>Entering a place takes two steps: the client is sent there, and when it has loaded the scene it is told what is in it.</summary>
sealed class Places : Feature
{
    /// <summary>
    /// Seconds after which a player counts as having been away rather than briefly disconnected. A client needs fifteen to notice a lost connection and reconnect.
    /// </summary>
    const int LongestOutage = 30;

    /// <summary>How old a player's <see cref="Absence"/> may get while he plays, in seconds. After a crash, only the file shows how long he was away.</summary>
    const int Freshness = 10;

    /// <summary>
    /// How long a place waits for a player who has lost his connection. If his client can't reconnect, it asks him what to do, and he may take his
    /// time. For a player on the map, the place waits as long as he stays there.
    /// </summary>
    const int Patience = 600;

    readonly List<Place> places = [];
    DateTimeOffset lastTick;

    public IReadOnlyList<Place> Opened => places;

    public override void Start()
    {
        lastTick = Now;
        On<C2S_ready>(ClientRequestId.SCENE_READY, Fill);
        // A player who is looking at the map is taken back to his place if his hero is hit or dies.
        Listen<BlowTaken>(blow => ShowAgain(blow.Player, blow.Attacker.Id));
        Listen<HeroDied>(death => ShowAgain(death.Player));
        // A dead hero wakes at home, so the place that he had set out from no longer waits for him.
        Listen<HeroDied>(death => GiveUp(death.Player.Uid));
        // At home the host's client controls the dead. They stand still while he looks at the map, so a guest's blow brings him back.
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

    /// <summary>The owner of the place if it is a home and he is there; otherwise null.</summary>
    public Player? Host(Place place) => place.Present.FirstOrDefault(IsAtHome);

    /// <summary>
    /// Sends the player to a raid, without checking whether he may go there. If he turned back, he appears where he was, otherwise at the entrance.
    /// </summary>
    /// <returns>Whether he got there. A blow that was already on its way may have killed him before he could leave.</returns>
    public bool Enter(Player player, Raid raid)
    {
        if (!Go(player, raid)) return false;
        Show(player, raid);
        return true;
    }

    /// <summary>
    /// Moves the hero to another raid. The map doesn't count as a place: while he is on it, the place that he left waits for him, as
    /// it does after a lost connection.
    /// </summary>
    bool Go(Player player, Raid raid)
    {
        var isMap = raid.Id == Rules.MapId;
        if (!TakeOut(player, returns: isMap)) return false;
        Join(player, raid);
        player.TurnsRound = player.WasAwaited;
        if (isMap || player.TurnsRound) player.Account.RaidId = raid.Id;
        else player.Account.PutAtEntrance(raid);
        return true;
    }

    /// <summary>Shows the player the map, or his place again. His hero stays where he is.</summary>
    /// <param name="striker">The attacker whose blow takes him back; 0 if he chose to go back himself.</param>
    public void Look(Player player, bool atMap, long striker = 0)
    {
        player.IsLooking = atMap;
        Moves.Halt(player);
        Show(player, Rules.FindRaid(atMap ? Rules.MapId : player.Account.RaidId)!, striker: striker);
    }

    /// <summary>Lets the player set out from the place where his hero is. His client is already showing the map.</summary>
    /// <returns>Whether he is on his way; see <see cref="Enter"/>.</returns>
    public bool SetOut(Player player)
    {
        if (!player.IsLooking) return true;
        if (!Go(player, Rules.FindRaid(Rules.MapId)!)) return false;
        player.HasArrived = player.IsReady = true;
        return true;
    }

    /// <summary>Sends the player out of his place and onto the map, even against his will.</summary>
    public bool SendToMap(Player player) => Enter(player, Rules.FindRaid(Rules.MapId) ?? Rules.Home);

    /// <summary>How many players the map shows in the place that the player would enter. If its last spots are reserved for others, it shows as full.</summary>
    public int Crowd(Player player, Raid raid) => HasRoom(player, raid) ? Find(player.Account, raid)?.Players.Count ?? 0 : raid.Room;

    public bool HasRoom(Player player, Raid raid) => raid.RoundTime == 0 || Taken(player, raid) < raid.Room;

    /// <summary>
    /// How many spots in the place that the player would enter are taken. This includes those reserved for players who are expected back, even if
    /// nobody has entered the place since the server started. Otherwise friends who set out in turn could overfill it.
    /// </summary>
    int Taken(Player player, Raid raid)
    {
        var place = Find(player.Account, raid);
        var awaited = place?.Awaited ?? World.Saved<Memories>().Places.GetValueOrDefault(Memories.KeyOf(Ground(raid), OwnerFor(player.Account, raid)))?.Awaited;
        return (place?.Players.Count ?? 0) + (awaited?.Count(one => one.Key != player.Uid && one.Value > Seconds) ?? 0);
    }

    /// <summary>Stops the places of that raid from waiting for anyone. The next player to come finds a new one.</summary>
    public void Close(int raid)
    {
        foreach (var uid in places.Where(place => place.Raid.Id == raid).SelectMany(place => place.Awaited.Keys).ToArray()) GiveUp(uid);
        // A place that nobody has entered since the server started exists only in memory.
        World.Saved<Memories>().Drop(raid);
    }

    /// <summary>
    /// Sends the player to where he last was, or home if that place is gone. If others have taken his spot, he ends up in front of the place on the map.
    /// </summary>
    public void Resume(Player player)
    {
        if (Get<Neighbors>().FindRaid(player.Account, player.Account.RaidId) is not { } raid) Enter(player, Rules.Home);
        else if (!HasRoom(player, raid))
        {
            SendToMap(player);
            Announce(new FoundNoRoom(player));
        }
        else
        {
            Join(player, raid);
            Show(player, raid, returns: true);
        }
    }

    public override void LogOut(Player player) => NotePresence(player);

    void NotePresence(Player player) =>
        World.Saved<Absence>().Since = player.Account.Saved<Absence>().Since = (int)player.Session.LastHeard.ToUnixTimeSeconds();

    public override void Tick()
    {
        foreach (var waiting in Waiting)
            foreach (var uid in waiting.Keys.Where(uid => World.Find(uid) != null).ToArray()) waiting[uid] = WaitsUntil;
        foreach (var (uid, _) in places.SelectMany(place => place.Awaited).Where(awaited => awaited.Value <= Seconds).ToArray()) GiveUp(uid);
        foreach (var place in places.Where(place => place.StandsStill)) place.Stood += Now - lastTick;
        lastTick = Now;
        foreach (var player in World.Players)
            if (Seconds - player.Account.Saved<Absence>().Since > Freshness) NotePresence(player);
    }

    /// <summary>
    /// When a place stops waiting for a player who leaves now. The time is rounded, or a place where nothing happens would have to be saved again and again.
    /// </summary>
    int WaitsUntil => Seconds / Freshness * Freshness + Patience;

    /// <summary>The players that each place is waiting for, including places that nobody has entered since the server started.</summary>
    IEnumerable<Dictionary<long, int>> Waiting => places.Select(place => place.Awaited).Concat(World.Saved<Memories>().Places.Values.Select(memory => memory.Awaited));

    /// <summary>Stops all places from waiting for the player.</summary>
    void GiveUp(long uid)
    {
        foreach (var memory in World.Saved<Memories>().Places.Values) memory.Awaited.Remove(uid);
        foreach (var place in places.FindAll(place => place.Awaited.Remove(uid))) Announce(new HeroLeft(uid, place));
        Forget();
    }

    /// <summary>Takes out a player who has lost his connection.</summary>
    public void Await(Player player) => TakeOut(player, returns: true, isCut: true);

    /// <summary>
    /// Takes the hero out of his place. Anything on its way to him hits him first: nobody escapes a blow by leaving, and a hero who is killed by it stays there.
    /// </summary>
    /// <param name="returns">Whether the place waits for him.</param>
    /// <param name="isCut">Whether he has lost his connection, so that he goes in any case.</param>
    bool TakeOut(Player player, bool returns, bool isCut = false)
    {
        if (player.Place is not { } place) return true;
        var (looks, wasAlive) = (player.IsLooking, player.Hero.hp > 0);
        // These blows don't bring him back from the map, unless one kills him.
        player.IsLooking = false;
        Announce(new Parting(player));
        if (wasAlive && player.Hero.hp <= 0 && !isCut)
        {
            if (looks) Look(player, atMap: false);
            return false;
        }
        returns &= (player.HasArrived || player.WasAwaited || isCut) && place.Raid.Id != Rules.MapId;
        if (returns) place.Awaited[player.Uid] = WaitsUntil;
        var departure = new S2C_actorLeaveScene();
        if (player.HasArrived) departure.actorIds.AddRange(Party(player).Select(unit => unit.actorId));
        World.Each(feature => feature.Leave(player));
        place.Players.Remove(player);
        if (!returns) Announce(new HeroLeft(player.Uid, place));
        Forget();
        if (player.HasArrived) place.Tell(ServerPushId.LEAVE_SCENE_ACTOR_LIST, departure);
        player.Place = null!;
        player.HasArrived = player.IsReady = player.IsLooking = player.IsWalking = false;
        return true;
    }

    /// <summary>Closes the places that are empty and aren't waiting for anyone.</summary>
    void Forget()
    {
        foreach (var place in places.FindAll(place => place is { Players.Count: 0, Awaited.Count: 0 }))
        {
            places.Remove(place);
            World.Saved<Memories>().Places.Remove(Memories.KeyOf(place.Raid, place.Owner));
        }
    }

    /// <summary>Notes what the places remember. Call it before each save.</summary>
    public void Remember()
    {
        var memories = World.Saved<Memories>().Places;
        foreach (var (key, _) in memories.Where(old => old.Value.Awaited.Values.All(until => until <= Seconds)).ToArray()) memories.Remove(key);
        foreach (var place in places.Where(place => place.Raid.Id != Rules.MapId))
        {
            var memory = memories[Memories.KeyOf(place.Raid, place.Owner)] = new Memory { Since = place.Since, Awaited = new(place.Awaited) };
            foreach (var player in place.Players) memory.Awaited[player.Uid] = WaitsUntil;
            World.Each(feature => feature.Remember(place, memory));
        }
    }

    void Join(Player player, Raid raid)
    {
        player.Raid = raid;
        player.Place = Find(player.Account, raid) ?? Open(player.Account, raid);
        player.Place.Players.Add(player);
        player.WasAwaited = player.Place.Awaited.Remove(player.Uid);
        if (raid.Id != Rules.MapId) GiveUp(player.Uid);
    }

    /// <summary>Sends the client to a scene: the player's place, or the map while he is looking at it.</summary>
    void Show(Player player, Raid raid, bool returns = false, long striker = 0)
    {
        var (account, place) = (player.Account, player.Place);
        player.IsReady = false;
        var scene = new S2C_sceneInfo { raidId = raid.Id, actorId = account.Uid, hasStayed = player.HasStayed, placeSince = place.Since, strikerId = striker };
        World.Each(feature => feature.BeforeScene(player, scene));
        // Enemies may have returned while the player was away. If they would see him where he was, he starts at the entrance instead. After a brief
        // disconnection he continues where he was, even if another server has taken over.
        if (returns && account.Saved<Absence>().Since is > 0 and var since && Seconds - since > LongestOutage
            && place.Players.Count == 1 && Creatures.IsWatched(place, player.Position)) account.PutAtEntrance(raid);
        (scene.x, scene.y, scene.angle) = (account.X, account.Z, account.Angle);
        player.Send(ServerPushId.ENTER_SCENE, scene);
        World.Each(feature => feature.AfterScene(player));
    }

    /// <summary>The <see cref="Place.Owner"/> of the copy of the raid that the player enters.</summary>
    public long OwnerFor(Account account, Raid raid) =>
        raid.IsForClans ? -Get<Clans>().Of(account.Uid)?.Id ?? 0 : Get<Neighbors>().Owner(account, raid) ?? (raid.IsPublic ? 0 : account.Uid);

    /// <summary>The raid that players really meet in when they enter this one: a guest of a home enters the place where its owner lives.</summary>
    Raid Ground(Raid raid) => raid.IsNeighborHome ? Rules.Home : raid;

    /// <summary>Whether the hero is in neither a home nor on the map.</summary>
    public bool IsInTheWild(Player player) => Householder(player.Place) == null && player.Raid.Id != Rules.MapId;

    /// <summary>Whether the player would enter a place that already exists, rather than a new copy.</summary>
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
        foreach (var (uid, until) in memory?.Awaited ?? []) opened.Awaited[uid] = until;
        places.Add(opened);
        World.Each(feature => feature.Open(opened));
        return opened;
    }

    void Fill(Player player, C2S_ready ready)
    {
        var place = player.Place;
        // In some scenes the client reports twice that it is ready, the second time with the scene's id. Answering again would make the units appear twice.
        if (player.IsReady || player.IsLooking) return;
        // The client has loaded another place: it didn't know yet that it had to leave that one.
        if (ready.raidId != player.Account.RaidId && ready.raidId != player.Raid.SceneId) return;
        World.Log($"{player} is in raid {player.Account.RaidId}");

        var party = Party(player);
        var contents = new SceneContents();
        contents.Units.AddRange([.. place.Present.Where(other => other != player).SelectMany(Party), .. party.Skip(1)]);
        World.Each(feature => feature.FillScene(player, contents));
        // The client's loading screen waits for the first three of these messages, even with an empty list.
        player.Send(ServerPushId.SCENE_RES, contents.Resources);
        player.Send(ServerPushId.SYNC_SCENE_GRASS, contents.Grass);
        player.Send(ServerPushId.SYNC_SCENE_FURNITURE_AND_BUILDING, contents.House);
        player.Send(ServerPushId.ENTER_SCENE_ACTOR_LIST, Arrival(contents.Units));
        player.IsReady = true;
        if (!player.HasArrived) place.Tell(ServerPushId.ENTER_SCENE_ACTOR_LIST, Arrival(party), except: player);
        var isNew = !player.HasStayed;
        player.HasArrived = true;
        if (isNew) Announce(new HeroArrived(player));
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
                // Only in this message is a standing unit's angle in radians.
                x = account.X, z = account.Z, angle = float.DegreesToRadians(account.Angle),
            },
        ];
        World.Each(feature => feature.FillParty(player, party));
        return party;
    }
}
