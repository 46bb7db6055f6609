using Jq.ConfigGen;
using Mox.Engine;
using Mox.Push;
using Nerrin.Client.Tests.Units;

namespace Nerrin.Client.Tests.Social;

public sealed class PushMgrTests : IDisposable, Platform.INotifications
{
    readonly Stage stage = new();
    readonly Platform.INotifications before = Platform.Notifications;
    readonly SortedDictionary<int, int> pending = [];

    public PushMgrTests() => Platform.Notifications = this;

    public void Dispose()
    {
        Platform.Notifications = before;
        stage.Dispose();
    }

    void Platform.INotifications.Schedule(int id, int seconds, int group, string text, string sound) => pending[id] = seconds;
    void Platform.INotifications.Cancel(int id) => pending.Remove(id);
    void Platform.INotifications.CancelAll() => pending.Clear();
    string? Platform.INotifications.Opened => null;
    void Platform.INotifications.ForgetOpened() { }

    static double In(double seconds) => GameDataMgr.Instance.GetClientSeconds() + seconds;

    /// <summary>The pending seconds by ID; the clock may have moved on by one.</summary>
    void Expect(params (uint Id, int Seconds)[] wanted)
    {
        Assert.Equal(wanted.Select(w => (int)w.Id).Order(), pending.Keys);
        foreach (var (id, seconds) in wanted) Assert.InRange(pending[(int)id], seconds - 1, seconds);
    }

    [Fact]
    public void A_countdown_schedules_only_what_is_over_a_minute_away_and_replaces_the_last_one()
    {
        PushMgr.Instance.Check7DaysPush(In(6 * 86400 + 500));
        Assert.Equal(6, pending.Count);
        PushMgr.Instance.Check7DaysPush(In(3 * 86400 + 100));
        Expect((PushConfig.SEVENDAY3, 100), (PushConfig.SEVENDAY4, 86500), (PushConfig.SEVENDAY5, 172900), (PushConfig.SEVENDAY6, 259300));

        pending.Clear();
        PushMgr.Instance.CheckNewGiftPush(In(1500));
        Expect((PushConfig.SPECIALOFFER3, 900), (PushConfig.SPECIALOFFER2, 300));
        PushMgr.Instance.CheckNewGiftPush(In(650));
        Expect();
    }

    [Theory]
    [InlineData(99, 5, 120, 180)]
    [InlineData(90, 5, 0, 600)]
    [InlineData(99, 5, 240, 0)]
    [InlineData(100, 5, 0, 0)]
    [InlineData(50, 0, 0, 0)]
    public void Full_energy_is_announced_when_the_last_point_is_restored(int energy, int restored, int ago, int due)
    {
        GameDataMgr.Instance.energyInfo = new response.EnergyInfo
        {
            actionEnergy = energy, energyMax = 100, energyRestorePoint = restored, energyRestore = 300, energySyncTime = (int)In(-ago),
        };
        PushMgr.Instance.CheckEnergyPush();
        if (due == 0) Expect();
        else Expect((PushConfig.ENERGY_FULL, due));
    }
}
