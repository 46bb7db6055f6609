using System.Text.Json.Serialization;
using loot;
using static Mox.Constants.ServerErrorCode;

namespace Nerrin.Server;

/// <summary>What lies on the ground, in all places. It is saved with the world, so that it outlasts the places and the server.</summary>
sealed class Ground
{
    public List<Gift> Gifts { get; init; } = [];
}

/// <summary>Something that a player has laid down for anybody, or the loot of one player.</summary>
sealed class Gift
{
    /// <summary>The number that clients know it by. It gets a new one when the server starts.</summary>
    [JsonIgnore]
    public long Id { get; set; }

    /// <summary>The <see cref="Memories.KeyOf"/> the place where it lies.</summary>
    public string Place { get; init; } = "";
    /// <summary>The player who has laid it down; 0 for loot.</summary>
    public long From { get; init; }
    /// <summary>The player whose loot it is. Nobody else sees it or may take it. 0 for what anybody may take.</summary>
    public long For { get; init; }
    public int Item { get; init; }
    public int Count { get; init; }
    /// <summary>How much durability a piece of equipment has lost.</summary>
    public int Wear { get; init; }
    public float X { get; init; }
    public float Z { get; init; }
    /// <summary>When it goes, in seconds since 1970. 0 for loot, unless its owner has gone to another place.</summary>
    public int Until { get; set; }

    /// <summary>Since when the player has seen his loot lie there, by the place's own time; null until he sees it.</summary>
    [JsonIgnore]
    public DateTimeOffset? Shown { get; set; }

    public Vector2 At => new(X, Z);
}

/// <summary>
/// Keeps what lies on the ground, and shows it. What a player lays down lies there for a while, and belongs to whoever takes it; for loot see <see cref="Loots"/>.
/// </summary>
sealed class Gifts : Feature
{
    /// <summary>Metres from one gift to the next, as <see cref="Seen"/> by players, so that the signs over them don't cover each other.</summary>
    const float Aside = 3, Behind = 1.25f;

    /// <summary>How many metres behind a hero the ground is hidden by him on the screen.</summary>
    const float Shadow = 1.5f;

    /// <summary>The radius that a gift needs on the ground.</summary>
    const float Size = 0.3f;

    /// <summary>How many metres away another hero may stand to have something thrown to him.</summary>
    const float Throw = 8;

    /// <summary>From so many metres away a player may take a gift. His client lets him do so from a little nearer.</summary>
    static float Reach => GameConfig.MaxPickLootDistance + 2;

    /// <summary>So many gifts of one player may lie there.</summary>
    const int Most = 40;

    long lastId;

    public List<Gift> All => World.Saved<Ground>().Gifts;

    /// <param name="owner">Whose loot is asked for; 0 for what anybody may take.</param>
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

    /// <summary>Refuses the request unless the player can lay something down where he is. Nobody could take it from the map.</summary>
    public void Check(Player player)
    {
        Require(player.Place.Raid.Id != Rules.MapId, ACTION_ERROR);
        Require(All.Count(gift => gift.From == player.Uid) < Most, CHEST_IS_FULL);
    }

    /// <summary>Lays down what the player has given out of his bag.</summary>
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

    /// <param name="from">The unit from which it falls; 0 for none.</param>
    public void Put(long from, Gift gift)
    {
        gift.Id = ++lastId;
        All.Add(gift);
        Tell(gift, new LootChange { unitId = from, dropped = { Record(gift) } });
    }

    /// <summary>
    /// A spot beside the nearest other hero within a throw's reach, or else beside the player, where no hero hides the gift on the screen.
    /// </summary>
    Vector2 FreeSpot(Player player)
    {
        var friend = player.Place.Present.Where(other => other != player && Vector2.Distance(other.Position, player.Position) <= Throw)
            .MinBy(other => Vector2.Distance(other.Position, player.Position));
        // A wall may stand between the two.
        return (friend == null ? null : Beside(friend)) ?? Beside(player) ?? player.Position;

        Vector2? Beside(Player hero) => Get<ElbowRoom>().Near(player, hero.Position + new Vector2(0.9f, -0.4f), Size, IsClear);
        bool IsClear(Vector2 spot) => In(player.Place).All(gift => Vector2.Abs(Seen(spot - gift.At)) is { X: >= Aside } or { Y: >= Behind })
            && !player.Place.Players.Exists(other => Seen(spot - other.Position) is { X: > -2 * Size and < 2 * Size, Y: > -2 * Size and < Shadow });
    }

    /// <summary>How far a way on the ground leads to the right on the screen, and how far away from the camera, which doesn't look straight north.</summary>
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

    /// <summary>Gives the player the gift with that number. If it is gone, somebody else was quicker, and the player's client has been told so.</summary>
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
        // While the disk is full, nobody can take a gift. So none disappears either.
        if (World.IsKept) foreach (var gift in All.FindAll(gift => gift.Until > 0 && gift.Until <= Seconds)) Remove(gift);
    }

    /// <param name="taker">The unit to which the gift flies; 0 for none.</param>
    public void Remove(Gift gift, long taker = 0)
    {
        All.Remove(gift);
        Tell(gift, new LootChange { unitId = taker, gone = { Record(gift) } });
    }

    /// <summary>
    /// Tells whoever may take it and sees the place. Whose client still loads the place, or shows the map, is shown in <see cref="AfterReady"/> what lies there.
    /// </summary>
    void Tell(Gift gift, LootChange news)
    {
        foreach (var player in World.Players.Where(player => player.IsReady && (gift.For == 0 || gift.For == player.Uid) && KeyOf(player.Place) == gift.Place))
            player.Send(ServerPushId.SYNC_LOOT, news);
    }

    static Loot Record(Gift gift) => new() { id = gift.Id, itemId = gift.Item, count = gift.Count, ownerId = gift.For, x = gift.X, z = gift.Z };
}
