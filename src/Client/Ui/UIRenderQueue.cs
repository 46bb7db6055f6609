namespace Mox.GUI;

/// <summary>Draws a renderer at its place among the widgets of a panel. Its materials are shared, so everything that uses them follows.</summary>
public class UIRenderQueue : Component
{
    public int depth = 1;
    [NotData] public Panel? rootPanel;
    int renderQueue;

    public override void Awake() => rootPanel = Object.GetComponentInParent<Panel>();

    public override void FrameStep()
    {
        // Looked for late, since an effect is put into the interface only after it was made.
        if (!rootPanel.Alive()) rootPanel = Object.GetComponentInParent<Panel>();
        if (rootPanel.Alive()) RenderQueue = rootPanel.StartingRenderQueue + depth;
    }

    [NotData]
    public int RenderQueue
    {
        get => renderQueue;
        set
        {
            if (value == renderQueue) return;
            renderQueue = value;
            foreach (var material in GetComponent<Renderer>()?.SharedMaterials ?? []) material.Queue = value;
        }
    }
}
