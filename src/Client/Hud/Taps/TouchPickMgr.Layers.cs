namespace Mox.GUI;

// What a touch can hit: always units, and other things if build mode or the world map asks for them.
public partial class TouchPickMgr
{
    int pickMask;

    public void InitPickAbleLayer()
    {
        if (RaidUtils.CheckInWorldRaid(Data.CurrentRaidId)) AddFurnitureLayerPickAble();
        else ResetPickAbleLayer();
    }

    public void ResetPickAbleLayer() => pickMask = Units;
    public void AddDrawingLayerPickAble() => pickMask = Units | 1 << LayerConstants.Drawing;
    public void AddBuildingLayerPickAble() => pickMask = Units | 1 << LayerConstants.Building;
    public void AddFurnitureLayerPickAble() => pickMask = Units | 1 << LayerConstants.Furniture;

    static int Units => 1 << LayerConstants.Enemy | 1 << LayerConstants.Player | 1 << LayerConstants.Pet | 1 << LayerConstants.HelpAim;

    /// <summary>Where on the screen the thing that the player has touched is now, even if the camera has moved since he saw it.</summary>
    internal static Vector2 PointMeant(Touch touch) => Data.cameraManager?.WhereSeen(touch.Position) ?? touch.Position;

    /// <summary>The nearest collider under the finger. The player's hero is left out, so that he doesn't hide what is behind him.</summary>
    /// <param name="more">Layers that count in addition to the current ones.</param>
    internal SceneObject? Pick(Touch touch, int more = 0) => Data.MainCamera is { } camera
        && Queries.Raycast(camera.ScreenRay(PointMeant(touch)), camera.Far, pickMask | more, out var hit, through: Data.myPlayerUnit?.HitBox) ? hit.Collider.Object : null;
}
