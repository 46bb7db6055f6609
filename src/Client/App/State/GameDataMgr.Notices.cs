namespace Mox.Engine;

// Messages about the game itself: announcements, a damaged save, an outdated client. Also warnings of enemies at home.
partial class GameDataMgr
{
    const int WarningsPerPlayer = 3;
    const string NoticeTitle = "1000266", ClientTooOld = "1001858", ClientTooOldGetIt = "1001859";
    const string ZombiesAtHome = "1001123", HomeIsFull = "1001125", ZombieAdvice = "1001218";

    const string SaveTitle = "5300034", GoesOnFromCopy = "5300035", BeginsAnew = "5300036", SaveWasGone = "5300037";

    bool listensForQuit;
    string? readOfDamage;

    public void SendMessageForGMMessage(int languageCode) => SendData(new IntInfo { value = languageCode }, ClientRequestId.SYSTEM_NOTICE);

    public void ReceiveMessageForGMMessage(string receiveTitle, string receiveContent)
    {
        if (string.IsNullOrEmpty(receiveTitle) && string.IsNullOrEmpty(receiveContent)) MoxMain.Instance.isGMMessageFlag = false;
        else PanelManager.ShowWhenCalm(PanelId.UPDATE_MESSAGE, new object?[] { null, true, appVersion, receiveTitle, receiveContent });
    }

    /// <summary>
    /// Tells the player that the server's save was damaged when the server started, and repeats this until he has read it. The player who runs the
    /// server reads it at the login screen, all others when they log in.
    /// </summary>
    /// <param name="file">Where the damaged file is now; empty if there was none.</param>
    /// <param name="since">When the copy that replaced the save was made; 0 if everyone starts afresh.</param>
    internal void TellOfDamage(string file, int since)
    {
        var date = TimeUtils.ConverIntToDateTime(since).ToString("yyyy-MM-dd HH:mm", CultureInfo.InvariantCulture);
        var text = LanguageString.GetLang(file == "" ? SaveWasGone : since == 0 ? BeginsAnew : GoesOnFromCopy, [date, Label.Plain(file)]);
        if (readOfDamage != text) new MessageBox(SaveTitle, text) { Answered = _ => readOfDamage = text }.Show();
    }

    /// <summary>Tells the player if his client is too old. Once he has read it, the game ends.</summary>
    public bool CheckHasEnteredNewerVersion()
    {
        if (!HasEnteredNewerVersion) return false;
        startCalcQuitTime = GetClientSeconds();
        if (!listensForQuit) EventConstants.BC_DELAY_GAME_QUIT.Listen(DelayQuitGame);
        listensForQuit = true;
        new MessageBox(NoticeTitle, string.IsNullOrEmpty(DownloadURL) ? ClientTooOld : ClientTooOldGetIt)
        {
            Values = () => [DownloadURL ?? ""], Event = EventConstants.BC_DELAY_GAME_QUIT, StaysOpen = true,
        }.Show();
        return true;
    }

    /// <summary>Ends the game. A click right after the message appeared wasn't meant for it, and is ignored.</summary>
    public void DelayQuitGame(object? message)
    {
        if (GetClientSeconds() - startCalcQuitTime < delayQuitGameTime) return;
        PanelManager.Close(PanelId.MESSAGE);
        QuitGame(null);
    }

    /// <summary>
    /// Warns of enemies at home. The first few times, a window explains them. After that a short notice is enough, unless the home is full of them.
    /// </summary>
    public static void CheckHomeZombieLogic()
    {
        var zombies = CountZombiesAtHome();
        if (zombies == 0) return;

        var key = string.Format(CultureInfo.InvariantCulture, PlayerPrefsKeyConstants.HOME_ZOMBIE_TIP_KEY, Instance.myId);
        var warned = Prefs.GetInt(key);
        if (warned < WarningsPerPlayer) WarnOfZombies(ZombiesAtHome, CountWarning);
        else if (RaidConfig.GetConfig(RaidConfig.Home) is { } home && zombies >= SceneConfig.GetConfig(home.SceneId)?.EnemyLimit) WarnOfZombies(HomeIsFull);
        else TellOfRaid();

        void CountWarning() => Prefs.SetInt(key, warned + 1);
    }

    /// <summary>Announces at once that enemies have come, whatever the player is doing.</summary>
    internal static void TellOfRaid() => GuiUtils.ShowNotice(ZombiesAtHome);

    internal static int CountZombiesAtHome() => RaidUtils.CheckInHomeRaid(Instance.CurrentRaidId) ? Instance.Units.Count(unit => unit is EnemyUnit { IsDead: false } enemy && enemy.IsZombieType()) : 0;

    /// <param name="shown">Called when the warning opens. It waits until a fight is over, and by then the last enemy may be dead.</param>
    static void WarnOfZombies(string textId, Action? shown = null) => Unasked.Instance.Ask(PanelId.MESSAGE_ZOMBIE_PANEL, textId, () =>
    {
        PanelManager.CheckShow(PanelId.MESSAGE_ZOMBIE_PANEL, new object?[] { null, textId, LanguageString.GetLang(ZombieAdvice) });
        shown?.Invoke();
    }, () => CountZombiesAtHome() > 0);
}
