namespace Mox.GUI;

/// <summary>Keeps a renderer inside a panel sorted with it. Its materials are shared, so all who use them follow.</summary>
public class UIRenderQueue : Component
{
    public int depth = 1;
    [NotData] public Panel? rootPanel;
    int renderQueue;

    public override void Awake() => rootPanel = Object.GetComponentInParent<Panel>();

    public override void FrameStep()
    {
        // An effect is hung into the interface only after it was made.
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
