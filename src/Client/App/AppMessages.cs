namespace Mox.GUI;

/// <summary>The message boxes that the application itself opens. The box is a script that reads a list by position.</summary>
static class AppMessages
{
    const int Title = 1, OneButton = 2, Text = 3, EventOnYes = 4, YesLabel = 9, NoLabel = 10, StaysOpen = 14;

    const string NoticeTitle = "1000266";
    const string QuitTitle = "1000301", QuitText = "1000294", QuitYes = "1000296", Cancel = "1000295";
    const string FirstRaidText = "1000215", TooOldText = "1001858";

    public static void AskToQuit()
    {
        var box = Box(15, QuitTitle, QuitText, EventConstants.BC_GAME_QUIT, oneButton: false);
        box[5] = "";
        box[YesLabel] = QuitYes;
        box[NoLabel] = Cancel;
        PanelManager.CheckShow(PanelId.MESSAGE, box);
    }

    public static void ShowFirstRaidTip()
    {
        var box = Box(16, NoticeTitle, FirstRaidText, EventConstants.MESSAGE_ON_CLOSE_TIMING_RAID_TIP, oneButton: true);
        box[7] = box[8] = "  ";
        PanelManager.CheckShow(PanelId.MESSAGE, box);
    }

    public static void ShowClientTooOld()
    {
        var box = Box(15, NoticeTitle, TooOldText, EventConstants.BC_DELAY_GAME_QUIT, oneButton: true);
        box[5] = "";
        box[StaysOpen] = true;
        PanelManager.CheckShow(PanelId.MESSAGE, box);
    }

    // The positions without a name belong to the list's layout; this world's box does not read them.
    static object?[] Box(int length, string title, string text, EventConstants onYes, bool oneButton)
    {
        var box = new object?[length];
        box[Title] = title;
        box[OneButton] = oneButton;
        box[Text] = text;
        box[EventOnYes] = (int)onYes;
        box[6] = false;
        return box;
    }
}
