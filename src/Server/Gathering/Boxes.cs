using static Mox.Constants.ServerErrorCode;

namespace Nerrin.Server;

/// <summary>Boxes and corpses, which players open and then empty.</summary>
sealed class Boxes : Feature
{
    /// <summary>What a request wants from an open box. Clients send the last two only where players meet.</summary>
    const int Take = 1, LookIn = 2, LookAway = 3;
    /// <summary>
    /// The categories of items that are listed one by one in a box. The number next to such an item isn't a count, but the piece's durability or the like.
    /// </summary>
    const uint Equipment = 2, Drawing = 7;

    public override void Start()
    {
        On<IntInfo>(ClientRequestId.GATHER_INFO, OpenAlone);
        On<PickUpResourceReq>(ClientRequestId.SCENE_RES_PICK_DROP, (player, request) =>
        {
            if (request.action is LookIn or LookAway) Look(player, request);
            else TakeOut(player, request);
        });
    }

    /// <summary>
    /// Notes who is looking into a box. A second player is told that someone else is using it, but both may take what they want. Nothing is said
    /// where each player finds his own contents.
    /// </summary>
    void Look(Player player, PickUpResourceReq request)
    {
        // The box may have been emptied and removed.
        if (Get<Resources>().Find(player.Place, request.globalId) is not { IsOpen: true } box) return;
        box.Lookers.Remove(player.Uid);
        if (request.action == LookAway) return;
        if (IsBeside(player, box)) NoteSearch(player, box);
        // A player who has been disconnected or has died couldn't report that he has left the box.
        var isBusy = box.Rests == null && !IsKept(player.Place, box)
            && player.Place.Witnesses.Any(other => box.Lookers.Contains(other.Uid) && other.Hero.hp > 0 && IsBeside(other, box));
        box.Lookers.Add(player.Uid);
        Require(!isBusy, Refusals.SharedBox);
    }

    /// <summary>Whether the things that a dead hero has left are still reserved for him: for a while, or for ever in a clan's raid.</summary>
    bool IsKept(Place place, Deposit box) => box.Record.uid != 0 && (Seconds < box.Record.freezeExpireTime || place.Raid.IsForClans);

    static bool IsBeside(Player player, Deposit box) => System.Numerics.Vector2.Distance(player.Position, box.Spot.At) <= box.Row.ObjRange + Reach.BesideBox;

    /// <summary>Whether the player is standing at an open box that has something left for him.</summary>
    public bool IsAtOne(Player player) => Get<Resources>().In(player.Place).Any(box => box.IsOpen && IsBeside(player, box) && box.For(player).itemStr != "");

    /// <summary>Opens a box where the player is alone. His client does the waiting itself. It is sent the contents first, and then this answer.</summary>
    void OpenAlone(Player player, IntInfo id)
    {
        var box = Get<Gathering>().Reach(player, id.value, player.Position);
        Require(box.IsBox && !player.FightsOnServer, GATHER_RES_INVALID);
        Get<Gathering>().CheckCondition(player, box.Row);
        Open(player, box);
        player.Send(ClientRequestId.GATHER_INFO, id);
    }

    public void Open(Player player, Deposit box)
    {
        if (box.IsOpen) return;
        Get<Bags>().Pay(player, Goods.Parse(box.Row.GatherConsume));
        Get<Resources>().Fill(player, box, box.Record.itemStr);
        NoteSearch(player, box);
    }

    /// <summary>Notes that a player has searched a box: by opening it, by looking into it after someone else has opened it, or by taking something out.</summary>
    void NoteSearch(Player player, Deposit box)
    {
        if (box.Searched.Add(player.Uid)) Announce(new ResourceGathered(player, box.Record.configId, []));
    }

    void TakeOut(Player player, PickUpResourceReq request)
    {
        var box = Get<Resources>().Find(player.Place, request.globalId);
        Require(request.action == Take && request.item.All(spec => spec.itemCount > 0), INVALID_REQUEST_DATA);
        Require(box is { IsOpen: true } && Spots.MayGather(player), GATHER_RES_NOT_EXISTS);
        // A hero doesn't have to come close to an open box: his client shows the contents as soon as he can select it.
        Require(IsBeside(player, box), GATHER_DISTANCE_ERROR);
        Require(box.Record.uid == player.Uid || !IsKept(player.Place, box), Refusals.KeptForItsOwner);
        var left = ItemCount.Parse(box.For(player).itemStr).ToList();
        foreach (var wanted in request.item) Remove(left, wanted);
        var taken = Goods.Of(request.item);

        Get<Bags>().Check(player, Goods.None, taken);
        Get<ClanRaids>().Share(player, box.Corpse);
        Get<Bags>().Give(player, taken);
        Get<Resources>().Fill(player, box, Text(left));
        Gathering.ShowGain(player, taken);
        NoteSearch(player, box);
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
