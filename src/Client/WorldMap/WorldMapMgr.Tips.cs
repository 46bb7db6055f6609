using System.Collections;
using common;
using Mox.GUI;
using Mox.Language;

namespace Mox.Manager;

// What the map greets the player with: at most one message when the loading screen has gone. And two steps of the first journey.
public sealed partial class WorldMapMgr
{
    const int FirstRaid = 23000104;
    const string KnowsMap = "player_first_goto_world";

    bool showGuide, shouldShowNext;
    /// <summary>That of the tip which is open.</summary>
    int worldTipRaidId;

    void CheckTipPanel(Message message)
    {
        checkGuide();
        if (showGuide) return;
        // TODO LoginOpenPanelsManager.HaveCheckLoginOpenPanels: until it is true, MESSAGE_LOGIN_END_OPEN_NEXT_PANEL instead
        EnterWorldMapNewOpenRaidTip();
    }

    static common.UserHero? MainHero => HeroMgr.Instance.GetHero(Data.myProfile?.mainHeroId ?? 0);

    /// <summary>The first visit of all on this device begins with a word from somebody who knows the land.</summary>
    public void checkGuide()
    {
        if (MainHero is not { } hero) return;
        if (Data.energyInfo is { CurEnergy: > 50 } && Prefs.GetInt(KnowsMap) == 0 && hero.level < 9 && MyHome is { } home && home.raidId == Data.LastRaidId)
        {
            showGuide = true;
            PanelManager.CheckShow(PanelId.NPC_CHATDIALOG, new object?[] { null, false, 48000192, 14900001, null });
        }
        Prefs.SetInt(KnowsMap, 1);
        Prefs.Save();
    }

    /// <summary>A place that is open now, else one that can be reached since the last visit. Each is told once.</summary>
    void EnterWorldMapNewOpenRaidTip()
    {
        var now = (int)Data.GetClientSeconds();
        foreach (var window in worldTimingRaidList)
        {
            // Over, though still in the list.
            if (window.end <= now || RaidConfig.GetConfig((uint)window.raidId) is not { } raid || !Owns(raid.RequireVehicle)) continue;
            var key = $"worldTimingRaidTip{window.raidId}_{Data.myId}";
            if (Prefs.GetInt(key) >= now) continue;
            Prefs.SetInt(key, window.end);
            ShowTip(raid, raid.HintTitle, raid.HintContent);
            return;
        }
        if (MainHero is not { } hero) return;
        for (var row = WorldMapConfig.count - 1; row >= 0; row--)
        {
            if (RaidConfig.GetConfig(WorldMapConfig.GetConfigByIndex(row).RaidId) is not { UnlockHint: not 0 } raid) continue;
            var key = $"worldPvpRaidTip{raid.Id}_{Data.myId}";
            // TODO PlayerItemManager.GetItem: RequireItem
            if (Prefs.GetInt(key) != 0 || hero.level < raid.RequireLevel || !Owns(raid.RequireVehicle)) continue;
            Prefs.SetInt(key, 1);
            ShowTip(raid, "1000266", "1001015");
            return;
        }
    }

    bool Owns(uint vehicle) => vehicle == 0 || CheckOwnVehicle((int)vehicle);

    void ShowTip(RaidConfig raid, string? title, string? content)
    {
        Prefs.Save();
        worldTipRaidId = (int)raid.Id;
        EventConstants.MESSAGE_ON_CLOSE_TIMING_RAID_TIP.Listen(OnCloseTimingRaidTip);
        var tip = new object?[15];
        (tip[1], tip[2], tip[3], tip[4]) = (title, true, content, (int)EventConstants.MESSAGE_ON_CLOSE_TIMING_RAID_TIP);
        (tip[6], tip[7], tip[8], tip[11]) = (false, "  ", "  ", LanguageString.GetLang(raid.Name));
        PanelManager.CheckShow(PanelId.MESSAGE, tip);
    }

    /// <summary>The map shows the place that the tip spoke of.</summary>
    void OnCloseTimingRaidTip(Message message)
    {
        MessageManager.RemoveMessageListener(EventConstants.MESSAGE_ON_CLOSE_TIMING_RAID_TIP, OnCloseTimingRaidTip);
        var raid = worldTipRaidId;
        worldTipRaidId = 0;
        if (raid == 0 || GetWorldCityById(raid) is not { } city) return;
        FlyTo(city);
        if (city.CanEnter()) Choose(city);
    }

    /// <summary>The first march of all. The line that follows it goes on with the lesson.</summary>
    public void guideToClickRun()
    {
        if (GetWorldCityById(FirstRaid) is not { } city || !city.CanEnter() || IsMarching) return;
        Choose(city);
        if (PanelManager.HasScreenPanel()) PanelManager.CloseScreenPanel();
        // TODO TutorialSystem.InitTutorial(12800004)
        shouldShowNext = true;
    }

    IEnumerator showNextGuide(float time)
    {
        yield return new IdleForSeconds(time);
        if (PanelManager.HasScreenPanel()) PanelManager.CloseScreenPanel();
        FlyTo(GetWorldCityById(FirstRaid));
        // TODO TutorialSystem.InitTutorial(12800005)
    }
}
