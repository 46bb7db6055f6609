using System.Text.RegularExpressions;

namespace Mox.GUI.Dialog;

/// <summary>Runs the action texts of dialogues, such as FireRoom('Gate'). Each is a small script that can call the methods of this class.</summary>
public partial class DialogScript
{
    const uint GuideHidesHud = 2, GuideForbidsSkills = 6, GuideHidesHudOnFoot = 9;
    const float NoSkillSeconds = 99;

    [GeneratedRegex("""([a-zA-Z_][a-zA-Z_0-9]*)|(\d+)|('[^']*')|("[^"]*")""")]
    private static partial Regex pattern { get; }

    public static string PreProcess(string code) =>
        "local o = Mox.GUI.Dialog.DialogScript\n" + pattern.Replace(code, word => char.IsLetter(word.Value[0]) ? "o." + word.Value : word.Value);

    public static void Execute(string? code) => Execute(code, 0);

    /// <summary>Runs the text. An error in it is logged with the row's id, and the dialogue continues.</summary>
    public static void Execute(string? code, uint diaId)
    {
        if (string.IsNullOrEmpty(code)) return;
        try { ScriptState.Current?.RunText(PreProcess(code), "action"); }
        catch (Exception e) { LogUtils.Error($"the action of dialogue {diaId} failed:", e.Message); }
    }

    internal static void ExecuteRow(string? action, uint diaId) => Execute($"{action}\nLog({diaId})", diaId);

    public static void Log(object? message) => LogUtils.Debug("[Dialog]", message);

    public static void ShowDialog(uint id)
    {
        if (DialogConfig.GetConfig(id) != null) PanelManager.CheckShow(PanelId.DIALOG, id);
    }

    public static void CloseDialog() => EventConstants.DIALOG_HIDE.Send();

    public static void OpenArena()
    {
        Log(nameof(OpenArena));
        PanelManager.Close(PanelId.DIALOG);
    }

    public static void OpenGuide(uint guideType)
    {
        Log(nameof(OpenGuide));
        var me = Data.myPlayerUnit;
        var isOnFoot = me is not ({ IsRideOn: true } or { transformationState: true });
        if (guideType == GuideHidesHud || (guideType == GuideHidesHudOnFoot && isOnFoot)) GuiUtils.SetUIVisibleMode(GuiUtils.UIVisibleMode.FRONT);
        else if (guideType == GuideForbidsSkills) me?.State.NoSkillTime = NoSkillSeconds;
    }

    public static void OpenMiniGame(uint id)
    {
        if (!Data.IsMiniGamePassed) Data.currentMiniGameId = id;
    }

    public static void FireRoom(string roomName)
    {
        LogUtils.Debug("Fire", roomName);
        Share.RoomMgr.Instance.Find(roomName)?.EnterRoom();
    }

    public static void ResetCamera(float moveTime, float delay) => Data.cameraManager?.ReturnToHero(moveTime, delay);

    public static void ShowPanelById(uint panelId) => PanelManager.CheckShow((PanelId)panelId);

    // These methods do nothing by design, but tables may call them.
    public static void EnterRaid(uint raidId) => Log(nameof(EnterRaid));
    public static void OpenQuest(uint questId) => LogUtils.Debug(nameof(OpenQuest), questId);
    public static void TestULong(ulong x) => LogUtils.Debug(x);
    public static void ShowNpc(uint npcId) { }
    public static void HideNpc(uint npcId) { }
    public static void ChangeActionGroup(uint npcId, uint actionGroup) { }
    public static void ShowPanel(uint id) { }
}
