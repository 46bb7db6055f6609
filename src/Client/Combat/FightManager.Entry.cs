namespace Mox.Engine;

public partial class FightManager
{
    /// <summary>
    /// Lets the hero come into a field, before what the place has in store for him begins. After a reconnect he is there already. Neither does he come in again
    /// on a motorbike, on which he rides on.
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
