namespace Mox.Manager;

/// <summary>
/// What Escape does when no text field and no window has taken it: the first of these that has something to end takes it. If there is nothing, the
/// player is asked whether to leave the game.
/// </summary>
static class EscapeKey
{
    /// <summary>Who presses again within so many seconds still means what the last press has ended.</summary>
    const double Haste = 0.7;

    static readonly Func<bool>[] owners =
    [
        Cutscene.SkipOne,
        static () => Keys.WasTakenWithin(Key.Escape, Haste) || PanelManager.HasJustGone,
        GUI.SkillAreaPanel.GiveUp,
        Doing.Escape,
        Meant.LetGo,
    ];

    /// <summary>To be called once a frame. A press that somebody has taken is not the first of the two that end the game: see <see cref="InputManager"/>.</summary>
    public static void Step()
    {
        if (!Keys.Pressed(Key.Escape)) return;
        if (Array.Exists(owners, static takes => takes())) Keys.Take(Key.Escape);
        else AskToQuit();
    }

    static void AskToQuit()
    {
        const string Title = "1000301", Question = "1000294", QuickQuestion = "1000302", Leave = "1000296", Stay = "1000295";
        var question = Data.myPlayerUnit == null ? Question : QuickQuestion;
        new MessageBox(Title, question) { Yes = Leave, No = Stay, Event = EventConstants.BC_GAME_QUIT }.Show();
    }
}
