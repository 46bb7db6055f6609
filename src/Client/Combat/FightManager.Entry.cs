namespace Mox.Engine;

public partial class FightManager
{
    /// <summary>
    /// Plays the hero's entrance into a field, before the place's own events begin. There is no entrance after a reconnect, since the hero was
    /// already there, or if he arrives on a vehicle.
    /// </summary>
    public static void PlayEnterSceneAction(bool isReconnet)
    {
        if (RaidConfig.GetConfig(Data.CurrentRaidId) is not { Type: RaidTypes.Pve } raid) return;
        if (isReconnet) LODMgr.Instance.InitByScene();
        else if (raid.IsNotStartAction || Data.myPlayerUnit is not { CanUseRes: true, MountPid: 0 } || !Doing.Wish(new Entering())) EnterScenePlayPlayerAction(null);
    }

    public static void EnterScenePlayPlayerAction(object? obj)
    {
        LODMgr.Instance.InitByScene();
        Share.TriggerManager.Instance.ExecuteClientInitRoom($"{Data.CurrentRaidId}");
    }
}
