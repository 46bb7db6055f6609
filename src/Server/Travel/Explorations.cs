namespace Nerrin.Server;

/// <summary>By raid, how many a hero has felled there.</summary>
sealed class Explored
{
    public Dictionary<int, int> Felled { get; init; } = [];
}

/// <summary>A place that belongs to a chapter has three stars. All are his who has felled as many there as live in it.</summary>
sealed class Explorations : Feature
{
    const int Stars = 3;

    public override void Start() => Listen<EnemyKilled>(kill =>
    {
        var raid = kill.Killer.Place.Raid.Id;
        if (RaidConfig.GetConfig((uint)raid) is not { ChapterId: > 0 }) return;
        var felled = kill.Killer.Account.Saved<Explored>().Felled;
        felled[raid] = felled.GetValueOrDefault(raid) + 1;
    });

    public override void BeforeScene(Player player, S2C_sceneInfo scene)
    {
        var felled = player.Account.Saved<Explored>().Felled;
        foreach (var id in player.Account.Saved<Journey>().Entered.Append(player.Place.Raid.Id).Union(felled.Keys))
            if (RaidConfig.GetConfig((uint)id) is { } raid)
                scene.raidTracks.Add(new RaidTrack { raidId = id, stars = (1 << StarsFor(felled.GetValueOrDefault(id), Creatures.Of(raid).Count())) - 1 });
    }

    static int StarsFor(int felled, int living) => Math.Min(Stars, Stars * felled / Math.Max(1, living));
}
