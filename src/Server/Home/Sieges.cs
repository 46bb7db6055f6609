namespace Nerrin.Server;

sealed class Siege
{
    /// <summary>Whether the prowlers are at the player's home. They stay until they are killed.</summary>
    public bool IsOn { get; set; }

    public int Left { get; set; }

    /// <summary>Whether this is one of the waves that come when friends are together, so that beating it counts.</summary>
    public bool IsWave { get; set; }

    /// <summary>Whether the prowlers' leader is with them.</summary>
    public bool HasLeader { get; set; }

    /// <summary>When the next prowlers come, in seconds since 1970.</summary>
    public int NextAt { get; set; }

    public void Begin(int prowlers) => (IsOn, Left, IsWave, HasLeader) = (true, prowlers, false, false);
}

/// <summary>The last of the prowlers at the player's home has been killed.</summary>
/// <param name="IsWave">Whether this was one of the waves that come when friends are together.</param>
sealed record HomeDefended(Player Player, bool IsWave = false);

/// <summary>
/// Sends prowlers to the player's home once a day, at the time that the map shows. Newcomers are left in peace until the guide has told them about prowlers.
/// </summary>
sealed class Sieges : Feature
{
    /// <summary>The rows of the prowlers and of their leader in the enemy table.</summary>
    const uint Prowler = 10702007, Leader = 10702009;

    /// <summary>The steps of the guide that ask the player to fight the first prowler, and later a whole day's horde.</summary>
    public const uint FirstDefence = 12705201;
    const uint Horde = 12700106;

    const int Day = 86400;

    /// <summary>The seconds until the first prowlers come by themselves, and the longest wait for a player whose guide asks him to fight them.</summary>
    const int FirstPeace = Day / 4, SoonEnough = 300;

    /// <summary>The number of prowlers grows by one each time the hero gains this many levels.</summary>
    const int LevelsForOneMore = 3;

    const int GuestText = 5300012;

    /// <summary>
    /// Where the first prowler stands: on the path in front of the garden fence, in plain view of a returning hero, but too far from the entrance to
    /// see him there. The others stand around it. If the hero is already at home, they rise farther away.
    /// </summary>
    static readonly Vector2 Spot = new(-5.3f, -3.2f);
    const float Radius = 1.6f;

    public override void Start()
    {
        Listen<CreatureDied>(death => CountDead(death.Creature));
        Listen<StructureHit>(WearDown);
        // Usually the player gets this goal in the wild, and finds the first prowler when he comes home.
        Listen<GuideStepTaken>(goal =>
        {
            if (goal.Step != FirstDefence || !goal.Player.HasArrived || !Get<Places>().IsAtHome(goal.Player)) return;
            var siege = goal.Player.Account.Saved<Siege>();
            siege.Begin(1);
            ComeUpon(goal.Player, siege);
        });
    }

    void CountDead(Creature dead)
    {
        if (dead.Kind is not (Prowler or Leader) || Get<Places>().Host(dead.Place) is not { } host || host.Account.Saved<Siege>() is not { IsOn: true } siege) return;
        siege.Left = Prowlers(host);
        siege.IsOn = siege.Left > 0;
        siege.HasLeader &= dead.Kind != Leader;
        siege.IsWave &= dead.IsEarned;
        if (!siege.IsOn) Announce(new HomeDefended(host, siege.IsWave));
    }

    /// <summary>Sends a wave of the dead to the host's home while friends are there: as many as on an ordinary day, and some more.</summary>
    public void Send(Player host, int more, bool withLeader = false)
    {
        var siege = host.Account.Saved<Siege>();
        siege.Begin(Strength(host) + more);
        (siege.IsWave, siege.HasLeader) = (true, withLeader);
        ComeUpon(host, siege);
    }

    static int Strength(Player player) => 1 + player.Hero.level / LevelsForOneMore;

    public override void BeforeScene(Player player, S2C_sceneInfo scene)
    {
        var siege = player.Account.Saved<Siege>();
        var guide = player.Account.Saved<Guide>();
        if (!guide.HasReached(FirstDefence))
        {
            siege.NextAt = 0;
            if (!Get<Places>().IsAtHome(player)) return;
            // This early in the guide, the dead come only when friends are together. The siege continues if there are still prowlers or
            // friends when the player returns.
            siege.IsOn &= Prowlers(player) > 0 || player.Place.PlayersMeet;
            if (siege.IsOn) Bring(player, siege);
            return;
        }
        // A player who is already at home sees the prowlers come.
        var comes = !player.HasArrived || !Get<Places>().IsAtHome(player);
        if (guide.AsksFor(FirstDefence) && !siege.IsOn && comes) siege.Begin(1);
        if (siege.NextAt == 0) siege.NextAt = Seconds + FirstPeace;
        // A player whose guide asks him to fight the prowlers doesn't have to wait a whole day for them.
        if (guide.AsksFor(Horde) && !siege.IsOn) siege.NextAt = Math.Min(siege.NextAt, Seconds + SoonEnough);
        if (comes) Arrive(player, siege);
        (scene.homeEnemyArrived, scene.homeEnemyNextTime, scene.homeEnemyNextCount) = (siege.IsOn, siege.NextAt, Strength(player));
        if (siege.IsOn && comes && Get<Places>().IsAtHome(player)) Bring(player, siege);
    }

    /// <summary>Brings prowlers even while the player is at home.</summary>
    public override void Tick()
    {
        foreach (var player in World.Players.Where(player => player.IsReady && Get<Places>().IsAtHome(player)))
        {
            var siege = player.Account.Saved<Siege>();
            if (siege.IsOn && !player.Place.PlayersMeet) Thin(player, siege);
            if (siege.NextAt > 0 && Seconds >= siege.NextAt && !siege.IsOn && Arrive(player, siege)) ComeUpon(player, siege);
        }
    }

    /// <summary>Brings the prowlers while the player is at home. He and his guests get a moment to look around.</summary>
    void ComeUpon(Player player, Siege siege)
    {
        foreach (var hero in player.Place.Present) Get<Shelter>().Begin(hero);
        // The host's client warns him by itself.
        player.Place.Tell(ServerPushId.SYNC_ONE_MESSAGE_ID, new IntInfo { value = GuestText }, except: player);
        Bring(player, siege);
    }

    bool Arrive(Player player, Siege siege)
    {
        if (Seconds < siege.NextAt) return false;
        siege.Begin(Strength(player));
        siege.NextAt += ((Seconds - siege.NextAt) / Day + 1) * Day;
        return true;
    }

    static IEnumerable<Creature> Besiegers(Player host) => Creatures.In(host.Place).OfType<Creature>().Where(creature => creature is { IsAlive: true, Kind: Prowler or Leader });

    static int Prowlers(Player host) => Besiegers(host).Count();

    static bool HasLeader(Player host) => Besiegers(host).Any(creature => creature.Kind == Leader);

    /// <summary>Once the host's friends have left, keeps only as many of the dead as come for one hero. Their leader is the first to go.</summary>
    void Thin(Player host, Siege siege)
    {
        siege.Left = Math.Min(siege.Left, Strength(host));
        foreach (var coward in Besiegers(host).OrderBy(creature => creature.Kind == Leader).Skip(siege.Left)) (coward.GoesAt, coward.Successor) = (TimeIn(host.Place), null);
        siege.HasLeader = HasLeader(host);
    }

    /// <summary>Puts the missing prowlers into the home.</summary>
    void Bring(Player player, Siege siege)
    {
        if (!player.Place.PlayersMeet) Thin(player, siege);
        var there = Prowlers(player);
        if (EnemyConfig.GetConfig(Prowler) is not { } row || there > 0 && there >= siege.Left) return;
        var middle = Creatures.OutOfSight(player.Place, row, Spot);
        // The second ring around that point has room for twice as many as the first, and so on.
        var around = new[] { 1, 2, 3, 4 }.SelectMany(ring => Enumerable.Range(0, 6 * ring).Select(i => middle + Fighter.Direction(i * 60f / ring) * Radius * ring));
        // Unless there is no room elsewhere, they don't rise behind a wall or fence, or where they see none to attack.
        var sight = EnemyAIConfig.GetConfig(row.BehaviourId)?.ViewRadius ?? 0;
        var walls = new HomePlan(Rules, player.Account.Saved<House>()).Walls;
        var free = around.Prepend(middle).Where(at => Rules.Yard.IsFree(at, at, radius: 0.4f) && Creatures.OutOfSight(player.Place, row, at) == at)
            .OrderBy(at => !walls.IsFree(middle, at, radius: 0.4f)).ThenBy(at => walls.IsFree(at, at, sight - GameConfig.GridLength / 2f));
        var spots = free.DefaultIfEmpty(middle).Take(Math.Max(1, siege.Left - there)).ToArray();
        siege.Left = there + spots.Length;
        foreach (var at in spots) Get<Creatures>().Add(player.Place, siege.HasLeader && !HasLeader(player) ? EnemyConfig.GetConfig(Leader) ?? row : row, at);
    }

    static void WearDown(StructureHit hit)
    {
        if (hit.Player.Account.Saved<House>().Pieces.FirstOrDefault(piece => piece.unitId == hit.UnitId) is not { } piece) return;
        if (GeneralBuildingConfig.Of(piece.itemId) is not { EnemyAttackAble: true } row) return;
        piece.hp = Math.Max(0, row.HitPoints(piece.hp) - hit.Damage);
        hit.Player.Place.Tell(ServerPushId.BUILDING_INFO, piece, except: hit.Player);
    }
}
