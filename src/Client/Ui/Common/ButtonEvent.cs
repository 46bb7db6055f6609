namespace Mox.GUI;

/// <summary>Sends an event when its object is clicked, pressed or released. Event 0 stands for none.</summary>
public class ButtonEvent : Component
{
    /// <summary>The object that the event's messages name; null for the button itself.</summary>
    public SceneObject? target;
    public EventConstants eventId, pressDownEventId, pressUpEventId;
    public string clickSoundName = "";
    /// <summary>How many seconds make a long press. Releasing the button after one doesn't count as a click. With 0, every click counts.</summary>
    public float longPressEventTime;

    /// <summary>Keeps the sound in memory, so that the first click during a fight needn't wait for the file.</summary>
    SoundInstance? clickSound;

    public override void Awake() => clickSound ??= clickSoundName == "" ? null : new SoundInstance("event:/" + clickSoundName);

    protected void Send(EventConstants id) => MessageManager.SendButtonMessage(target.OrNull() ?? Object, id);

    public virtual void OnClick()
    {
        AudioManager.Instance.PlayUIAudio(clickSoundName);
        if (longPressEventTime != 0 && Touches.Current is { } touch && touch.Seconds >= longPressEventTime) return;
        Send(eventId);
    }

    public virtual void OnPress(bool isPressed) => Send(isPressed ? pressDownEventId : pressUpEventId);

    /// <summary>Waits for the end of the frame, and then sends the event for a press.</summary>
    public IEnumerator DelayOnPress(bool isPressed)
    {
        yield return new WaitEndOfFrame();
        OnPress(isPressed);
    }
}

/// <summary>Sends an event once when the button on the same object has been held for a while.</summary>
public class ButtonEventLongPress : Component
{
    public SceneObject? target;
    public EventConstants eventId;
    public float longPressTime = 1;
    [NotData] public bool isStartPress;
    [NotData] public double pressDownTime;
    long pressedInFrame;

    public override void Awake()
    {
        if (GetComponent<ButtonEvent>() is { } button) button.longPressEventTime = longPressTime;
    }

    public override void OnDisable() => isStartPress = false;
    public void OnDragStart() => isStartPress = false;

    public void OnPress(bool isPressed)
    {
        isStartPress = isPressed;
        if (isPressed) (pressDownTime, pressedInFrame) = (Clock.RealNow, Clock.Frame);
    }

    public override void FrameStep()
    {
        // In a slow frame, the button may have been released already, which shows only in the next frame.
        if (!isStartPress || Clock.Frame == pressedInFrame || Clock.RealNow <= pressDownTime + longPressTime) return;
        isStartPress = false;
        // Releasing the button now mustn't count as a click, even if the long press is handled late.
        foreach (var touch in Touches.All)
            if (touch.Pressed == Object) touch.NoClick = true;
        MessageManager.SendButtonMessage(target.OrNull() ?? Object, eventId);
    }
}
