namespace Mox.Manager;

/// <summary>Something in the scene that answers a click, and the Use button when the hero stands beside it.</summary>
/// <param name="Foot">The middle of the ground that it covers.</param>
/// <param name="Radius">Half its width in metres.</param>
/// <param name="Answer">Lets the hero use it, or tells the player why he can't.</param>
/// <param name="OnlyTells">Whether the hero can't use it. Then it gives way to something of use that the player has met only a little worse.</param>
sealed record Clickable(Vector3 Foot, float Height, float Radius, Action Answer, bool OnlyTells = false)
{
    /// <summary>How far beside a thing a click may be to mean it, as a share of the screen's height.</summary>
    const float Slack = 0.05f;
    const float LowestMiddle = 0.4f;
    /// <summary>By how much worse it may be met and still come before what only tells: with a click, and with the Use button.</summary>
    const float Handicap = 0.5f, AfterAll = 100;
    /// <summary>What spreads wider does so above the ground, as a tree's crown, and a click under it means the ground.</summary>
    const float Widest = 1;

    /// <summary>From how many metres beside it the hero can use it.</summary>
    public float Reach { get; init; } = 1.2f;

    public static Clickable Of(Transform thing, Action answer)
    {
        var (height, width) = (0f, 0f);
        foreach (var part in thing.Object.GetComponentsInChildren<Renderer>())
        {
            height = Math.Max(height, part.Bounds.Max.Y - thing.Position.Y);
            width = Math.Max(width, Math.Min(part.Bounds.Size.X, part.Bounds.Size.Z));
        }
        return new(thing.Position, height, Math.Min(width / 2, Widest), answer);
    }

    /// <summary>Something that the hero can't use, and about which the player is only told.</summary>
    public static Clickable Telling(Transform thing, Action tell) => Of(thing, tell) with { OnlyTells = true };

    /// <summary>The thing that the player has clicked: of all under the pointer, the one whose middle he has met best.</summary>
    public static Clickable? At(Vector2 screen, Camera eye, IEnumerable<Clickable> things) => Nearest(things, thing => thing.DistanceTo(screen, eye), _ => 1, Handicap);

    /// <summary>Of all things that the hero could touch where he stands, the nearest.</summary>
    public static Clickable? Beside(BaseUnit hero, IEnumerable<Clickable> things) =>
        Nearest(things, thing => BaseUnitUtils.GetXZDistance(hero.LocalPosition, thing.Foot) - thing.Radius, thing => thing.Reach, AfterAll);

    static Clickable? Nearest(IEnumerable<Clickable> things, Func<Clickable, float> distance, Func<Clickable, float> within, float handicap) =>
        things.Select(thing => (Thing: thing, Away: distance(thing))).Where(found => found.Away < within(found.Thing))
            .OrderBy(found => found.Away + (found.Thing.OnlyTells ? handicap : 0)).FirstOrDefault().Thing;

    /// <summary>How far the point is away from the thing's middle line, which goes from its foot to its top: 0 is on it, 1 at the thing's side.</summary>
    float DistanceTo(Vector2 screen, Camera eye)
    {
        // What is so wide covers much ground, which the camera sees at a slant.
        var isBroad = Radius > Widest;
        var (foot, top) = (Foot + Vector3.UnitY * (isBroad ? 0 : Math.Min(Height, LowestMiddle)), Foot + Vector3.UnitY * Height);
        var (low, high) = (eye.WorldToScreen(foot), eye.WorldToScreen(top));
        if (low.Z <= 0 || high.Z <= 0) return float.MaxValue;
        var (from, way) = (low.AsVector2(), (high - low).AsVector2());
        var share = way == default ? 0 : Math.Clamp(Vector2.Dot(screen - from, way) / way.LengthSquared(), 0, 1);
        var side = eye.WorldToScreen(foot + eye.Transform.Right * Radius).AsVector2();
        var aside = screen - (from + way * share);
        if (isBroad) aside.Y /= Math.Max(0.1f, -eye.Transform.Forward.Y);
        return aside.Length() / Math.Max(Screen.Height * Slack, Vector2.Distance(from, side));
    }
}
