namespace Nerrin.Engine;

/// <summary>A component that sizes or positions widgets. In each frame it is called after those above it in the tree.</summary>
public interface ILaysOut
{
    void LayOut();
}

/// <summary>The step in each frame that sizes and positions the widgets, from the top down, before they are drawn. It runs even without a window.</summary>
public static class Layouts
{
    internal static void Step()
    {
        for (var i = 0; i < UIRoot.All.Count; i++) Settle(UIRoot.All[i].Object);
    }

    /// <summary>Lays out an object and all below it at once, for code that needs a size before the frame ends.</summary>
    public static void Settle(SceneObject o)
    {
        if (!o.ActiveSelf) return;
        var components = o.Components;
        for (var i = 0; i < components.Count; i++)
        {
            var c = components[i];
            if (!c.Enabled) continue;
            if (c is Widget widget) widget.ResetAnchors();
            else if (c is ILaysOut) Lifecycle.Guard(c, "laying out", static c => ((ILaysOut)c).LayOut());
        }
        for (var i = 0; i < o.Transform.ChildCount; i++) Settle(o.Transform.GetChild(i).Object);
    }
}
