using System.Text.Json.Serialization;
using loot;
using static Mox.Constants.ServerErrorCode;

namespace Nerrin.Server;

/// <summary>Everything that lies on the ground, in all places. It is saved with the world, so that it outlasts the places and the server.</summary>
sealed class Ground
{
    public List<Gift> Gifts { get; init; } = [];
}

/// <summary>Something that a player has dropped for anyone to take, or loot that belongs to one player.</summary>
sealed class Gift
{
    /// <summary>The number that clients know it by. It gets a new one when the server starts.</summary>
    [JsonIgnore]
    public long Id { get; set; }

    /// <summary>Identifies the place where it lies, as <see cref="Memories.KeyOf"/> does.</summary>
    public string Place { get; init; } = "";
    /// <summary>The player who dropped it; 0 for loot.</summary>
    public long From { get; init; }
    /// <summary>The player whose loot it is: nobody else can see or take it. 0 if anyone may take it.</summary>
    public long For { get; init; }
    public int Item { get; init; }
    public int Count { get; init; }
    /// <summary>How much durability a piece of equipment has lost.</summary>
    public int Wear { get; init; }
    public float X { get; init; }
    public float Z { get; init; }
    /// <summary>When it disappears, in seconds since 1970. 0 for loot, unless its owner has gone to another place.</summary>
    public int Until { get; set; }

    /// <summary>When the player first saw his loot there, by the place's own time; null until he sees it.</summary>
    [JsonIgnore]
    public DateTimeOffset? Shown { get; set; }

    public Vector2 At => new(X, Z);
}

/// <summary>
/// Keeps and shows what lies on the ground. Something that a player drops stays there for a while, and anyone may take it; for loot see <see cref="Loots"/>.
/// </summary>
sealed class Gifts : Feature
{
    /// <summary>Metres between gifts, as players <see cref="Seen">see</see> them, so that the signs above them don't cover each other.</summary>
    const float Aside = 3, Behind = 1.25f;

    /// <summary>How many metres of ground behind a hero are hidden by him on the screen.</summary>
    const float Shadow = 1.5f;

    /// <summary>The radius of free ground that a gift needs.</summary>
    const float Size = 0.3f;

    /// <summary>How close another hero must be, in metres, to have something thrown to him.</summary>
    const float Throw = 8;

    /// <summary>How close a player must be to take a gift, in metres. His client requires him to be a little nearer.</summary>
    static float Reach => GameConfig.MaxPickLootDistance + 2;

    /// <summary>How many gifts from one player may lie on the ground.</summary>
    const int Most = 40;

    long lastId;

    public List<Gift> All => World.Saved<Ground>().Gifts;

    /// <param name="owner">The player whose loot is wanted; 0 for things that anyone may take.</param>
    public IEnumerable<Gift> In(Place place, long owner = 0)
    {
        var key = KeyOf(place);
        foreach (var gift in All)
        {
            if (gift.Place != key || gift.For != owner) continue;
            if (gift.Id == 0) gift.Id = ++lastId;
            yield return gift;
        }
    }

    public static string KeyOf(Place place) => Memories.KeyOf(place.Raid, place.Owner);

    /// <summary>Refuses the request unless the player can drop something where he is. On the map, nobody could pick it up.</summary>
    public void Check(Player player)
    {
        Require(player.Place.Raid.Id != Rules.MapId, ACTION_ERROR);
        Require(All.Count(gift => gift.From == player.Uid) < Most, CHEST_IS_FULL);
    }

    /// <summary>Drops what the player has taken out of his bag.</summary>
    public void Lay(Player player, Goods goods)
    {
        foreach (var (item, count) in goods.Items)
        {
            var at = FreeSpot(player);
            Put(player.Uid, new Gift
            {
                Place = KeyOf(player.Place), From = player.Uid, Item = item, Count = count, Wear = goods.Wear,
                X = at.X, Z = at.Y, Until = Seconds + (int)ItemDropConfig.ToAllItemDisappearkTime,
            });
        }
    }

    /// <param name="from">The unit that it falls from; 0 for none.</param>
    public void Put(long from, Gift gift)
    {
        gift.Id = ++lastId;
        All.Add(gift);
        Tell(gift, new LootChange { unitId = from, dropped = { Record(gift) } });
    }

    /// <summary>A spot where no hero hides the gift on the screen: beside the nearest other hero within throwing range, or else beside the player.</summary>
    Vector2 FreeSpot(Player player)
    {
        var friend = player.Place.Present.Where(other => other != player && Vector2.Distance(other.Position, player.Position) <= Throw)
            .MinBy(other => Vector2.Distance(other.Position, player.Position));
        // There may be a wall between the two.
        return (friend == null ? null : Beside(friend)) ?? Beside(player) ?? player.Position;

        Vector2? Beside(Player hero) => Get<ElbowRoom>().Near(player, hero.Position + new Vector2(0.9f, -0.4f), Size, IsClear);
        bool IsClear(Vector2 spot) => In(player.Place).All(gift => Vector2.Abs(Seen(spot - gift.At)) is { X: >= Aside } or { Y: >= Behind })
            && !player.Place.Players.Exists(other => Seen(spot - other.Position) is { X: > -2 * Size and < 2 * Size, Y: > -2 * Size and < Shadow });
    }

    /// <summary>
    /// Turns a path on the ground into what players see: how far it leads to the right on the screen, and how far away from the camera,
    /// which doesn't look straight north.
    /// </summary>
    static Vector2 Seen(Vector2 way)
    {
        var ahead = Fighter.AwayFromCamera;
        return new(Vector2.Dot(way, new(ahead.Y, -ahead.X)), Vector2.Dot(way, ahead));
    }

    public override void AfterReady(Player player)
    {
        var lying = new LootChange();
        lying.dropped.AddRange(In(player.Place).Concat(In(player.Place, player.Uid)).Select(Record));
        if (lying.dropped.Count > 0) player.Send(ServerPushId.SYNC_LOOT, lying);
    }

    /// <summary>Gives the player the gift with that number. If it is gone, someone else was quicker, and the player's client has already been told.</summary>
    public void Take(Player player, long id)
    {
        if (In(player.Place).FirstOrDefault(gift => gift.Id == id) is not { } gift) return;
        Require(player is { IsReady: true, Hero.hp: > 0 }, GATHER_STATE_INVALID);
        Require(Vector2.Distance(player.Position, gift.At) <= Reach, GATHER_DISTANCE_ERROR);
        Get<Bags>().Give(player, Goods.Of(gift.Item, gift.Count) with { Wear = gift.Wear });
        Remove(gift, player.Uid);
    }

    public override void Tick()
    {
        // While the disk is full, nobody can take a gift, so none disappears either.
        if (World.IsKept) foreach (var gift in All.FindAll(gift => gift.Until > 0 && gift.Until <= Seconds)) Remove(gift);
    }

    /// <param name="taker">The unit that the gift flies to; 0 for none.</param>
    public void Remove(Gift gift, long taker = 0)
    {
        All.Remove(gift);
        Tell(gift, new LootChange { unitId = taker, gone = { Record(gift) } });
    }

    /// <summary>
    /// Tells every player who may take it and is looking at the place. Those who are still loading it, or are looking at the map, get everything that
    /// lies there in <see cref="AfterReady"/>.
    /// </summary>
    void Tell(Gift gift, LootChange news)
    {
        foreach (var player in World.Players.Where(player => player.IsReady && (gift.For == 0 || gift.For == player.Uid) && KeyOf(player.Place) == gift.Place))
            player.Send(ServerPushId.SYNC_LOOT, news);
    }

    static Loot Record(Gift gift) => new() { id = gift.Id, itemId = gift.Item, count = gift.Count, ownerId = gift.For, x = gift.X, z = gift.Z };
}
