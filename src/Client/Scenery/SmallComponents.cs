/// <summary>A mesh that only helps whoever lays out a scene: the game never draws it.</summary>
public sealed class HideObject : Component
{
    public static bool AllHide;
    public bool Show = true;

    public override void Awake() => GetComponent<MeshRenderer>()?.Enabled = false;

    public bool getShow() => Show && !AllHide;

    /// <summary>Shows the mesh, unless this mesh or all such meshes are set to stay hidden.</summary>
    public void MarkAsDirty() => GetComponent<MeshRenderer>()?.Enabled = getShow();
}

/// <summary>Marks an area for people who lay out a scene: the developers' outlines show it.</summary>
public sealed class NavmeshCube : Component
{
    public bool show = true;
}

/// <summary>Turns new particles in the same way as their effect, so that they don't face the camera.</summary>
public sealed class FixRotation : Component
{
    /// <summary>In degrees: the angles that are added to the object's own, and how far each of them may differ at random.</summary>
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
    /// <summary>Draws an effect in the interface just before or after the widget to which it belongs.</summary>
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
            // All widgets of a panel are drawn together, at the panel's place in the drawing order.
            var drawnAt = widget.Object.GetComponentInParent<Panel>()?.StartingRenderQueue ?? Queues.Transparent;
            foreach (var material in materials) material.Queue = drawnAt + deltaDepth;
        }
    }
}
