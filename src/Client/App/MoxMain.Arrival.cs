using map;
using Mox.GUI;
using Mox.Manager;
using Mox.Network;

namespace Mox;

// The end of a scene's loading, and the moment the player sees the scene.
partial class MoxMain
{
    public void OnSwitchSceneCompleted()
    {
        switchSceneCo = null;
        var raid = RaidConfig.GetConfig(Data.CurrentRaidId);
        if (raid == null) LogUtils.Error($"there is no raid {Data.CurrentRaidId} in the tables");
        ShowFirstTimeTip();
        isSceneLoaded = true;
        FinishLoadingRoleAndScene();
        GuiMgr.Instance.bubbleMsgPanel?.RegisterShutdownNotice(Data.targetShutdownNoticeTime, true);
        if (raid != null && SceneConfig.GetConfig(raid.SceneId) is { } scene) AudioManager.Instance.PlaySceneAudio(scene.BgmAudios, scene.AmbientAudios);
        if (!OnWorldMap) AudioManager.Instance.PlayPlayerAudio(Data.CurrentRaidId == RaidConfig.Home ? CommonAudioConstants.ENTER_HOME : CommonAudioConstants.ENTER_RAID);
        Data.deathBodyVisiableMax = GameConfig.Deathbody_Visiable_Count + (Data.CurrentRaidId == RaidConfig.Detect ? 6 : 0);
        (Data.reconnetCountMax, Data.connectCounts) = (GameDataMgr.reconnetMax, 0);
        if (OnWorldMap) AddProgress(1);
        EventConstants.SWITCH_SCENE_FINISHED.Send(raid?.HeadBackGround ?? "");
        // TODO GuideController.UpdateAndCheckState
    }

    /// <summary>At most one, in this order.</summary>
    static void ShowFirstTimeTip()
    {
        if (Data.IsFirstTimesKilledDead)
        {
            Data.IsFirstTimesKilledDead = false;
            PanelManager.CheckShow(PanelId.FIRSTDEAD_MESSAGE, false);
        }
        else if (Data.IsFirstTimesSelfDead)
        {
            Data.IsFirstTimesSelfDead = false;
            PanelManager.CheckShow(PanelId.FIRSTDEAD_MESSAGE, true);
        }
        else if (Data.isFirstPickBodyTip)
        {
            Data.isFirstPickBodyTip = false;
            // TODO PickBodyMgr.SwitchPickBody: opens PanelId.CORPSE_PANEL when it is on
        }
    }

    /// <summary>The loading panel has closed.</summary>
    public void OnDoLogined(Message message)
    {
        Data.SendData(new C2S_ready { raidId = (int)Data.CurrentRaidId }, ClientRequestId.SCENE_UNIT_LOAD_SUCEESS);
        Log.Info(FormattableString.Invariant($"{Scenes.Current}: to be seen after {Clock.RealNow - changeBegan:F1} s, longest frame {longestFrame * 1000:F0} ms"));
        // TODO FightManager.PlayEnterSceneAction
        if (Data.CurrentRaidId == RaidConfig.Home)
        {
            // TODO LoginOpenPanelsManager.HaveCheckLoginOpenPanels: true checks for zombies instead
            EventConstants.MESSAGE_LOGIN_END_OPEN_NEXT_PANEL.Send();
            return;
        }
        if (OnWorldMap) return;
        if (Prefs.GetInt(PlayerPrefsKeyConstants.IS_DEATH_ED) == 0 && Prefs.GetInt(PlayerPrefsKeyConstants.FIRST_GO_TO_HOME2) == 0)
        {
            var tip = new object?[16];
            (tip[1], tip[2], tip[3], tip[4]) = ("1000266", true, "1000215", (int)EventConstants.MESSAGE_ON_CLOSE_TIMING_RAID_TIP);
            (tip[6], tip[7], tip[8]) = (false, "  ", "  ");
            PanelManager.CheckShow(PanelId.MESSAGE, tip);
        }
        Prefs.SetInt(PlayerPrefsKeyConstants.FIRST_GO_TO_HOME2, 1);
        Prefs.Save();
    }
}
