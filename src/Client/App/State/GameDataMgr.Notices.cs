using System.Globalization;
using common;
using Mox.GUI;
using Mox.Language;
using Mox.Manager;
using Mox.Network;

namespace Mox.Engine;

// What the player is told outside the play: announcements, a client that is too old, enemies at home.
partial class GameDataMgr
{
    const int WarningsPerPlayer = 3;
    bool listensForQuit;

    public void SendMessageForGMMessage(int languageCode) => SendData(new IntInfo { value = languageCode }, ClientRequestId.SYSTEM_NOTICE);

    public void ReceiveMessageForGMMessage(string receiveTitle, string receiveContent)
    {
        if (receiveTitle == "" && receiveContent == "") MoxMain.Instance.isGMMessageFlag = false;
        else PanelManager.CheckShow(PanelId.UPDATE_MESSAGE, new object?[] { null, true, appVersion, receiveTitle, receiveContent });
    }

    /// <summary>A client that is too old is told so, and ends when the player has read it.</summary>
    public bool CheckHasEnteredNewerVersion()
    {
        if (!HasEnteredNewerVersion) return false;
        startCalcQuitTime = GetClientSeconds();
        if (!listensForQuit) EventConstants.BC_DELAY_GAME_QUIT.Listen(DelayQuitGame);
        listensForQuit = true;
        var notice = new object?[15];
        (notice[1], notice[2], notice[3], notice[4]) = ("1000266", true, "1001858", (int)EventConstants.BC_DELAY_GAME_QUIT);
        (notice[5], notice[6], notice[14]) = ("", false, true);
        PanelManager.CheckShow(PanelId.MESSAGE, notice);
        return true;
    }

    /// <summary>A click that came too soon to have been meant is left out.</summary>
    public void DelayQuitGame(object? message)
    {
        if (GetClientSeconds() - startCalcQuitTime < delayQuitGameTime) return;
        PanelManager.Close(PanelId.MESSAGE);
        QuitGame(null);
    }

    /// <summary>Zombies at home: the first warnings explain, later ones come only when home is full of them.</summary>
    public static void CheckHomeZombieLogic()
    {
        var zombies = 0;
        foreach (var unit in Instance.Units) if (unit is EnemyUnit { IsDead: false } enemy && enemy.IsZombieType()) zombies++;
        if (zombies == 0) return;

        var key = string.Format(CultureInfo.InvariantCulture, PlayerPrefsKeyConstants.HOME_ZOMBIE_TIP_KEY, Instance.myId);
        var warned = Prefs.GetInt(key);
        if (warned < WarningsPerPlayer)
        {
            Warn("1001123");
            Prefs.SetInt(key, warned + 1);
            Prefs.Save();
        }
        else if (RaidConfig.GetConfig(RaidConfig.Home) is { } home && SceneConfig.GetConfig(home.SceneId) is { } scene && zombies >= scene.EnemyLimit) Warn("1001125");

        static void Warn(string text) => PanelManager.CheckShow(PanelId.MESSAGE_ZOMBIE_PANEL, new object?[] { null, text, LanguageString.GetLang("1001218") });
    }
}
