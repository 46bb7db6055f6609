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

    /// <summary>The sign over a workbench that is too damaged to work.</summary>
    public static void ShowSign(long globalId, Transform model, float height) =>
        GuiMgr.Instance.CallLuaUIMgrParamFunction(Panel, "AddFurnitureHud", [globalId, model, height]);

    public static void HideSign(long globalId) => GuiMgr.Instance.CallLuaUIMgrParamFunction(Panel, "RemoveHud", [globalId]);
}
