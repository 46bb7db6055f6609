namespace Mox;

// What happens when a scene has loaded, and when the player first sees it.
partial class MoxMain
{
    const int ExtraBodiesInDetect = 6;
    const string ThingsLieThere = "3600006", StruckAtMap = "5300016", FriendFights = "5300020";

    public void OnSwitchSceneCompleted()
    {
        switchSceneCo = null;
        var raid = RaidConfig.GetConfig(Data.CurrentRaidId);
        if (raid == null) LogUtils.Error($"there is no raid {Data.CurrentRaidId} in the tables");
        ShowFirstTimeTip();
        isSceneLoaded = true;
        FinishLoadingRoleAndScene();
        GuiMgr.Instance.bubbleMsgPanel?.RegisterShutdownNotice(Data.targetShutdownNoticeTime, true);
        PlayArrivalSounds(raid);
        Data.deathBodyVisiableMax = GameConfig.Deathbody_Visiable_Count + (Data.CurrentRaidId == RaidConfig.Detect ? ExtraBodiesInDetect : 0);
        Data.reconnetCountMax = GameDataMgr.reconnetMax;
        Data.connectCounts = 0;
        if (OnWorldMap) AddProgress(1);
        EventConstants.SWITCH_SCENE_FINISHED.Send(raid?.HeadBackGround ?? "");
        Controller.GuideController.Instance.UpdateAndCheckState();
    }

    static void PlayArrivalSounds(RaidConfig? raid)
    {
        var audio = AudioManager.Instance;
        if (raid != null && SceneConfig.GetConfig(raid.SceneId) is { } scene)
        {
            audio.PlaySceneAudio(scene.BgmAudios, scene.AmbientAudios);
            audio.StartReverb(scene.Id);
        }
        if (!OnWorldMap) audio.PlayPlayerAudio(InOwnHome ? CommonAudioConstants.ENTER_HOME : CommonAudioConstants.ENTER_RAID);
    }

    /// <summary>Shows the player at most one of the beginner's tips: the first that is due.</summary>
    static void ShowFirstTimeTip()
    {
        if (Data.IsFirstTimesKilledDead)
        {
            Data.IsFirstTimesKilledDead = false;
            PanelManager.ShowWhenCalm(PanelId.FIRSTDEAD_MESSAGE, false);
        }
        else if (Data.IsFirstTimesSelfDead)
        {
            Data.IsFirstTimesSelfDead = false;
            PanelManager.ShowWhenCalm(PanelId.FIRSTDEAD_MESSAGE, true);
        }
        else if (Data.isFirstPickBodyTip)
        {
            Data.isFirstPickBodyTip = false;
            PanelManager.ShowWhenCalm(PanelId.CORPSE_PANEL, Language.LanguageString.GetLang(ThingsLieThere), static () => PickBodyMgr.Instance.MostUrgent != null);
        }
    }

    /// <summary>The loading screen has closed, so the player sees the scene.</summary>
    public void OnDoLogined(Message message)
    {
        Data.SendData(new C2S_ready { raidId = (int)Data.CurrentRaidId }, ClientRequestId.SCENE_UNIT_LOAD_SUCEESS);
        var seconds = Clock.RealNow - changeBegan;
        Log.Info(FormattableString.Invariant($"{Scenes.Current}: shown after {seconds:F1} s, longest frame {longestFrame * 1000:F0} ms"));
        isShown = true;
        FightManager.PlayEnterSceneAction(FollowsReconnect || HasStayed);
        var isNewToHim = Interruption.End(isBack: FollowsReconnect || HasStayed, IsLogin);
        if (!InOwnHome && !OnWorldMap) ExplainFirstRaid();
        if (HasStayed && !isNewToHim)
        {
            NameStriker();
            return;
        }
        LoginOpenPanelsManager.Instance.Shelter(InOwnHome);
        if (!InOwnHome)
        {
            if (!WorldMapMgr.Instance.IsInNeighborHome()) HeroMgr.RemarkWhenSeen(ChatConfig.ENTER_SENCE);
            return;
        }
        GameDataMgr.CheckHomeZombieLogic();
        if (!LoginOpenPanelsManager.HaveCheckLoginOpenPanels) EventConstants.MESSAGE_LOGIN_END_OPEN_NEXT_PANEL.Send();
    }

    /// <summary>
    /// Tells the player whose blow has closed the map. At home, where nobody can attack the hero while he looks at it, that was a friend fighting the
    /// dead. If the hero died, the death panel names the killer instead.
    /// </summary>
    static void NameStriker()
    {
        if (Data.myPlayerUnit is { IsDead: false } && Data.GetPlayerUnit((ulong)Data.myPlayerSceneInfo!.strikerId) is { ClientData.Name: { } name })
            GuiUtils.ShowNotice(InOwnHome ? FriendFights : StruckAtMap, Label.Plain(name));
    }

    /// <summary>
    /// Call this when a unit has appeared. If enemies come while the player is at home, he gets the same warning, and the same moment of shelter, as
    /// if they had been there when he arrived.
    /// </summary>
    internal void Meet(BaseUnit newcomer)
    {
        var isFirst = newcomer is EnemyUnit enemy && enemy.IsZombieType() && GameDataMgr.CountZombiesAtHome() == 1;
        if (isShown && isFirst) WarnOfRaid();
    }

    internal static void WarnOfRaid()
    {
        if (!LoginOpenPanelsManager.IsSheltered) LoginOpenPanelsManager.Instance.Shelter(isAtHome: true);
        GameDataMgr.TellOfRaid();
    }

    /// <summary>
    /// Explains the first raid, until the player has read the explanation once with this profile. A player who has already died doesn't need it.
    /// </summary>
    static void ExplainFirstRaid()
    {
        const string Title = "1000266", Tip = "1000215";
        var hasDied = Prefs.GetInt(PlayerPrefsKeyConstants.IS_DEATH_ED) != 0;
        var wasOutBefore = Prefs.GetInt(PlayerPrefsKeyConstants.FIRST_GO_TO_HOME2) != 0;
        if (hasDied || wasOutBefore) Remember();
        else new MessageBox(Title, Tip) { Event = EventConstants.MESSAGE_ON_CLOSE_TIMING_RAID_TIP, Filler = "  ", Answered = _ => Remember() }.ShowWhenCalm(Unasked.Here());

        static void Remember() => Prefs.SetInt(PlayerPrefsKeyConstants.FIRST_GO_TO_HOME2, 1);
    }
}
