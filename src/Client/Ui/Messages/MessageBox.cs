namespace Mox.GUI;

/// <summary>A notice or a question in the scripts' message box. A text may be given by its number or as it stands.</summary>
public sealed class MessageBox(string? title, string? text)
{
    /// <summary>The text of the button that agrees; null leaves it to the scripts.</summary>
    public string? Yes { get; init; }
    /// <summary>The text of a second button, which makes the notice a question.</summary>
    public string? No { get; init; }
    /// <summary>Up to three values for the text's placeholders; asked for only when the box opens, so that they are true then.</summary>
    public Func<string[]> Values { get; init; } = static () => [];
    /// <summary>The items whose pictures the box shows, with their counts: "1001,4;1002,2".</summary>
    public string? Things { get; init; }
    /// <summary>Raised when the player agrees.</summary>
    public EventConstants? Event { get; init; }
    /// <summary>Called with true when the player has agreed, else with false.</summary>
    public Action<bool>? Answered { get; init; }
    /// <summary>Whether the box stays open after the answer, until whoever listens to <see cref="Event"/> closes it.</summary>
    public bool StaysOpen { get; init; }
    /// <summary>The text for the two spare lines of the box.</summary>
    public string Filler { get; init; } = "";

    /// <summary>Opens the box at once: for what answers something that the player has done, or can't wait.</summary>
    public void Show() => PanelManager.CheckShow(PanelId.MESSAGE, Slots(Answered));

    /// <summary>For what comes by itself: opens the box when its panel's conditions hold, and again if a danger closes it unread.</summary>
    /// <param name="isTrue">Whether what the notice tells is still true; when it isn't, the notice is dropped.</param>
    public void ShowWhenCalm(Func<bool>? isTrue = null)
    {
        var isRead = false;
        Unasked.Instance.Ask(PanelId.MESSAGE, this, () => PanelManager.CheckShow(PanelId.MESSAGE, Slots(Read)), () => !isRead && isTrue?.Invoke() != false);

        void Read(bool confirmed)
        {
            isRead = true;
            Answered?.Invoke(confirmed);
        }
    }

    /// <summary>All this as the scripts read it: a list in which each value has its fixed place, counted from 0.</summary>
    object?[] Slots(Action<bool>? answered)
    {
        var slots = new object?[answered == null ? 15 : 16];
        slots[1] = title;
        slots[2] = No == null;
        slots[3] = text;
        slots[4] = (int?)Event;
        slots[5] = Things;
        slots[6] = false;
        slots[7] = slots[8] = Filler;
        slots[9] = Yes;
        slots[10] = No;
        Values().CopyTo(slots, 11);
        if (StaysOpen) slots[14] = true;
        if (answered != null) slots[15] = answered;
        return slots;
    }
}
