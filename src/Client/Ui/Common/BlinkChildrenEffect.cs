namespace Mox.GUI;

/// <summary>Makes all sprites and labels below an object flash in a colour.</summary>
public class BlinkChildrenEffect : Component
{
    public Transform? childrenRoot;
    public Color targetBlinkColor = Color.White;
    public float oneBlinkDuration = 0.5f;
    public int blinkTimes = 1;

    public EaseKind tweenCurve = EaseKind.Linear;
    readonly List<(Widget Widget, Color Color)> parts = [];

    public override void Awake()
    {
        childrenRoot ??= Transform;
        foreach (var widget in childrenRoot.Object.GetComponentsInChildren<Widget>(includeInactive: true))
            if (widget is Sprite or Label) parts.Add((widget, widget.Color));
    }

    public override void OnDisable() => Stop();

    public void Play()
    {
        if (childrenRoot is not { Object.ActiveInHierarchy: true }) return;
        Stop();
        StartRoutine(Blink());
    }

    IEnumerator Blink()
    {
        for (var i = 0; i < blinkTimes; i++)
            for (var run = 0f; run < oneBlinkDuration; run += Clock.Delta)
            {
                Paint(Ease.Of(tweenCurve)(run / oneBlinkDuration));
                yield return null;
            }
        Paint(0);
    }

    void Stop()
    {
        StopRoutines();
        Paint(0);
    }

    void Paint(float share)
    {
        foreach (var (widget, color) in parts) widget.OrNull()?.Color = Color.Lerp(color, targetBlinkColor, share);
    }
}
