namespace Nerrin.Engine;

/// <summary>Walks the active interface: what is drawn, what can be touched, and in which order.</summary>
static class WidgetTree
{
    readonly record struct Clip(Vector2 Min, Vector2 Max);
    readonly record struct Drawn(Widget Widget, UIRoot Root, float Alpha, int Clip);
    readonly record struct Touched(TouchArea Area, UIRoot Root, int Clip);

    static readonly List<Drawn> drawn = [];
    static readonly List<Touched> touched = [];
    static readonly List<Clip> clips = [];
    static ulong[] drawKeys = new ulong[256], touchKeys = new ulong[64];
    static int[] drawOrder = new int[256], touchOrder = new int[64];
    static int panels;
    static readonly Brush brush = new();

    public static void Draw()
    {
        InkAtlas.BeginFrame();
        Collect();
        Array.Sort(drawKeys, drawOrder, 0, drawn.Count);
        var clip = -1;
        for (var i = 0; i < drawn.Count; i++)
        {
            var d = drawn[drawOrder[i]];
            if (d.Clip != clip)
            {
                if (clip > 0) Canvas.PopClip();
                if (d.Clip > 0) Canvas.PushClip(clips[d.Clip].Min, clips[d.Clip].Max);
                clip = d.Clip;
            }
            brush.MoveTo(d.Widget, d.Root, d.Alpha);
            d.Widget.Paint(brush);
        }
        if (clip > 0) Canvas.PopClip();
    }

    /// <summary>All touchable objects under a point of the screen, front to back.</summary>
    public static void HitAll(Vector2 point, List<SceneObject> into)
    {
        Collect();
        Array.Sort(touchKeys, touchOrder, 0, touched.Count);
        for (var i = touched.Count - 1; i >= 0; i--)
        {
            var (area, root, clip) = touched[touchOrder[i]];
            if (clip > 0 && (Vector2.Max(point, clips[clip].Min) != point || Vector2.Min(point, clips[clip].Max) != point)) continue;
            if (area.Contains(root.FromPixels(point))) into.Add(area.Object);
        }
    }

    static void Collect()
    {
        drawn.Clear();
        touched.Clear();
        clips.Clear();
        clips.Add(default);
        panels = 0;
        for (var i = 0; i < UIRoot.All.Count; i++)
        {
            var root = UIRoot.All[i];
            if (root.Camera is not { } camera) continue;
            Walk(root.Object, new Place(root, camera.Transform.Position.Z + camera.Near, camera.Transform.Position.Z + camera.Far, 1, 0, 0));
        }
    }

    readonly record struct Place(UIRoot Root, float Near, float Far, float Alpha, ulong Panel, int Clip);

    /// <returns>The highest widget depth in the subtree.</returns>
    static int Walk(SceneObject o, Place at)
    {
        if (!o.ActiveSelf) return int.MinValue;
        var depth = int.MinValue;
        TouchArea? area = null;
        var components = o.Components;
        for (var i = 0; i < components.Count; i++)
        {
            var c = components[i];
            if (!c.Enabled) continue;
            if (c is Panel panel) at = Inside(panel, at);
            else if (c is TouchArea t) area = t;
            else if (c is Widget widget)
            {
                if (widget.Follows) widget.ResetAnchors();
                at = at with { Alpha = at.Alpha * widget.Alpha };
                depth = Math.Max(depth, widget.Depth);
                var z = o.Transform.Position.Z;
                if (at.Alpha > 0.001f && z >= at.Near && z <= at.Far) Add(new Drawn(widget, at.Root, at.Alpha, at.Clip), Key(at.Panel, widget.Depth, drawn.Count));
            }
        }
        var own = depth;
        var children = o.Transform.Children;
        for (var i = 0; i < children.Count; i++) depth = Math.Max(depth, Walk(children[i].Object, at));
        // An area without a widget of its own lies where its highest widget lies.
        if (area != null && o.Transform.Position.Z is var areaZ && areaZ >= at.Near && areaZ <= at.Far)
            Add(new Touched(area, at.Root, at.Clip), Key(at.Panel, own != int.MinValue ? own : depth == int.MinValue ? 0 : depth, touched.Count));
        return depth;
    }

    static Place Inside(Panel panel, Place at)
    {
        var clip = at.Clip;
        if (panel.Clips)
        {
            var r = panel.ClipRegion;
            var a = at.Root.ToPixels(panel.Transform.ToWorld(new Vector3(r.X - r.Z / 2, r.Y - r.W / 2, 0)));
            var b = at.Root.ToPixels(panel.Transform.ToWorld(new Vector3(r.X + r.Z / 2, r.Y + r.W / 2, 0)));
            var (min, max) = (Brush.Round(Vector2.Min(a, b)), Brush.Round(Vector2.Max(a, b)));
            if (clip > 0) (min, max) = (Vector2.Max(min, clips[clip].Min), Vector2.Min(max, clips[clip].Max));
            clips.Add(new Clip(min, max));
            clip = clips.Count - 1;
        }
        // 16 bits of depth, then 14 that keep two panels of one depth apart.
        var key = (ulong)(ushort)(Math.Clamp(panel.Depth, short.MinValue, short.MaxValue) - short.MinValue) << 48 | (ulong)(++panels & 0x3FFF) << 34;
        return at with { Alpha = at.Alpha * panel.Alpha, Panel = key, Clip = clip };
    }

    static ulong Key(ulong panel, int depth, int sequence) => panel | (ulong)(Math.Clamp(depth, -0x20000, 0x1FFFF) + 0x20000) << 16 | (uint)sequence & 0xFFFF;

    static void Add(Drawn d, ulong key)
    {
        if (drawn.Count == drawKeys.Length) { Array.Resize(ref drawKeys, drawKeys.Length * 2); Array.Resize(ref drawOrder, drawOrder.Length * 2); }
        (drawKeys[drawn.Count], drawOrder[drawn.Count]) = (key, drawn.Count);
        drawn.Add(d);
    }

    static void Add(Touched t, ulong key)
    {
        if (touched.Count == touchKeys.Length) { Array.Resize(ref touchKeys, touchKeys.Length * 2); Array.Resize(ref touchOrder, touchOrder.Length * 2); }
        (touchKeys[touched.Count], touchOrder[touched.Count]) = (key, touched.Count);
        touched.Add(t);
    }
}
