using System;
using System.Collections.Generic;
using System.Linq;
using Jq.ConfigGen;

namespace Nerrin.Server;

/// <summary>A place a hero can be in, with the point where one enters. A shared one holds everybody, any other is the visitor's own.</summary>
/// <param name="Neighbor">The home of the first, second … of the player's neighbours, 0 for other places.</param>
public sealed record Raid(int Id, int SceneId = 0, float X = 0, float Z = 0, float Angle = 0, float Edge = 100, bool Shared = false, int Neighbor = 0)
{
    /// <summary>Who wanders there; only a shared place is populated by the server.</summary>
    public IReadOnlyList<Species> Creatures { get; init; } = [];

    /// <summary>Seconds after which the place on the map closes and another like it opens; 0 for one that stays.</summary>
    public int OpenTime { get; init; }
}

/// <summary>What the server needs to know about the world.</summary>
public sealed record GameRules
{
    const uint PlayersFight = 2;
    const int Dog = 10700009;

    /// <summary>Home comes first.</summary>
    public required IReadOnlyList<Raid> Raids { get; init; }
    public int HeroId { get; init; } = 1;
    public int HeroHp { get; init; } = 100;
    public int HeroHunger { get; init; } = 100;
    public int HeroThirst { get; init; } = 100;
    public int Energy { get; init; } = 100;
    /// <summary>Seconds until a point of it comes back.</summary>
    public int RestTime { get; init; } = 30;

    /// <summary>The raid that is the world map. Without one, every place can be entered from everywhere.</summary>
    public int MapId { get; init; }
    /// <summary>What the way from a raid to another takes, or a part of it; null when no way leads there.</summary>
    public Func<int, int, float, MarchCost?> Road { get; init; } = (_, _, _) => null;

    /// <summary>The pet that everybody begins with; 0 for none.</summary>
    public int PetKind { get; init; }
    public int PetHp { get; init; } = 1;
    /// <summary>What a player's number and his pet's differ by.</summary>
    public long PetIds { get; init; } = 1_000_000_000;

    /// <summary>The home's cells count from the first to the last in both directions.</summary>
    public int FirstCell { get; init; } = -9;
    public int LastCell { get; init; } = 10;
    /// <summary>By item.</summary>
    public IReadOnlyDictionary<int, Placeable> Placeables { get; init; } = new Dictionary<int, Placeable>();

    public TimeSpan PushInterval { get; init; } = TimeSpan.FromMilliseconds(200);

    public Raid Home => Raids[0];

    public Raid? FindRaid(int id) => Raids.FirstOrDefault(raid => raid.Id == id);

    /// <summary>Reads the tables of a packed world.</summary>
    public static GameRules FromTables(string folder)
    {
        TableFiles.Load(folder);
        var job = ConfigLoader.GetJobConfigByIndex(0);
        var state = JobStateConfig.GetConfig(job.JobStateID)!;
        var cells = (int)(GameConfig.HomeLength / GameConfig.GridLength);
        return new GameRules
        {
            Raids = [.. Enumerable.Range(0, RaidConfig.count).Select(ReadRaid).OrderBy(raid => raid.Id != RaidConfig.Home)],
            HeroId = (int)job.Id,
            HeroHp = (int)state.BornHp,
            HeroHunger = (int)state.BornHunger,
            HeroThirst = (int)state.BornThirst,
            MapId = (int)RaidConfig.World,
            Road = ReadRoad,
            PetKind = Dog,
            PetHp = (int)EnemyConfig.GetConfig(Dog)!.Hp,
            PetIds = GameConfig.PetIdMinusUserId,
            FirstCell = 1 - cells / 2,
            LastCell = cells / 2,
            Placeables = Placeable.FromTables().ToDictionary(kind => kind.Item),
            PushInterval = TimeSpan.FromSeconds(GameConfig.ServerPushInterval),
        };
    }

    static Raid ReadRaid(int row)
    {
        var raid = ConfigLoader.GetRaidConfigByIndex(row);
        var scene = SceneConfig.GetConfig(raid.SceneId)!;
        uint[] homes = [0, RaidConfig.neighbor1, RaidConfig.neighbor2];
        // A client keeps its hero a little outside of the edge at most.
        return new Raid((int)raid.Id, (int)scene.Id, scene.EnterPos[0], scene.EnterPos[1], Edge: scene.FieldEdge / 2 + 1,
            Shared: raid.RaidType == PlayersFight, Neighbor: Math.Max(0, Array.IndexOf(homes, raid.Id)))
        {
            OpenTime = raid.DestroyTime,
            Creatures = [.. (scene.Enemy ?? []).Select(EnemyConfig.GetConfig).OfType<EnemyConfig>().Select(enemy => new Species((int)enemy.Id, enemy.WalkSpeed, enemy.Hp))],
        };
    }

    static MarchCost? ReadRoad(int from, int to, float part) =>
        RaidConfig.GetConfig((uint)from) is { } start && RaidConfig.GetConfig((uint)to) is { } end
        && MarchCost.RowOf(MarchCost.Distance(start, end) * part) is { } row ? MarchCost.Of(row, start, end) : null;
}
