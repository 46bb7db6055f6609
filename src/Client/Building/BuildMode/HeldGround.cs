namespace Mox.Build;

/// <summary>A part of the ground that the held thing would cover: a cell, or the edge of one.</summary>
readonly record struct Spot(Vector3 Middle, Vector2 Size, bool IsFree)
{
    /// <summary>Whether the guide recommends the place. The held thing itself need not be there.</summary>
    public bool IsRecommended { get; init; }

    public bool IsCell => Size.X == Size.Y;

    public static Spot Cell(int x, int z, bool isFree) => new(BuildingUtils.GetWorldPointByGridPt(x, z, 0, 1, 1), new(GameConfig.GridLength), isFree);
}

/// <summary>
/// Colours the ground under the thing that the player is dragging: green, or red where something is in the way. The colour shows through whatever stands
/// there. Red cells have a white cross for players who can't tell red from green. Where the guide recommends laying out a blueprint, the ground is golden.
/// </summary>
sealed class HeldGround : Component
{
    internal const string Shader = "Mox/Other/HeldGround", HiddenShader = "Mox/Other/HeldGroundHidden";
    const float Height = 0.05f, LowerHeight = 0.03f, Rim = 0.06f;

    static readonly Color free = new(0.3f, 0.9f, 0.4f, 0.5f), taken = new(0.95f, 0.15f, 0.1f, 0.7f), recommended = new(1, 0.75f, 0.3f, 0.6f);

    readonly List<Spot> shown = [], wanted = [];
    MeshRenderer? renderer;

    public override void LateStep()
    {
        wanted.Clear();
        if (BuildModeMgr.Instance is { EnterShareMode: false, InHand: { } held } mode && mode.HasYetToSetDown) wanted.AddRange(held.Ground);
        if (BuildModeMgr.Instance is { EnterShareMode: false, CurBuildMode: BUILD_MODE.BUILD_DRAWING }) wanted.AddRange(Yard.RecommendedGround);
        if (System.Linq.Enumerable.SequenceEqual(wanted, shown)) return;
        shown.Clear();
        shown.AddRange(wanted);
        renderer ??= MakeRenderer();
        renderer.Enabled = shown.Count > 0;
        if (shown.Count > 0) renderer.Mesh = Draw();
    }

    MeshRenderer MakeRenderer()
    {
        var ground = new SceneObject("HeldGround");
        ground.Transform.SetParent(Transform);
        var made = ground.AddComponent<MeshRenderer>();
        // The second material draws the parts that are behind something else.
        var hidden = new Material(HiddenShader);
        hidden.Set("_Color", Color.White.WithAlpha(0.6f));
        made.SharedMaterials = [new Material(Shader), hidden];
        return made;
    }

    Mesh Draw()
    {
        var builder = new MeshBuilder();
        foreach (var spot in shown)
        {
            var (middle, size, isFree) = spot;
            var (x, z) = (size.X / 2 - Rim, size.Y / 2 - Rim);
            builder.Color = spot.IsRecommended ? recommended : isFree ? free : taken;
            builder.Quad(Corner(-x, -z), Corner(-x, z), Corner(x, z), Corner(x, -z));
            if (builder.Color == taken && spot.IsCell) Cross(builder, middle with { Y = Height });

            Vector3 Corner(float toX, float toZ) => new(middle.X + toX, spot.IsRecommended ? LowerHeight : Height, middle.Z + toZ);
        }
        return builder.Build(Shader);
    }

    static void Cross(MeshBuilder builder, Vector3 middle)
    {
        const float Reach = 0.72f, Half = 0.05f;
        builder.Color = Color.White;
        Stroke(-Reach, Reach, 1);
        // The other bar of the cross leaves out the middle, where two layers of white would show.
        Stroke(-Reach, -Half, -1);
        Stroke(Half, Reach, -1);

        void Stroke(float from, float to, int slope) => builder.Quad(Corner(from, -Half, slope), Corner(to, -Half, slope), Corner(to, Half, slope), Corner(from, Half, slope));
        Vector3 Corner(float along, float aside, int slope) => middle + new Vector3(along + aside, 0, slope * (along - aside));
    }
}
