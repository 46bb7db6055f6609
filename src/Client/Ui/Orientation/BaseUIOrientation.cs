namespace Mox.GUI.Orientation;

/// <summary>
/// Gives a widget one position or size on upright screens and another on wide ones. For each, the player can choose between styles of the interface: style 0
/// uses the base value, and style k the k-th value in the list.
/// </summary>
public class BaseUIOrientation : Component
{
    public virtual void OnSwitchOrientation(bool isVertical, uint extendTypeIndex) { }
    /// <summary>Saves the widget's current position or size as the value for an orientation and a style.</summary>
    public virtual void OnCopyValue(bool isVertical, uint extendType) { }
    public virtual void OnClearExtendStyle() { }

    protected static T Read<T>(uint style, T baseValue, T[]? styles) => GuiUtils.GetValueListAt(styles, (int)style - 1, baseValue);

    protected static void Write<T>(uint style, ref T baseValue, ref T[]? styles, T value)
    {
        if (style == 0) baseValue = value;
        else styles = GuiUtils.CopyValueToListAt(styles, value, (int)style - 1, baseValue);
    }
}

/// <summary>Marks the components that have a value for each style of the interface.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class ExtendUIOrientationStyleAttribute : Attribute;

/// <summary>The base class of components that store three numbers, such as a position or a size, for each orientation.</summary>
public abstract class VectorOrientation : BaseUIOrientation
{
    protected abstract Vector3 Current { get; set; }
    protected abstract ref Vector3 Base(bool isVertical);
    protected abstract ref Vector3[]? Styles(bool isVertical);

    public override void OnSwitchOrientation(bool isVertical, uint extendTypeIndex) =>
        Current = Read(extendTypeIndex, Base(isVertical), Styles(isVertical));

    public override void OnCopyValue(bool isVertical, uint extendType) =>
        Write(extendType, ref Base(isVertical), ref Styles(isVertical), Current);

    public override void OnClearExtendStyle() => Styles(true) = Styles(false) = null;
}

public sealed class UIOrientationPosition : VectorOrientation
{
    public Vector3 posVer, posHor;
    public Vector3[]? posVerListExtend, posHorListExtend;

    protected override Vector3 Current { get => Transform.LocalPosition; set => Transform.LocalPosition = value; }
    protected override ref Vector3 Base(bool isVertical) => ref isVertical ? ref posVer : ref posHor;
    protected override ref Vector3[]? Styles(bool isVertical) => ref isVertical ? ref posVerListExtend : ref posHorListExtend;
}

public sealed class UIOrientationRotation : VectorOrientation
{
    public Vector3 rotVer, rotHor;
    public Vector3[]? rotVerListExtend, rotHorListExtend;

    protected override Vector3 Current { get => Transform.LocalEulerAngles; set => Transform.LocalEulerAngles = value; }
    protected override ref Vector3 Base(bool isVertical) => ref isVertical ? ref rotVer : ref rotHor;
    protected override ref Vector3[]? Styles(bool isVertical) => ref isVertical ? ref rotVerListExtend : ref rotHorListExtend;
}

public sealed class UIOrientationScale : VectorOrientation
{
    public Vector3 scaleVer = Vector3.One, scaleHor = Vector3.One;
    public Vector3[]? scaleVerListExtend, scaleHorListExtend;

    protected override Vector3 Current { get => Transform.LocalScale; set => Transform.LocalScale = value; }
    protected override ref Vector3 Base(bool isVertical) => ref isVertical ? ref scaleVer : ref scaleHor;
    protected override ref Vector3[]? Styles(bool isVertical) => ref isVertical ? ref scaleVerListExtend : ref scaleHorListExtend;
}
