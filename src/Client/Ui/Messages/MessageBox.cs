namespace Mox.GUI;

/// <summary>A window with a notice or a question, which is shown by scripts. Its texts can be given directly or by their numbers.</summary>
public sealed class MessageBox(string? title, string? text)
{
    /// <summary>
    /// The event of the latest message that was given none. Several messages may be open, so each of these gets its own, numbered far above all others.
    /// </summary>
    static EventConstants lastOwnEvent = (EventConstants)1_000_000;

    /// <summary>What to do with the answer to the latest message with each event, until the player has given it.</summary>
    static Dictionary<EventConstants, Action<bool>>? answers;

    /// <summary>The text of the button with which the player agrees. If it is null, the scripts choose the text.</summary>
    public string? Yes { get; init; }
    /// <summary>The text of a second button, which makes the notice a question.</summary>
    public string? No { get; init; }
    /// <summary>
    /// Returns up to three values for the placeholders in the text. It is called only when the window opens, so that the values are up to date.
    /// </summary>
    public Func<string[]> Values { get; init; } = static () => [];
    /// <summary>The items whose pictures are shown, with their counts: "1001,4;1002,2".</summary>
    public string? Things { get; init; }
    /// <summary>The event that is sent when the player agrees.</summary>
    public EventConstants? Event { get; init; }
    /// <summary>Called with true if the player has agreed, and otherwise with false. Scripts of other worlds may not report that he has declined.</summary>
    public Action<bool>? Answered { get; init; }
    /// <summary>Whether both answers do something, so that the player has to choose one. Otherwise, Escape or walking declines the question.</summary>
    public bool HasToChoose { get; init; }
    /// <summary>Whether the window stays open after the answer. The listener of <see cref="Event"/> then has to close it.</summary>
    public bool StaysOpen { get; init; }
    /// <summary>The text for the window's two additional lines.</summary>
    public string Filler { get; init; } = "";

    /// <summary>Opens the window immediately. For answers to something that the player has done, and for urgent news.</summary>
    public void Show() => Open(Answered);

    /// <summary>Opens the window for news that the player hasn't asked for, when its panel's conditions hold. If danger closes it unread, it opens again.</summary>
    /// <param name="isTrue">Whether the notice is still true; when it isn't, it is dropped.</param>
    public void ShowWhenCalm(Func<bool>? isTrue = null)
    {
        var isRead = false;
        Unasked.Instance.Ask(PanelId.MESSAGE, this, () => Open(Read), () => !isRead && isTrue?.Invoke() != false);

        void Read(bool confirmed)
        {
            isRead = true;
            Answered?.Invoke(confirmed);
        }
    }

    void Open(Action<bool>? answered)
    {
        if (answered == null) PanelManager.CheckShow(PanelId.MESSAGE, Slots(Event));
        else Ask(answered);
    }

    /// <summary>All scripts send the message's event if the player agrees. Our own also call the function in the last slot if he declines.</summary>
    void Ask(Action<bool> answered)
    {
        var agreement = Event ?? ++lastOwnEvent;
        if (answers == null) Singletons.OnReset(() => answers = null);
        (answers ??= [])[agreement] = answered;
        MessageManager.RemoveMessageListener(agreement, NoteAgreed);
        MessageManager.AddMessageListener(agreement, NoteAgreed);
        PanelManager.CheckShow(PanelId.MESSAGE, (object?[])[.. Slots(agreement), () => Answer(agreement, agreed: false)]);
    }

    static void NoteAgreed(Message message) => Answer(message.EventId, agreed: true);

    static void Answer(EventConstants agreement, bool agreed)
    {
        MessageManager.RemoveMessageListener(agreement, NoteAgreed);
        if (answers?.Remove(agreement, out var answered) == true) answered(agreed);
    }

    /// <summary>The content as a list for scripts, which expect each value at a fixed position, counted from 0.</summary>
    object?[] Slots(EventConstants? agreement)
    {
        var slots = new object?[15];
        slots[1] = title;
        slots[2] = No == null;
        slots[3] = text;
        slots[4] = (int?)agreement;
        slots[5] = Things;
        slots[6] = HasToChoose;
        slots[7] = slots[8] = Filler;
        slots[9] = Yes;
        slots[10] = No;
        Values().CopyTo(slots, 11);
        if (StaysOpen) slots[14] = true;
        return slots;
    }
}
