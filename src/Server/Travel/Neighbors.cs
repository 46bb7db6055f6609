namespace Nerrin.Server;

/// <summary>Everybody else is a player's neighbour, the earliest first; the map has room for a few of their homes.</summary>
sealed class Neighbors : Feature
{
    /// <summary>The neighbours that his client has been told of, by the names they had then.</summary>
    sealed class Known : List<(long Uid, string Name)>;

    public override void FillLogin(Player player, LoginResponse reply)
    {
        reply.neighborList.AddRange(Of(player.Account));
        player.Forget<Known>();
        player.Note<Known>().AddRange(reply.neighborList.Select(Card));
    }

    static (long, string) Card(SharedUserInfo neighbor) => (neighbor.uid, neighbor.name);

    /// <summary>Only the answer to a login names neighbours, so who has got new ones, or renamed ones, is sent it again before the map is built.</summary>
    public override void BeforeScene(Player player, S2C_sceneInfo scene)
    {
        if (scene.raidId == Rules.MapId && !Of(player.Account).Select(Card).SequenceEqual(player.Note<Known>()))
            Get<Logins>().SendAccount(player);
    }

    /// <summary>Whose home a raid is to a player; null for other raids, and where nobody lives yet.</summary>
    public Card? Owner(Account account, Raid raid) =>
        raid.IsNeighborHome ? World.Store.FindCard(World.Store.ByAge.Where(uid => uid != account.Uid).ElementAtOrDefault(raid.Neighbor - 1)) : null;

    /// <summary>Null when there is no such raid for this player.</summary>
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
