/*
 * Applies the factor from Tweener to a property of the object: alpha, position, scale, angles,
 * colour or fill. While a tween runs, FrameStep calls Sample, which bends the factor along the
 * chosen curve and hands it to OnUpdate, where it is mixed between From and To. The static Begin
 * methods reuse or add the object's tween and take the present state as From, so a new movement
 * continues from what is shown. TweenPlayer instead restarts existing tweens between the ends they
 * already have.
 */
namespace Nerrin.Engine;

/// <summary>Fades a panel, a widget with all below it, or a renderer's material.</summary>
public sealed class TweenAlpha : Tweener
{
    public float From = 1, To = 1;

    [NotData]
    public float Value
    {
        // Looks for a component in the same order as the setter, so both use the same one. Of a
        // renderer's materials only the first is read, though all are written.
        get => GetComponent<Panel>()?.Alpha ?? GetComponent<Widget>()?.Alpha ?? GetComponent<Renderer>()?.Materials[0].Color.A ?? 1;
        set
        {
            if (GetComponent<Panel>() is { } panel) panel.Alpha = value;
            else if (GetComponent<Widget>() is { } widget) widget.Alpha = value;
            else if (GetComponent<Renderer>() is { } renderer) foreach (var m in renderer.Materials) m.Color = m.Color.WithAlpha(value);
        }
    }

    /// <summary>
    /// The factor isn't limited to 1 here: with Overshoot it peaks near 1.1, so a fade from 0 to
    /// 0.5 briefly reaches about 0.55.
    /// </summary>
    protected override void OnUpdate(float factor, bool isFinished) => Value = From + (To - From) * factor;

    public static TweenAlpha Begin(SceneObject o, float duration, float alpha) =>
        Begin<TweenAlpha>(o, duration, t => (t.From, t.To) = (t.Value, alpha));
}

/// <summary>Moves its object within its parent.</summary>
public sealed class TweenPosition : Tweener
{
    public Vector3 From, To;

    protected override void OnUpdate(float factor, bool isFinished) => Transform.LocalPosition = Vector3.Lerp(From, To, factor);

    public static TweenPosition Begin(SceneObject o, float duration, Vector3 to) =>
        Begin<TweenPosition>(o, duration, t => (t.From, t.To) = (o.Transform.LocalPosition, to));
}

public sealed class TweenScale : Tweener
{
    public Vector3 From = Vector3.One, To = Vector3.One;

    protected override void OnUpdate(float factor, bool isFinished) => Transform.LocalScale = Vector3.Lerp(From, To, factor);

    public static TweenScale Begin(SceneObject o, float duration, Vector3 to) =>
        Begin<TweenScale>(o, duration, t => (t.From, t.To) = (o.Transform.LocalScale, to));
}

/// <summary>Turns its object by angles; more than one full turn is possible.</summary>
public sealed class TweenRotation : Tweener
{
    public Vector3 From, To;

    /// <summary>
    /// Mixes the angles as plain numbers: from 350 to 10 it passes 180 halfway.
    /// </summary>
    protected override void OnUpdate(float factor, bool isFinished) => Transform.LocalEulerAngles = Vector3.Lerp(From, To, factor);

    public static TweenRotation Begin(SceneObject o, float duration, Vector3 to) =>
        Begin<TweenRotation>(o, duration, t => (t.From, t.To) = (o.Transform.LocalEulerAngles, to));
}

public sealed class TweenColor : Tweener
{
    public Color From = Color.White, To = Color.White;

    protected override void OnUpdate(float factor, bool isFinished)
    {
        if (GetComponent<Widget>() is { } widget) widget.Color = Color.Lerp(From, To, factor);
    }

    /// <summary>
    /// Without a widget both ends are the target colour, and the tween runs its time without
    /// changing anything.
    /// </summary>
    public static TweenColor Begin(SceneObject o, float duration, Color to) =>
        Begin<TweenColor>(o, duration, t => (t.From, t.To) = (o.GetComponent<Widget>()?.Color ?? to, to));
}

public sealed class TweenFill : Tweener
{
    public float From, To = 1;

    protected override void OnUpdate(float factor, bool isFinished)
    {
        if (GetComponent<Sprite>() is { } sprite) sprite.FillAmount = From + (To - From) * factor;
    }

    public static TweenFill Begin(SceneObject o, float duration, float to) =>
        Begin<TweenFill>(o, duration, t => (t.From, t.To) = (o.GetComponent<Sprite>()?.FillAmount ?? 0, to));
}

/// <summary>Starts the tweens of one group on an object, or on all below it.</summary>
public sealed class TweenPlayer : Component
{
    /// <summary>
    /// What the last Play found, including tweens of other groups; hence the group is checked again
    /// wherever the list is used.
    /// </summary>
    readonly List<Tweener> playing = [];

    public SceneObject? Target;
    public int Group;
    public bool IncludeChildren = true;

    /// <summary>Whether any of the started tweens is still running. Those that repeat for ever don't count.</summary>
    public bool IsPlaying => playing.Exists(t => t.Group == Group && t.Style == TweenStyle.Once && t.ActiveAndEnabled);

    public void Play(bool forward)
    {
        var target = Target ?? Object;
        // Wakes only the target itself; children that are switched off stay so.
        target.SetActive(true);
        playing.Clear();
        if (IncludeChildren) target.CollectComponents(playing, includeInactive: true);
        else playing.AddRange(target.GetComponents<Tweener>());
        foreach (var tween in playing)
        {
            if (tween.Group != Group) continue;
            // Play must come first, as it sets the direction from which ResetToBeginning picks
            // factor 0 or 1. The latter also shows the starting value at once, even before a
            // delay.
            tween.Play(forward);
            tween.ResetToBeginning();
        }
    }
}
