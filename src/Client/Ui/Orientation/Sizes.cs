/*
 * Gives widgets, touch areas and scrolling panels different sizes on upright and wide screens.
 * Each component looks for its target on its own object and does nothing if there is none.
 * OnSwitchOrientation writes the stored values to the target, and OnCopyValue stores the target's
 * present ones. Only the widget's size has values for each style; the other two ignore the style
 * they are given.
 */
namespace Mox.GUI.Orientation;

public sealed class UIOrientaionWidgetSize : BaseUIOrientation
{
    public int widthVertical, heightVertical, widthHorizontal, heightHorizontal;
    public int[]? widthVerList, heightVerList, widthHoriList, heightHoriList;

    public override void OnSwitchOrientation(bool isVertical, uint extendTypeIndex)
    {
        if (GetComponent<Widget>() is not { } widget) return;
        var style = extendTypeIndex;
        widget.Width = isVertical ? Read(style, widthVertical, widthVerList) : Read(style, widthHorizontal, widthHoriList);
        widget.Height = isVertical ? Read(style, heightVertical, heightVerList) : Read(style, heightHorizontal, heightHoriList);
    }

    public override void OnCopyValue(bool isVertical, uint extendType)
    {
        if (GetComponent<Widget>() is not { } widget) return;
        if (isVertical)
        {
            // Style 0 goes into the plain field and style 2 into index 1 of the list. The list is
            // passed by reference because Write replaces it with the array it gets back.
            Write(extendType, ref widthVertical, ref widthVerList, widget.Width);
            Write(extendType, ref heightVertical, ref heightVerList, widget.Height);
        }
        else
        {
            Write(extendType, ref widthHorizontal, ref widthHoriList, widget.Width);
            Write(extendType, ref heightHorizontal, ref heightHoriList, widget.Height);
        }
    }

    public override void OnClearExtendStyle() => widthVerList = heightVerList = widthHoriList = heightHoriList = null;
}

/// <summary>Changes the area in which a widget can be touched, for widgets that need a larger one on upright or on wide screens.</summary>
public sealed class UIOrientationBoxCollider : BaseUIOrientation
{
    /// <summary>Stands for a size or centre that has never been set.</summary>
    public static readonly Vector3 VALUE_NO_USE = new(float.MinValue);

    /// <summary>
    /// Size and centre are marked as unset separately, so a component can change one and leave the
    /// other as the touch area has it.
    /// </summary>
    public Vector3 sizeVer = VALUE_NO_USE, centerVer = VALUE_NO_USE, sizeHor = VALUE_NO_USE, centerHor = VALUE_NO_USE;

    public override void OnSwitchOrientation(bool isVertical, uint extendTypeIndex)
    {
        if (GetComponent<TouchArea>() is not { } area) return;
        var (size, center) = isVertical ? (sizeVer, centerVer) : (sizeHor, centerHor);
        // The exact comparison works because the marker is only assigned, not calculated. The
        // touch area is flat, so Z is dropped here and stored as 0 in OnCopyValue.
        if (size != VALUE_NO_USE) area.Size = new Vector2(size.X, size.Y);
        if (center != VALUE_NO_USE) area.Center = new Vector2(center.X, center.Y);
    }

    /// <summary>
    /// After this, both values count as set for that orientation, and the next switch to it applies
    /// them.
    /// </summary>
    public override void OnCopyValue(bool isVertical, uint extendType)
    {
        if (GetComponent<TouchArea>() is not { } area) return;
        if (isVertical) (sizeVer, centerVer) = (new Vector3(area.Size, 0), new Vector3(area.Center, 0));
        else (sizeHor, centerHor) = (new Vector3(area.Size, 0), new Vector3(area.Center, 0));
    }
}

/// <summary>
/// Resizes the clipped area of a panel. There is no marker for an unset value here: a width or
/// height left at 0 is applied as 0.
/// </summary>
public sealed class UIOrientationScrollView : BaseUIOrientation
{
    public float clipWidthVer, clipHeightVer, clipWidthHor, clipHeightHor;

    public override void OnSwitchOrientation(bool isVertical, uint extendTypeIndex)
    {
        if (GetComponent<Panel>() is not { } panel) return;
        var (width, height) = isVertical ? (clipWidthVer, clipHeightVer) : (clipWidthHor, clipHeightHor);
        // Z and W hold the width and height. X and Y are carried over, so the region's centre or
        // offset stays as it is.
        panel.ClipRegion = panel.ClipRegion with { Z = width, W = height };
    }

    public override void OnCopyValue(bool isVertical, uint extendType)
    {
        if (GetComponent<Panel>() is not { } panel) return;
        if (isVertical) (clipWidthVer, clipHeightVer) = (panel.ClipRegion.Z, panel.ClipRegion.W);
        else (clipWidthHor, clipHeightHor) = (panel.ClipRegion.Z, panel.ClipRegion.W);
    }
}
