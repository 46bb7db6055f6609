using States = Jq.ConfigGen.UnitStateConfig.TwoDimRow;

namespace Mox.Units;

// An invisible creature shows only as haze.
public partial class EnemyUnit
{
    /// <summary>The row of the haze in the table Buff.</summary>
    const uint Haze = 1611;

    void ShowHaze(bool hides)
    {
        // A creature whose model is still loading is hidden when it has loaded.
        if (!CanUseRes || ClientData.HasState((uint)States.InvisibleS) == hides) return;
        ClientData.SetState((uint)States.InvisibleS, hides);
        if (hides && Data.AutoCheckLockUnitId == Pid) Data.AutoCheckLockUnitId = 0;
        TellHud("SetActive", !hides && !IsDead);
        List<BuffViewData> haze = [new() { Id = Haze, ReleaserId = Pid, ExpireTime = Data.GetClientSeconds() + (BuffConfig.GetConfig(Haze)?.Duration ?? 0) }];
        if (hides) FightManager.AddBuffList(Pid, haze);
        else FightManager.RemoveBuffList(Pid, haze);
    }
}
