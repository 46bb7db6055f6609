using System.Text.Json.Nodes;
using static Nerrin.Server.SceneNode;

namespace Nerrin.Server;

/// <summary>
/// The part of a level that the server needs: the events of its rooms that bring enemies or loot. Only rooms with a box collider count.
/// </summary>
static class Level
{
    public sealed record Room(Matrix4x4 ToLocal, Vector3 Size, List<Spawn> Spawns, List<Find> Finds)
    {
        /// <summary>
        /// A hero counts as inside while he is still this many metres outside, since the client enters a room with the step that is about to cross its border.
        /// </summary>
        const float Step = 1;

        public bool Holds(Vector2 at) => Vector3.Abs(Vector3.Transform(new Vector3(at.X, 0, at.Y), ToLocal)) - Size / 2 is { X: <= Step, Z: <= Step };
    }

    /// <summary>An event that brings groups of enemies, one after the other.</summary>
    /// <param name="Weights">If given, only one group comes, chosen at random by these weights.</param>
    /// <param name="Interval">Seconds from one group to the next.</param>
    /// <param name="Threshold">The next group waits until at most this many enemies are left.</param>
    public sealed record Spawn(Group[] Groups, double[]? Weights = null, bool IsShuffled = false, float Interval = 0, int Threshold = int.MaxValue);

    /// <param name="Radius">If above 0, the enemies appear at random points within this distance of the centre instead of on their marks. If there is
    /// no centre, they appear around the hero.</param>
    /// <param name="Guards">Who protects the first enemy of the group; null if nobody does.</param>
    public sealed record Group(float Delay, Mark[] Marks, float Radius, Vector2? Centre, Guards? Guards);

    /// <summary>Enemies that come in waves to protect another one, for as long as it lives.</summary>
    /// <param name="Kinds">The kinds that may come in each wave. If there are more waves than lists, they start again with the first.</param>
    /// <param name="Elites">The kinds that replace a guard, with the chance EliteRate.</param>
    public sealed record Guards(uint[][] Kinds, uint[] Elites, float EliteRate, int Number, int Waves, float Interval, float Spacing);

    public sealed record Mark(uint Enemy, Vector2 At, float Angle);

    /// <summary>Something that drops near a point, either by itself or out of something that breaks.</summary>
    /// <param name="Interval">After this many seconds there is another one, unless the last one is still there; 0 for one a day.</param>
    public sealed record Find(ItemCount[] Items, Vector2 At, float Radius, float Delay, int Interval = 0);

    static List<SceneNode> PartsOf(SceneNode scene, int raid) =>
        scene.Tree.FirstOrDefault(node => node.Name == $"{raid}" && node.Component("SceneStageInfo") != null)?.Tree.ToList() ?? [];

    /// <summary>Finds a part by the last name of its path. A path that leads nowhere is reported by the client.</summary>
    static SceneNode? PartAt(List<SceneNode> parts, JsonNode? path) => parts.Find(part => part.Name == ((string?)path)?.Split('/')[^1]);

    /// <summary>What lies in the level as soon as a hero arrives.</summary>
    public static List<Find> Runes(SceneNode scene, int raid)
    {
        var parts = PartsOf(scene, raid);
        return [.. from part in parts
                   let mark = part.Component("RuneSpawnPosition")
                   where mark != null
                   let returns = (bool?)Member(mark, "CanRespawn") == true
                   let item = new ItemCount((int?)Member(mark, "ConsumableId") ?? 0, 1)
                   select new Find([item], (PartAt(parts, Member(mark, "Position")) ?? part).Ground, 0, 0, returns ? Math.Max(1, (int)Number(mark, "RespawnTimeInterval")) : 0)];
    }

    public static List<Room> Read(SceneNode scene, int raid)
    {
        var parts = PartsOf(scene, raid);
        List<Room> rooms = [];
        foreach (var node in parts)
        {
            if (node.Component("SceneRoom") == null || node.Component("BoxCollider") is not { } box || !Matrix4x4.Invert(node.Place, out var toLocal)) continue;
            var events = node.Tree.SelectMany(part => part.Components).ToList();
            rooms.Add(new Room(toLocal, Triple(Member(box, "size"), 1), [.. events.Select(SpawnOf).OfType<Spawn>()], [.. events.Select(FindOf).OfType<Find>()]));
        }
        return rooms.FindAll(room => room.Spawns.Count + room.Finds.Count > 0);

        SceneNode? Part(JsonNode? path) => PartAt(parts, path);
        Group[] Groups(IEnumerable<JsonNode?> paths) => [.. paths.Select(Part).OfType<SceneNode>().Select(GroupOf)];
        Group[] Listed(JsonNode e, string member) => Groups(Entries(Member(e, member)));

        Spawn? SpawnOf(JsonNode e) => TypeOf(e) switch
        {
            "EnemySpawnEvent" => new(Groups([Member(e, "Group")])),
            "EnemyIntervalSpawnEvent" => new(Listed(e, "Groups"), Interval: Number(e, "duration")),
            "EnemyRandomGroupSpawnEvent" => new(Listed(e, "Groups"), Weights: [.. Entries(Member(e, "weights")).Select(weight => (double)weight)]),
            "EnemyAutoSequentialSpawnEvent" => new(Listed(e, "SpawnGroups"), Threshold: (int)Number(e, "Threshold")),
            "EnemyAutoRandomSpawnEvent" => new(Listed(e, "SpawnGroups"), IsShuffled: true, Threshold: (int)Number(e, "Threshold")),
            _ => null,
        };

        Find? FindOf(JsonNode e) => TypeOf(e) switch
        {
            "RuneLootEvent" when Part(Member(e, "position")) is { } place => Lying(e, place, [new((int?)Member(e, "ConsumableId") ?? 0, 1)]),
            "BreakableObjectsEvent" when Part(Member(e, "PositionTransform")) is { } place =>
                Lying(e, place, [.. Entries(Member(e, "LootConsumableId")).Zip(Entries(Member(e, "LootCount")), (item, count) => new ItemCount((int)item, (int)count))]),
            _ => null,
        };

        static Find Lying(JsonNode e, SceneNode place, ItemCount[] items) => new(items, place.Ground, Number(e, "LootRadius"), Number(e, "DelayTime"));
    }

    static Group GroupOf(SceneNode node)
    {
        var data = node.Components.FirstOrDefault(part => TypeOf(part).EndsWith("SpawnGroup", StringComparison.Ordinal)) ?? new JsonObject();
        var marks = from part in node.Tree
                    let mark = part.Component("EnemySpawnPosition")
                    where mark != null
                    select new Mark((uint?)Member(mark, "enemyTypeID") ?? 0, part.Ground, float.RadiansToDegrees(MathF.Atan2(part.Place.M31, part.Place.M33)));
        var centre = Triple(Member(data, "CenterPos"), 0);
        return new Group(Number(data, "delayTime"), [.. marks], Number(data, "Radius"), (bool?)Member(data, "UseUnitPos") == true ? null : new(centre.X, centre.Z), GuardsOf(data));
    }

    static Guards? GuardsOf(JsonNode data)
    {
        uint[] Ids(string list) => [.. Entries(Member(data, list)).Select(id => (uint)id)];
        uint[][] kinds = [.. Enumerable.Range(0, 4).Select(list => Ids($"EnemyIdList{list}")).Where(list => list.Length > 0)];
        if (kinds.Length == 0) return null;
        var elites = Ids("BadMonsterIdElites");
        return new Guards(kinds, elites, elites.Length > 0 && (bool?)Member(data, "IsTransformToElite") == true ? Number(data, "BadMonsterRate") : 0,
            (int)Number(data, "MonsterNum"), (int)Number(data, "WaveNum"), Number(data, "Interval"), Number(data, "Spacing"));
    }

    static float Number(JsonNode component, string name) => (float?)Member(component, name) ?? 0;
}
