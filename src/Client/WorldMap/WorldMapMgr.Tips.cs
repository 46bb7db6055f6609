namespace Mox.Manager;

// The messages that greet the player on the map, at most one each time it loads, and two steps of the tutorial for his first journey.
public sealed partial class WorldMapMgr
{
    const int FirstRaid = 23000104, WelcomeAndLesson = 48000192, Lesson = 48000193, Welcome = 48000194, GuideNpc = 14900001, SettingOutTutorial = 12800004, ArrivalTutorial = 12800005;
    /// <summary>The guide speaks only if the hero is below this level and the player has more energy than this.</summary>
    const int GuideLevel = 9, GuideEnergy = 50;
    const string UnlockTitle = "1000266", UnlockText = "1001015";

    bool showGuide, shouldShowNext;

    /// <summary>What the guide still has to tell the player on the map.</summary>
    enum Owed { Nothing, Lesson, WelcomeAndLesson }

    static Owed OwedByGuide
    {
        get => (Owed)Prefs.GetInt($"owedByGuideOnMap_{Data.myId}");
        set => Prefs.SetInt($"owedByGuideOnMap_{Data.myId}", (int)value);
    }

    /// <summary>The raid that the player has been told about since the map appeared; 0 for none.</summary>
    int worldTipRaidId;

    static UserHero? MainHero => HeroMgr.Instance.MainHero;

    /// <summary>Whether this is the first call with this key on this device.</summary>
    internal static bool IsFirstTime(string key)
    {
        if (Prefs.GetInt(key) != 0) return false;
        Prefs.SetInt(key, 1);
        return true;
    }

    void CheckTipPanel(Message message)
    {
        checkGuide();
        if (showGuide) return;
        if (LoginOpenPanelsManager.HaveCheckLoginOpenPanels) EnterWorldMapNewOpenRaidTip();
        else EventConstants.MESSAGE_LOGIN_END_OPEN_NEXT_PANEL.Send();
    }

    /// <summary>
    /// Whether the player's goal is a different place on the map from this raid. If so, the raid isn't selected for him, since one more press would send him
    /// there.
    /// </summary>
    bool HasOtherGoal(uint raidId) => Controller.Goal.RaidId is not 0 and var goal && goal != raidId && GetWorldCityById((int)goal) != null;

    /// <summary>
    /// Whether this isn't the time to send the player to his first place. That's so if the guide hasn't got that far yet, if he has another goal or has
    /// selected another place, or if he no longer needs the lesson because he is on his way or has already been there.
    /// </summary>
    bool LessonWaits => Controller.GuideController.Instance.GetCurrentGuideData() != null && !Tutorial.TutorialSystem.IsDue(SettingOutTutorial)
        || HasOtherGoal(FirstRaid) || Find(static city => city.IsChosen && city.raidId != FirstRaid) != null || IsMarching || RaidManager.Instance.IsRaidPassed(FirstRaid);

    /// <summary>
    /// On a beginner's first visit to the map, the guide welcomes him and teaches him to set out. That lesson waits until its step is due. A player who has
    /// been out before isn't a beginner, even if this device is new to him.
    /// </summary>
    public void checkGuide()
    {
        if (MainHero is not { } hero) return;
        var isFirst = IsFirstTime("player_first_goto_world");
        if (isFirst && hero.level < GuideLevel && Data.energyInfo?.CurEnergy > GuideEnergy && !RaidManager.Instance.HasBeenOut) OwedByGuide = Owed.WelcomeAndLesson;
        var owed = OwedByGuide;
        if (owed == Owed.Nothing || owed == Owed.Lesson && LessonWaits || (MyHome?.raidId ?? 0) != Data.LastRaidId) return;
        showGuide = true;
        var dialogue = owed == Owed.Lesson ? Lesson : LessonWaits ? Welcome : WelcomeAndLesson;
        // Tables from other servers may only have this dialogue.
        if (DialogConfig.GetConfig((uint)dialogue) == null) dialogue = WelcomeAndLesson;
        PanelManager.ShowWhenCalm(PanelId.NPC_CHATDIALOG, new object?[] { null, false, dialogue, GuideNpc, null }, Unasked.Here());
    }

    /// <summary>
    /// Tells the player about a place that is open for a while, or else about one that he can enter now and hasn't been to. Each is announced once. Such news waits
    /// while he has lost things to fetch, since the map would otherwise move to a different place.
    /// </summary>
    void EnterWorldMapNewOpenRaidTip()
    {
        if (PickBodyMgr.Instance.MostUrgent == null && !TellOfOpenRaid()) TellOfUnlockedRaid();
    }

    bool TellOfOpenRaid()
    {
        var now = (int)Data.GetClientSeconds();
        foreach (var window in worldTimingRaidList)
        {
            // The list may still contain a raid that has closed.
            if (window.end <= now) continue;
            if (RaidConfig.GetConfig((uint)window.raidId) is not { } raid || !HasVehicleFor(raid)) continue;
            var key = $"worldTimingRaidTip{window.raidId}_{Data.myId}";
            // A saved time after the end of the opening comes from a time when the computer's clock was ahead.
            if (Prefs.GetInt(key) is var told && told >= now && told <= window.end) continue;
            ShowTip(raid, raid.HintTitle, raid.HintContent, key, window.end);
            return true;
        }
        return false;
    }

    void TellOfUnlockedRaid()
    {
        if (MainHero is not { } hero) return;
        foreach (var city in WorldMapConfig.All.Reverse())
        {
            if (RaidConfig.GetConfig(city.RaidId) is not { UnlockHint: not 0 } raid) continue;
            var hasItem = raid.RequireItem == 0 || PlayerItemManager.Instance.GetItem((int)raid.RequireItem) != null;
            var isInReach = hasItem && hero.level >= raid.RequireLevel && HasVehicleFor(raid);
            var key = $"worldPvpRaidTip{raid.Id}_{Data.myId}";
            if (!isInReach || RaidManager.Instance.IsRaidPassed(raid.Id) || Prefs.GetInt(key) != 0) continue;
            ShowTip(raid, UnlockTitle, UnlockText, key, 1);
            return;
        }
    }

    bool HasVehicleFor(RaidConfig raid) => raid.RequireVehicle == 0 || CheckOwnVehicle((int)raid.RequireVehicle);

    /// <summary>Shows a message about a raid. If the player leaves the map before he has read it, he gets it again on his next visit.</summary>
    /// <param name="key">The setting that is set to <paramref name="told"/> once the player has read the message.</param>
    void ShowTip(RaidConfig raid, string? title, string? text, string key, int told)
    {
        worldTipRaidId = (int)raid.Id;
        new MessageBox(title, text)
        {
            Event = EventConstants.MESSAGE_ON_CLOSE_TIMING_RAID_TIP, Filler = "  ", Values = () => [LanguageString.GetLang(raid.Name)], Answered = _ => Prefs.SetInt(key, told),
        }.ShowWhenCalm(Unasked.Here());
    }

    /// <summary>
    /// After the message, the map starts with the place that the message was about, if it is still open. A place's card that was open under the message stays,
    /// since the player's next press is meant for it.
    /// </summary>
    void OnCloseTimingRaidTip(Message message)
    {
        if (GetWorldCityById(worldTipRaidId)?.CanEnter() != true) worldTipRaidId = 0;
    }

    /// <summary>Begins the tutorial's first march after the guide has spoken. The lesson continues once the march is shown.</summary>
    public void guideToClickRun()
    {
        OwedByGuide = Owed.Lesson;
        if (LessonWaits || GetWorldCity($"{CITY_TYPE.CITY_TYPE_RAID}_{FirstRaid}") is not { } city || !city.CanEnter()) return;
        Choose(city);
        if (PanelManager.HasScreenPanel()) PanelManager.CloseScreenPanel();
        // A player with a vehicle has a third way to travel, which this lesson would block, so he doesn't get it. Neither does a player who is no longer at
        // this step.
        if (VehicleManager.Instance.OffersRide || !Tutorial.TutorialSystem.IsDue(SettingOutTutorial)) OwedByGuide = Owed.Nothing;
        else Tutorial.TutorialSystem.Instance.InitTutorial(SettingOutTutorial, whenRead: () => OwedByGuide = Owed.Nothing);
        shouldShowNext = true;
    }

    /// <summary>
    /// Shows the player how to enter a place, once his hero has stood in front of it on the map for this many seconds. The lesson waits while a lost connection
    /// is being restored.
    /// </summary>
    IEnumerator showNextGuide(float pause)
    {
        for (var stood = 0f; stood < pause; stood = IsMarching || _worldCityMap.Count == 0 ? 0 : stood + Clock.Delta)
        {
            yield return null;
            // The player has left the map, so he doesn't need this hint.
            if (!RaidUtils.CheckInWorldRaid(Data.CurrentRaidId)) yield break;
        }
        if (PanelManager.HasScreenPanel()) PanelManager.CloseScreenPanel();
        FlyTo(GetCurrentPos());
        Tutorial.TutorialSystem.Instance.InitTutorial(ArrivalTutorial);
    }
}
