using map;
using response;

namespace Mox.Network;

partial class ServerPushImpl
{
    public void OnReceiveAttackTarget(SocketConnectEventArgs e) => e.Use<S2C_unitAttacked>(OnReceiveAttackTarget);
    public void OnReceiveAttackTarget(S2C_unitAttacked response) { /* TODO FightManager.Hurt */ }

    public void OnReceiveStiff(SocketConnectEventArgs e) => e.Use<SyncStiff>(OnReceiveStiff);
    public void OnReceiveStiff(SyncStiff response) { /* TODO FightManager.HurtAction */ }

    public void OnSyncUnitDead(SocketConnectEventArgs e) => e.Use<S2C_syncUnitDead>(OnSyncUnitDead);
    public void OnSyncUnitDead(S2C_syncUnitDead response)
    {
        // TODO FightManager.UnitDeadEffect
        CollisionManager.Instance.RemoveMoveUnit((ulong)response.theDeadId);
    }

    /// <summary>Elsewhere the client casts by itself.</summary>
    public void OnSyncUseTargetSkill(SocketConnectEventArgs e)
    {
        if (GameDataMgr.Instance.IsInPvpRaid) e.Use<S2C_syncUseTargetSkill>(OnSyncUseTargetSkill);
    }

    public void OnSyncUseTargetSkill(S2C_syncUseTargetSkill response) { /* TODO FightManager.DoActionState, FightManager.ClientCastSkill */ }

    public void OnReceiveUnitAction(SocketConnectEventArgs e) => e.Use<UnitAction>(OnReceiveUnitAction);
    /// <summary>The unit has noticed the own hero.</summary>
    public void OnReceiveUnitAction(UnitAction unitAction)
    {
        if (GameDataMgr.Instance.GetPlayerUnit((ulong)unitAction.unitId) is { hudController: { } hud }) LuaUtils.CallLuaFunctionWithSelf("ShowFindTip", hud);
    }

    /// <summary>The own hero gets up where he lies.</summary>
    public void OnSyncPlayerRevive(SocketConnectEventArgs e) => e.Use<S2C_syncRevive>(back =>
    {
        HeroMgr.Instance.UpdateUserHero(back.mainHero);
        if (GameDataMgr.Instance.myPlayerUnit is { } me)
        {
            me.State.LeaveDead(false);
            me.StateMachine.RemoveState(UnitStateConfig.TwoDimRow.DeadS);
        }
        EventConstants.PLAYER_HP_CHANGE.Send();
        EventConstants.PLAYER_REVIVE_UPDATE.Send();
        EventConstants.MESSAGE_HERO_EQUIP_UPDATE.Send();
        AudioManager.Instance.PlayPlayerAudio(CommonAudioConstants.PLAYER_REVIVE);
    });

    /// <summary>How often the player has died so far.</summary>
    public void OnInitMyDeadInfo(SocketConnectEventArgs e) => e.Use<S2C_syncUnitDead>(deaths =>
    {
        var game = GameDataMgr.Instance;
        (game.DeadCount, game.KilledDeadCount, game.SelfDeadCount) = (deaths.deadCount, deaths.killedDeadCount, deaths.selfDeadCount);
        (game.SurvivalPeriod, game.RaidDeadCount) = (deaths.survivalPeriod, deaths.raidDeadCount);
    });
}
