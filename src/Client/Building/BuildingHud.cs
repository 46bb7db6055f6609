namespace Mox.Build;

/// <summary>Bars and signs that scripts show over placed objects.</summary>
static class BuildingHud
{
    const string Panel = "raidHudPanel";

    /// <summary>Shows an object's hit points in a bar. The scripts hide the bar while the object is whole.</summary>
    public static void ShowHp(BuildingBase building) =>
        GuiMgr.Instance.CallLuaUIMgrParamFunction(Panel, "AddBuildingHpHud", [building, building is Building]);

    public static void HideHp(long globalId) => GuiMgr.Instance.CallLuaUIMgrParamFunction(Panel, "RemoveBuildingHpHud", [globalId]);

    /// <summary>Shows the sign over a workbench that is too damaged to work.</summary>
    public static void ShowSign(long globalId, Transform model, float height) =>
        GuiMgr.Instance.CallLuaUIMgrParamFunction(Panel, "AddFurnitureHud", [globalId, model, height]);

    public static void ShowGap(long id, Transform place) => GuiMgr.Instance.CallLuaUIMgrParamFunction(Panel, "AddGapHud", [id, place]);

    public static void HideSign(long globalId) => GuiMgr.Instance.CallLuaUIMgrParamFunction(Panel, "RemoveHud", [globalId]);
}
