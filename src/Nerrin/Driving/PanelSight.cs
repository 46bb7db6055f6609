using System;
using System.Collections.Generic;
using System.Linq;
using System.Numerics;
using Mox.GUI.HUD;
using Mox.Tutorial;
using Nerrin.Engine;

namespace Nerrin.Driving;

/// <summary>Finds anything that keeps a player from reading a panel or pressing what is in it, at the window's current shape.</summary>
static class PanelSight
{
    /// <summary>The height in pixels below which letters can't be read.</summary>
    const float LeastLetters = 9;

    const float Tolerance = 2;

    /// <summary>How many pixels two things may overlap: that much is only their shadows, or the space around a text.</summary>
    const float MostOverlap = 10;

    public static IEnumerable<string> Faults(SceneObject panel)
    {
        if (panel.GetComponentInParent<UIRoot>() is { } root) Layouts.Settle(root.Object);
        foreach (var area in panel.GetComponentsInChildren<TouchArea>())
            if (IsControl(area.Object) && Hindrance(area.Object) is { } hindrance) yield return $"{Name(area.Object, panel)} {hindrance}";
        foreach (var label in panel.GetComponentsInChildren<Label>())
            if (label.Enabled && !string.IsNullOrWhiteSpace(label.Text) && label.PrintedSize.X > 0 && Illegible(label) is { } fault)
                yield return $"{Name(label.Object, panel)} '{label.ShownText}' {fault}";
        var things = Things(panel);
        foreach (var (over, under) in Overlaps(things)) yield return $"{Name(over, panel)} lies over {Name(under, panel)}";
        foreach (var (over, button) in Covered(panel, things)) yield return $"{Name(over, panel)} lies over {button.Path}";
        foreach (var hole in panel.GetComponentsInChildren<TutorialMaskButton>())
            if (hole.Target.OrNull() is { } target && hole.GetComponent<Widget>() is { } bright)
                foreach (var fault in Hidden(target.Object, Pixels(bright, bright.Rectangle), things)) yield return $"{fault} {target.Object.Path}, which the lesson asks for";
    }

    /// <summary>Which parts of the control that a lesson is about are hidden by the lesson, including its words and its key.</summary>
    static IEnumerable<string> Hidden(SceneObject control, (Vector2 Min, Vector2 Max) bright, List<(SceneObject Thing, Vector2 Min, Vector2 Max)> things)
    {
        foreach (var label in control.GetComponentsInChildren<Label>())
            if (!string.IsNullOrWhiteSpace(label.Text) && Alpha(label) >= 0.05f && Pixels(label, Printed(label)) is var (min, max) && !Holds(bright, min, max, Tolerance))
                yield return $"the dark lies over '{label.ShownText}' of";
        foreach (var (thing, min, max) in things) if (Meet(min, max, bright.Min, bright.Max)) yield return $"{thing.Name} lies over";
    }

    /// <summary>Panels that may cover the HUD's buttons: the player opens and closes them himself, or build mode has hidden the HUD.</summary>
    static readonly string[] mayCoverHud = ["ChatWindow", "BuildList", "Photo"];

    /// <summary>The buttons of the HUD that can be pressed while the panel is open, but are covered by part of it.</summary>
    static IEnumerable<(SceneObject Over, SceneObject Button)> Covered(SceneObject panel, List<(SceneObject Thing, Vector2 Min, Vector2 Max)> things)
    {
        if (Scenes.Find("Hud") is not { } hud || hud == panel || mayCoverHud.Contains(panel.Name)) yield break;
        foreach (var button in hud.GetComponentsInChildren<Button>())
        {
            if (button.GetComponent<Widget>() is not { } widget || Hindrance(button.Object) != null) continue;
            var (low, high) = Pixels(widget, widget.Rectangle);
            foreach (var (thing, min, max) in things)
                if (Meet(min, max, low, high)) yield return (thing, button.Object);
        }
    }

    static bool Meet(Vector2 min, Vector2 max, Vector2 low, Vector2 high) =>
        Vector2.Min(max, high) - Vector2.Max(min, low) is { X: > MostOverlap, Y: > MostOverlap };

    /// <summary>Buttons, plates and texts that cover each other, though neither contains the other.</summary>
    static IEnumerable<(SceneObject Over, SceneObject Under)> Overlaps(List<(SceneObject Thing, Vector2 Min, Vector2 Max)> things)
    {
        for (var i = 1; i < things.Count; i++)
            for (var j = 0; j < i; j++)
            {
                var ((one, min, max), (other, low, high)) = (things[i], things[j]);
                if (Meet(min, max, low, high) && !IsWithin(one, other) && !IsWithin(other, one)) yield return (one, other);
            }
    }

    /// <summary>The visible plates and texts.</summary>
    static List<(SceneObject Thing, Vector2 Min, Vector2 Max)> Things(SceneObject panel)
    {
        var things = new List<(SceneObject Thing, Vector2 Min, Vector2 Max)>();
        foreach (var back in panel.GetComponentsInChildren<Sprite>())
            if (back.Name == "Back" && back.Enabled && Alpha(back) >= 0.05f && back.Transform.Parent is { } owner) Add(owner.Object, back, back.Rectangle);
        foreach (var label in panel.GetComponentsInChildren<Label>())
            if (label.Enabled && !string.IsNullOrWhiteSpace(label.Text) && Alpha(label) >= 0.05f) Add(label.Object, label, Printed(label));
        // Names and signs over the world move aside for the HUD, so they must not overlap it either.
        if (panel.Name is "Hud" or "WorldHud")
            foreach (var mark in Scenes.FindAll<WorldLabel>())
                if (mark.way == MakesRoom.ByMoving && mark.Transform.LocalPosition.Z == 0) Add(mark.label.Object, mark.label, mark.label.Rectangle);
        return things;

        void Add(SceneObject thing, Widget widget, (Vector2, Vector2) rectangle)
        {
            var (min, max) = Pixels(widget, rectangle);
            if (View(thing) is not { } view) things.Add((thing, min, max));
            else if (Holds(view, (min + max) / 2, (min + max) / 2, 0)) things.Add((thing, Vector2.Max(min, view.Min), Vector2.Min(max, view.Max)));
        }
    }

    /// <summary>Names, numbers and signs that should be above something in the world, but aren't.</summary>
    public static IEnumerable<string> StrayMarks()
    {
        if (Camera.Main is not { } eye) yield break;
        foreach (var mark in Scenes.FindAll<TargetPosition>())
        {
            var place = mark.unit is { CanUseRes: true } unit ? unit.LocalPosition : mark.target.OrNull()?.Position;
            if (place == null || mark.Transform.LocalPosition.Z != 0) continue;
            Vector2 at = PanelSpace.ToScreen(mark.Transform, Vector2.Zero), wanted = eye.WorldToScreen(place.Value + Vector3.UnitY * mark.targetHeight).AsVector2();
            // A plate that would be cut at the side of the screen moves inwards.
            if (mark.GetComponent<WorldLabel>() is { way: MakesRoom.ByHiding, Plate: var plate })
            {
                var free = new ScreenArea(plate.Low + wanted - at, plate.High + wanted - at);
                wanted += free.Within(Screen.Width).Low - free.Low;
            }
            if (Vector2.Distance(at, wanted) > 2 * Tolerance) yield return $"{mark.Object.Path} is at {at:F0}, but what it belongs to is at {wanted:F0}";
        }
    }

    static string Name(SceneObject part, SceneObject panel) =>
        part == panel || part.Transform.Parent is not { } above ? part.Name : $"{Name(above.Object, panel)}/{part.Name}";

    static bool IsControl(SceneObject o) => o.GetComponent<Button>() != null || o.GetComponent<Toggle>() != null
        || o.GetComponent<Slider>() != null || o.GetComponent<InputField>() != null;

    static string? Hindrance(SceneObject control)
    {
        if (control.GetComponent<Widget>() is not { } widget) return null;
        var (min, max) = Pixels(widget, widget.Rectangle);
        var view = View(control);
        var middle = (min + max) / 2;
        // A control that has been scrolled out of sight can be scrolled back.
        if (view != null && !Holds(view.Value, middle, middle, 0)) return null;
        if (!Holds(Window, min, max, Tolerance)) return "is outside the window";
        var hit = WidgetEvents.Hit(middle);
        return hit == null ? "takes no touches" : IsWithin(hit, control) || IsWithin(control, hit) ? null : $"is covered by {hit.Path}";
    }

    static string? Illegible(Label label)
    {
        if (Alpha(label) < 0.05f) return null;
        var (min, max) = Pixels(label, Printed(label));
        if (View(label.Object) is { } view && !Holds(view, (min + max) / 2, (min + max) / 2, 0)) return null;
        if (label.IsCut) return "is cut";
        if (label.SplitsWord) return "splits a word";
        if (Vocabulary.EnglishWord(label.ShownText) is { } english) return $"says '{english}' in English";
        if (!Holds(Window, min, max, Tolerance)) return "runs out of the window";
        var letters = label.ShownSize * (max.Y - min.Y) / label.PrintedSize.Y;
        if (letters < LeastLetters) return $"has letters of {letters:F1} pixels";
        if (label.Object.GetComponentInParent<Button>()?.GetComponent<Widget>() is not { } frame) return null;
        var (low, high) = Pixels(frame, frame.Rectangle);
        // A name may also be beside its button.
        var middle = (min + max) / 2;
        return Holds((low, high), middle, middle, 0) && !Holds((low, high), min, max, Tolerance) ? "sticks out of its button" : null;
    }

    /// <summary>Where the letters are. In a wide label, a title is centred.</summary>
    static (Vector2 Min, Vector2 Max) Printed(Label label)
    {
        var (size, (low, high)) = (label.PrintedSize, label.Rectangle);
        var corner = label.TextCorner + new Vector2(Math.Max(0, high.X - low.X - size.X) * label.Alignment, 0);
        return (corner - new Vector2(0, size.Y), corner + new Vector2(size.X, 0));
    }

    static float Alpha(Widget widget)
    {
        var alpha = widget.Color.A;
        for (var at = widget.Transform; at != null; at = at.Parent)
            alpha *= (at.Object.GetComponent<Widget>()?.Alpha ?? 1) * (at.Object.GetComponent<Panel>()?.Alpha ?? 1);
        return alpha;
    }

    static (Vector2 Min, Vector2 Max) Window => (Vector2.Zero, new Vector2(Screen.Width, Screen.Height));

    /// <summary>The part of the window that the panels above clip the object to; null if none does.</summary>
    static (Vector2 Min, Vector2 Max)? View(SceneObject o)
    {
        (Vector2 Min, Vector2 Max)? view = null;
        for (var at = o.Transform; at != null; at = at.Parent)
        {
            if (at.Object.GetComponent<Panel>() is not { } panel || !(panel.Clips || panel.Nested)) continue;
            var (low, high) = panel.ClipRectangle;
            var (min, max) = (PanelSpace.ToScreen(at, low), PanelSpace.ToScreen(at, high));
            view = view is { } inner ? (Vector2.Max(inner.Min, min), Vector2.Min(inner.Max, max)) : (min, max);
        }
        return view;
    }

    static (Vector2 Min, Vector2 Max) Pixels(Widget widget, (Vector2 Min, Vector2 Max) rectangle) =>
        (PanelSpace.ToScreen(widget.Transform, rectangle.Min), PanelSpace.ToScreen(widget.Transform, rectangle.Max));

    static bool Holds((Vector2 Min, Vector2 Max) outer, Vector2 min, Vector2 max, float tolerance) =>
        min.X >= outer.Min.X - tolerance && min.Y >= outer.Min.Y - tolerance && max.X <= outer.Max.X + tolerance && max.Y <= outer.Max.Y + tolerance;

    public static bool IsWithin(SceneObject inner, SceneObject outer) =>
        inner == outer || inner.Transform.Parent is { } parent && IsWithin(parent.Object, outer);
}
