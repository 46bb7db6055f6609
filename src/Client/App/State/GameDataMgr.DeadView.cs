namespace Mox.Engine;

// The view after the hero's death: a grey screen, a reduced interface, and the other members of the team.
partial class GameDataMgr
{
    public bool isOpenDeadView, noShowRaidFailAndChangeView, isCameraTrueGray, isScreenLock;
    public uint deadViewTeamIndex;
    double checkNextViewTeamMenberTime;

    public float CheckNextViewTeamMenberTime { get => Left(checkNextViewTeamMenberTime); set => Extend(ref checkNextViewTeamMenberTime, value); }

    /// <param name="isClear">Whether the interface keeps the mode that it has, because the scene ends or the hero is still dead.</param>
    public void OpenDeadViewModel(bool enable, bool isClear)
    {
        if (enable == isOpenDeadView) return;
        isOpenDeadView = noShowRaidFailAndChangeView = enable;
        Grey(enable, 1);
        if (enable) GuiUtils.SetUIVisibleMode(GuiUtils.UIVisibleMode.FRONT);
        else if (!isClear) GuiUtils.SetUIVisibleMode(GuiUtils.UIVisibleMode.ALL);
        GuiUtils.MoveHud(toFront: enable);
    }

    /// <summary>Switches the view to the next team member who is in this scene.</summary>
    /// <param name="now">Whether the view may change even if it has only just changed.</param>
    public void CheckNextViewTeamMenber(bool now)
    {
        if (!now && CheckNextViewTeamMenberTime > 0 || !isOpenDeadView || teamMenberData is not { Length: > 1 } team) return;
        CheckNextViewTeamMenberTime = 0.3f;
        for (var tries = 0; tries < team.Length; tries++)
        {
            if (deadViewTeamIndex >= team.Length) deadViewTeamIndex = 0;
            var member = GetPlayerUnit(team[deadViewTeamIndex++].Pid);
            if (member is not { IsDestroy: false } || cameraManager == null) continue;
            cameraManager.viewTarget = member.PlayerObj;
            return;
        }
    }

    public void CameraTrunGray(bool isTurn)
    {
        if (isTurn == isCameraTrueGray) return;
        isCameraTrueGray = isTurn;
        Grey(isTurn, 0.2f);
    }

    void Grey(bool on, float seconds)
    {
        if (CameraEffectController?.grayScale.OrNull() is not { } grey) return;
        if (on) grey.Play(0, 1, seconds);
        else grey.Enabled = false;
    }
}
