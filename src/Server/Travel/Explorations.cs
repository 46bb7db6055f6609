namespace Nerrin.Server;

/// <summary>How many enemies of each kind the player has beaten, by raid and kind.</summary>
sealed class Explored
{
    public Dictionary<int, Dictionary<int, int>> Beaten { get; init; } = [];
}

/// <summary>
/// Counts how far a player has explored a raid in a chapter. He has all three stars once he has beaten every enemy that lives there; harmless creatures don't count.
/// </summary>
sealed class Explorations : Feature
{
    const int Stars = 3;

    public override void Start() => Listen<EnemyKilled>(kill =>
    {
        var raid = kill.Killer.Raid.Id;
        if (RaidConfig.GetConfig((uint)raid) is not { ChapterId: > 0 }) return;
        var beaten = kill.Killer.Account.Saved<Explored>().Beaten;
        if (!beaten.TryGetValue(raid, out var kinds)) beaten[raid] = kinds = [];
        kinds[kill.Kind] = kinds.GetValueOrDefault(kill.Kind) + 1;
    });

    public override void BeforeScene(Player player, S2C_sceneInfo scene)
    {
        var beaten = player.Account.Saved<Explored>().Beaten;
        foreach (var id in player.Account.Saved<Journey>().Entered.Append(player.Raid.Id).Union(beaten.Keys))
            if (RaidConfig.GetConfig((uint)id) is { } raid)
                scene.raidTracks.Add(new RaidTrack { raidId = id, stars = (1 << StarsFor(beaten.GetValueOrDefault(id, []), raid)) - 1 });
    }

    static int StarsFor(Dictionary<int, int> beaten, RaidConfig raid)
    {
        var living = Creatures.Of(raid).Where(row => !row.IsHarmless).CountBy(row => (int)row.Id).ToList();
        return Stars * living.Sum(kind => Math.Min(kind.Value, beaten.GetValueOrDefault(kind.Key))) / Math.Max(1, living.Sum(kind => kind.Value));
    }
}
