namespace Mox.Engine;

/// <summary>
/// Shows the hit that ends a fight in close-up and slow motion. This is the hit that kills the strongest enemy of a place, or the last of several
/// enemies; the death of the player's hero is shown in the same way. Where players meet, there is no slow motion, and the camera only turns to a
/// strong enemy that has died.
/// </summary>
sealed class LastBlow : Singleton<LastBlow>
{
    const int Several = 3;

    /// <summary>How many enemies have died since the hero came to this place, or since the last time such a hit was shown.</summary>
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
