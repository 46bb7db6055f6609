using Mox.GUI;

namespace Mox.Build;

/// <summary>What the scripts show over placed objects.</summary>
static class BuildingHud
{
    public const string Panel = "raidHudPanel";

    /// <summary>The scripts hide a full bar themselves.</summary>
    public static void ShowHp(BuildingBase building) =>
        GuiMgr.Instance.CallLuaUIMgrParamFunction(Panel, "AddBuildingHpHud", [building, true]);

    public static void HideHp(long globalId) => GuiMgr.Instance.CallLuaUIMgrParamFunction(Panel, "RemoveBuildingHpHud", [globalId]);
}
