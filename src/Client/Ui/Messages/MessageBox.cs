namespace Mox.GUI;

/// <summary>A notice or a question in the scripts' message box. Texts are numbers of texts, or texts as they stand.</summary>
public sealed class MessageBox(string? title, string? text)
{
    /// <summary>The agreeing button's text; without one the scripts choose it.</summary>
    public string? Yes { get; init; }
    /// <summary>A second button makes it a question.</summary>
    public string? No { get; init; }
    /// <summary>Up to three, for the text's placeholders; asked for when it opens.</summary>
    public Func<string[]> Values { get; init; } = static () => [];
    /// <summary>What it shows pictures of: "1001,4;1002,2".</summary>
    public string? Things { get; init; }
    /// <summary>Raised when the player agrees.</summary>
    public EventConstants? Event { get; init; }
    /// <summary>Hears which button was pressed.</summary>
    public Action<bool>? Answered { get; init; }
    /// <summary>The answer does not close the box; whoever hears <see cref="Event"/> does.</summary>
    public bool StaysOpen { get; init; }
    /// <summary>What stands in the two spare lines of the box.</summary>
    public string Filler { get; init; } = "";

    /// <summary>For what answers something that the player has done, or can't wait.</summary>
    public void Show() => PanelManager.CheckShow(PanelId.MESSAGE, Slots(Answered));

    /// <summary>For what opens by itself. Interrupted, it comes again unless it has been read.</summary>
    /// <param name="isTrue">What the notice belongs to; it is dropped when that is over.</param>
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

    /// <summary>The scripts read it as a list of slots, counted from 0.</summary>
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
