namespace Nerrin.Engine;

/// <summary>Which dimensions of a widget follow those of its surroundings.</summary>
public enum Stretch { None, Width, Height, Both }

/// <summary>A rectangle in the interface. By itself it shows nothing, but provides an area for touches and layouts.</summary>
public class Widget : Component
{
    public virtual int Width { get; set; } = 100;
    public virtual int Height { get; set; } = 100;
    /// <summary>How the width and the height are determined if the widget is in a <see cref="Stack"/>, or beside one.</summary>
    public SizeRule WidthRule, HeightRule;
    public Color Color = Color.White;
    /// <summary>How opaque the widget and everything below it are, from 0 to 1. The colour's alpha fades only the widget itself.</summary>
    public float Alpha = 1;
    /// <summary>Widgets with a higher number cover others in the same panel. Equal ones follow the order of the tree.</summary>
    public int Depth;
    /// <summary>The point of the rectangle that is at the object's position.</summary>
    public Side Pivot;

    /// <summary>Whether the size follows the next widget above, or the screen, less the margins: left, bottom, right, top.</summary>
    public Stretch Stretch;
    public Vector4 Margins;
    /// <summary>
    /// Whether the widget stays at the side of its surroundings that its pivot names. For example, with a lower left pivot it is in their lower left corner.
    /// </summary>
    public bool Docked;
    /// <summary>How far a docked widget is moved up from its place.</summary>
    internal float Raised;

    /// <summary>The factor that a button applies to the colour while it is pressed or dull; the colour itself stays as it is.</summary>
    internal Color Tint = Color.White;

    /// <summary>The size that the stack above gives the widget when there is no room for the widget's own size, on each axis; 0 when there is.</summary>
    protected Vector2 Allowance;

    /// <summary>The size that the widget would prefer, however much room there is.</summary>
    internal virtual Vector2 Wanted => new(Width, Height);

    internal void Allow(int axis, float size) => Allowance[axis] = MathF.Abs(size - Wanted[axis]) > 0.5f ? size : 0;

    /// <summary>The widget's current size.</summary>
    [NotData] public virtual Vector2 Size => new(Allowance.X > 0 ? Allowance.X : Width, Allowance.Y > 0 ? Allowance.Y : Height);

    /// <summary>The lower left and the upper right corner, in the object's own space.</summary>
    public (Vector2 Min, Vector2 Max) Rectangle
    {
        get
        {
            var size = Size;
            var center = -Pivot.Direction() * size / 2;
            return (center - size / 2, center + size / 2);
        }
    }

    public override void OnEnable() => ResetAnchors();

    /// <summary>Applies <see cref="Stretch"/> and <see cref="Docked"/> now; every frame does it again.</summary>
    public void ResetAnchors()
    {
        if (Stretch == Stretch.None && !Docked) return;
        var (min, max) = Surroundings();
        (min, max) = (min + new Vector2(Margins.X, Margins.Y), max - new Vector2(Margins.Z, Margins.W));
        var at = Transform.LocalPosition;
        var pivot = (min + max) / 2 + Pivot.Direction() * (max - min) / 2;
        // The surroundings are measured outside of the object's own scale.
        var scale = Transform.LocalScale;
        if (Stretch is Stretch.Width or Stretch.Both && scale.X > 0)
        {
            Width = (int)MathF.Ceiling((max.X - min.X) / scale.X);
            at.X = pivot.X;
        }
        if (Stretch is Stretch.Height or Stretch.Both && scale.Y > 0)
        {
            Height = (int)MathF.Ceiling((max.Y - min.Y) / scale.Y);
            at.Y = pivot.Y;
        }
        if (Docked) (at.X, at.Y) = (pivot.X, pivot.Y + Raised);
        if (at != Transform.LocalPosition) Transform.LocalPosition = at;
    }

    /// <summary>The rectangle that the widget should fill, in the parent's space.</summary>
    (Vector2 Min, Vector2 Max) Surroundings()
    {
        if (Transform.Parent is not { } parent) return default;
        if (parent.Object.GetComponent<Widget>() is { } above) return above.Rectangle;
        if (UIRoot.Of(this) is not { } root) return default;
        var half = new Vector3(root.ActiveWidth, root.ActiveHeight, 0) / 2;
        var center = new Vector3(root.Center, 0);
        return (parent.ToLocal(center - half).AsVector2(), parent.ToLocal(center + half).AsVector2());
    }

    /// <summary>Draws the widget with a brush that uses the widget's own space.</summary>
    internal virtual void Paint(Brush brush) { }
}
