/*
 * Draws collision shapes over the main camera's picture, rebuilding them in each LateStep.
 * Colliders below the unit layer, the bodies of units that have a walker, obstacles and scene
 * marks are split into faces by Faces, and a Display gathers these into one mesh. The flags decide
 * which kinds are added and how. Until Start has found the camera, LateStep and Select do nothing.
 * The Display is created by the first LateStep that needs it and destroyed in OnDisable, so it can
 * be switched off and on again.
 */
using ColliderView;
using Display = ColliderView.Display;

/// <summary>
/// Makes the main camera show the units' colliders, the obstacles that block walkers, and the scene's marks as outlines and pale faces. Clicking a mark selects
/// it.
/// </summary>
public sealed class CV_Camera : Component
{
    public enum Type { Boxes, Spheres, Capsules, Meshes, Characters, Count }

    /// <summary>
    /// The first four bits each add a kind of shape, while NoLines, NoFaces and NoTriggers take
    /// something away. With None, only the scene's marks are drawn.
    /// </summary>
    [System.Flags]
    public enum Flags { None = 0, Boxes = 1, Spheres = 2, Capsules = 4, Meshes = 8, NoDepth = 16, NoLines = 32, NoFaces = 64, NoTriggers = 128, NoGUI = 256 }

    public Color boxColor = new(1, 235 / 255f, 4 / 255f), sphereColor = new(0, 0, 1), capsuleColor = new(0, 1, 0);
    public Color meshColor = new(1, 0, 1), characterColor = new(0, 1, 1), triggerColor = new(1, 0, 0);
    public float edgeAlpha = Display.ALPHA_DEFAULT_EDGE, faceAlpha = Display.ALPHA_DEFAULT_FACE;
    public Flags renderFlags;

    readonly List<Collider> colliderList = [];
    Camera? compCamera;
    Display? display;

    /// <summary>The colliders are drawn after everything has moved.</summary>
    public override int StepOrder => 1100;

    /// <summary>
    /// Display.Add leaves out outlines whose alpha is 0, so the flag saves their corners too.
    /// </summary>
    public float EdgeAlpha => IsSet(Flags.NoLines) ? 0 : edgeAlpha;
    public float FaceAlpha => IsSet(Flags.NoFaces) ? 0 : faceAlpha;

    public void Toggle(Flags flag) => renderFlags ^= flag;
    public void Set(Flags flag) => renderFlags |= flag;
    public void Clear(Flags flag) => renderFlags &= ~flag;
    /// <summary>
    /// With several flags combined, one that is set is enough.
    /// </summary>
    public bool IsSet(Flags flag) => (renderFlags & flag) != 0;

    public Color ColliderColor(Type type) => type switch
    {
        Type.Boxes => boxColor,
        Type.Spheres => sphereColor,
        Type.Capsules => capsuleColor,
        Type.Meshes => meshColor,
        Type.Characters => characterColor,
        _ => throw new ArgumentException($"ColliderColor: unknown collider type: {type}"),
    };

    public override void Start() => compCamera = CV_Common.SafeGetComponent<Camera>(Object);

    public override void OnEnable() => Touches.Started += Select;

    void Select(Touch touch)
    {
        if (!touch.OverUI && compCamera != null) SceneMarks.Select(compCamera.ScreenRay(touch.Position));
    }

    public override void OnDisable()
    {
        Touches.Started -= Select;
        // The Display's object is kept across scenes, so without this the last shapes would stay
        // visible.
        display?.Destroy();
        display = null;
    }

    public override void LateStep()
    {
        if (compCamera == null) return;
        display ??= new Display(compCamera);
        colliderList.Clear();
        Data.UnitLayer.CollectComponents(colliderList, includeInactive: false);
        var viewFrustum = compCamera.Frustum;
        foreach (var collider in colliderList)
        {
            // Capsules are the fallback, so any other kind of collider follows their flag and
            // colour.
            var (flag, type) = collider switch
            {
                BoxCollider => (Flags.Boxes, Type.Boxes),
                SphereCollider => (Flags.Spheres, Type.Spheres),
                MeshCollider => (Flags.Meshes, Type.Meshes),
                _ => (Flags.Capsules, Type.Capsules),
            };
            if (!IsSet(flag) || !collider.Enabled || collider.IsTrigger && IsSet(Flags.NoTriggers) || !viewFrustum.Sees(collider.Bounds)) continue;
            Show(Faces.Of(collider), collider.IsTrigger ? triggerColor : ColliderColor(type));
        }
        // Characters have no flag of their own and appear together with the capsules.
        if (IsSet(Flags.Capsules))
            foreach (var unit in Data.playerUnits.GetUnits().OfType<BaseUnit>())
                if (Mox.Manager.Collision.Walker.Of(unit) != null) Show(Faces.Character3D(unit), characterColor);
        foreach (var bar in Scenes.FindAll<Mox.Manager.Collision.Obstacle>())
        {
            var (flag, type) = bar.Radius > 0 ? (Flags.Spheres, Type.Spheres) : (Flags.Boxes, Type.Boxes);
            // Half the diagonal reaches the corners however the rectangle is turned: a size of 3
            // by 4 gives 2.5.
            var extent = new Bounds(bar.Transform.Position, bar.Transform.Position).Grow(Math.Max(bar.Radius, bar.Size.Length() / 2));
            if (IsSet(flag) && bar.Blocks && viewFrustum.Sees(extent)) Show(Faces.Flat(bar), ColliderColor(type));
        }
        // Marks ignore the flags for kinds, and their faces keep their own alpha even with
        // NoFaces. Being added last, they are the first to be dropped when Display reaches its
        // limit of faces.
        foreach (var part in Scenes.FindAll<Component>())
            if (SceneMarks.Of(part) is var (shape, color)) display.Add(shape, color.WithAlpha(EdgeAlpha), color);
        // This is needed even if nothing was added, since it replaces the previous frame's mesh
        // and resets the count of faces.
        display.Show(IsSet(Flags.NoDepth) ? Options.NoDepthTest : Options.None);

        void Show(IEnumerable<Face> faces, Color color) => display.Add(faces, color.WithAlpha(EdgeAlpha), color.WithAlpha(FaceAlpha));
    }
}

public static class CV_Common
{
    public static T SafeGetComponent<T>(SceneObject o) where T : Component =>
        o.GetComponent<T>() ?? throw new InvalidOperationException($"'{o.Name}' has no {typeof(T).Name}");

    /// <summary>
    /// The largest of the three scales: (2, 1, 3) gives 3.
    /// </summary>
    public static float ObjectMaxScale(Transform t) => Math.Max(CapsuleObjectScale(t).X, t.Scale.Y);

    /// <summary>The scale of an object for a capsule collider, across the capsule's axis and along it.</summary>
    public static Vector2 CapsuleObjectScale(Transform t) => new(Math.Max(t.Scale.X, t.Scale.Z), t.Scale.Y);
}
