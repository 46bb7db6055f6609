namespace Mox.Tutorial;

/// <summary>
/// A hole in the mask. It passes the player's touch on to the control below, which completes the tutorial's step. Pressing the control's key does the same.
/// </summary>
public sealed class TutorialMaskButton : Component
{
    public enum eEventHandlerType { Click, DragDown, Draging, DragUp }

    /// <summary>The key that completes a step in which the player only has to read.</summary>
    const string ReadOn = "E";

    /// <summary>The controls that are being pressed through this hole.</summary>
    readonly List<SceneObject> m_pressDownButtonEventList = [];
    TutorialMask m_Mask = null!;
    eClickModel m_ClickModel;

    internal Transform? Target { get; private set; }

    public void Init(TutorialMask mask, eClickModel model, Transform? target)
    {
        (m_Mask, m_ClickModel, Target) = (mask, model, target);
        GetComponent<GUI.Beckons>()?.Mark(target.OrNull()?.Object.GetComponent<Button>()?.Transform);
        GetComponent<KeyTwin>()?.Names = model == eClickModel.AnyWhere ? ReadOn : target.OrNull()?.Object.GetComponent<KeyTwin>()?.Names ?? "";
    }

    public void OnClick()
    {
        m_pressDownButtonEventList.Clear();
        if (m_ClickModel == eClickModel.AnyWhere) CompleteStep();
        else if (m_ClickModel == eClickModel.PressDown) PassEvent(eEventHandlerType.DragDown);
        else if (m_ClickModel is not (eClickModel.None or eClickModel.Drag)) PassEvent(eEventHandlerType.Click);
    }

    public void OnPress(bool isPressed)
    {
        if (m_ClickModel == eClickModel.Drag) PassEvent(isPressed ? eEventHandlerType.DragDown : eEventHandlerType.DragUp);
    }

    void PassEvent(eEventHandlerType kind)
    {
        // A key press has no place on the screen, so it counts as a touch in the middle of the hole.
        if (TutorialMask.Below(Touches.Current?.Position ?? PanelSpace.ToScreen(Transform, Vector2.Zero)) is not { } control) return;
        if (control.GetComponent<Button>() is { Usable: false }) return;
        if (kind == eEventHandlerType.Click) WidgetEvents.Execute(control, "OnClick");
        else WidgetEvents.Execute(control, "OnPress", kind == eEventHandlerType.DragDown);
        if (m_ClickModel == eClickModel.PressDown) m_pressDownButtonEventList.Add(control);
        if (m_ClickModel != eClickModel.Open && (m_ClickModel != eClickModel.Drag || kind == eEventHandlerType.DragUp)) CompleteStep();
    }

    void CompleteStep() => (m_ClickModel == eClickModel.Drag ? m_Mask.DragEndAction : m_Mask.SubmitAction)?.Invoke();

    public override void OnDestroy() => LetGo();

    internal void LetGo()
    {
        foreach (var control in m_pressDownButtonEventList) WidgetEvents.Execute(control, "OnPress", false);
        m_pressDownButtonEventList.Clear();
    }
}
