namespace Mox.GUI.HUD;

/// <summary>
/// Draws the land around the hero, and what the player is looking for there, on the <see cref="Chart"/> beside it. Used for the small map of the HUD, and for
/// the large one of the whole place. Up is where the camera looks, so directions on the map match those on the screen.
/// </summary>
public sealed partial class MiniMap : Component
{
    const string Pictures = "Res/Textures/UI/Content/MiniMap/Map/{0}.png";

    /// <summary>How many metres the map shows on each side of the hero; 0 for the whole place.</summary>
    public float Reach = 18;
    /// <summary>The size of the signs; 1 is the size on the HUD.</summary>
    public float SignSize = 1;

    readonly HomePlan home = new();
    SceneConfig? place;
    Chart chart = null!;

    public override void Awake() => chart = GetComponent<Chart>()!;

    /// <summary>Draws the map immediately. Otherwise, it would still show the last place for a frame if the HUD was hidden there.</summary>
    public override void OnEnable()
    {
        home.Watch();
        FrameStep();
    }

    public override void OnDisable() => home.Forget();

    public override void FrameStep()
    {
        chart.Clear();
        if (Field.Scene is not { } scene) return;
        if (scene != place) ShowLand(place = scene);
        if (Data.myPlayerUnit is not { CanUseRes: true } me || Data.cameraManager is not { } camera) return;
        chart.Heading = -90 - camera.cameraHorizonAngle;
        chart.Center = Reach > 0 ? OnGround(me.LocalPosition) : Vector2.Zero;
        chart.Reach = Reach > 0 ? Reach : scene.FieldEdge / 2f * Widest(chart.Heading);
        home.Draw(chart);
        ShowSigns(me);
    }

    void ShowLand(SceneConfig scene)
    {
        chart.Source = scene.MiniMapPic is [var picture, ..] ? string.Format(CultureInfo.InvariantCulture, Pictures, picture) : "";
        chart.LandScale = scene.MiniMapScale;
        chart.LandMiddle = scene.MiniMapPos is [var x, var z, ..] ? new(x, z) : Vector2.Zero;
    }

    /// <summary>How much wider a turned square is than one whose sides are level.</summary>
    static float Widest(float turn)
    {
        var (sin, cos) = MathF.SinCos(turn * Angles.ToRadians);
        return MathF.Abs(sin) + MathF.Abs(cos);
    }

    static Vector2 OnGround(Vector3 place) => new(place.X, place.Z);
}
