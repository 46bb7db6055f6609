using System.Collections.Generic;
using System.Linq;
using System.Numerics;
using common;
using Jq.ConfigGen;
using Mox.Network;
using response;

namespace Nerrin.Server;

sealed class Remains
{
    public List<Body> Bodies { get; init; } = [];

    public sealed class Body : Corpse
    {
        public int RaidId { get; init; }
    }
}

/// <summary>Who falls in the wild leaves his materials on the spot, for a time. Where players meet, others may be quicker than he.</summary>
sealed class Bodies : Feature
{
    const uint CommonCategory = 1;

    /// <summary>Metres that it is kept from the edge, beyond which he would leave for the map.</summary>
    const float Margin = 3;

    static bool IsOn => GameConfig.PickBodyIsOn != 0;

    public override void Start()
    {
        Listen<HeroDied>(death => Fall(death.Player));
        Listen<CorpseSearched>(search =>
        {
            if (search.Corpse is not Remains.Body { Items: [] } body) return;
            foreach (var owner in World.Store.Accounts.Where(account => Of(account).Contains(body))) Remove(owner, body);
        });
    }

    public override void AfterLogin(Player player)
    {
        player.Send(ServerPushId.SWITCH_PICK_BODY, new IntInfo { value = IsOn ? 1 : 0 });
        // One of them may have been emptied while his line was down.
        foreach (var raid in Rules.Raids.Where(raid => raid.Shared && In(player.Account, raid.Id) == null))
            player.Send(ServerPushId.DEL_PICK_BODY_INFO, new IntInfo { value = raid.Id });
        Tell(player);
    }

    public override void Open(Place place)
    {
        foreach (var account in World.Store.Accounts)
            if (In(account, place.Raid.Id) is { } body && Get<Places>().OwnerFor(account, place.Raid) == place.Owner)
                Get<Resources>().Lay(place, GatherConfig.Corpse, body, account);
    }

    /// <summary>What an earlier body there still holds goes to the new one. In a clan's raid it lies until the clan's day ends.</summary>
    void Fall(Player player)
    {
        if (!IsOn || !Get<Places>().IsInTheWild(player)) return;
        var (account, raid) = (player.Account, player.Place.Raid);
        var materials = ItemCount.Parse(Bags.Of(player).Items).Where(entry => IsMaterial(entry.Item)).ToList();
        Get<Bags>().Pay(player, Goods.Of(materials));
        if (In(account, raid.Id) is { } earlier)
        {
            materials.AddRange(earlier.Items);
            Remove(account, earlier);
        }
        if (materials.Count == 0) return;

        var limit = new Vector2(raid.Edge - Margin);
        var at = Vector2.Clamp(player.Position, -limit, limit);
        var body = new Remains.Body
        {
            RaidId = raid.Id, X = at.X, Z = at.Y, Start = Seconds, End = raid.IsForClans ? Get<ClanRewards>().Next : Seconds + (int)GameConfig.PickBodyTime,
            Items = [.. materials.GroupBy(entry => entry.Item, (item, same) => new ItemCount(item, same.Sum(entry => entry.Count)))],
        };
        Of(account).Add(body);
        Get<Resources>().Lay(player.Place, GatherConfig.Corpse, body, account);
        Tell(player);
    }

    static bool IsMaterial(int item) => ItemConfig.GetConfig((uint)item) is { Categry: CommonCategory, Type: 0, CanDeleted: true };

    /// <summary>The client ends a window by itself when its time is up.</summary>
    List<Remains.Body> Of(Account account)
    {
        var bodies = account.Saved<Remains>().Bodies;
        bodies.RemoveAll(body => body.End <= Seconds);
        return bodies;
    }

    Remains.Body? In(Account account, int raid) => Of(account).Find(body => body.RaidId == raid);

    void Remove(Account owner, Remains.Body body)
    {
        Of(owner).Remove(body);
        foreach (var place in World.Places) Resources.Remove(place, corpse => corpse == body);
        World.Find(owner.Uid)?.Send(ServerPushId.DEL_PICK_BODY_INFO, new IntInfo { value = body.RaidId });
    }

    void Tell(Player player)
    {
        var windows = new SyncWorldInfo();
        windows.timingRaid.AddRange(Of(player.Account).Select(body => new TimingRaid { raidId = body.RaidId, start = body.Start, end = body.End }));
        if (windows.timingRaid.Count > 0) player.Send(ServerPushId.SYNC_PICK_BODY_INFO, windows);
    }
}
