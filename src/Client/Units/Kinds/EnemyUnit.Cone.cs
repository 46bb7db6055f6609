using JqClient.Effect;

namespace Mox.Units;

// The cone on the ground that shows where an enemy would see a sneaking hero.
public partial class EnemyUnit
{
    EffectData? scanEffect;

    public void ShowScanArea()
    {
        if (enemyConfig is { DetectAngle: > 0, DetectRadius: > 0 } row) ShowScanArea((int)row.DetectAngle, row.DetectRadius);
    }

    /// <summary>There are cones of four angles; with any other angle the present cone stays.</summary>
    public void ShowScanArea(int angle, float radius)
    {
        var cone = angle switch
        {
            60 => EffectConfig.saomiao60,
            90 => EffectConfig.saomiao90,
            120 => EffectConfig.saomiao120,
            360 => EffectConfig.saomiao360,
            _ => 0u,
        };
        if (cone != 0)
        {
            EffectMgr.Instance.StopEffectAndSetCache(scanEffect);
            scanEffect = PlayOnSelf(cone);
        }
        scanEffect?.LocalScale = new Vector3(radius);
        scanEffect?.ShowEffect(true);
    }

    public void HideScanArea() => scanEffect?.ShowEffect(false);

    EffectData? PlayOnSelf(uint effect) => EffectMgr.Instance.PlayEffectsForUnit(this, effect, LocalPosition, false, 0, 0);
}
