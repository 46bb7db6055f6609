namespace Nerrin.Engine;

/// <summary>Walks the active interface, and finds out what is drawn, what can be touched, and in which order.</summary>
static class WidgetTree
{
    /// <summary>A rectangle in pixels, outside of which nothing is drawn.</summary>
    readonly record struct Clip(Vector2 Min, Vector2 Max)
    {
        public bool Contains(Vector2 point) => Vector2.Max(point, Min) == point && Vector2.Min(point, Max) == point;
    }

    /// <summary>How a panel is drawn while it opens or closes: larger or smaller around a point of the screen.</summary>
    public readonly record struct Zoom(Vector2 Middle, float By)
    {
        public Vector2 Of(Vector2 point) => By == 1 ? point : Middle + (point - Middle) * By;
    }

    /// <summary>What an object inherits from those above it. Clip 0 is the whole screen.</summary>
    readonly record struct Place(UIRoot Root, float Near, float Far, float Alpha, ulong Panel, int Clip, Zoom Zoom, bool Leaving = false)
    {
        public bool Shows(SceneObject o) => o.Transform.Position.Z is var z && z >= Near && z <= Far;
    }

    readonly record struct Drawn(Widget Widget, UIRoot Root, float Alpha, int Clip, Zoom Zoom);
    readonly record struct Touched(TouchArea Area, UIRoot Root, int Clip);

    const int NoDepth = int.MinValue;
    const float LeastAlpha = 0.001f;

    static readonly ByDepth<Drawn> drawn = new();
    static readonly ByDepth<Touched> touched = new();
    static readonly List<Clip> clips = [];
    static readonly Brush brush = new();
    static int panels;

    public static void Draw()
    {
        Collect();
        drawn.Sort();
        var height = InkAtlas.Height;
        Paint();
        if (InkAtlas.IsFull)
        {
            // Whatever is no longer shown is dropped.
            InkAtlas.Renew();
            height = 0;
        }
        while (height != InkAtlas.Height)
        {
            height = InkAtlas.Height;
            Canvas.Begin();
            Paint();
        }
    }

    /// <param name="from">If set, only this panel and everything in front of it are drawn, as found in this frame.</param>
    public static void Paint(Panel? from = null)
    {
        var i = 0;
        if (from != null) while (i < drawn.Count && drawn[i].Widget.Object.GetComponentInParent<Panel>() != from) i++;
        for (; i < drawn.Count; i++)
        {
            var (widget, root, alpha, clip, zoom) = drawn[i];
            if (clip > 0) Canvas.PushClip(zoom.Of(clips[clip].Min), zoom.Of(clips[clip].Max));
            brush.MoveTo(widget, root, alpha, zoom);
            Lifecycle.Guard(widget, "drawing", static c => ((Widget)c).Paint(brush));
            if (clip > 0) Canvas.PopClip();
        }
    }

    /// <summary>All touchable objects under a point of the screen, front to back.</summary>
    public static void HitAll(Vector2 point, List<SceneObject> into)
    {
        Collect();
        touched.Sort();
        for (var i = touched.Count - 1; i >= 0; i--)
        {
            var (area, root, clip) = touched[i];
            if (clip > 0 && !clips[clip].Contains(point)) continue;
            if (area.Contains(root.FromPixels(point)) && !area.GivesWay) into.Add(area.Object);
        }
    }

    /// <summary>How far in front a touchable object was at the last <see cref="HitAll"/>; -1 for any other object.</summary>
    public static int Rank(SceneObject o)
    {
        var i = touched.Count - 1;
        while (i >= 0 && touched[i].Area.Object != o) i--;
        return i;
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
            if (root.Camera is not { } camera || IsCovered(camera)) continue;
            var z = camera.Transform.Position.Z;
            Walk(root.Object, new Place(root, z + camera.Near, z + camera.Far, Alpha: 1, Panel: 0, Clip: 0, new Zoom(default, 1)));
        }
    }

    /// <summary>Whether a camera that fills the screen is in front of the interface, which then can't be seen or touched.</summary>
    static bool IsCovered(Camera own)
    {
        foreach (var other in Camera.InOrder)
            if (other.Depth > own.Depth && other is { Target: null, Clear: ClearMode.Sky or ClearMode.Color }) return true;
        return false;
    }

    /// <returns>The highest widget depth in the subtree.</returns>
    static int Walk(SceneObject o, Place at)
    {
        if (!o.ActiveSelf) return NoDepth;
        var own = NoDepth;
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
                widget.ResetAnchors();
                at = at with { Alpha = at.Alpha * widget.Alpha };
                own = Math.Max(own, widget.Depth);
                if (at.Alpha > LeastAlpha && at.Shows(o)) drawn.Add(new Drawn(widget, at.Root, at.Alpha, at.Clip, at.Zoom), at.Panel, widget.Depth);
            }
        }
        if (!at.Shows(o) || at.Leaving) area = null;
        // The object itself comes before its children, since among equal depths the last one is touched first.
        if (area != null && own != NoDepth) touched.Add(new Touched(area, at.Root, at.Clip), at.Panel, own);
        var highest = own;
        for (var i = 0; i < o.Transform.ChildCount; i++) highest = Math.Max(highest, Walk(o.Transform.GetChild(i).Object, at));
        // An area without a widget of its own is as far in front as the highest widget below it.
        if (area != null && own == NoDepth) touched.Add(new Touched(area, at.Root, at.Clip), at.Panel, highest != NoDepth ? highest : 0);
        return highest;
    }

    static Place Inside(Panel panel, Place at)
    {
        var clip = at.Clip;
        if (panel.Clips || panel.Nested)
        {
            var (low, high) = panel.ClipRectangle;
            var a = at.Root.ToPixels(panel.Transform.ToWorld(new Vector3(low, 0)));
            var b = at.Root.ToPixels(panel.Transform.ToWorld(new Vector3(high, 0)));
            var (min, max) = (Vector2.Round(Vector2.Min(a, b)), Vector2.Round(Vector2.Max(a, b)));
            if (clip > 0) (min, max) = (Vector2.Max(min, clips[clip].Min), Vector2.Min(max, clips[clip].Max));
            clips.Add(new Clip(min, max));
            clip = clips.Count - 1;
        }
        var key = panel.Nested ? at.Panel : ByDepth<Drawn>.PanelKey(panel.Depth, ++panels);
        var zoom = panel.Swell == 1 ? at.Zoom : new Zoom(at.Root.ToPixels((panel.Fulcrum.OrNull() ?? panel.Transform).Position), panel.Swell);
        return at with { Alpha = at.Alpha * panel.Alpha, Panel = key, Clip = clip, Zoom = zoom, Leaving = at.Leaving || panel.Leaving };
    }
}
