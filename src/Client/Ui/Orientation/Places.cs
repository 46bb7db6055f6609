/*
 * Moves objects to another parent when the screen turns, either to an anchor of the GUI or to a
 * given transform. Both components then pass the switch on to the UIOrientationPosition on the
 * same object, if there is one. The parent has to come first, because the position that follows is
 * local to it.
 */
namespace Mox.GUI.Orientation;

/// <summary>Anchors its object at a different place on the screen when the orientation changes.</summary>
public sealed class UIOrientationAnchor : BaseUIOrientation
{
    public AnchorType typeVertical, typeHorizontal;
    public AnchorType[]? typeListVertical, typeListHorizontal;
    [NotData] public UIOrientationPosition? posChange;

    public override void OnSwitchOrientation(bool isVertical, uint extendTypeIndex)
    {
        var type = isVertical
            ? Read(extendTypeIndex, typeVertical, typeListVertical)
            : Read(extendTypeIndex, typeHorizontal, typeListHorizontal);
        Transform.SetParent(GuiMgr.Instance.GetAnchor(type), keepWorld: false);
        // Looked up on the first switch and kept, then looked up again only if the component is no
        // longer alive.
        if (!posChange.Alive()) posChange = GetComponent<UIOrientationPosition>();
        posChange?.OnSwitchOrientation(isVertical, extendTypeIndex);
    }

    public override void OnClearExtendStyle() => typeListVertical = typeListHorizontal = null;
}

/// <summary>Moves its object to a different parent when the orientation changes.</summary>
public sealed class UIOrientationParent : BaseUIOrientation
{
    public Transform? parentVer, parentHor;
    [NotData] public UIOrientationPosition? posChange;

    public override void OnSwitchOrientation(bool isVertical, uint extendTypeIndex)
    {
        // The parent depends on the orientation alone; the style matters only for the position
        // below.
        Transform.SetParent(isVertical ? parentVer : parentHor, keepWorld: false);
        if (!posChange.Alive()) posChange = GetComponent<UIOrientationPosition>();
        posChange?.OnSwitchOrientation(isVertical, extendTypeIndex);
    }
}
