namespace Mox.Manager;

/// <summary>What the hero comes across as he walks: things to gather or use, and the edge of the field.</summary>
public sealed partial class GatherMgr : Singleton<GatherMgr>
{
    public const string GATHER_TICK = "GATHER_TICK";

    /// <summary>Whether the attack cuts grass: the hero has tall grass in front of him, and no enemy to attack.</summary>
    public bool CanCutGrass;
    readonly Ticker ticker;
    bool isListening;

    public GatherMgr() => ticker = new(GATHER_TICK, EventConstants.GATHER_TICK, OnGatherTick);

    /// <summary>Starts watching the steps of the player's hero. May be called twice.</summary>
    public void AddMessageListener()
    {
        if (isListening) return;
        isListening = true;
        EventConstants.ON_MY_PLAYER_MOVE.Listen(OnPlayerMove);
        ticker.Start();
    }

    public void RemoveMessageListener()
    {
        isListening = false;
        MessageManager.RemoveMessageListener(EventConstants.ON_MY_PLAYER_MOVE, OnPlayerMove);
        ticker.Stop();
    }

    void OnGatherTick(Message message)
    {
        foreach (var res in _resDic.Values) res.OnTick();
    }

    void OnPlayerMove(Message message)
    {
        isClicked = false;
        OnPlayerMove((Vector3)message.Body!);
    }

    public void OnPlayerMove(Vector3 playerPt)
    {
        if (CheckFieldEdge(playerPt)) return;
        CheckHomeTutorial(playerPt);
        DispCutGrassSprite();
        CheckOpt(playerPt);
    }

    /// <summary>Starts the tutorial that waits at a certain place in the home, if the guide has reached that step.</summary>
    static void CheckHomeTutorial(Vector3 playerPt)
    {
        const int Step = 12700008, Lesson = 12800011;
        if (Data.CurrentRaidId == RaidConfig.Home && Controller.GuideController.Instance.GetCurrentGuideData() is { guideConfigId: Step }
            && BaseUnitUtils.GetXZDistance(playerPt, new Vector3(4.73f, 0, -3.9f)) <= 1) Tutorial.TutorialSystem.Instance.TryTutorial(Lesson);
    }

    /// <summary>Call this when something near the hero has changed while he stands still.</summary>
    internal void LookAround()
    {
        if (Data.myPlayerUnit is { } me && me.PlayerObj.Alive()) OnPlayerMove(me.LocalPosition);
    }

    public void DispCutGrassSprite()
    {
        var canCut = CurrentTarget.Ring == 0 && CutGrassMgr.Instance.CheckHaveGrass();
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
        // The choice has to be forgotten: the player's pet has the same id in the next scene, and would wrongly count as already chosen.
        ForgetChoice();
        _sceneEntityTransform.Clear();
    }
}
