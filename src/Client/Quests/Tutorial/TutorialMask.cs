namespace Mox.Tutorial;

public enum eClickModel { None = 0, Button = 1, AnyWhere = 2, Drag = 3, Open = 4, Unlock = 6, Buy = 7, PressDown = 8 }

/// <summary>Darkens the screen and blocks touches, except for up to two holes. Scripts choose where these are, and are told what was touched.</summary>
public sealed class TutorialMask : Component
{
    const int MostHoles = 2, FrameMargin = 20;

    public const string Shader = "Mox/UI/TutorialMask";

    /// <summary>Draws the dark area without the holes. The rectangles of these are in pixels of the screen.</summary>
    public const string Fragment = """
        in vec2 vPixel;
        in vec4 vColor;
        out vec4 color;

        uniform vec4 _MaskCull1;
        uniform vec4 _MaskCull2;
        uniform float _bNeedSet1 = 0.0;
        uniform float _bNeedSet2 = 0.0;

        float clearness(vec4 hole)
        {
            vec2 beyond = max(hole.xy - vPixel, vPixel - hole.zw);
            return 1.0 - smoothstep(4.0, 12.0, length(max(beyond, 0.0)));
        }

        void main()
        {
            color = vec4(vColor.rgb, vColor.a * (1.0 - max(clearness(_MaskCull1) * _bNeedSet1, clearness(_MaskCull2) * _bNeedSet2)));
        }
        """;

    /// <summary>The template for each hole: a widget with a <see cref="TutorialMaskButton"/>, with a frame as its first child, and a hand as its second.</summary>
    public SceneObject m_MaskObject = null!;

    /// <summary>The side from which the hand points at the first control: 1 from below, 2 from the left, 3 from above, 4 from the right; 0 for no hand.</summary>
    [NotData] public int PointDirect;

    /// <summary>The size of the holes; if it is 0, each hole is as large as its control.</summary>
    [NotData] public Vector2 ControlSize;

    [NotData] public Action? SubmitAction, DragEndAction;
    Action? m_CancleAction;
    readonly List<TutorialMaskButton> m_MaskButton = [], m_UnusedMaskButton = [];
    readonly Material m_Material = new(Shader);
    eClickModel m_ClickModel;
    bool m_IsThisStepFinish;

    UIRoot? Root => Object.GetComponentInParent<UIRoot>();
    public Camera? m_UseCamera => Root?.Camera;

    public override void Awake() => GetComponent<Picture>()?.Material = m_Material;

    public void RegisterEvent(Action? submit, Action? cancle, Action? dragEnd) =>
        (SubmitAction, m_CancleAction, DragEndAction, m_IsThisStepFinish) = (submit, cancle, dragEnd, false);

    public void UnRegisterEvent() => SubmitAction = m_CancleAction = DragEndAction = null;

    public void InitMasks(int model, object?[] targetObj)
    {
        m_ClickModel = (eClickModel)model;
        for (var i = 0; i < Math.Min(targetObj.Length, MostHoles); i++) InitMask((Transform?)targetObj[i], model);
        if (targetObj.Length <= MostHoles) m_IsThisStepFinish = false;
    }

    public void InitMask(Transform? target, int model)
    {
        m_ClickModel = (eClickModel)model;
        var hole = m_UnusedMaskButton is [var spare, ..] ? spare : GuiUtils.Instantiate(Transform, m_MaskObject).GetComponent<TutorialMaskButton>()!;
        m_UnusedMaskButton.Remove(hole);
        m_MaskButton.Add(hole);
        hole.Name = $"Hole{m_MaskButton.Count}";
        hole.Init(this, m_ClickModel, target);
        hole.Object.SetActive(target.Alive());
        if (target.Alive()) UpdateMaterial(target, hole, m_MaskButton.Count);
    }

    /// <summary>Keeps the holes over their controls when the window is resized.</summary>
    public override void LateStep()
    {
        for (var i = 0; i < m_MaskButton.Count; i++)
            if (m_MaskButton[i].Target.OrNull() is { } target && target.Object.GetComponent<Widget>() != null) UpdateMaterial(target, m_MaskButton[i], i + 1);
    }

    void UpdateMaterial(Transform target, TutorialMaskButton hole, int number)
    {
        if (Extent(target.Object) is not var (min, max)) return;
        if (ControlSize != Vector2.Zero) (min, max) = ((min + max - ControlSize) / 2, (min + max + ControlSize) / 2);
        var (low, high) = (target.ToWorld(new Vector3(min, 0)), target.ToWorld(new Vector3(max, 0)));
        hole.Transform.Position = ((low + high) / 2) with { Z = hole.Transform.Position.Z };
        var size = Transform.ToLocal(high) - Transform.ToLocal(low);
        Resize(hole.Object, 0);
        if (hole.Transform.ChildCount > 0) Resize(hole.Transform.GetChild(0).Object, FrameMargin);
        if (hole.Transform.ChildCount > 1) Point(hole.Transform.GetChild(1));
        var (from, to) = (PanelSpace.ToScreen(target, min), PanelSpace.ToScreen(target, max));
        SetMaterialRect(from.X, from.Y, to.X, to.Y, number);

        void Resize(SceneObject part, int margin)
        {
            if (part.GetComponent<Widget>() is { } widget) (widget.Width, widget.Height) = ((int)MathF.Round(size.X) + margin, (int)MathF.Round(size.Y) + margin);
        }

        void Point(Transform hand)
        {
            hand.Object.SetActive(PointDirect > 0 && number == 1);
            var turn = -90 * (PointDirect - 1);
            var (sin, cos) = MathF.SinCos(float.DegreesToRadians(turn));
            (hand.LocalPosition, hand.LocalEulerAngles) = (new Vector3(sin * size.X / 2, -cos * size.Y / 2, 0), new Vector3(0, 0, turn));
        }
    }

    /// <summary>The object that a touch at that point would hit if there were no mask.</summary>
    internal static SceneObject? Below(Vector2 point)
    {
        List<SceneObject> hits = [];
        WidgetEvents.HitAll(point, hits);
        return hits.Find(hit => hit.GetComponentInParent<TutorialMask>() == null);
    }

    /// <summary>Whether the player can touch the control, because nothing covers it.</summary>
    public bool Reaches(Transform target)
    {
        // While the control's window is still fading in, the hole would light up the ground behind it.
        if (target.Object.GetComponentInParent<Panel>() is { Alpha: < 1 }) return false;
        if (target.Object.GetComponent<Widget>() is not { } widget) return true;
        var (min, max) = widget.Rectangle;
        return Below(PanelSpace.ToScreen(target, (min + max) / 2)) is not { } hit
            || IsWithin(hit.Transform, target) || IsWithin(target, hit.Transform);

        static bool IsWithin(Transform? part, Transform whole) => part != null && (part == whole || IsWithin(part.Parent, whole));
    }

    /// <summary>The area of the control and of the label with its key, which sticks out of a round button.</summary>
    static (Vector2 Min, Vector2 Max)? Extent(SceneObject target)
    {
        if (target.GetComponent<Widget>() is { Rectangle: var (min, max) })
        {
            if (target.Transform.FindBelow("Key") is not { Object.ActiveInHierarchy: true } key || key.Object.GetComponent<Widget>() is not { Rectangle: var (low, high) }) return (min, max);
            return (Vector2.Min(min, Of(low)), Vector2.Max(max, Of(high)));

            Vector2 Of(Vector2 corner) => target.Transform.ToLocal(key.ToWorld(new Vector3(corner, 0))).AsVector2();
        }
        LogUtils.Warn($"{target.Path} has no widget, so the tutorial frames its TouchArea");
        if (target.GetComponent<TouchArea>() is { } area) return (area.Center - area.Size / 2, area.Center + area.Size / 2);
        LogUtils.Error($"{target.Path} has no TouchArea either, so the tutorial can't frame it");
        return null;
    }

    /// <summary>Positions a hole by its lower left and upper right corners.</summary>
    public void SetMaterialRect(float lef, float top, float right, float bottom, int index)
    {
        m_Material.Set($"_MaskCull{index}", new Vector4(lef, top, right, bottom));
        m_Material.EnableKeyword("ANDROID");
        m_Material.Set($"_bNeedSet{index}", 1f);
    }

    public void HideMask()
    {
        for (var i = 1; i <= MostHoles; i++) m_Material.Set($"_bNeedSet{i}", 0f);
    }

    public void OnCancleEvent()
    {
        m_ClickModel = eClickModel.None;
        foreach (var hole in m_MaskButton) hole.Object.SetActive(false);
        m_UnusedMaskButton.AddRange(m_MaskButton);
        m_MaskButton.Clear();
        HideMask();
    }

    /// <summary>Releases the controls that are being pressed through the holes. This is needed when the panel closes, since its objects are kept.</summary>
    public void LetGo()
    {
        foreach (var hole in (TutorialMaskButton[])[.. m_MaskButton, .. m_UnusedMaskButton]) hole.LetGo();
    }

    /// <summary>Scripts of other worlds may call it for a click. It does nothing, since the mask handles the end of the touch instead.</summary>
    public void OnClick() { }

    public void OnPress(bool isPressed)
    {
        if (!isPressed) OnPointerUp();
    }

    /// <summary>Called when a touch outside of the holes has ended.</summary>
    public void OnPointerUp()
    {
        if (m_IsThisStepFinish) return;
        m_IsThisStepFinish = m_ClickModel == eClickModel.AnyWhere;
        if (!m_IsThisStepFinish) GUI.Beckons.PlayAll();
        (m_IsThisStepFinish ? SubmitAction : m_CancleAction)?.Invoke();
    }
}
