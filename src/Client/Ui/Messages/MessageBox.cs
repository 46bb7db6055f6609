namespace Mox.GUI;

/// <summary>A window with a notice or a question, which is shown by scripts. Its texts can be given directly or by their numbers.</summary>
public sealed class MessageBox(string? title, string? text)
{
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
    /// <summary>
    /// Called with true if the player has agreed, and otherwise with false. Other people's scripts may not call it, but only send the message's event if he has
    /// agreed. That has the same effect, but if he declines, nobody is told.
    /// </summary>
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

    /// <summary>The event that tells the client that the player has agreed to the latest message, and what to do then.</summary>
    static EventConstants agreement;
    static Action<bool>? latest;

    void Open(Action<bool>? answered)
    {
        MessageManager.RemoveMessageListener(agreement, NoteAgreed);
        agreement = answered == null ? EventConstants.BC_NONE : Event ?? EventConstants.MESSAGE_AGREED;
        latest = answered == null ? null : Answer;
        MessageManager.AddMessageListener(agreement, NoteAgreed);
        PanelManager.CheckShow(PanelId.MESSAGE, Slots(latest));

        // Our own scripts send the event, and then also call this.
        void Answer(bool agreed)
        {
            var answer = answered;
            answered = null;
            answer?.Invoke(agreed);
        }
    }

    static void NoteAgreed(Message message) => latest?.Invoke(true);

    /// <summary>The content as a list for scripts, which expect each value at a fixed position, counted from 0.</summary>
    object?[] Slots(Action<bool>? answered)
    {
        var slots = new object?[answered == null ? 15 : 16];
        slots[1] = title;
        slots[2] = No == null;
        slots[3] = text;
        slots[4] = (int?)(Event ?? (answered == null ? null : EventConstants.MESSAGE_AGREED));
        slots[5] = Things;
        slots[6] = HasToChoose;
        slots[7] = slots[8] = Filler;
        slots[9] = Yes;
        slots[10] = No;
        Values().CopyTo(slots, 11);
        if (StaysOpen) slots[14] = true;
        if (answered != null) slots[15] = answered;
        return slots;
    }
}
