using System.Linq;
using JqClient.Constants;

namespace Mox.GUI;

// What a touch can find: units always, and what build mode and the world map ask for.
public partial class TouchPickMgr
{
    int pickMask;

    public void InitPickAbleLayer()
    {
        if (RaidUtils.CheckInWorldRaid(Data.CurrentRaidId)) AddFurnitureLayerPickAble();
        else ResetPickAbleLayer();
    }

    public void ResetPickAbleLayer() => pickMask = UnitsAnd();
    public void AddDrawingLayerPickAble() => pickMask = UnitsAnd(LayerConstants.Drawing);
    public void AddBuildingLayerPickAble() => pickMask = UnitsAnd(LayerConstants.Building);
    public void AddFurnitureLayerPickAble() => pickMask = UnitsAnd(LayerConstants.Furniture);

    static int UnitsAnd(params int[] more) =>
        more.Append(LayerConstants.Enemy).Append(LayerConstants.Player).Append(LayerConstants.HelpAim).Aggregate(0, (mask, layer) => mask | 1 << layer);

    /// <summary>The nearest thing under the finger.</summary>
    internal SceneObject? Pick(Touch touch) =>
        Data.MainCamera is { } camera && Queries.Raycast(camera.ScreenRay(touch.Position), camera.Far, pickMask, out var hit) ? hit.Collider.Object : null;
}
