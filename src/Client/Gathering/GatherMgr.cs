namespace Mox.Manager;

/// <summary>What the player finds on his way: things to gather and to operate, and the edge of the field.</summary>
public sealed partial class GatherMgr : Singleton<GatherMgr>
{
    readonly SceneEntities _sceneEntityTransform = new();
    bool isListening;

    public void AddSceneEntityTransform(long id, Transform? transform, int sceneEntityType, float objRange) =>
        _sceneEntityTransform.Add(id, transform, sceneEntityType, objRange);

    public void RemoveSceneEntityTransform(long id)
    {
        if (!_sceneEntityTransform.Remove(id)) return;
        // TODO GatherMgr.CancleChoosed, when it was the chosen one
    }

    public int GetEntityTypeById(long id) => _sceneEntityTransform[id]?.entityType ?? 0;

    /// <summary>From now on the own hero's steps count. May be called twice.</summary>
    public void AddMessageListener()
    {
        if (isListening) return;
        isListening = true;
        EventConstants.ON_MY_PLAYER_MOVE.Listen(OnPlayerMove);
        // TODO GatherMgr.StartGatherTick
    }

    public void RemoveMessageListener()
    {
        isListening = false;
        MessageManager.RemoveMessageListener(EventConstants.ON_MY_PLAYER_MOVE, OnPlayerMove);
    }

    void OnPlayerMove(Message message) => OnPlayerMove((Vector3)message.Body!);

    public void OnPlayerMove(Vector3 playerPt)
    {
        if (CheckFieldEdge(playerPt)) return;
        // TODO GuideController.GetCurrentGuideData, TutorialSystem.InitTutorial: the tutorial of the home's first resource
        // TODO GatherMgr.DispCutGrassSprite, GatherMgr.CheckOpt
    }

    public void SwitchScene()
    {
        RemoveMessageListener();
        ForgetField();
        _sceneEntityTransform.Clear();
        // TODO GatherMgr.RemoveFromMap: the resources
    }
}
