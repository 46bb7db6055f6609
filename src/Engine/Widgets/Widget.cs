namespace Nerrin.Engine;

/// <summary>Which measures of a widget follow those of its surroundings.</summary>
public enum Stretch { None, Width, Height, Both }

/// <summary>A rectangle of the interface. By itself it shows nothing: it gives its area to touches and layouts.</summary>
public class Widget : Component
{
    public virtual int Width { get; set; } = 100;
    public virtual int Height { get; set; } = 100;
    /// <summary>How the width and the height are found if the widget is in a <see cref="Stack"/>, or beside one.</summary>
    public SizeRule WidthRule, HeightRule;
    public Color Color = Color.White;
    /// <summary>How visible the widget and all below it are, from 0 to 1. The alpha of the colour fades only the widget itself.</summary>
    public float Alpha = 1;
    /// <summary>Which widgets of a panel lie over others: those with higher numbers. Equal ones lie in the order of the tree.</summary>
    public int Depth;
    /// <summary>The point of the rectangle that is at the object's position.</summary>
    public Side Pivot;

    /// <summary>Whether the size follows the next widget above, or the screen, less the margins: left, bottom, right, top.</summary>
    public Stretch Stretch;
    public Vector4 Margins;
    /// <summary>
    /// Whether the widget keeps to the side of its surroundings that its pivot names: with a lower left pivot it lies in their lower left corner.
    /// </summary>
    public bool Docked;
    /// <summary>How far a docked widget is moved up from its place.</summary>
    internal float Raised;

    /// <summary>The factor by which a button changes the colour while it is pressed or dull; the colour itself isn't touched.</summary>
    internal Color Tint = Color.White;

    /// <summary>The size that the stack above gives the widget when there is no room for the widget's own size, on each axis; 0 when there is.</summary>
    protected Vector2 Allowance;

    /// <summary>The size that the widget would like to have, however much room there is.</summary>
    internal virtual Vector2 Wanted => new(Width, Height);

    internal void Allow(int axis, float size) => Allowance[axis] = MathF.Abs(size - Wanted[axis]) > 0.5f ? size : 0;

    /// <summary>The size that the widget has in its place now.</summary>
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
