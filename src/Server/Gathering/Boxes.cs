using static Mox.Constants.ServerErrorCode;

namespace Nerrin.Server;

/// <summary>Boxes and corpses, which are opened and then emptied.</summary>
sealed class Boxes : Feature
{
    /// <summary>What a request wants with an open box. A client tells of the last two only where players meet.</summary>
    const int Take = 1, LookIn = 2, LookAway = 3;
    /// <summary>
    /// The categories of items that lie in a box piece by piece. The number beside such an item is the piece's durability or the like, not a count.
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
    /// Notes who looks into a box. Whoever comes second is told that somebody else is at it, but both may take what they want. That isn't said where
    /// each player finds a content of his own.
    /// </summary>
    void Look(Player player, PickUpResourceReq request)
    {
        // The box may have been emptied, and be gone.
        if (Get<Resources>().Find(player.Place, request.globalId) is not { IsOpen: true } box) return;
        box.Lookers.Remove(player.Uid);
        if (request.action == LookAway) return;
        if (IsBeside(player, box)) NoteSearch(player, box);
        // A player who has lost his line, or died, couldn't tell that he has left.
        var isBusy = box.Rests == null && !IsKept(player.Place, box)
            && player.Place.Witnesses.Any(other => box.Lookers.Contains(other.Uid) && other.Hero.hp > 0 && IsBeside(other, box));
        box.Lookers.Add(player.Uid);
        Require(!isBusy, Refusals.SharedBox);
    }

    /// <summary>What a dead hero has left is kept for him for a while, and in a clan's raid for ever. Until then nobody else may take it.</summary>
    bool IsKept(Place place, Deposit box) => box.Record.uid != 0 && (Seconds < box.Record.freezeExpireTime || place.Raid.IsForClans);

    static bool IsBeside(Player player, Deposit box) => System.Numerics.Vector2.Distance(player.Position, box.Spot.At) <= box.Row.ObjRange + Reach.BesideBox;

    /// <summary>Whether the player stands at an open box in which something is left for him.</summary>
    public bool IsAtOne(Player player) => Get<Resources>().In(player.Place).Any(box => box.IsOpen && IsBeside(player, box) && box.For(player).itemStr != "");

    /// <summary>
    /// Opens a box where the player is alone. There his client itself waits until the box is open. It is told the content first, and then gets this
    /// answer.
    /// </summary>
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

    /// <summary>Whoever opens a box has searched it, and so has whoever looks into a box that another player has opened, or takes something out.</summary>
    void NoteSearch(Player player, Deposit box)
    {
        if (box.Searched.Add(player.Uid)) Announce(new ResourceGathered(player, box.Record.configId, []));
    }

    void TakeOut(Player player, PickUpResourceReq request)
    {
        var box = Get<Resources>().Find(player.Place, request.globalId);
        Require(request.action == Take && request.item.All(spec => spec.itemCount > 0), INVALID_REQUEST_DATA);
        Require(box is { IsOpen: true } && Spots.MayGather(player), GATHER_RES_NOT_EXISTS);
        // A hero needn't come close to a box that is open: his client shows the content as soon as he can choose the box.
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
