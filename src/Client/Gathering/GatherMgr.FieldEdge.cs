using System.Collections;
using Mox.GUI;

namespace Mox.Manager;

// Every scene is a square around the origin. Near its border a line shows; who crosses it travels.
partial class GatherMgr
{
    const string LinePath = "Res/Prefab/Building/HomeLineLayer.prefab";
    const float LineHeight = 0.06f;

    // The question to one who leaves home too early.
    const string TitleText = "1000266", QuestionText = "1000406", YesText = "1000161";
    const int NeededItem = 10030016;

    /// <summary>Of the square that one walks in, and of the one that is drawn; 0 until read.</summary>
    int FieldEdgeHalf, FieldLengthHalf;
    bool _isInOutside, _isShowDialog;

    static GameDataMgr Data => GameDataMgr.Instance;
    static bool IsAtHome => RaidUtils.CheckInHomeRaid(Data.CurrentRaidId);

    public int GetFieldEdgeHalf()
    {
        if (FieldEdgeHalf == 0) InitSizeAndLine();
        return FieldEdgeHalf;
    }

    public int GetFieldLengthHalf()
    {
        if (FieldLengthHalf == 0) InitSizeAndLine();
        return FieldLengthHalf;
    }

    public void InitSizeAndLine()
    {
        if (RaidConfig.GetConfig(Data.CurrentRaidId) is not { } raid || SceneConfig.GetConfig(raid.SceneId) is not { } scene) return;
        FieldEdgeHalf = (int)scene.FieldEdge / 2;
        FieldLengthHalf = (int)scene.FieldLength / 2;
        if (!IsAtHome) CoroutineMgr.Instance.StartCoroutine(InitMapLineCoroutine());
    }

    void ForgetField()
    {
        FieldEdgeHalf = FieldLengthHalf = 0;
        _isInOutside = false;
    }

    /// <summary>True beyond the edge. Only the step across it counts; further ones outside do nothing.</summary>
    bool CheckFieldEdge(Vector3 playerPt)
    {
        CheckMapOutLine(playerPt);
        var wasOutside = _isInOutside;
        _isInOutside = IsOutside(playerPt, GetFieldEdgeHalf());
        if (_isInOutside && !wasOutside)
        {
            // Who isn't equipped for it is warned once, and may then go all the same.
            if (CanGoToWorld() || _isShowDialog) GoToWorld();
            else AskWhetherToLeave();
        }
        return _isInOutside;
    }

    /// <summary>A scene without a size has no outside.</summary>
    static bool IsOutside(Vector3 at, float half) => half > 0 && !Field.Holds(at, half);

    void AskWhetherToLeave()
    {
        _isShowDialog = true;
        if (PanelManager.IsPanelOpened(PanelId.CHAT_MESSAGE)) return;
        object?[] question = [null, TitleText, NeededItem, QuestionText, YesText, (int)EventConstants.MESSAGE_CHAT_EJECT_OUT, null, null, null];
        PanelManager.CheckShow(PanelId.CHAT_MESSAGE, question);
    }

    /// <summary>From home only with one of the pieces that a home needs first.</summary>
    public bool CanGoToWorld() =>
        !IsAtHome || Array.Exists(GameConfig.OutSideRequirement, item => BuildingManager.Instance.HasBuilding((int)item));

    /// <summary>Asks for the journey. The player's steps go on counting, since the server may refuse it.</summary>
    public void GoToWorld()
    {
        LogUtils.Debug("要去世界了！！！！！！");
        _isShowDialog = false;
        GuiUtils.SetUIVisibleMode(GuiUtils.UIVisibleMode.FRONT);
        Data.SyncUnitsPosBeforeSwitch();
        Doing.Stop();
        RaidManager.Instance.TryEnterRaid(RaidConfig.World);
    }

    /// <summary>The player stays here, and needs his stick to walk back.</summary>
    public void JourneyRefused() => GuiUtils.SetUIVisibleMode(GuiUtils.UIVisibleMode.ALL);

    /// <summary>Shows the line to who is within one cell of it, or beyond.</summary>
    public void CheckMapOutLine(Vector3 playerPt) =>
        Data.HomeLineLayer.SetActive(IsOutside(playerPt, GetFieldLengthHalf() - (float)GameConfig.GridLength));

    IEnumerator InitMapLineCoroutine()
    {
        var layer = Data.HomeLineLayer;
        layer.SetActive(false);
        var load = ResourceMgr.Instance.Load<SceneObject>(LinePath);
        yield return load;
        if (!layer.Alive() || layer.Transform.ChildCount > 0 || load.Resource is not SceneObject template) yield break;
        // The template is one metre of the line.
        for (var yaw = 0; yaw < 360; yaw += 90)
        {
            var side = template.Clone(layer.Transform).Transform;
            side.LocalEulerAngles = new Vector3(0, yaw, 0);
            side.LocalPosition = Angles.Direction(yaw) * FieldLengthHalf + new Vector3(0, LineHeight, 0);
            side.LocalScale = new Vector3(FieldLengthHalf * 2, 1, 1);
        }
    }
}
