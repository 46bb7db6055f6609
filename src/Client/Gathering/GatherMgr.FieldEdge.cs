namespace Mox.Manager;

// Every scene is a square around the origin. A line shows near its border, and a hero who crosses it travels to the world map.
partial class GatherMgr
{
    const string LinePath = "Res/Prefab/Building/HomeLineLayer.prefab";
    const float LineHeight = 0.06f;

    // The texts of the question to a player who leaves home before he is equipped for it.
    const string TitleText = "1000266", QuestionText = "1000406", YesText = "1000161";
    const int NeededItem = 10030016;

    /// <summary>Half the side of the square that heroes can walk in, and of the square whose border is drawn; 0 until the scene's row has been read.</summary>
    int FieldEdgeHalf, FieldLengthHalf;
    bool _isInOutside, _isShowDialog;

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
        if (Field.Scene is not { } scene) return;
        FieldEdgeHalf = (int)scene.FieldEdge / 2;
        FieldLengthHalf = (int)scene.FieldLength / 2;
        if (!IsAtHome) CoroutineMgr.Instance.StartCoroutine(InitMapLineCoroutine());
    }

    void ForgetField()
    {
        FieldEdgeHalf = FieldLengthHalf = 0;
        _isInOutside = false;
    }

    /// <summary>Starts the journey when the hero crosses the edge; further steps outside do nothing. True while he is outside.</summary>
    bool CheckFieldEdge(Vector3 playerPt)
    {
        CheckMapOutLine(playerPt);
        var wasOutside = _isInOutside;
        _isInOutside = IsOutside(playerPt, GetFieldEdgeHalf());
        if (_isInOutside && !wasOutside)
        {
            // If the hero isn't equipped for the journey, the player is warned once, and may then go anyway.
            if (CanGoToWorld() || _isShowDialog) GoToWorld();
            else AskWhetherToLeave();
        }
        return _isInOutside;
    }

    /// <summary>Whether the point is outside the square. If the scene has no size, no point is.</summary>
    static bool IsOutside(Vector3 at, float half) => half > 0 && !Field.Holds(at, half);

    void AskWhetherToLeave()
    {
        _isShowDialog = true;
        if (PanelManager.IsPanelOpened(PanelId.CHAT_MESSAGE)) return;
        object?[] question = [null, TitleText, NeededItem, QuestionText, YesText, (int)EventConstants.MESSAGE_CHAT_EJECT_OUT, null, null, null];
        PanelManager.CheckShow(PanelId.CHAT_MESSAGE, question);
    }

    /// <summary>Whether the player may leave without a warning. He should build one of the things that the journey needs before he leaves home.</summary>
    public bool CanGoToWorld() =>
        !IsAtHome || Array.Exists(GameConfig.OutSideRequirement, item => BuildingManager.Instance.HasBuilding((int)item));

    /// <summary>
    /// Asks the server for the map. The hero's steps are still watched, since the server may refuse. A hero who has crossed the edge leaves even while somebody is
    /// attacking him.
    /// </summary>
    /// <returns>False if the player can't look at the map now; he has been told why.</returns>
    public bool GoToWorld()
    {
        if (!_isInOutside && FightManager.ObjectionToMap is { } refusal)
        {
            refusal.Tell();
            return false;
        }
        LogUtils.Debug("GoToWorld");
        _isShowDialog = false;
        FightManager.LandBlows();
        Interruption.Begin();
        GuiUtils.SetUIVisibleMode(GuiUtils.UIVisibleMode.FRONT);
        Data.SyncUnitsPosBeforeSwitch();
        // The server must know where the hero stands while the player looks at the map.
        Data.myPlayerUnit?.TellPlace();
        RaidManager.Instance.TryEnterRaid(RaidConfig.World);
        return true;
    }

    /// <summary>
    /// Called when the server has refused the journey. The player needs the HUD and its stick to walk back, unless his hero is dead and he is only watching
    /// his clan.
    /// </summary>
    public void JourneyRefused()
    {
        if (!Data.isOpenDeadView) GuiUtils.SetUIVisibleMode(GuiUtils.UIVisibleMode.ALL);
        if (Interruption.IsAway) Interruption.End(isBack: true, isLogin: false);
    }

    /// <summary>Shows the line at the field's border while the hero is within one cell of it, or beyond it.</summary>
    public void CheckMapOutLine(Vector3 playerPt) =>
        Data.HomeLineLayer.SetActive(IsOutside(playerPt, GetFieldLengthHalf() - (float)GameConfig.GridLength));

    IEnumerator InitMapLineCoroutine()
    {
        var layer = Data.HomeLineLayer;
        layer.SetActive(false);
        var load = ResourceMgr.Instance.Load<SceneObject>(LinePath);
        yield return load;
        if (!layer.Alive() || layer.Transform.ChildCount > 0 || load.Resource is not SceneObject template) yield break;
        // The template is one metre of the line, and is stretched to each of the four sides.
        for (var yaw = 0; yaw < 360; yaw += 90)
        {
            var side = template.Clone(layer.Transform).Transform;
            side.LocalEulerAngles = new Vector3(0, yaw, 0);
            side.LocalPosition = Angles.Direction(yaw) * FieldLengthHalf + new Vector3(0, LineHeight, 0);
            side.LocalScale = new Vector3(FieldLengthHalf * 2, 1, 1);
        }
    }
}
