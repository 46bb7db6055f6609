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

    public IReadOnlyList<Place> Opened => places;

    public override void Start() => On<C2S_ready>(ClientRequestId.SCENE_READY, Show);

    /// <summary>Whether the player is in his own home, not a neighbour's.</summary>
    public bool IsAtHome(Player player) => player.Place.Raid == Rules.Home;

    /// <summary>Who owns the house of a place; null in the wild.</summary>
    public Account? Householder(Place place) => place.Raid == Rules.Home || place.Raid.IsNeighborHome ? World.FindAccount(place.Owner) : null;

    /// <summary>
    /// Sends the player to the entrance of a raid, without checking whether he may go there. If he has only looked at the map since he was there, he
    /// stands where he stood.
    /// </summary>
    public void Enter(Player player, Raid raid)
    {
        var account = player.Account;
        TakeOut(player);
        if (Find(account, raid)?.Awaited.ContainsKey(account.Uid) == true) account.RaidId = raid.Id;
        else account.PutAtEntrance(raid);
        Send(player, raid);
    }

    /// <summary>The player wants to look at the map. His place stays as it is for him until he enters another one.</summary>
    public void ShowMap(Player player, Raid map)
    {
        var (account, left) = (player.Account, player.Place.Raid);
        // Whoever has walked out over the edge comes in by the entrance.
        if (Math.Max(Math.Abs(account.X), Math.Abs(account.Z)) > left.Field) account.PutAtEntrance(left);
        Await(player);
        account.RaidId = map.Id;
        Send(player, map);
    }

    /// <summary>Sends the player out of his place and onto the map, whether he likes it or not.</summary>
    public void SendToMap(Player player) => Enter(player, Rules.FindRaid(Rules.MapId) ?? Rules.Home);

    /// <summary>Sends the player to where he stood last, or home if that place is gone.</summary>
    public void Resume(Player player)
    {
        if (Get<Neighbors>().FindRaid(player.Account, player.Account.RaidId) is { } raid) Send(player, raid, returns: true);
        else Enter(player, Rules.Home);
    }

    public override void LogOut(Player player) => NotePresence(player);

    void NotePresence(Player player) =>
        World.Saved<Absence>().Since = player.Account.Saved<Absence>().Since = (int)player.Session.LastHeard.ToUnixTimeSeconds();

    public override void Tick()
    {
        // Whoever is awaited and has a connection is looking at the map.
        Forget(place => place.Awaited.All(one => one.Value <= Now && World.Find(one.Key) == null));
        foreach (var player in World.Players)
            if (Seconds - player.Account.Saved<Absence>().Since > Freshness) NotePresence(player);
    }

    /// <summary>The player's connection has gone, or he looks at the map. The place stays as it is for him, unless he comes back to another one.</summary>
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

    /// <summary>Closes the places without players for which the condition holds.</summary>
    void Forget(Predicate<Place> which)
    {
        foreach (var place in places.FindAll(place => place.Players.Count == 0 && which(place)))
        {
            places.Remove(place);
            World.Saved<Memories>().Places.Remove(Memories.KeyOf(place.Raid, place.Owner));
        }
    }

    /// <summary>Notes what the places in the wild remember. To be called before each save. Homes keep all that matters with their owners.</summary>
    public void Remember()
    {
        var memories = World.Saved<Memories>().Places;
        foreach (var (key, _) in memories.Where(old => old.Value.Awaited.Values.All(until => until <= Seconds)).ToArray()) memories.Remove(key);
        foreach (var place in places.Where(place => place.Raid.Id != Rules.MapId && Householder(place) == null))
        {
            var memory = memories[Memories.KeyOf(place.Raid, place.Owner)] = new Memory();
            foreach (var (uid, until) in place.Awaited) memory.Awaited[uid] = (int)until.ToUnixTimeSeconds();
            // The time is rounded, or a place where nothing happens would have to be written every time.
            foreach (var player in place.Players) memory.Awaited[player.Uid] = Seconds / Freshness * Freshness + (int)Patience.TotalSeconds;
            World.Each(feature => feature.Remember(place, memory));
        }
    }

    void Send(Player player, Raid raid, bool returns = false)
    {
        var account = player.Account;
        var kept = Find(account, raid);
        var place = player.Place = kept ?? Open(account, raid);
        place.Players.Add(player);
        if (raid.Id != Rules.MapId) places.ForEach(other => other.Awaited.Remove(player.Uid));
        Forget(other => other.Awaited.Count == 0);
        var scene = new S2C_sceneInfo { raidId = raid.Id, actorId = account.Uid };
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

    /// <summary>A name for the place that stays the same when it closes and opens again. A home has the same one for its owner and for each visitor.</summary>
    public string KeyOf(Place place) => Memories.KeyOf(Householder(place) == null ? place.Raid : Rules.Home, place.Owner);

    /// <summary>Whether the player is neither in a home nor on the map.</summary>
    public bool IsInTheWild(Player player) => Householder(player.Place) == null && !Get<Marches>().IsOnMap(player);

    Place? Find(Account account, Raid raid)
    {
        var owner = OwnerFor(account, raid);
        // The same home may belong to the first neighbour of one visitor and to the second neighbour of another, and both have to meet there.
        return places.Find(place => place.Owner == owner && (place.Raid == raid || place.Raid.IsNeighborHome && raid.IsNeighborHome));
    }

    Place Open(Account account, Raid raid)
    {
        var owner = OwnerFor(account, raid);
        World.Saved<Memories>().Places.Remove(Memories.KeyOf(raid, owner), out var memory);
        if (memory?.Awaited.Values.All(until => until <= Seconds) == true) memory = null;
        var opened = new Place(raid, owner) { Memory = memory };
        foreach (var (uid, until) in memory?.Awaited ?? []) opened.Awaited[uid] = DateTimeOffset.FromUnixTimeSeconds(until);
        places.Add(opened);
        World.Each(feature => feature.Open(opened));
        return opened;
    }

    void Show(Player player, C2S_ready ready)
    {
        var place = player.Place;
        // In some scenes the client says twice that it is ready, the second time with the scene's id. Another answer would make the units enter twice.
        if (player.IsReady) return;
        // The client says that it has loaded another place: it didn't know yet that it has to leave there.
        if (ready.raidId != player.Account.RaidId && ready.raidId != place.Raid.SceneId) return;
        World.Log($"{player} is in raid {player.Account.RaidId}");

        var party = Party(player);
        var contents = new SceneContents();
        contents.Units.AddRange([.. place.Witnesses.SelectMany(Party), .. party.Skip(1)]);
        World.Each(feature => feature.FillScene(player, contents));
        // The client's loading screen waits for each of these messages, even if its list is empty.
        player.Send(ServerPushId.SCENE_RES, contents.Resources);
        player.Send(ServerPushId.SYNC_SCENE_GRASS, contents.Grass);
        player.Send(ServerPushId.SYNC_SCENE_FURNITURE_AND_BUILDING, contents.House);
        player.Send(ServerPushId.ENTER_SCENE_ACTOR_LIST, Arrival(contents.Units));
        place.Tell(ServerPushId.ENTER_SCENE_ACTOR_LIST, Arrival(party));
        player.IsReady = true;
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
