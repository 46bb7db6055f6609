namespace Mox.Engine;

/// <summary>
/// The blow that ends a fight is seen from near and slowly: the one that fells a place's master, or the last of several enemies.
/// So is the hero's own end. Where players meet, only the camera turns to a fallen master: time goes on for all.
/// </summary>
sealed class LastBlow : Singleton<LastBlow>
{
    const int Several = 3;

    /// <summary>Enemies, since the hero came to this place or since the last such blow.</summary>
    int fallen;

    public LastBlow() => EventConstants.LOAD_COMPLETE.Listen(_ => fallen = 0);

    public void Fell(BaseUnit unit)
    {
        var game = GameDataMgr.Instance;
        if (game.cameraManager is not { } camera || game.myPlayerUnit is not { } hero || game.IsInPvpRaid && (hero.IsDead || !unit.isBoss)) return;
        if (unit == hero)
        {
            camera.EnemyDeathFocus(false);
            return;
        }
        if (!Foes.WasFoe(unit)) return;
        fallen++;
        if (!unit.isBoss && (fallen < Several || game.playerUnits.GetUnits().Exists(Foes.IsFoe))) return;
        fallen = 0;
        camera.finalEnemyPos = unit.UpBodyPosition;
        camera.EnemyDeathFocus(true);
    }
}
