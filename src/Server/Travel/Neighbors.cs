namespace Nerrin.Server;

/// <summary>
/// The neighbours on the player's map. They change only when his client rebuilds the map. Otherwise a player who sets out for a neighbour's home
/// could arrive at that of someone who has registered in the meantime.
/// </summary>
sealed class Neighborhood
{
    public List<SharedUserInfo> Homes { get; set; } = [];
}

/// <summary>
/// All other players are a player's neighbours, the oldest accounts first, though the map has room for only a few of their homes. Mara the guide
/// comes last, so that even a player who is on his own has a neighbour.
/// </summary>
sealed class Neighbors : Feature
{
    /// <summary>Mara's number. Her account is like any other, but nobody can log in to it.</summary>
    public const long Mara = SharedUserInfo.Mara;

    /// <summary>The furniture in front of Mara's house: item and cell.</summary>
    static readonly (int Item, int X, int Z)[] maras = [(10030003, 2, -1), (10030003, 3, -1), (5353, -1, -2), (5353, 1, -3), (5355, 4, -5)];

    public override void FillLogin(Player player, LoginResponse reply)
    {
        if (player.Account.Saved<Guide>().Step != Guide.Spared && World.Store.FindCard(Mara) == null) MoveIn();
        if (player.IsLooking || Rules.FindRaid(player.Account.RaidId) is not { IsNeighborHome: true }) Renew(player.Account);
        reply.neighborList.AddRange(Homes(player.Account));
    }

    /// <summary>Sends the log-in reply again before the map is built if the player's neighbours have changed, since only that reply names them.</summary>
    public override void BeforeScene(Player player, S2C_sceneInfo scene)
    {
        if (scene.raidId == Rules.MapId && !Current(player.Account).Select(Card).SequenceEqual(player.Account.Saved<Neighborhood>().Homes.Select(Card)))
            Get<Logins>().SendAccount(player);

        static (long, string) Card(SharedUserInfo neighbor) => (neighbor.uid, neighbor.name);
    }

    /// <summary>The number of the player whose home that raid is for this account; null for other raids, and if nobody lives there yet.</summary>
    public long? Owner(Account account, Raid raid) => raid.IsNeighborHome ? Homes(account).Find(home => home.bindRaidId == raid.Id)?.uid : null;

    /// <summary>
    /// The raid on one player's map that matches a raid on another's. Each player has his own home and neighbours, so the two can differ. 0 if there is none.
    /// </summary>
    public int OnMapOf(Account viewer, Account other, int raidId)
    {
        if (Rules.FindRaid(raidId) is not { } raid) return 0;
        var owner = raid == Rules.Home ? other.Uid : Owner(other, raid);
        return owner == null ? raidId : owner == viewer.Uid ? Rules.Home.Id : Homes(viewer).Find(home => home.uid == owner)?.bindRaidId ?? 0;
    }

    /// <summary>The neighbours that the player's client knows, or, if it knows none yet, those that his map will show.</summary>
    List<SharedUserInfo> Homes(Account account) => account.Saved<Neighborhood>().Homes is [_, ..] homes ? homes : Current(account);

    /// <summary>Gives the new neighbours their places on the map. If an old neighbour's place changes, a hero who is at his home moves with it.</summary>
    void Renew(Account account)
    {
        var (old, journey) = (Homes(account), account.Saved<Journey>());
        var homes = account.Saved<Neighborhood>().Homes = Current(account);
        (account.RaidId, journey.MapPlace) = (Follow(account.RaidId), Follow(journey.MapPlace));
        if (journey.March is { } march) (march.fromRaidId, march.toRaidId) = (Follow(march.fromRaidId), Follow(march.toRaidId));

        int Follow(int raid) => old.Find(home => home.bindRaidId == raid) is { } host && homes.Find(home => home.uid == host.uid) is { } moved ? moved.bindRaidId : raid;
    }

    void MoveIn()
    {
        var mara = Get<Logins>().Prepare(Mara);
        mara.Name = mara.Hero.name = nameof(Mara);
        foreach (var (item, x, z) in maras) Furnishings.SetUp(mara, new UserFurniture { itemId = item, x = x, z = z });
    }

    /// <summary>The raid with that id; null if the player can't go there.</summary>
    public Raid? FindRaid(Account account, int id) =>
        Rules.FindRaid(id) is { } raid && (!raid.IsNeighborHome || Owner(account, raid) != null) && (!raid.IsForClans || Get<Clans>().Of(account.Uid) != null)
            ? raid
            : null;

    List<SharedUserInfo> Current(Account account) =>
    [
        .. from raid in Rules.Raids
           where raid.IsNeighborHome
           let owner = World.Store.FindCard(World.Store.ByAge.Where(uid => uid != account.Uid).OrderBy(uid => uid == Mara).ElementAtOrDefault(raid.Neighbor - 1))
           where owner != null
           select new SharedUserInfo { uid = owner.Uid, name = owner.Name, bindRaidId = raid.Id },
    ];
}
