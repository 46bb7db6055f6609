namespace Nerrin.Server;

/// <summary>What the server needs to know about the world.</summary>
public sealed record GameRules
{
    /// <summary>The type of the raids where players meet.</summary>
    const uint PlayersFight = 2;

    /// <summary>The packed world whose tables are loaded; null for rules that a test has made up.</summary>
    public string? Folder { get; init; }

    /// <summary>All places that can be entered. Home is the first.</summary>
    public required IReadOnlyList<Raid> Raids { get; init; }
    public int HeroId { get; init; } = 1;
    public int HeroHp { get; init; } = 100;
    public int HeroHunger { get; init; } = 100;
    public int HeroThirst { get; init; } = 100;

    /// <summary>The experience needed to get from each level to the next. The highest level has none.</summary>
    public IReadOnlyList<uint> LevelSteps { get; init; } = [];

    public int Energy { get; init; } = 100;

    /// <summary>Seconds until one point of energy comes back.</summary>
    public int RestTime { get; init; } = 30;

    /// <summary>The raid that is the world map. If there is none, every place can be entered from anywhere.</summary>
    public int MapId { get; init; }
    /// <summary>What it costs to travel from one raid to another, or part of the way; null if there is no route.</summary>
    public Func<int, int, float, MarchCost?> Road { get; init; } = (_, _, _) => null;

    /// <summary>The pet that everyone starts with; 0 for none.</summary>
    public int PetKind { get; init; }
    public int PetHp { get; init; } = 1;

    /// <summary>A pet's unit id is its owner's number plus this.</summary>
    public long PetIds { get; init; } = 1_000_000_000;

    /// <summary>The number of the home's first cell in both directions; the last one is <see cref="LastCell"/>.</summary>
    public int FirstCell { get; init; } = -9;
    public int LastCell { get; init; } = 10;

    /// <summary>The cells and edges at home where nothing can be built, because scenery is there.</summary>
    public IReadOnlySet<(int X, int Z, int Side)> Blocked { get; init; } = new HashSet<(int, int, int)>();

    /// <summary>The obstacles at home, where the dead can't rise. Nobody else needs them: the players' own clients keep heroes out.</summary>
    public Scenery Yard { get; init; } = Scenery.None;

    /// <summary>What can be built at home, by the item that it is built from.</summary>
    public IReadOnlyDictionary<int, Placeable> Placeables { get; init; } = new Dictionary<int, Placeable>();

    /// <summary>How often the server sends the steps of units. Clients let a unit reach each new point in about this time.</summary>
    public TimeSpan PushInterval { get; init; } = TimeSpan.FromMilliseconds(200);

    public Raid Home => Raids[0];

    public Raid? FindRaid(int id) => Raids.FirstOrDefault(raid => raid.Id == id);

    /// <summary>Reads the tables of a packed world, and the scenes where creatures wander.</summary>
    public static GameRules FromTables(string folder)
    {
        TableFiles.Load(folder);
        var job = ConfigLoader.GetJobConfigByIndex(0);
        var state = JobStateConfig.GetConfig(job.JobStateID)!;
        var cells = (int)(GameConfig.HomeLength / GameConfig.GridLength);
        var raids = Enumerable.Range(0, RaidConfig.count).Select(row => ReadRaid(row, folder));
        var home = SceneConfig.GetConfig(RaidConfig.GetConfig(RaidConfig.Home)!.SceneId)?.SceneFileClient ?? "";
        return new GameRules
        {
            Folder = folder,
            Raids = [.. raids.OrderBy(raid => raid.Id != RaidConfig.Home)],
            HeroId = (int)job.Id,
            HeroHp = (int)state.BornHp,
            HeroHunger = (int)state.BornHunger,
            HeroThirst = (int)state.BornThirst,
            LevelSteps = [.. state.Exp.Take((int)state.LvMax - 1)],
            MapId = (int)RaidConfig.World,
            Road = ReadRoad,
            PetIds = GameConfig.PetIdMinusUserId,
            FirstCell = 1 - cells / 2,
            LastCell = cells / 2,
            Blocked = Scenery.BlockedInYard(folder, home),
            Yard = Scenery.Read(folder, home),
            Placeables = Placeable.FromTables().ToDictionary(kind => kind.Item),
            PushInterval = TimeSpan.FromSeconds(GameConfig.ServerPushInterval),
        };
    }

    static Raid ReadRaid(int row, string folder)
    {
        var raid = ConfigLoader.GetRaidConfigByIndex(row);
        var scene = SceneConfig.GetConfig(raid.SceneId)!;
        uint[] homes = [RaidConfig.neighbor1, RaidConfig.neighbor2];
        var isForClans = raid.Id == GameConfig.ClanRaidId;
        var isPublic = raid.RaidType == PlayersFight || isForClans;
        return new Raid((int)raid.Id, (int)scene.Id, scene.EnterPos[0], scene.EnterPos[1])
        {
            Edge = scene.FieldEdge / 2 + Raid.Overstep,
            IsPublic = isPublic,
            IsForClans = isForClans,
            RoundTime = raid.MaxRaidTime,
            Room = (int)raid.Weight,
            Neighbor = Array.IndexOf(homes, raid.Id) + 1,
            OpenTime = raid.DestroyTime,
            Level = (int)raid.RequireLevel,
            Gear = (int)raid.RequireItem,
            IsRiddenTo = raid.RequireVehicle != 0,
            Scenery = isPublic || scene.Enemy is [_, ..] ? Scenery.Read(folder, scene.SceneFileClient ?? "") : Scenery.None,
        };
    }

    static MarchCost? ReadRoad(int from, int to, float part)
    {
        if (RaidConfig.GetConfig((uint)from) is not { } start || RaidConfig.GetConfig((uint)to) is not { } end) return null;
        return MarchCost.RowOf(MarchCost.Distance(start, end) * part) is { } row ? MarchCost.Of(row, start, end) : null;
    }
}
