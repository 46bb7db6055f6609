namespace Nerrin.Server;

/// <summary>The things left by dead heroes, saved with the world. Each body lies in only one place at a time.</summary>
sealed class Remains
{
    public List<Body> Bodies { get; init; } = [];

    public sealed class Body : Corpse
    {
        public long Uid { get; set; }
        public int RaidId { get; init; }
    }
}

/// <summary>Makes a hero who dies in the wild leave his materials there for a while. Where players meet, others may take them before he returns.</summary>
sealed class Bodies : Feature
{
    const uint CommonCategory = 1;

    static bool IsOn => GameConfig.PickBodyIsOn != 0;

    public override void Start()
    {
        Listen<HeroDied>(death => LeaveBody(death.Player));
        Listen<CorpseSearched>(search =>
        {
            if (search.Corpse is Remains.Body body && All.Contains(body) && body.Items.Count == 0) Remove(body);
        });
    }

    public override void AfterLogin(Player player)
    {
        // Older servers saved the bodies with their owner's account.
        var own = player.Account.Saved<Remains>().Bodies;
        own.ForEach(body => body.Uid = player.Uid);
        All.AddRange(own);
        own.Clear();
        player.Send(ServerPushId.SWITCH_PICK_BODY, new IntInfo { value = IsOn ? 1 : 0 });
        // One of his bodies may have been emptied while the player was disconnected, so his client is told in which raids there is none.
        foreach (var raid in Rules.Raids.Where(raid => raid.IsPublic && In(player.Account, raid.Id) == null))
            player.Send(ServerPushId.DEL_PICK_BODY_INFO, new IntInfo { value = raid.Id });
        Tell(player);
    }

    public override void Open(Place place)
    {
        foreach (var body in All.FindAll(body => body.RaidId == place.Raid.Id))
            if (World.FindAccount(body.Uid) is { } account && Get<Places>().OwnerFor(account, place.Raid) == place.Owner) Lay(place, body, account);
    }

    /// <summary>A player who has changed his clan finds his things in the new clan's place.</summary>
    public override void BeforeScene(Player player, S2C_sceneInfo scene)
    {
        if (player.Raid.IsForClans && In(player.Account, player.Raid.Id) is { } body && !Resources.Holds(player.Place, body))
            Lay(player.Place, body, player.Account);
    }

    /// <summary>Lays the body in that place, and removes it from any other.</summary>
    void Lay(Place place, Remains.Body body, Account owner)
    {
        TakeAway(body);
        Get<Resources>().Lay(place, GatherConfig.Corpse, body, owner);
    }

    /// <summary>
    /// Leaves the hero's materials where he died. Anything still in an earlier body in the same raid is moved to the new one. In a clan's raid a body
    /// stays until the end of the clan's day.
    /// </summary>
    void LeaveBody(Player player)
    {
        if (!IsOn || RaidConfig.GetConfig((uint)player.Raid.Id) is not { TakesThings: true }) return;
        var (account, raid) = (player.Account, player.Raid);
        var materials = ItemCount.Parse(Bags.Of(player).Items).Where(entry => IsMaterial(entry.Item)).ToList();
        Get<Bags>().Pay(player, Goods.Of(materials));
        if (In(account, raid.Id) is { } earlier)
        {
            materials.AddRange(earlier.Items);
            Remove(earlier);
        }
        if (materials.Count == 0) return;

        var at = raid.Inside(player.Position);
        var body = new Remains.Body
        {
            Uid = account.Uid, RaidId = raid.Id, X = at.X, Z = at.Y, Start = Seconds, End = raid.IsForClans ? Get<ClanRewards>().Next : Seconds + (int)GameConfig.PickBodyTime,
            Items = [.. materials.GroupBy(entry => entry.Item, (item, same) => new ItemCount(item, same.Sum(entry => entry.Count)))],
        };
        All.Add(body);
        Lay(player.Place, body, account);
        Tell(player);
    }

    static bool IsMaterial(int item) => ItemConfig.GetConfig((uint)item) is { Categry: CommonCategory, Type: 0, CanDeleted: true };

    /// <summary>All bodies that are still there. When a body's time is up, the client isn't told, since it knows when that is.</summary>
    List<Remains.Body> All
    {
        get
        {
            var bodies = World.Saved<Remains>().Bodies;
            bodies.RemoveAll(body => body.End <= Seconds);
            return bodies;
        }
    }

    Remains.Body? In(Account account, int raid) => All.Find(body => body.Uid == account.Uid && body.RaidId == raid);

    void Remove(Remains.Body body)
    {
        All.Remove(body);
        TakeAway(body);
        World.Find(body.Uid)?.Send(ServerPushId.DEL_PICK_BODY_INFO, new IntInfo { value = body.RaidId });
    }

    void TakeAway(Remains.Body body)
    {
        foreach (var place in World.Places) Resources.Remove(place, corpse => corpse == body);
    }

    /// <summary>Until when the map shows the body to its owner. After that, where players meet, others may take his things.</summary>
    int KeptUntil(Remains.Body body) =>
        Rules.Raids.Any(raid => raid.Id == body.RaidId && raid.IsForClans) ? body.End : body.Start + (int)GatherConfig.GetConfig(GatherConfig.Corpse)!.PVPFreezeTime;

    void Tell(Player player)
    {
        var windows = new SyncWorldInfo();
        windows.timingRaid.AddRange(
            from body in All
            where body.Uid == player.Uid && KeptUntil(body) > Seconds
            select new TimingRaid { raidId = body.RaidId, start = body.Start, end = KeptUntil(body) });
        if (windows.timingRaid.Count > 0) player.Send(ServerPushId.SYNC_PICK_BODY_INFO, windows);
    }
}
