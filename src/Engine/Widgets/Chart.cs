using System.Linq;

namespace Nerrin.Engine;

/// <summary>
/// An image of land from above, seen through a window with a soft rim, with signs on it. Its owner sets in each frame what the window shows, and adds
/// the signs again. Positions are in metres.
/// </summary>
public sealed class Chart : Picture
{
    /// <summary>The number of corners in the window's outline, and the share of its radius at which the image begins to fade.</summary>
    const int Corners = 48;
    const float FadesFrom = 0.84f;
    /// <summary>How far from the centre signs are placed if they are kept in the window, as a share of its radius.</summary>
    const float KeptWithin = 0.82f;

    readonly record struct Sign(SpriteShape Shape, Vector2 At, float Turn, Vector2 Size, Color Color);

    readonly List<Sign> signs = [];
    Vector2 forward = Vector2.UnitY;
    Vector2[]? rim;

    /// <summary>Whether the window is round (2) or a square with round corners (8).</summary>
    public float Squareness = 2;

    /// <summary>The centre of the land's image, and how many of its pixels make up a metre.</summary>
    [NotData] public Vector2 LandMiddle;
    [NotData] public float LandScale = 1;

    /// <summary>The position at the window's centre, the distance from there to its side, and the direction that is up, in degrees.</summary>
    [NotData] public Vector2 Center;
    [NotData] public float Reach = 20;
    [NotData] public float Heading
    {
        get;
        set => forward = new(MathF.Sin((field = value) * Angles.ToRadians), MathF.Cos(value * Angles.ToRadians));
    }

    /// <summary>How many UI units make up a metre.</summary>
    public float Zoom => Size.X / 2 / Reach;

    public void Clear() => signs.Clear();

    /// <summary>Adds a sign from the common sheet. Later signs cover earlier ones.</summary>
    /// <param name="turn">The direction on the land that the sign's top points to, in degrees; null for a sign that stays upright.</param>
    /// <param name="size">In UI units.</param>
    /// <param name="stays">Whether a sign for a place outside the window is shown at its rim instead of not at all.</param>
    public void Add(string sprite, Vector2 place, Vector2 size, Color color, float? turn = null, bool stays = false)
    {
        if (SpriteSheet.Default.Find(sprite) is not { } shape) return;
        var at = ToWindow(place);
        var far = Out(at);
        if (far > KeptWithin && stays) at *= KeptWithin / far;
        else if (far > 1) return;
        signs.Add(new(shape, at * Size / 2, (turn - Heading ?? 0) * Angles.ToRadians, size, color));
    }

    /// <summary>Where a sign is shown, in metres from the window's centre; null if there is none.</summary>
    public Vector2? Find(string sprite)
    {
        var found = signs.FindIndex(sign => sign.Shape.Name == sprite);
        if (found < 0) return null;
        var at = signs[found].At / Zoom;
        return new Vector2(forward.Y, -forward.X) * at.X + forward * at.Y;
    }

    /// <summary>Whether a place might be inside the window. This is quicker than adding a sign that then isn't shown.</summary>
    public bool Reaches(Vector2 place) => Vector2.DistanceSquared(place, Center) < 2 * Reach * Reach;

    /// <summary>Converts a position to a point in the window, whose sides are at -1 and 1.</summary>
    Vector2 ToWindow(Vector2 place)
    {
        var way = (place - Center) / Reach;
        return new(way.X * forward.Y - way.Y * forward.X, Vector2.Dot(way, forward));
    }

    /// <summary>How far out a point in the window is: 0 at the centre, and 1 at the rim.</summary>
    float Out(Vector2 at) => Squareness == 2 ? at.Length() : MathF.Pow(MathF.Pow(MathF.Abs(at.X), Squareness) + MathF.Pow(MathF.Abs(at.Y), Squareness), 1 / Squareness);

    internal override void Paint(Brush brush)
    {
        if (Texture is { Width: > 0 } land) PaintLand(brush, land);
        foreach (ref readonly var sign in System.Runtime.InteropServices.CollectionsMarshal.AsSpan(signs)) PaintSign(brush, sign);
    }

    void PaintLand(Brush brush, Texture land)
    {
        rim ??= [.. Enumerable.Range(0, Corners + 1).Select(Corner)];
        var before = rim[0];
        foreach (var next in rim.AsSpan(1))
        {
            Piece([Vector2.Zero, before * FadesFrom, next * FadesFrom, Vector2.Zero], 1);
            Piece([next * FadesFrom, before * FadesFrom, before, next], 0);
            before = next;
        }

        void Piece(ReadOnlySpan<Vector2> at, float outerAlpha)
        {
            Span<Vector2> points = stackalloc Vector2[4], uvs = stackalloc Vector2[4];
            for (var i = 0; i < 4; i++)
            {
                var place = Center + (new Vector2(forward.Y, -forward.X) * at[i].X + forward * at[i].Y) * Reach;
                (points[i], uvs[i]) = (at[i] * Size / 2, (place - LandMiddle) * LandScale / new Vector2(land.Width, land.Height) + new Vector2(0.5f));
            }
            brush.Fading(land, points, uvs, Color, Color.WithAlpha(Color.A * outerAlpha));
        }
    }

    Vector2 Corner(int number)
    {
        var (y, x) = MathF.SinCos(number * MathF.Tau / Corners);
        return new Vector2(x, y) / Out(new(x, y));
    }

    static void PaintSign(Brush brush, in Sign sign)
    {
        if (!InkAtlas.Holds(sign.Shape, brush.PixelSize(sign.Size), out var ink)) return;
        var (sin, cos) = MathF.SinCos(sign.Turn);
        Vector2 right = new Vector2(cos, -sin) * sign.Size.X / 2, up = new Vector2(sin, cos) * sign.Size.Y / 2;
        var (low, high) = (ink.UvMin, ink.UvMax);
        brush.Corners(InkAtlas.Picture, [sign.At - right - up, sign.At + right - up, sign.At + right + up, sign.At - right + up],
            [low, new(high.X, low.Y), high, new(low.X, high.Y)], sign.Color, material: null);
    }
}
