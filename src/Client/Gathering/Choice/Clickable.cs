namespace Mox.Manager;

/// <summary>Something in the scene that answers a click, and perhaps the Use button when the hero stands beside it.</summary>
/// <param name="Foot">The centre of the ground that it covers.</param>
/// <param name="Radius">Half its width in metres.</param>
/// <param name="Answer">Lets the hero use it, or tells the player why he can't.</param>
/// <param name="OnlyTells">Whether the hero can't use it.</param>
sealed record Clickable(Vector3 Foot, float Height, float Radius, Action Answer, bool OnlyTells = false)
{
    /// <summary>How far a click may miss a thing and still count, as a share of the screen's height.</summary>
    const float Slack = 0.05f;
    const float LowestMiddle = 0.4f;
    /// <summary>A thing that is wider than this spreads above the ground, like a tree's crown, so a click below it means the ground.</summary>
    const float Widest = 1;

    /// <summary>The object that contains everything drawn of it; null if nothing is drawn.</summary>
    public Transform? Picture { get; init; }
    /// <summary>The name or sign that shows over it; null if there is none.</summary>
    public SceneObject? Sign { get; init; }
    /// <summary>The unit, if the clickable thing is one.</summary>
    public BaseUnit? Unit { get; init; }

    public static Clickable Of(Transform thing, Action answer)
    {
        var (height, width) = (0f, 0f);
        foreach (var part in thing.Object.GetComponentsInChildren<Renderer>())
        {
            height = Math.Max(height, part.Bounds.Max.Y - thing.Position.Y);
            width = Math.Max(width, Math.Min(part.Bounds.Size.X, part.Bounds.Size.Z));
        }
        return new(thing.Position, height, Math.Min(width / 2, Widest), answer) { Picture = thing };
    }

    /// <summary>Something that the hero can't use. A click only tells the player about it.</summary>
    public static Clickable Telling(Transform thing, Action tell) => Of(thing, tell) with { OnlyTells = true };

    /// <summary>Something that only hides what is behind it.</summary>
    public static Clickable Hiding(Transform thing) => new(thing.Position, 0, 0, () => { }) { Picture = thing, CanBeMissed = false };

    /// <summary>Whether a click that just misses it still counts.</summary>
    public bool CanBeMissed { get; init; } = true;

    /// <summary>What the player has clicked: the frontmost thing at that point or, if there is none, the nearest one that he has just missed.</summary>
    public static Clickable? At(Vector2 screen, Camera eye, List<Clickable> things)
    {
        var owners = things.Where(thing => thing.Picture != null).DistinctBy(thing => thing.Picture).ToDictionary(thing => thing.Picture!);
        foreach (var seen in Renderer.Along(eye.ScreenRay(screen)))
            for (var part = seen.Transform; part != null; part = part.Parent)
                if (owners.TryGetValue(part, out var owner)) return owner;
        return Nearest(things.Where(thing => thing.CanBeMissed), thing => thing.DistanceTo(screen, eye), 1);
    }

    /// <summary>The nearest thing within arm's length of that place.</summary>
    public static Clickable? Beside(Vector3 at, IEnumerable<Clickable> things) =>
        Nearest(things, thing => BaseUnitUtils.GetXZDistance(at, thing.Foot) - thing.Radius, GatherMgr.ArmsLength);

    static Clickable? Nearest(IEnumerable<Clickable> things, Func<Clickable, float> distance, float within) =>
        things.Select(thing => (Thing: thing, Away: distance(thing))).Where(found => found.Away < within).OrderBy(found => found.Away).FirstOrDefault().Thing;

    /// <summary>How far the point is from the thing's centre line, which runs from its foot to its top: 0 is on the line, 1 at the thing's side.</summary>
    float DistanceTo(Vector2 screen, Camera eye)
    {
        // A thing as wide as this covers a lot of ground, which the camera sees at a slant.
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
