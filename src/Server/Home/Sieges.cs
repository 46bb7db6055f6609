namespace Nerrin.Server;

sealed class Siege
{
    /// <summary>They have come, and stay until they are killed.</summary>
    public bool IsOn { get; set; }

    /// <summary>How many of them are left.</summary>
    public int Left { get; set; }

    /// <summary>When the next ones come, in seconds since 1970.</summary>
    public int NextAt { get; set; }
}

/// <summary>Each day prowlers come to his walls, by the clock that the map shows. A newcomer's home is at peace until the guide has told him of it.</summary>
sealed class Sieges : Feature
{
    /// <summary>Its row in the enemy table.</summary>
    const uint Prowler = 10702007;

    /// <summary>The steps of the guide that send him after the first one, and after those of a day.</summary>
    const uint FirstDefence = 12705201, Horde = 12700106;

    const int Day = 86400, FirstPeace = Day / 4, SoonEnough = 300, LevelsForOneMore = 3;

    /// <summary>Beside the first house: it is seen from the entrance, but does not see that far. The others stand around it.</summary>
    static readonly Vector2 Spot = new(5.6f, 2.85f);
    const float Radius = 1.6f;

    public override void Start()
    {
        Listen<EnemyKilled>(kill =>
        {
            var siege = kill.Killer.Account.Saved<Siege>();
            if (kill.Kind == Prowler && siege.IsOn && Get<Places>().IsAtHome(kill.Killer)) siege.IsOn = --siege.Left > 0;
        });
        Listen<StructureHit>(WearDown);
    }

    static int Strength(Player player) => 1 + player.Hero.level / LevelsForOneMore;

    public override void BeforeScene(Player player, S2C_sceneInfo scene)
    {
        var siege = player.Account.Saved<Siege>();
        var guide = player.Account.Saved<Guide>();
        if (!guide.HasReached(FirstDefence))
        {
            (siege.IsOn, siege.NextAt) = (false, 0);
            return;
        }
        if (guide.Step == FirstDefence && !siege.IsOn) (siege.IsOn, siege.Left) = (true, 1);
        if (siege.NextAt == 0) siege.NextAt = Seconds + FirstPeace;
        // Who is sent to meet them needs no whole day of patience.
        if (guide.Step == Horde && !siege.IsOn) siege.NextAt = Math.Min(siege.NextAt, Seconds + SoonEnough);
        Arrive(player, siege);
        (scene.homeEnemyArrived, scene.homeEnemyNextTime, scene.homeEnemyNextCount) = (siege.IsOn, siege.NextAt, Strength(player));
        if (siege.IsOn && Get<Places>().IsAtHome(player)) Bring(player, siege);
    }

    /// <summary>Whoever is at home sees them come.</summary>
    public override void Tick()
    {
        foreach (var player in World.Players.Where(player => player.IsReady && Get<Places>().IsAtHome(player)))
            if (player.Account.Saved<Siege>() is { NextAt: > 0 } siege && Seconds >= siege.NextAt && !siege.IsOn && Arrive(player, siege)) Bring(player, siege);
    }

    bool Arrive(Player player, Siege siege)
    {
        if (Seconds < siege.NextAt) return false;
        (siege.IsOn, siege.Left, siege.NextAt) = (true, Strength(player), siege.NextAt + ((Seconds - siege.NextAt) / Day + 1) * Day);
        return true;
    }

    /// <summary>Those who aren't there yet.</summary>
    void Bring(Player player, Siege siege)
    {
        var there = Creatures.In(player.Place).Count(dweller => dweller is Creature { IsAlive: true, Kind: Prowler });
        if (EnemyConfig.GetConfig(Prowler) is not { } row || there > 0 && there >= siege.Left) return;
        var free = Enumerable.Range(0, 12).Select(i => Spot + Fighter.Direction(i * 30) * Radius).Where(at => player.Place.Raid.Scenery.IsFree(Spot, at, radius: 0.4f));
        // Every other one, so that none stands in another, nor in the hero.
        var spots = free.Where((_, i) => i % 2 == 0).Prepend(Spot).Where(at => Vector2.Distance(at, player.Position) > Radius / 2).Take(Math.Max(1, siege.Left - there)).ToArray();
        siege.Left = there + spots.Length;
        foreach (var at in spots) Get<Creatures>().Add(player.Place, row, at, angle: 270);
    }

    static void WearDown(StructureHit hit)
    {
        if (hit.Player.Account.Saved<House>().Pieces.FirstOrDefault(piece => piece.unitId == hit.UnitId) is not { } piece) return;
        if (GeneralBuildingConfig.GetConfig(ItemConfig.GetConfig((uint)piece.itemId)?.RelatedId ?? 0) is not { EnemyAttackAble: true } row) return;
        piece.hp = Math.Max(0, (piece.hp == Buildings.Unharmed ? (int)row.Durability : piece.hp) - hit.Damage);
    }
}
