namespace Nerrin.Server;

/// <summary>
/// All other players are a player's neighbours, the earliest first; the map has room for a few of their homes. The guide Mara comes after all
/// others, so that a player who plays alone has a neighbour too.
/// </summary>
sealed class Neighbors : Feature
{
    /// <summary>Mara's number. Her account is like any other, but nobody can log in to it.</summary>
    public const long Mara = UnitIds.LastPlayer + 1;

    /// <summary>The furniture before Mara's house: item and cell.</summary>
    static readonly (int Item, int X, int Z)[] maras = [(10030003, 2, -1), (10030003, 3, -1), (5353, -1, -2), (5353, 1, -3), (5355, 4, -5)];

    /// <summary>The neighbours that the player's client has been told of, by the names they had then.</summary>
    sealed class Known : List<(long Uid, string Name)>;

    public override void FillLogin(Player player, LoginResponse reply)
    {
        if (player.Account.Saved<Guide>().Step != Guide.Spared && World.Store.FindCard(Mara) == null) MoveIn();
        reply.neighborList.AddRange(Of(player.Account));
        player.Forget<Known>();
        player.Note<Known>().AddRange(reply.neighborList.Select(Card));
    }

    static (long, string) Card(SharedUserInfo neighbor) => (neighbor.uid, neighbor.name);

    /// <summary>
    /// Only the log-in reply names the neighbours. So a player who has new or renamed ones is sent it again before his map is built.
    /// </summary>
    public override void BeforeScene(Player player, S2C_sceneInfo scene)
    {
        if (scene.raidId == Rules.MapId && !Of(player.Account).Select(Card).SequenceEqual(player.Note<Known>()))
            Get<Logins>().SendAccount(player);
    }

    /// <summary>The player whose home that raid is to this account; null for other raids, and where nobody lives yet.</summary>
    public Card? Owner(Account account, Raid raid) =>
        raid.IsNeighborHome ? World.Store.FindCard(World.Store.ByAge.Where(uid => uid != account.Uid).OrderBy(uid => uid == Mara).ElementAtOrDefault(raid.Neighbor - 1)) : null;

    void MoveIn()
    {
        var mara = Get<Logins>().Prepare(Mara);
        mara.Name = mara.Hero.name = nameof(Mara);
        foreach (var (item, x, z) in maras) Furnishings.SetUp(mara, new UserFurniture { itemId = item, x = x, z = z });
    }

    /// <summary>The raid with that id; null when the player can't go to such a raid.</summary>
    public Raid? FindRaid(Account account, int id) =>
        Rules.FindRaid(id) is { } raid && (!raid.IsNeighborHome || Owner(account, raid) != null) && (!raid.IsForClans || Get<Clans>().Of(account.Uid) != null)
            ? raid
            : null;

    IEnumerable<SharedUserInfo> Of(Account account) =>
        from raid in Rules.Raids
        let owner = Owner(account, raid)
        where owner != null
        select new SharedUserInfo { uid = owner.Uid, name = owner.Name, bindRaidId = raid.Id };
}
