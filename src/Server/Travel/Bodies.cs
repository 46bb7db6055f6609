using System.Collections.Generic;
using System.Linq;
using common;
using Jq.ConfigGen;
using Mox.Network;
using response;

namespace Nerrin.Server;

sealed class Remains
{
    public List<Body> Bodies { get; init; } = [];

    public sealed class Body
    {
        public int RaidId { get; init; }
        public int Start { get; init; }
        public int End { get; init; }
        public List<ItemCount> Items { get; init; } = [];
    }
}

/// <summary>Who falls in the wild leaves his materials there. They are his again if he comes back in time with room for them.</summary>
sealed class Bodies : Feature
{
    const uint CommonCategory = 1;

    static bool IsOn => GameConfig.PickBodyIsOn != 0;

    public override void Start() => Listen<HeroDied>(death => Fall(death.Player));

    public override void AfterLogin(Player player)
    {
        player.Send(ServerPushId.SWITCH_PICK_BODY, new IntInfo { value = IsOn ? 1 : 0 });
        Tell(player);
    }

    public override void AfterReady(Player player)
    {
        if (Here(player) is not { } body || !Get<Bags>().Fits(player, Goods.Of(body.Items))) return;
        Get<Bags>().Give(player, Goods.Of(body.Items));
        Remove(player, body);
    }

    /// <summary>What an earlier body there still holds goes to the new one.</summary>
    void Fall(Player player)
    {
        if (!IsOn || Get<Places>().Householder(player.Place) != null) return;
        var materials = ItemCount.Parse(Bags.Of(player).Items).Where(entry => IsMaterial(entry.Item)).ToList();
        Get<Bags>().Pay(player, Goods.Of(materials));
        if (Here(player) is { } earlier)
        {
            materials.AddRange(earlier.Items);
            Remove(player, earlier);
        }
        Of(player).Add(new() { RaidId = player.Account.RaidId, Start = Seconds, End = Seconds + (int)GameConfig.PickBodyTime, Items = materials });
        Tell(player);
    }

    static bool IsMaterial(int item) => ItemConfig.GetConfig((uint)item) is { Categry: CommonCategory, Type: 0, CanDeleted: true };

    /// <summary>The client ends a window by itself when its time is up.</summary>
    List<Remains.Body> Of(Player player)
    {
        var bodies = player.Account.Saved<Remains>().Bodies;
        bodies.RemoveAll(body => body.End <= Seconds);
        return bodies;
    }

    Remains.Body? Here(Player player) => Of(player).Find(body => body.RaidId == player.Account.RaidId);

    void Remove(Player player, Remains.Body body)
    {
        Of(player).Remove(body);
        player.Send(ServerPushId.DEL_PICK_BODY_INFO, new IntInfo { value = body.RaidId });
    }

    void Tell(Player player)
    {
        var windows = new SyncWorldInfo();
        windows.timingRaid.AddRange(Of(player).Select(body => new TimingRaid { raidId = body.RaidId, start = body.Start, end = body.End }));
        if (windows.timingRaid.Count > 0) player.Send(ServerPushId.SYNC_PICK_BODY_INFO, windows);
    }
}
