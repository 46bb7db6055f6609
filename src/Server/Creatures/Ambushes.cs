namespace Nerrin.Server;

/// <summary>When the player last found each thing in a level. A thing is identified by its raid and its position there.</summary>
sealed class Finds
{
    public Dictionary<string, int> Days { get; init; } = [];

    /// <summary>
    /// The things that come back after a while, each with the time when it was last found, in seconds since 1970. All others come back once a day.
    /// </summary>
    public Dictionary<string, int> Times { get; init; } = [];
}

/// <summary>
/// Brings the enemies of a level's rooms once per visit, and their loot once a day; also drops what lies in a level from the start. No request says
/// that a hero has entered a room, so the server goes by his last known position, which the scripts of these rooms make the client report.
/// </summary>
sealed class Ambushes : Feature
{
    /// <summary>How many random spots are tried to find a free one.</summary>
    const int TriesForASpot = 8;

    /// <summary>
    /// What is still to come in a place: the rooms that no hero has entered yet, and the events that are running. Each event yields the time of its next step.
    /// </summary>
    sealed class Stage
    {
        public List<Level.Room> Rooms = [];
        public readonly List<IEnumerator<DateTimeOffset>> Running = [];
    }

    readonly Dictionary<int, List<Level.Room>> levels = [];
    readonly Dictionary<int, List<Level.Find>> runes = [];

    public override void Start()
    {
        Listen<HeroMoved>(news => Notice(news.Player));
        Listen<HeroArrived>(news => Lay(news.Player, runes.GetValueOrDefault(news.Player.Raid.Id) ?? []));
    }

    public override void Open(Place place)
    {
        if (Rules.Folder == null || SceneConfig.GetConfig((uint)place.Raid.SceneId)?.SceneFileClient is not { } scene) return;
        if (!levels.TryGetValue(place.Raid.Id, out var rooms))
        {
            var level = SceneNode.Read(Rules.Folder, scene);
            rooms = levels[place.Raid.Id] = Level.Read(level, place.Raid.Id);
            runes[place.Raid.Id] = Level.Runes(level, place.Raid.Id);
        }
        Arm(place, place.Memory == null ? rooms : rooms.Where((_, i) => place.Memory.Rooms.Contains(i)));
    }

    /// <summary>Remembers only the rooms that no hero has entered yet. If the server ends during an ambush, the rest of that ambush is dropped.</summary>
    public override void Remember(Place place, Memory memory)
    {
        if (levels.TryGetValue(place.Raid.Id, out var rooms)) memory.Rooms.AddRange(place.Note<Stage>().Rooms.Select(room => rooms.IndexOf(room)));
    }

    /// <summary>Sets the rooms to wait for a hero.</summary>
    public void Arm(Place place, IEnumerable<Level.Room> rooms) => place.Note<Stage>().Rooms.AddRange(rooms);

    /// <summary>Drops these things for the hero. Those that come back do so until he leaves.</summary>
    public void Lay(Player player, IEnumerable<Level.Find> finds) =>
        player.Place.Note<Stage>().Running.AddRange(finds.Select(find => Drop(find, player.Uid, player.Place)));

    public override void Tick()
    {
        foreach (var place in World.Places) place.Note<Stage>().Running.RemoveAll(steps => steps.Current <= TimeIn(place) && !steps.MoveNext());
    }

    void Notice(Player player)
    {
        var stage = player.Place.Note<Stage>();
        foreach (var room in stage.Rooms.FindAll(room => room.Holds(player.Position)))
        {
            stage.Rooms.Remove(room);
            stage.Running.AddRange(room.Spawns.Select(spawn => Bring(spawn, player, player.Place)));
            Lay(player, room.Finds);
        }
    }

    IEnumerator<DateTimeOffset> Bring(Level.Spawn spawn, Player hero, Place place)
    {
        List<Creature> come = [];
        foreach (var group in InOrder(spawn))
        {
            yield return TimeIn(place).AddSeconds(group.Delay);
            var before = come.Count;
            foreach (var mark in group.Marks)
            {
                var at = group.Radius > 0 ? Around(group.Centre ?? hero.Position, group.Radius, place) : mark.At;
                if (EnemyConfig.GetConfig(mark.Enemy) is { } row) come.Add(Get<Creatures>().Add(place, row, at, mark.Angle));
            }
            for (var wave = 0; wave < group.Guards?.Waves && come.Count > before && come[before].IsAlive; wave++)
            {
                come.AddRange(GuardsFor(come[before], group.Guards, wave));
                yield return TimeIn(place).AddSeconds(group.Guards.Interval);
            }
            yield return TimeIn(place).AddSeconds(spawn.Interval);
            while (come.Count(creature => creature.IsAlive) > spawn.Threshold) yield return TimeIn(place);
        }
    }

    /// <summary>Brings one wave of guards, in a ring around the enemy that they protect.</summary>
    Creature[] GuardsFor(Creature ward, Level.Guards guards, int wave)
    {
        var kinds = guards.Kinds[wave % guards.Kinds.Length];
        return [.. from i in Enumerable.Range(0, guards.Number)
                   let list = World.Random.NextSingle() < guards.EliteRate ? guards.Elites : kinds
                   let row = EnemyConfig.GetConfig(list[World.Random.Next(list.Length)])
                   where row != null
                   let at = ward.Position + Fighter.Direction(ward.Angle + 360f * i / guards.Number) * guards.Spacing
                   select Get<Creatures>().Add(ward.Place, row, at, ward.Angle)];
    }

    IEnumerable<Level.Group> InOrder(Level.Spawn spawn)
    {
        if (spawn.Weights is not { } weights) return spawn.IsShuffled ? [.. spawn.Groups.OrderBy(_ => World.Random.Next())] : spawn.Groups;
        var roll = World.Random.NextDouble() * weights.Sum();
        return [.. spawn.Groups.Zip(weights).SkipWhile(entry => (roll -= entry.Second) >= 0).Take(1).Select(entry => entry.First)];
    }

    IEnumerator<DateTimeOffset> Drop(Level.Find find, long hero, Place place)
    {
        yield return TimeIn(place).AddSeconds(find.Delay);
        do
        {
            // While the hero is disconnected or his client is loading, the loot waits for him.
            while (place.Awaited.ContainsKey(hero) || Finder() is { IsReady: false }) yield return TimeIn(place);
            if (Finder() is not { } finder) yield break;
            if (IsDue(finder)) Get<Loots>().Drop(finder, find.Items, Around(find.At, find.Radius, place));
            yield return TimeIn(place).AddSeconds(1);
        }
        while (find.Interval > 0);

        bool IsDue(Player finder)
        {
            var (found, spot) = (finder.Account.Saved<Finds>(), FormattableString.Invariant($"{place.Raid.Id} {find.At.X:0.0} {find.At.Y:0.0}"));
            var (times, now) = find.Interval == 0 ? (found.Days, Today) : (found.Times, Seconds);
            var last = times.GetValueOrDefault(spot);
            if (find.Interval == 0 ? last == now : now < last + find.Interval || Get<Loots>().Lies(finder, find.Items[0].Item, find.At)) return false;
            times[spot] = now;
            return true;
        }

        Player? Finder() => place.Players.Find(player => player.Uid == hero);
    }

    /// <summary>A random spot around the centre, clear of solid things if possible.</summary>
    Vector2 Around(Vector2 centre, float radius, Place place) => Enumerable.Range(0, TriesForASpot)
        .Select(_ => centre + Fighter.Direction(World.Random.Next(360)) * radius * MathF.Sqrt(World.Random.NextSingle()))
        .FirstOrDefault(at => place.Raid.Scenery.IsFree(at, at, radius: 0.4f), centre);
}
