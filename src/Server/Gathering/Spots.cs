namespace Nerrin.Server;

/// <summary>
/// A point in a scene where something grows or stands. Of <paramref name="Resource"/>, <paramref name="Grass"/> and <paramref name="Herb"/>, one is
/// the id of a row, and the others are 0.
/// </summary>
/// <param name="Key">The name that the spot is saved under. It stays the same unless the spot is moved in its scene.</param>
/// <param name="Regrows">Seconds until it grows again; 0 for never.</param>
/// <param name="ObjId">The number that the game's constants use to pick the spots with a hint above them; 0 for none.</param>
sealed record Spot(string Key, Vector2 At, int Yaw, int Resource, int Grass = 0, int Herb = 0, int Regrows = 0, int ObjId = 0);

/// <summary>What is left on a spot after someone has gathered there.</summary>
sealed class Harvest
{
    public int Hp { get; set; }
    /// <summary>What is left in a box.</summary>
    public string Items { get; set; } = "";
    /// <summary>See <see cref="Deposit.Rests"/>.</summary>
    public Dictionary<long, List<ItemCount>>? Rests { get; set; }
    /// <summary>When the resource grows back; 0 for never, or while it hasn't been used up.</summary>
    public int GrowsAt { get; set; }
}

/// <summary>
/// The changed spots of a home, saved with its owner, or those of all shared places, saved with the world. Spots that aren't listed are
/// untouched.
/// </summary>
sealed class Harvests
{
    public Dictionary<string, Harvest> Spots { get; init; } = [];
}

/// <summary>Where things grow, what is left of them, and which ids they have.</summary>
sealed class Spots : Feature
{
    readonly Dictionary<int, Spot[]> byName = [];
    int nextId = UnitIds.FirstGrowing;

    /// <summary>A new id for something that grows. It needs another one each time it grows back, since clients take it for a new thing.</summary>
    public int NewId() => nextId++;

    public IReadOnlyList<Spot> Of(Place place)
    {
        // Shared places keep their spots by raid, since two of them may have the same scene.
        var name = place.Owner == 0 ? place.Raid.Id : place.Raid.SceneId;
        return byName.TryGetValue(name, out var spots) ? spots : byName[name] = [.. Read(place.Raid.SceneId, name)];
    }

    IEnumerable<Spot> Read(int scene, int name) =>
        from mark in Scenery.Marks(Rules.Folder!, SceneConfig.GetConfig((uint)scene)?.SceneFileClient ?? "", "GrowingSpot")
        let at = new Vector2(mark.Place.M41, mark.Place.M43)
        let yaw = float.RadiansToDegrees(float.Atan2(mark.Place.M31, mark.Place.M33))
        select new Spot(System.FormattableString.Invariant($"{name} {at.X:0.0} {at.Y:0.0}"), at, (int)float.Round(yaw),
            (int?)mark.Data["resource"] ?? 0, (int?)mark.Data["grass"] ?? 0, (int?)mark.Data["herb"] ?? 0, (int?)mark.Data["regrows"] ?? 0,
            (int?)mark.Data["objId"] ?? 0);

    Dictionary<string, Harvest> Kept(Place place) => (World.FindAccount(place.Owner)?.Saved<Harvests>() ?? World.Saved<Harvests>()).Spots;

    /// <summary>What is left on the spot; null while it is untouched.</summary>
    public Harvest? State(Place place, Spot spot) => Kept(place).GetValueOrDefault(spot.Key);

    /// <summary>Saves what is left on a spot. At 0 hit points, its time to grow back begins.</summary>
    public void Keep(Place place, Spot spot, int hp, string items = "", Dictionary<long, List<ItemCount>>? rests = null) =>
        Kept(place)[spot.Key] = new Harvest { Hp = hp, Items = items, Rests = rests, GrowsAt = hp < 1 && spot.Regrows > 0 ? Seconds + spot.Regrows : 0 };

    /// <summary>Makes the spot whole again if its time has come, and says whether it did. Nothing grows through a floor, or where it would block a door.</summary>
    public bool Regrow(Place place, Spot spot) =>
        State(place, spot) is { GrowsAt: > 0 } state && state.GrowsAt <= Seconds && !IsBuiltOver(place, spot) && Kept(place).Remove(spot.Key);

    bool IsBuiltOver(Place place, Spot spot) => Get<Places>().Householder(place) is { } owner && !new HomePlan(Rules, owner.Saved<House>())
        .LetsGrow(spot.At, isInTheWay: GatherConfig.GetConfig((uint)spot.Resource) is { CollisionRadius: > 0 });

    /// <summary>Whether the player is in a place where he may take things, and his hero is alive.</summary>
    public static bool MayGather(Player player) => player is { IsReady: true, Hero.hp: > 0, Raid.IsNeighborHome: false };

    /// <summary>
    /// Where the hero is gathering from. His client gives the point, but where players meet it counts only if it is near the spot where others see him.
    /// </summary>
    public static Vector2 Stance(Player player, float x, float z)
    {
        const float Lag = 2.5f;
        if (!float.IsFinite(x + z)) throw new BadPacketException("it gathered at a position that isn't a number");
        return player.FightsOnServer && Vector2.Distance(player.Position, new(x, z)) > Lag ? player.Position : new(x, z);
    }
}
