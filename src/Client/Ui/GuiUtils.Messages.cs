using Jq.ConfigGen;
using Mox.Constants;
using Mox.Engine;
using Mox.GUI;
using Mox.Manager;

namespace Mox.Utils;

public static partial class GuiUtils
{
    // TODO BubbleMsgPanel: ShowBubbleUnitMsg, ShowFixedBubbleMsg
    // TODO HurtEffectPanel: PlayUIHurtEffect

    /// <summary>Opens a dialogue, or does what its row says instead of talking.</summary>
    public static void ShowDialog(uint diaId)
    {
        LogUtils.Debug("ShowDialog", diaId);
        if (DialogConfig.GetConfig(diaId) is not { } row) return;
        if (string.IsNullOrEmpty(row.CurrAction)) { ShowDialog(diaId, null, null); return; }
        EventConstants.DIALOG_HIDE.Send();
        GameDataMgr.Instance.PauseGame(false);
        // TODO DialogScript.Execute: row.CurrAction, then "Log(id)"
    }

    public static void ShowDialog(uint showDiaId, List<uint>? optionDiaIds, List<string>? optionNames)
    {
        EventConstants.DIALOG_SHOW.Send(showDiaId);
        PanelManager.CheckShow(PanelId.DIALOG, showDiaId);
    }

    /// <summary>The connection is gone, and trying again by itself has not helped: the player decides.</summary>
    public static void ShowReconnectMessage() =>
        PanelManager.CheckShow(PanelId.MESSAGE, MessageBox.Question("1000266", "1000280", "1009010", "1009011", again =>
        {
            if (again) GameDataMgr.Instance.Login(false, LocalServer.Instance.IsRunning);
            else JqClient.Engine.CoroutineMgr.Instance.StartCoroutine(GameDataMgr.Instance.LoadLogin());
        }));

    public static void ShowDisconnectMessage(bool noTip) => GameDataMgr.Instance.Login(false, noTip);

    public static void PlayLevelUpEffect(uint levelNum)
    {
        if (NoticeUIMsgQueue.Instance is not { } queue) return;
        queue.levelRecord = levelNum;
        queue.CheckShowQueue(NoticeUIMsgQueueType.LEVEL_UP);
    }

    // Called from all over the game; nothing is to be seen of them.
    public static void ShowHurtMsg(BaseUnit? unit, float damage) { }
    public static void ShowHealMsg(BaseUnit? unit, int healValue, bool isCirt) { }
    public static void ShowProtectFriendlyHurtMsg(BaseUnit? unit) { }
    public static void ShowBuffBubbleMsg(BaseUnit? unit, uint buffId) { }
    public static void ShowTextBubbleMsg(BaseUnit? unit, string context) { }
    public static void PlayMusic(uint effectId) { }
    public static void RefreshBattleState() { }
}
