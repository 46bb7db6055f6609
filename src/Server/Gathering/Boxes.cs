using static Mox.Constants.ServerErrorCode;

namespace Nerrin.Server;

/// <summary>Boxes that stand about: they are opened, and things are taken out.</summary>
sealed class Boxes : Feature
{
    const int Take = 1;
    /// <summary>Of these categories each entry is one piece, and its number says how much of that is left.</summary>
    const uint Equipment = 2, Drawing = 7;

    public override void Start()
    {
        On<IntInfo>(ClientRequestId.GATHER_INFO, OpenAlone);
        On<PickUpResourceReq>(ClientRequestId.SCENE_RES_PICK_DROP, TakeOut);
    }

    /// <summary>Where he is alone, the client keeps the time. It learns what is inside before it has its answer.</summary>
    void OpenAlone(Player player, IntInfo id)
    {
        var box = Get<Gathering>().Reach(player, id.value, player.Position);
        Require(box.IsBox && !player.Place.Raid.Shared, GATHER_RES_INVALID);
        Get<Gathering>().CheckCondition(player, box.Row);
        Open(player, box);
        player.Send(ClientRequestId.GATHER_INFO, id);
    }

    public void Open(Player player, Deposit box)
    {
        if (box.IsOpen) return;
        Get<Bags>().Pay(player, Goods.Parse(box.Row.GatherConsume));
        Get<Resources>().Fill(player, box, box.Corpse != null ? box.Record.itemStr : box.Row.GatherDrop ?? "");
        Announce(new ResourceGathered(player, box.Record.configId, []));
    }

    void TakeOut(Player player, PickUpResourceReq request)
    {
        var box = Get<Resources>().Find(player.Place, request.globalId);
        Require(request.action == Take && request.item.All(spec => spec.itemCount > 0), INVALID_REQUEST_DATA);
        Require(box is { IsOpen: true } && Spots.MayGather(player), GATHER_RES_NOT_EXISTS);
        // An open box shows what it holds from as far as it is chosen.
        Require(System.Numerics.Vector2.Distance(player.Position, box.Spot.At) <= box.Row.ObjRange + 2, GATHER_DISTANCE_ERROR);
        // In a clan's raid nobody robs the fallen, however long they lie.
        Require(box.Record.uid == 0 || box.Record.uid == player.Uid || Seconds >= box.Record.freezeExpireTime && !player.Place.Raid.IsForClans, Refusals.KeptForItsOwner);
        var left = ItemCount.Parse(box.For(player).itemStr).ToList();
        foreach (var wanted in request.item) Remove(left, wanted);
        var taken = Goods.Of(request.item);

        Get<Bags>().Check(player, Goods.None, taken);
        Get<ClanRaids>().Share(player, box.Corpse);
        Get<Bags>().Give(player, taken);
        Get<Resources>().Fill(player, box, Text(left));
        Gathering.ShowGain(player, taken);
    }

    public static string Text(IEnumerable<ItemCount> entries) => string.Join(';', entries.Select(entry => FormattableString.Invariant($"{entry.Item},{entry.Count}")));

    static void Remove(List<ItemCount> entries, ItemSpec wanted)
    {
        var at = entries.FindIndex(entry => entry.Item == wanted.itemId);
        Require(at >= 0, GATHER_RES_NOT_EXISTS);
        var holds = ItemConfig.GetConfig((uint)wanted.itemId)?.Categry is Equipment or Drawing ? 1 : entries[at].Count;
        Require(holds >= wanted.itemCount, GATHER_RES_NOT_EXISTS);
        if (holds == wanted.itemCount) entries.RemoveAt(at);
        else entries[at] = entries[at] with { Count = holds - wanted.itemCount };
    }
}
