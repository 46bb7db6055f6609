using System.Collections;

namespace Mox.GUI;

/// <summary>Tells clicks and presses of its object to the event bus. Event 0 tells nothing.</summary>
public class ButtonEvent : Component
{
    /// <summary>Named in the messages; none: the button's own object.</summary>
    public SceneObject? target;
    public EventConstants eventId, pressDownEventId, pressUpEventId;
    public string clickSoundName = "";
    /// <summary>A click that ends a hold of this many seconds is not sent, since the long press was. 0: every click counts.</summary>
    public float longPressEventTime;

    /// <summary>Holds the file in memory, so that the first click in a fight has none to read.</summary>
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

    /// <summary>A routine that sends the press at the end of the frame.</summary>
    public IEnumerator DelayOnPress(bool isPressed)
    {
        yield return new WaitEndOfFrame();
        OnPress(isPressed);
    }
}

/// <summary>Tells once that the button beside it is being held.</summary>
public class ButtonEventLongPress : Component
{
    public SceneObject? target;
    public EventConstants eventId;
    public float longPressTime = 1;
    [NotData] public bool isStartPress;
    [NotData] public float pressDownTime;

    public override void Awake()
    {
        if (GetComponent<ButtonEvent>() is { } button) button.longPressEventTime = longPressTime;
    }

    public override void OnDisable() => isStartPress = false;
    public void OnDragStart() => isStartPress = false;

    public void OnPress(bool isPressed)
    {
        isStartPress = isPressed;
        if (isPressed) pressDownTime = (float)Clock.RealNow;
    }

    public override void FrameStep()
    {
        if (!isStartPress || Clock.RealNow <= pressDownTime + longPressTime) return;
        isStartPress = false;
        // Letting go is no click for anyone, however late the answer to the long press comes.
        foreach (var touch in Touches.All)
            if (touch.Pressed == Object) touch.NoClick = true;
        MessageManager.SendButtonMessage(target.OrNull() ?? Object, eventId);
    }
}
