using System;
using System.Linq;
using System.Numerics;
using Jq.ConfigGen;
using map;

namespace Nerrin.Server;

sealed class Siege
{
    /// <summary>Something has followed him home, and stays until it is killed.</summary>
    public bool IsOn { get; set; }

    /// <summary>When the next one comes by itself, in seconds since 1970.</summary>
    public int NextAt { get; set; }
}

/// <summary>Who has killed in the wild finds a prowler at his walls when he comes home; one also comes each day. A newcomer's home is at peace until the guide has told him of it.</summary>
sealed class Sieges : Feature
{
    /// <summary>Its row in the enemy table.</summary>
    const uint Prowler = 10702007;

    /// <summary>The step of the guide that sends him after the first one.</summary>
    const uint FirstDefence = 12705201;

    const int Day = 86400, FirstPeace = Day / 4;

    /// <summary>Beside the first house: it is seen from the entrance, but does not see that far.</summary>
    static readonly Vector2 Spot = new(5.6f, 2.85f);

    public override void Start()
    {
        Listen<EnemyKilled>(kill => kill.Killer.Account.Saved<Siege>().IsOn = !Get<Places>().IsAtHome(kill.Killer));
        Listen<StructureHit>(WearDown);
    }

    public override void BeforeScene(Player player, S2C_sceneInfo scene)
    {
        var siege = player.Account.Saved<Siege>();
        var guide = player.Account.Saved<Guide>();
        if (!guide.HasReached(FirstDefence))
        {
            (siege.IsOn, siege.NextAt) = (false, 0);
            return;
        }
        if (guide.Step == FirstDefence) siege.IsOn = true;
        if (siege.NextAt == 0) siege.NextAt = Seconds + FirstPeace;
        if (Seconds >= siege.NextAt) (siege.IsOn, siege.NextAt) = (true, siege.NextAt + ((Seconds - siege.NextAt) / Day + 1) * Day);
        (scene.homeEnemyArrived, scene.homeEnemyNextTime, scene.homeEnemyNextCount) = (siege.IsOn, siege.NextAt, 1);
        if (scene.homeEnemyArrived && Get<Places>().IsAtHome(player) && EnemyConfig.GetConfig(Prowler) is { } row)
            Get<Creatures>().Add(player.Place, row, Spot, angle: 270);
    }

    static void WearDown(StructureHit hit)
    {
        if (hit.Player.Account.Saved<House>().Pieces.FirstOrDefault(piece => piece.unitId == hit.UnitId) is not { } piece) return;
        if (GeneralBuildingConfig.GetConfig(ItemConfig.GetConfig((uint)piece.itemId)?.RelatedId ?? 0) is not { EnemyAttackAble: true } row) return;
        piece.hp = Math.Max(0, (piece.hp == Buildings.Unharmed ? (int)row.Durability : piece.hp) - hit.Damage);
    }
}
