using States = Jq.ConfigGen.UnitStateConfig.TwoDimRow;

namespace Mox.Units;

// What an enemy can see, and how it is seen itself. A cone on the ground shows where it would notice a sneaking hero; an invisible enemy is only a
// haze.
public partial class EnemyUnit
{
    EffectData? scanEffect;

    public void ShowScanArea()
    {
        if (enemyConfig is { DetectAngle: > 0, DetectRadius: > 0 } row) ShowScanArea((int)row.DetectAngle, row.DetectRadius);
    }

    /// <summary>Cones exist for four angles. With any other angle, the current cone stays.</summary>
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

    void ShowHaze(bool hides)
    {
        if (ClientData.HasState((uint)States.InvisibleS) == hides) return;
        ClientData.SetState((uint)States.InvisibleS, hides);
        var row = BuffConfig.GetConfig(BuffConfig.Haze);
        // The hero is still fighting this enemy, and mustn't wake another one in the meantime.
        if (hides && CurrentTarget.Ring == Pid) CurrentTarget.DropRing(wary: row?.Duration ?? 0);
        TellHud("SetActive", !hides && !IsDead);
        if (row == null) return;
        List<BuffViewData> haze = [new() { Id = row.Id, ReleaserId = Pid, ExpireTime = Data.GetClientSeconds() + row.Duration }];
        if (hides) FightManager.AddBuffList(Pid, haze);
        else FightManager.RemoveBuffList(Pid, haze);
    }
}
