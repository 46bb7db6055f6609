namespace Mox.Manager;

/// <summary>What the player finds on his way: things to gather and to operate, and the edge of the field.</summary>
public sealed partial class GatherMgr : Singleton<GatherMgr>
{
    public const string GATHER_TICK = "GATHER_TICK";

    /// <summary>Tall grass stands before the hero, and no enemy claims his attack.</summary>
    public bool CanCutGrass;
    bool isListening;

    /// <summary>From now on the own hero's steps count. May be called twice.</summary>
    public void AddMessageListener()
    {
        if (isListening) return;
        isListening = true;
        EventConstants.ON_MY_PLAYER_MOVE.Listen(OnPlayerMove);
        EventConstants.GATHER_TICK.Listen(OnGatherTick);
        StartGatherTick();
    }

    public void RemoveMessageListener()
    {
        isListening = false;
        MessageManager.RemoveMessageListener(EventConstants.ON_MY_PLAYER_MOVE, OnPlayerMove);
        MessageManager.RemoveMessageListener(EventConstants.GATHER_TICK, OnGatherTick);
        TimeManager.Instance?.UnregisterTimer(GATHER_TICK);
    }

    void StartGatherTick()
    {
        if (TimeManager.Instance is not { } timers || timers.SearchTimerByName(GATHER_TICK) != null) return;
        timers.RegisterTimer(GATHER_TICK, GATHER_TICK, 1, 0, true, EventConstants.GATHER_TICK, EventConstants.BC_NONE);
    }

    void OnGatherTick(Message message)
    {
        foreach (var res in _resDic.Values) res.OnTick();
    }

    void OnPlayerMove(Message message) => OnPlayerMove((Vector3)message.Body!);

    public void OnPlayerMove(Vector3 playerPt)
    {
        if (CheckFieldEdge(playerPt)) return;
        CheckHomeTutorial(playerPt);
        DispCutGrassSprite();
        CheckOpt(playerPt);
    }

    /// <summary>One step of the guide has a tutorial that waits at a spot of the home.</summary>
    static void CheckHomeTutorial(Vector3 playerPt)
    {
        const int Step = 12700008, Lesson = 12800011;
        if (Data.CurrentRaidId == RaidConfig.Home && Controller.GuideController.Instance.GetCurrentGuideData() is { guideConfigId: Step }
            && BaseUnitUtils.GetXZDistance(playerPt, new Vector3(4.73f, 0, -3.9f)) <= 1) Tutorial.TutorialSystem.Instance.TryTutorial(Lesson);
    }

    /// <summary>Things around the hero have changed, although he stands.</summary>
    internal void LookAround()
    {
        if (Data.myPlayerUnit is { } me && me.PlayerObj.Alive()) OnPlayerMove(me.LocalPosition);
    }

    public void DispCutGrassSprite()
    {
        var canCut = Data.AutoCheckLockUnitId == 0 && CutGrassMgr.Instance.CheckHaveGrass();
        if (canCut == CanCutGrass) return;
        CanCutGrass = canCut;
        EventConstants.PLAYER_OPT_GRASS_SELECT_UPDATE.Send();
    }

    public void SwitchScene()
    {
        RemoveMessageListener();
        RemoveFromMap();
        _resTotalCount = _loadedResCount = 0;
        ForgetField();
        // The pet has the same id in the next scene, and would count as marked already.
        ForgetChoice();
        _sceneEntityTransform.Clear();
    }
}
