/// <summary>A mesh that only helps people to design a scene. The game never draws it.</summary>
public sealed class HideObject : Component
{
    public static bool AllHide;
    public bool Show = true;

    public override void Awake() => GetComponent<MeshRenderer>()?.Enabled = false;

    public bool getShow() => Show && !AllHide;

    /// <summary>Shows the mesh, unless it or all such meshes are set to stay hidden.</summary>
    public void MarkAsDirty() => GetComponent<MeshRenderer>()?.Enabled = getShow();
}

/// <summary>Marks an area for people who design a scene. It is visible in the developers' outlines.</summary>
public sealed class NavmeshCube : Component
{
    public bool show = true;
}

/// <summary>Gives new particles the same rotation as their effect, instead of turning them to the camera.</summary>
public sealed class FixRotation : Component
{
    /// <summary>In degrees: the rotation that is added to the object's own, and how much each angle may vary at random.</summary>
    public Vector3 rotation, randomize;

    ParticleSystem? ps;

    public override void Start() => ps = GetComponent<ParticleSystem>();

    public override void FrameStep()
    {
        if (ps is not { IsEmitting: true }) return;
        ps.WorldSpace = true;
        if (randomize != Vector3.Zero && ps.Count == 0) return;
        ps.StartAttitude = Transform.EulerAngles + rotation + randomize * new Vector3(Stray(), Stray(), Stray());
    }

    static float Stray() => Dice.Shared.Next(-360, 360) / 360f;
}

namespace Mox.Utils
{
    /// <summary>Draws an effect in the interface just before or after the widget that it belongs to.</summary>
    public sealed class EffectDepth : Component
    {
        public Widget? widget;
        public int deltaDepth = 1;

        Material[] materials = [];

        public override void Start() =>
            materials = [.. Object.GetComponentsInChildren<Renderer>().SelectMany(renderer => renderer.Materials)];

        public override void LateStep()
        {
            if (!widget.Alive() || !widget.ActiveAndEnabled) return;
            // All widgets of a panel are drawn together, at the panel's position in the drawing order.
            var drawnAt = widget.Object.GetComponentInParent<Panel>()?.StartingRenderQueue ?? Queues.Transparent;
            foreach (var material in materials) material.Queue = drawnAt + deltaDepth;
        }
    }
}
