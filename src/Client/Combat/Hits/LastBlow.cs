namespace Mox.Engine;

/// <summary>
/// Shows the blow that ends a fight from near and in slow motion: the one that kills the strongest enemy of a place, or the last of several enemies.
/// The own hero's death is shown so too. Where players meet, the time isn't slowed, and only the camera turns to a strong enemy that has fallen.
/// </summary>
sealed class LastBlow : Singleton<LastBlow>
{
    const int Several = 3;

    /// <summary>How many enemies have fallen since the hero came to this place, or since the last time that such a blow was shown.</summary>
    int fallen;

    public LastBlow() => EventConstants.LOAD_COMPLETE.Listen(_ => fallen = 0);

    public void Fell(BaseUnit unit)
    {
        if (Data.cameraManager is not { } camera || Data.myPlayerUnit is not { } hero || Data.IsAmongPlayers && (hero.IsDead || !unit.isBoss)) return;
        if (unit == hero)
        {
            camera.EnemyDeathFocus(false);
            return;
        }
        if (!Foes.WasFoe(unit)) return;
        fallen++;
        if (!unit.isBoss && (fallen < Several || Data.playerUnits.GetUnits().Exists(Foes.IsFoe))) return;
        fallen = 0;
        camera.finalEnemyPos = unit.UpBodyPosition;
        camera.EnemyDeathFocus(true);
    }
}
