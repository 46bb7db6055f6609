namespace Nerrin.Engine;

/// <summary>A texture, or a part of one, on the interface.</summary>
public class Picture : Widget
{
    public Texture? Texture;

    /// <summary>The path of a texture to load and show. Nothing is shown while it loads, or if the path is empty.</summary>
    [NotData]
    public string Source
    {
        get;
        set
        {
            if (value == field) return;
            (field, Texture) = (value, null);
            if (value == "") return;
            AssetStore.Load<Texture>(value).Then(load =>
            {
                if (Source == value) Texture = load.Resource as Texture;
            });
        }
    } = "";

    /// <summary>A material that replaces the plain look.</summary>
    public Material? Material;
    /// <summary>The part of the texture that is shown: x, y, width and height as shares of the texture, from its lower left.</summary>
    public Vector4 UvRect = new(0, 0, 1, 1);
    public bool Mirrored, UpsideDown;
    /// <summary>Whether the texture fills the widget without being stretched. Anything that doesn't fit is cut off equally on both sides.</summary>
    public bool Covers;
    /// <summary>Whether only a disc in the middle is shown, for example of a face in a round frame.</summary>
    [NotData] public bool IsRound;

    public void MakePixelPerfect()
    {
        if (Texture != null) (Width, Height) = (Texture.Width, Texture.Height);
    }

    internal override void Paint(Brush brush)
    {
        var texture = Texture ?? Material?.MainTexture;
        if (texture == null && Material == null) return;
        var (from, size) = (new Vector2(UvRect.X, UvRect.Y), new Vector2(UvRect.Z, UvRect.W));
        if (Covers && texture is { Width: > 0, Height: > 0 } && Width > 0 && Height > 0)
        {
            var wider = (float)Width / Height / ((float)texture.Width / texture.Height);
            var shown = size * (wider > 1 ? new Vector2(1, 1 / wider) : new Vector2(wider, 1));
            (from, size) = (from + (size - shown) / 2, shown);
        }
        var to = from + size;
        if (Mirrored) (from.X, to.X) = (to.X, from.X);
        if (UpsideDown) (from.Y, to.Y) = (to.Y, from.Y);
        var (min, max) = Rectangle;
        if (!IsRound)
        {
            brush.Quad(texture, min, max, from, to, Color, Material);
            return;
        }
        // The disc is drawn in slices of about two units. They share their edges, so that no gap shows between them.
        var slices = Math.Max(2, Height / 2);
        for (var i = 0; i < slices; i++)
        {
            var ((a, b), (d, c)) = (Chord((float)i / slices), Chord((float)(i + 1) / slices));
            brush.Corners(texture, [min + (max - min) * a, min + (max - min) * b, min + (max - min) * c, min + (max - min) * d],
                [from + (to - from) * a, from + (to - from) * b, from + (to - from) * c, from + (to - from) * d], Color, Material);
        }
    }

    /// <summary>The left and right ends of the disc at a given height, all as shares of the image.</summary>
    static (Vector2 Left, Vector2 Right) Chord(float height)
    {
        var half = MathF.Sqrt(height * (1 - height));
        return (new(0.5f - half, height), new(0.5f + half, height));
    }
}
