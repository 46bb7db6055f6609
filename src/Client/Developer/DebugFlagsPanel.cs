namespace Mox.GUI;

/// <summary>Sets the two flags for observing how scenes load. Clicking a flag sets it, and nothing clears it again.</summary>
public sealed class DebugFlagsPanel : BasePanel
{
    public static DebugFlagsPanel? insance;

    /// <summary>The check marks of the two flags. A mark is enabled if its flag is set.</summary>
    public Sprite? traceLoadingCheck, autoSwitchSceneCheck;

    public override void Awake() => insance = this;

    public void TraceLoadingClick() => traceLoadingCheck?.Enabled = true;
    public void AutoSwitchSceneClick() => autoSwitchSceneCheck?.Enabled = true;

    public void SaveDebugFlags()
    {
        GuiMgr.Instance.debugTraceLoading = traceLoadingCheck is { Enabled: true };
        GuiMgr.Instance.autoSwitchScene = autoSwitchSceneCheck is { Enabled: true };
        LogUtils.Debug("TraceLoading {guiMgr.debugTraceLoading}");
    }
}
