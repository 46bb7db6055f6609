namespace Mox.Cutscenes;

/// <summary>Draws something over the pictures of all cameras, in pixels from the lower left corner. It is visible as long as this action is enabled.</summary>
public abstract class ScreenAction : CutsceneAction
{
    /// <summary>The depths that put the drawing above a cutscene's camera and above all panels.</summary>
    const int CameraDepth = 95, PanelDepth = 5000;

    UIRoot? sheet;

    /// <param name="depth">The drawing order among these actions; higher ones are on top.</param>
    protected T Add<T>(string name, int depth) where T : Widget, new()
    {
        sheet ??= MakeSheet(depth);
        return new SceneObject(name, sheet.Transform).AddComponent<T>();
    }

    UIRoot MakeSheet(int depth)
    {
        var top = new SceneObject(GetType().Name);
        var camera = top.AddComponent<Camera>();
        (camera.Depth, camera.Clear, camera.CullingMask, camera.Near, camera.Far) = (CameraDepth, ClearMode.Nothing, 0, -10, 10);
        top.AddComponent<Panel>().Depth = PanelDepth + depth;
        var root = top.AddComponent<UIRoot>();
        top.SetActive(ActiveAndEnabled);
        return root;
    }

    protected static void Place(Widget widget, float x, float y) => widget.Transform.LocalPosition = PanelSpace.OfScreen(widget.Transform.Parent!, new Vector2(x, y));

    protected static void Cover(Widget? band, float bottom, float height)
    {
        if (band == null) return;
        (band.Pivot, band.Width, band.Height) = (Side.BottomLeft, Screen.Width, (int)MathF.Ceiling(height));
        Place(band, 0, bottom);
    }

    protected static double RealTime => Clock.UnscaledTime;

    /// <summary>Repositions everything in each frame, since the player may have resized the window.</summary>
    public override void LateStep()
    {
        if (sheet == null) return;
        sheet.DesignHeight = Screen.Height;
        Arrange();
    }

    protected abstract void Arrange();

    public override void OnEnable() => sheet.OrNull()?.Object.SetActive(true);
    public override void OnDisable() => sheet.OrNull()?.Object.SetActive(false);
    public override void OnDestroy() => sheet.OrNull()?.Object.Destroy();
}

public sealed class Action_ScreenFade : ScreenAction
{
    public float fadeValue;
    public Color fadeColor = Color.Black;

    PlainBox? veil;

    public void SetFadeValue(float value) => fadeValue = value;

    public override void LateStep()
    {
        if (fadeValue > 0) veil ??= Add<PlainBox>("Fade", depth: 2);
        base.LateStep();
    }

    protected override void Arrange()
    {
        veil?.Color = fadeColor.WithAlpha(Math.Clamp(fadeValue, 0, 1));
        Cover(veil, 0, Screen.Height);
    }
}

/// <summary>Shows black bars that slide in at the top and bottom, or makes the whole screen black.</summary>
public sealed class Action_ShowBg : ScreenAction
{
    const uint Bars = 1, Full = 2;

    public uint bgType;
    public int halfBgHeight = 100;
    /// <summary>How many real seconds the bars take to slide in, and to slide out again.</summary>
    public float HalfAnimationTime = 2, HalfAnimationBackTime = 2;

    bool ShowHalfBgAnimation, ShowHalfBgAnimationBack;
    double startTime, startHalfBackTime;
    float currentHalfHeight;
    PlainBox? halfBg1, halfBg2, fullBlack;

    public void SetBg(uint type)
    {
        bgType = type;
        if (type == Full) ShowFullBlack();
        if (type != Bars) return;
        ShowHalfBlack();
        (ShowHalfBgAnimation, ShowHalfBgAnimationBack, startTime) = (true, false, RealTime);
    }

    public void ShowFullBlack() => fullBlack ??= Black("Black");

    public void ShowHalfBlack()
    {
        (halfBg1 ??= Black("BottomBar")).Alpha = (halfBg2 ??= Black("TopBar")).Alpha = 1;
        currentHalfHeight = 0;
    }

    public void ShowHalfAniBack()
    {
        if (!ShowHalfBgAnimationBack) (ShowHalfBgAnimationBack, startHalfBackTime) = (true, RealTime);
    }

    public void FadeBgValue(float value)
    {
        if (bgType == Full) fullBlack?.Alpha = value;
        else if (bgType == Bars && halfBg1 != null && halfBg2 != null) halfBg1.Alpha = halfBg2.Alpha = value;
    }

    PlainBox Black(string name)
    {
        var box = Add<PlainBox>(name, depth: 0);
        box.Color = Color.Black;
        return box;
    }

    protected override void Arrange()
    {
        if (ShowHalfBgAnimation) currentHalfHeight = Grown(startTime, HalfAnimationTime);
        ShowHalfBgAnimation &= currentHalfHeight < halfBgHeight;
        if (ShowHalfBgAnimationBack && bgType == Bars) currentHalfHeight = halfBgHeight - Grown(startHalfBackTime, HalfAnimationBackTime);
        Cover(halfBg1, 0, currentHalfHeight);
        Cover(halfBg2, Screen.Height - currentHalfHeight, currentHalfHeight);
        Cover(fullBlack, 0, Screen.Height);
    }

    float Grown(double since, float seconds) => halfBgHeight * (seconds <= 0 ? 1 : Math.Min(1, (float)(RealTime - since) / seconds));
}
