using System.Collections;
using Mox.GUI;

namespace Mox.Manager;

// The field is a square. Near its border a line shows; who crosses it travels.
partial class GatherMgr
{
    const float LineHeight = 0.06f;

    int FieldEdgeHalf, FieldLengthHalf;
    bool _isInOutside, _isShowDialog;

    public int GetFieldEdgeHalf() => Known(ref FieldEdgeHalf);
    public int GetFieldLengthHalf() => Known(ref FieldLengthHalf);

    int Known(ref int half)
    {
        if (half == 0) InitSizeAndLine();
        return half;
    }

    void InitSizeAndLine()
    {
        var game = GameDataMgr.Instance;
        if (RaidConfig.GetConfig(game.CurrentRaidId) is not { } raid || SceneConfig.GetConfig(raid.SceneId) is not { } scene) return;
        (FieldEdgeHalf, FieldLengthHalf) = ((int)scene.FieldEdge / 2, (int)scene.FieldLength / 2);
        if (!RaidUtils.CheckInHomeRaid(game.CurrentRaidId)) CoroutineMgr.Instance.StartCoroutine(InitMapLineCoroutine());
    }

    void ForgetField() => (FieldEdgeHalf, FieldLengthHalf, _isInOutside) = (0, 0, false);

    /// <summary>Only the step across the edge counts; further ones outside do nothing.</summary>
    bool IsBeyondEdge(Vector3 playerPt)
    {
        CheckMapOutLine(playerPt);
        var wasOutside = _isInOutside;
        _isInOutside = IsOutside(playerPt, GetFieldEdgeHalf());
        if (_isInOutside && !wasOutside) LeaveOrAsk();
        return _isInOutside;
    }

    static bool IsOutside(Vector3 at, float half) => half > 0 && MathF.Max(MathF.Abs(at.X), MathF.Abs(at.Z)) > half;

    /// <summary>Who isn't equipped for it is warned once, and may then go all the same.</summary>
    void LeaveOrAsk()
    {
        if (CanGoToWorld() || _isShowDialog) GoToWorld();
        else
        {
            _isShowDialog = true;
            if (!PanelManager.IsPanelOpened(PanelId.CHAT_MESSAGE))
                PanelManager.CheckShow(PanelId.CHAT_MESSAGE, new object?[]
                    { null, "1000266", 10030016, "1000406", "1000161", (int)EventConstants.MESSAGE_CHAT_EJECT_OUT, null, null, null });
        }
    }

    /// <summary>From home only with one of the pieces that a home needs first.</summary>
    public bool CanGoToWorld() =>
        !RaidUtils.CheckInHomeRaid(GameDataMgr.Instance.CurrentRaidId)
        || Array.Exists(GameConfig.OutSideRequirement, item => BuildingManager.Instance.HasBuilding((int)item));

    /// <summary>Asks for the journey. Until the next scene comes the player is still here, and his steps go on counting.</summary>
    public void GoToWorld()
    {
        LogUtils.Debug("要去世界了！！！！！！");
        _isShowDialog = false;
        GuiUtils.SetUIVisibleMode(GuiUtils.UIVisibleMode.FRONT);
        var game = GameDataMgr.Instance;
        game.SyncUnitsPosBeforeSwitch();
        if (game.IsInAuto) game.SendServerToChangeAutoState();
        RaidManager.Instance.TryEnterRaid(RaidConfig.World);
    }

    /// <summary>The player stays here, and needs his stick to walk back.</summary>
    public void JourneyRefused() => GuiUtils.SetUIVisibleMode(GuiUtils.UIVisibleMode.ALL);

    /// <summary>Shows the line to who is within one cell of it, or beyond.</summary>
    void CheckMapOutLine(Vector3 playerPt) =>
        GameDataMgr.Instance.HomeLineLayer.SetActive(IsOutside(playerPt, GetFieldLengthHalf() - (float)GameConfig.GridLength));

    IEnumerator InitMapLineCoroutine()
    {
        var layer = GameDataMgr.Instance.HomeLineLayer;
        layer.SetActive(false);
        var load = ResourceMgr.Instance.Load<SceneObject>("Res/Prefab/Building/HomeLineLayer.prefab");
        yield return load;
        if (!layer.Alive() || layer.Transform.ChildCount > 0 || load.Resource is not SceneObject template) yield break;
        // One side of one metre, laid out four times.
        for (var side = 0; side < 4; side++)
        {
            var line = template.Clone(layer.Transform).Transform;
            line.LocalEulerAngles = new Vector3(0, side * 90, 0);
            line.LocalPosition = Angles.Direction(side * 90) * FieldLengthHalf + new Vector3(0, LineHeight, 0);
            line.LocalScale = new Vector3(FieldLengthHalf * 2, 1, 1);
        }
    }
}
