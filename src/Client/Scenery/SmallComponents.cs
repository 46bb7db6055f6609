/// <summary>A mesh that only helps whoever lays out a scene: the game never draws it.</summary>
public sealed class HideObject : Component
{
    public static bool AllHide;
    public bool Show = true;

    public override void Awake() => GetComponent<MeshRenderer>()?.Enabled = false;

    public bool getShow() => Show && !AllHide;

    /// <summary>Shows the mesh after all, unless it or all such meshes are set to stay hidden.</summary>
    public void MarkAsDirty() => GetComponent<MeshRenderer>()?.Enabled = getShow();
}

/// <summary>Marks the room of its object for whoever lays out a scene; in the game it does nothing.</summary>
public sealed class NavmeshCube : Component
{
    public bool show = true;
}

/// <summary>New particles lie as their effect does, instead of facing the camera.</summary>
public sealed class FixRotation : Component
{
    /// <summary>Degrees: added to the object's own, and how far each axis may stray either way.</summary>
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
    /// <summary>Effects in the interface are drawn in the order of the widgets that they belong to.</summary>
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
            // A panel's widgets are drawn in one go, in its queue.
            var drawnAt = widget.Object.GetComponentInParent<Panel>()?.StartingRenderQueue ?? Queues.Transparent;
            foreach (var material in materials) material.Queue = drawnAt + deltaDepth;
        }
    }
}
