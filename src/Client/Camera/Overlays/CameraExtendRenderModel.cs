namespace Mox.Effect;

/// <summary>
/// Draws a character once more, on top of the finished picture and the interface. On top of that, it draws a panel, with everything in front of it.
/// </summary>
public sealed class CameraExtendRenderModel : Component
{
    List<SkinnedRenderer>? renders;
    Mesh[] meshs = [];

    [NotData] public Panel? panel { get; set; }

    public void SetRendersFromGo(SceneObject go)
    {
        renders = go.GetComponentsInChildren<SkinnedRenderer>();
        meshs = [.. renders.ConvertAll(_ => new Mesh())];
    }

    public void Clear() => (renders, panel) = (null, null);

    public override void OnEnable()
    {
        GetComponent<Camera>()?.OnTop += DrawFigure;
        Canvas.DrawingOnTop += DrawPanel;
    }

    public override void OnDisable()
    {
        GetComponent<Camera>()?.OnTop -= DrawFigure;
        Canvas.DrawingOnTop -= DrawPanel;
    }

    void DrawFigure(DrawList list)
    {
        for (var i = 0; i < renders?.Count; i++)
        {
            if (!renders[i].Alive() || renders[i].MaterialsInUse() is not [var material, ..]) continue;
            var (mesh, place) = (renders[i].Bake(meshs[i]), renders[i].Transform.WorldMatrix);
            list.Add(new DrawItem(mesh, Part: -1, material, place, Layer: 0, renders[i].Bounds));
        }
    }

    void DrawPanel()
    {
        if (panel.Alive() && panel.Object.ActiveInHierarchy) panel.DrawAgain();
    }
}
