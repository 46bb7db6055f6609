using States = Jq.ConfigGen.UnitStateConfig.TwoDimRow;

namespace Mox.Units;

// A creature that can't be seen is only haze.
public partial class EnemyUnit
{
    /// <summary>A row of the table Buff.</summary>
    const uint Haze = 1611;

    void ShowHaze(bool hides)
    {
        // One whose model has yet to come is hidden when it has.
        if (!CanUseRes || ClientData.HasState((uint)States.InvisibleS) == hides) return;
        ClientData.SetState((uint)States.InvisibleS, hides);
        var game = GameDataMgr.Instance;
        if (hides && game.AutoCheckLockUnitId == Pid) game.AutoCheckLockUnitId = 0;
        TellHud("SetActive", !hides && !IsDead);
        List<BuffViewData> haze = [new() { Id = Haze, ReleaserId = Pid, ExpireTime = game.GetClientSeconds() + (BuffConfig.GetConfig(Haze)?.Duration ?? 0) }];
        if (hides) FightManager.AddBuffList(Pid, haze);
        else FightManager.RemoveBuffList(Pid, haze);
    }
}
