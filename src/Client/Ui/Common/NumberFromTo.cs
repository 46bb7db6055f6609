namespace Mox.GUI;

public enum NumberType { NUMBER, TIME, FILLCIRCLE }

/// <summary>Counts from one number to another, shown as digits, as minutes and seconds, or as a ring that fills.</summary>
public class NumberFromTo : Component
{
    public NumberType type;
    public int from, to, max;
    /// <summary>In seconds of game time, which stands still during a pause.</summary>
    public float time, delay;
    public string format = "{0}";
    public Label? label;
    public Sprite? sprite;

    [NotData] public bool isPlaying;
    [NotData] public double beginTime;

    public override void Start()
    {
        if (label != null || sprite != null) return;
        if (type == NumberType.FILLCIRCLE) sprite = GetComponent<Sprite>();
        else label = GetComponent<Label>();
    }

    public void Play()
    {
        if (time == 0) return;
        isPlaying = true;
        beginTime = Clock.Time + delay;
        // The number's background may already be visible in this frame.
        Start();
        FrameStep();
    }

    public override void FrameStep()
    {
        if (!isPlaying || Clock.Time < beginTime) return;
        var t = Math.Clamp((float)((Clock.Time - beginTime) / time), 0, 1);
        Show(from + (to - from) * t);
        if (t >= 1) isPlaying = false;
    }

    void Show(float value)
    {
        var whole = (int)MathF.Floor(value);
        if (type == NumberType.FILLCIRCLE) sprite?.FillAmount = max != 0 ? value / max : 0;
        else if (type == NumberType.TIME) label?.Text = string.Format(CultureInfo.InvariantCulture, format, whole / 60, whole % 60);
        else label?.Text = string.Format(CultureInfo.InvariantCulture, format, whole);
    }

    public void Reset()
    {
        Show(0);
        from = to = 0;
        isPlaying = false;
    }
}
