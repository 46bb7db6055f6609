namespace Mox.GUI;

/// <summary>Draws a renderer, such as an effect, between the widgets of a panel. This changes shared materials, so it affects everything that uses them.</summary>
public class UIRenderQueue : Component
{
    public int depth = 1;
    [NotData] public Panel? rootPanel;
    int renderQueue;

    public override void Awake() => rootPanel = Object.GetComponentInParent<Panel>();

    public override void FrameStep()
    {
        // An effect may be added to the interface only after its creation, so Awake may not have found the panel.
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
