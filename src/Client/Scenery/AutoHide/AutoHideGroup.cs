namespace Mox.AutoHide;

/// <summary>A piece of scenery that can be hidden: its renderers, and the space that it occupies.</summary>
public sealed class AutoHideGroup : Component
{
    [NotData] public AutoHideUseType type = AutoHideUseType.Hero;

    readonly List<AutoHideItem> itemList = [];
    readonly List<Bounds> boundsList = [];
    readonly List<BoxCollider> boxList = [];

    [NotData] public bool show { get; private set; } = true;

    /// <summary>Collects the piece's renderers again. Any that are switched off at this moment are ignored from then on.</summary>
    public void CollectRenders()
    {
        itemList.Clear();
        boundsList.Clear();
        boxList.Clear();
        var parts = GetComponent<Game.AutoHideObject>()?.parts is { Length: > 0 } named ? [.. named.OfType<Renderer>()] : Object.GetComponentsInChildren<Renderer>();
        foreach (var renderer in parts.Where(renderer => renderer.Alive() && renderer.Enabled))
        {
            var item = renderer.GetComponent<AutoHideItem>() ?? renderer.Object.AddComponent<AutoHideItem>();
            item.targetRenderer ??= renderer;
            itemList.Add(item);
        }
    }

    public void AddCubes(BoxCollider?[] boxes) => boxList.AddRange(boxes.Where(box => box.Alive())!);

    /// <summary>Stores where the renderers are now. If the piece moves later, its old position is still used.</summary>
    public void CollectBounds() => boundsList.AddRange(itemList.Select(item => item.targetRenderer!.Bounds));

    public bool IntersectRay(Ray ray, float maxDistance, out float distance)
    {
        foreach (var box in boxList)
        {
            if (!box.Alive() || !box.Raycast(ray, maxDistance, out var hit)) continue;
            distance = hit.Distance;
            return true;
        }
        foreach (var bounds in boundsList)
            if (ray.Hits(bounds, out distance) && distance < maxDistance) return true;
        distance = 0;
        return false;
    }

    public void ShowItems()
    {
        show = true;
        foreach (var item in itemList) item.Show();
    }

    public void HideItems()
    {
        show = false;
        foreach (var item in itemList) item.Hide();
    }
}

/// <summary>Shows or hides one renderer, either immediately or by fading its materials.</summary>
public sealed class AutoHideItem : Component
{
    public enum AutoHideState { Show, Showing, Hiding, Hide }

    public sealed record TweenItem(Material material, Color color, string colorName);

    [NotData] public Renderer? targetRenderer;
    [NotData] public readonly List<TweenItem> tweenItems = [];

    [NotData] public AutoHideState State { get; private set; }

    public void Show() => targetRenderer.OrNull()?.Enabled = true;
    public void Hide() => targetRenderer.OrNull()?.Enabled = false;

    public void OnShowHideUpdate(float value)
    {
        foreach (var (material, color, colorName) in tweenItems) material.Set(colorName, color.WithAlpha(color.A * value));
    }

    public void OnShowComplete() => State = AutoHideState.Show;
    public void HideComplete() => State = AutoHideState.Hide;
}
