using System.Linq;

namespace Nerrin.Engine;

/// <summary>
/// A picture of land from above, seen through a window whose rim is soft, with signs on it. The user says in each frame what the window shows, and sets
/// the signs anew. Places are in metres.
/// </summary>
public sealed class Chart : Picture
{
    /// <summary>The window's outline has so many corners. From this share of its radius on the picture fades.</summary>
    const int Corners = 48;
    const float FadesFrom = 0.84f;
    /// <summary>How far from the middle the signs lie that are kept in the window, as a share of its radius.</summary>
    const float KeptWithin = 0.82f;

    readonly record struct Sign(SpriteShape Shape, Vector2 At, float Turn, Vector2 Size, Color Color);

    readonly List<Sign> signs = [];
    Vector2 forward = Vector2.UnitY;
    Vector2[]? rim;

    /// <summary>Whether the window is round (2) or a square with round corners (8).</summary>
    public float Squareness = 2;

    /// <summary>The middle of the land's picture, and how many pixels of it a metre has.</summary>
    [NotData] public Vector2 LandMiddle;
    [NotData] public float LandScale = 1;

    /// <summary>The place in the middle of the window, the distance from there to its side, and the direction that is up, in degrees.</summary>
    [NotData] public Vector2 Center;
    [NotData] public float Reach = 20;
    [NotData] public float Heading
    {
        get;
        set => forward = new(MathF.Sin((field = value) * Angles.ToRadians), MathF.Cos(value * Angles.ToRadians));
    }

    /// <summary>How many units of the interface a metre has.</summary>
    public float Zoom => Size.X / 2 / Reach;

    public void Clear() => signs.Clear();

    /// <summary>Sets a sign of the common sheet. Later ones lie on earlier ones.</summary>
    /// <param name="turn">To which direction of the land the sign's top points, in degrees; null for a sign that stays upright.</param>
    /// <param name="size">In units of the interface.</param>
    /// <param name="stays">Whether a sign for a place outside of the window shows at its rim, instead of not at all.</param>
    public void Add(string sprite, Vector2 place, Vector2 size, Color color, float? turn = null, bool stays = false)
    {
        if (SpriteSheet.Default.Find(sprite) is not { } shape) return;
        var at = ToWindow(place);
        var far = Out(at);
        if (far > KeptWithin && stays) at *= KeptWithin / far;
        else if (far > 1) return;
        signs.Add(new(shape, at * Size / 2, (turn - Heading ?? 0) * Angles.ToRadians, size, color));
    }

    /// <summary>Where a sign shows, in metres from the window's middle; null when there is none.</summary>
    public Vector2? Find(string sprite)
    {
        var found = signs.FindIndex(sign => sign.Shape.Name == sprite);
        if (found < 0) return null;
        var at = signs[found].At / Zoom;
        return new Vector2(forward.Y, -forward.X) * at.X + forward * at.Y;
    }

    /// <summary>Whether a place may lie in the window. This is quicker than to add a sign that then doesn't show.</summary>
    public bool Reaches(Vector2 place) => Vector2.DistanceSquared(place, Center) < 2 * Reach * Reach;

    /// <summary>Turns a place into a point of the window, whose sides lie at -1 and 1.</summary>
    Vector2 ToWindow(Vector2 place)
    {
        var way = (place - Center) / Reach;
        return new(way.X * forward.Y - way.Y * forward.X, Vector2.Dot(way, forward));
    }

    /// <summary>How far out a point of the window lies: 0 is its middle, and 1 its rim.</summary>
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
