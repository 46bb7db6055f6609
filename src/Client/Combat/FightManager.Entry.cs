namespace Mox.Engine;

public partial class FightManager
{
    const uint EnterSceneAction = 2801;
    const float EntryFade = 0.1f;

    /// <summary>
    /// Plays the action with which the hero enters a field, and during which he can't be steered.
    /// After a reconnect he is in the field already, and plays none. Neither does a rider, who rides on.
    /// </summary>
    public static void PlayEnterSceneAction(bool isReconnet)
    {
        if (RaidConfig.GetConfig(Data.CurrentRaidId) is not { Type: RaidTypes.Pve } raid) return;
        if (isReconnet)
        {
            LODMgr.Instance.InitByScene();
            return;
        }
        if (raid.IsNotStartAction || Data.myPlayerUnit is not { CanUseRes: true, IsDead: false, MountPid: 0 } me)
        {
            BeginRaid();
            return;
        }
        var seconds = me.AnimationControl.GetAnimationTime(EnterSceneAction);
        me.State.StopAllAction(seconds);
        me.AnimationControl.Play(EnterSceneAction, controlSpeed: false, EntryFade, noCrossFade: false, isAttackTarget: false);
        TimerMgr.Instance.Delay(seconds - EntryFade, EnterScenePlayPlayerAction);
    }

    public static void EnterScenePlayPlayerAction(object? obj)
    {
        if (Data.myPlayerUnit is { IsDead: false } me) me.AnimationControl.FadeOut(EnterSceneAction, EntryFade, timeOver: false);
        BeginRaid();
    }

    static void BeginRaid()
    {
        LODMgr.Instance.InitByScene();
        Share.TriggerManager.Instance.ExecuteClientInitRoom($"{Data.CurrentRaidId}");
    }
}
