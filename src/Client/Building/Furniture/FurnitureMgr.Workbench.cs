using static System.FormattableString;

namespace Mox.Manager;

// The server does the work of a workbench. The client fills its slots, and shows the progress with two timers: one for the product, one for the fuel.
partial class FurnitureMgr
{
    public const string WORK_BENCH_TIMER_KEY = "WB", NEW_WORK_BENCH_FUEL_TIMER_KEY = "WB_Fuel";

    const int AddToSlot = 1, SetSlot = 2, TimeIsUp = 3;
    const int ProductSlot = 6;
    const int NoWorkbench = 0, Plain = 1, WithSupport = 2, WithFuel = 3, WithFuelAndFourMaterials = 4;

    public int GetWorkBenchType(UserFurniture? userFurniture) => Formula((int)(userFurniture?.Row?.Formula?.FirstOrDefault() ?? 0)) switch
    {
        null => NoWorkbench,
        { FuelItemId: [> 0, ..], Raw2: > 0, Num2: > 0, Raw3: > 0, Num3: > 0, Raw4: > 0, Num4: > 0 } => WithFuelAndFourMaterials,
        { FuelItemId: [> 0, ..] } => WithFuel,
        { Support: > 0, SupportNum: > 0 } => WithSupport,
        _ => Plain,
    };

    public bool CheckIsNewWorkBench(UserFurniture? userFurniture) => GetWorkBenchType(userFurniture) >= WithFuel;

    public bool CheckIsWorkBenchFuel(UserFurniture? userFurniture, int itemId) =>
        CheckIsNewWorkBench(userFurniture) && userFurniture!.Row!.Formula!.Any(id => Formula((int)id)?.FuelItemId?.Contains((uint)itemId) == true);

    static FurnitureFormulaConfig? Formula(int id) => FurnitureFormulaConfig.GetConfig((uint)id);

    /// <param name="itemPos">1 to 5 for the materials. 6 is the product, of which itemCount pieces are taken.</param>
    /// <param name="changeType">1 adds to the count in the slot, 2 sets it.</param>
    public void ChangeWorkbenchItem(int furnitureID, int itemID, int itemCount, int itemPos, int changeType)
    {
        LogUtils.Debug($"furnitureID {furnitureID},itemID {itemID},itemCount {itemCount},itemPos {itemPos},changeType {changeType}");
        if (GetUserFurnitureByID(furnitureID) is not { } record)
        {
            LogUtils.Error($"there is no furniture {furnitureID}");
            return;
        }
        string Text(int slot)
        {
            if (slot != itemPos) return "";
            var (item, count) = record.Slots[slot - 1];
            if (slot == ProductSlot || item != itemID || changeType == SetSlot) return Invariant($"{itemID},{itemCount}");
            return changeType == AddToSlot ? Invariant($"{itemID},{count + itemCount}") : "";
        }
        Data.SendData(new WorkbenchReq
        {
            furnitureId = furnitureID, actionType = changeType,
            inItem1 = Text(1), inItem2 = Text(2), inItem3 = Text(3), inItem4 = Text(4), inItem5 = Text(5), outItem = Text(ProductSlot),
        }, ClientRequestId.WORK_BENCH_ACT);
    }

    public void AccelerateItem(int furnitureID, bool isAll, int cost) =>
        Data.SendData(new WorkbenchSpeedReq { furnitureId = furnitureID, speedAll = isAll, cost = cost }, ClientRequestId.WORK_BENCH_SPEED);

    public void HandleWorkbenchCmd(UserFurniture userFurniture) => UpdateFurniture(userFurniture);

    public void OnOpenFurniture(int furnitureID)
    {
        if (GetFurnitureById(furnitureID) is not { } furniture) return;
        EventConstants.MESSAGE_WORKBENCH_PREVIEW_PRODUCT.Send(furniture.userFurniture);
        EventConstants.MESSAGE_WORKBENCH_PRODUCTION_BAR.Send(furnitureID);
        EventConstants.MESSAGE_WORKBENCH_FUEL_UPDATE.Send(furnitureID);
    }

    public void WorkbenchInitState(UserFurniture userFurniture)
    {
        RegisterTimer(userFurniture);
        RegisterFuelTimer(userFurniture);
    }

    public void RegisterTimer(UserFurniture record) => Run(WORK_BENCH_TIMER_KEY, record, record.beginTime, ProductTime(record),
        EventConstants.MESSAGE_WORKBENCH_FINISH_PRODUCT, EventConstants.MESSAGE_WORKBENCH_PRODUCTION_BAR);

    public void RegisterFuelTimer(UserFurniture record) => Run(NEW_WORK_BENCH_FUEL_TIMER_KEY, record, record.fuelBeginTime, FuelTime(record),
        EventConstants.MESSAGE_WORKBENCH_FUEL_FINISH, EventConstants.MESSAGE_WORKBENCH_FUEL_UPDATE);

    /// <summary>How many seconds the product takes; null while the workbench doesn't work.</summary>
    static float? ProductTime(UserFurniture record) => record is { isBeginCountDown: true, beginTime: > 0, endTime: > 0 } ? Formula(record.formulaId)?.Time : null;

    float? FuelTime(UserFurniture record) =>
        record is { fuelBeginTime: > 0, fuelEndTime: > 0 } && CheckIsNewWorkBench(record) ? record.fuelEndTime - record.fuelBeginTime : null;

    void Run(string prefix, UserFurniture record, int beginTime, float? duration, EventConstants finished, EventConstants running)
    {
        Data.NotePast(beginTime);
        var (key, timer) = (Invariant($"{record.furnitureId}"), TimerOf(prefix, record.furnitureId));
        if (duration is not { } seconds) timer?.m_IsStart = false;
        else if (timer == null) TimeManager.Instance?.RegisterTimer(prefix + key, key, seconds, (float)GetPassedTime(beginTime), true, finished, running);
        else (timer.m_StepTime, timer.m_DeltaTime, timer.m_IsStart) = (seconds, (float)GetPassedTime(beginTime), true);
    }

    static Timer? TimerOf(string prefix, int furnitureId) => TimeManager.Instance?.SearchTimerByName(Invariant($"{prefix}{furnitureId}"));

    /// <summary>Removes the timers at once, since the next scene may start others with the same names in this very frame.</summary>
    internal static void RemoveTimers(int furnitureId)
    {
        foreach (var prefix in (string[])[WORK_BENCH_TIMER_KEY, NEW_WORK_BENCH_FUEL_TIMER_KEY])
            if (TimeManager.Instance?.m_TimerList.Remove(Invariant($"{prefix}{furnitureId}"), out var timer) == true) timer!.m_IsStart = false;
    }

    public double GetPassedTime(int beginTime) => Data.GetClientSeconds() - beginTime;

    public void WorkbenchFinishCallback(Message msg)
    {
        if (Timed(msg) is { } record) CheckTime(WORK_BENCH_TIMER_KEY, record, record.beginTime, ProductTime(record));
    }

    public void WorkbenchFuelFinishCallback(Message msg)
    {
        if (Timed(msg) is { } record) CheckTime(NEW_WORK_BENCH_FUEL_TIMER_KEY, record, record.fuelBeginTime, FuelTime(record));
    }

    UserFurniture? Timed(Message msg) => int.TryParse(msg.Body as string, CultureInfo.InvariantCulture, out var id) ? GetFurnitureById(id)?.userFurniture : null;

    /// <summary>A timer adds up frame times, and is corrected when it has run ahead of the server's clock.</summary>
    void CheckTime(string prefix, UserFurniture record, int beginTime, float? duration)
    {
        if (duration == null || TimerOf(prefix, record.furnitureId) is not { } timer) return;
        var passed = GetPassedTime(beginTime);
        timer.m_DeltaTime = (float)passed;
        if (passed < duration) return;
        timer.m_IsStart = false;
        Data.SendData(new WorkbenchReq { furnitureId = record.furnitureId, actionType = TimeIsUp }, ClientRequestId.WORK_BENCH_ACT);
    }
}
