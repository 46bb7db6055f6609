using States = Jq.ConfigGen.UnitStateConfig.TwoDimRow;

namespace Mox.Network;

// Shows hits and casts. Where players meet, the server sends them; elsewhere the client's own fight code calls these methods with the same records.
partial class ServerPushImpl
{
    public void OnReceiveAttackTarget(SocketConnectEventArgs e) => e.Use<S2C_unitAttacked>(OnReceiveAttackTarget);

    public void OnReceiveAttackTarget(S2C_unitAttacked response)
    {
        if (Data.GetPlayerUnit((ulong)response.targetId) is not { } target)
        {
            FurnitureAndBuildingMgr.Instance.GetBuilding(response.targetId)?.OnAttack(response.damage, (ulong)response.actorId);
            return;
        }
        if (response.damage != 0)
        {
            GuiUtils.ShowBubbleUnitMsg(target, AtLeastOne(MathF.Round(response.damage)).ToString(CultureInfo.InvariantCulture), false, response.hurtEffectType);
            if (target.Pid == Data.myId && Data.CurrentRaidId != RaidConfig.World) BloodyScreen(target.ClientData);
        }
        if (target.ClientData.Type is EntityType.Player or EntityType.Robot) HurtHero((PlayerUnit)target, response);
        else if (target.ClientData.Type == EntityType.Enemy) HurtEnemy(target, response);
        ShowHealth(target);
        FightManager.Hurt(target.Pid, (ulong)response.actorId, (uint)response.hurtTemplate, (int)response.damage, (byte)response.hurtEffectType);
    }

    /// <summary>Rounds hit points down for the screen, but to no less than 1, since even a fraction of a point counts.</summary>
    static int AtLeastOne(float points) => Math.Max(1, (int)points);

    /// <summary>Shows blood on the screen if the hero's health was already low, or if the interface with his health bar is hidden.</summary>
    static void BloodyScreen(ClientUnitData me)
    {
        const float LowHealth = 0.2f;
        if (GuiMgr.Instance.uiTrans.OrNull()?.Object is not { } layer || layer.ActiveSelf && me.Hp >= me.MaxHp * LowHealth) return;
        layer.GetComponentInParent<Effect.CameraTextrueEffect>()?.hurtEnable = true;
    }

    static void HurtHero(PlayerUnit target, S2C_unitAttacked hit)
    {
        var byHimself = hit.actorId == hit.targetId;
        target.ClientData.Hp = hit.currentHp;
        Quarrels.Count((ulong)hit.actorId, target.Pid);
        // The server keeps whole hit points, and at least 1 while the hero lives.
        var hp = hit.currentHp > 0 ? AtLeastOne(hit.currentHp) : 0;
        if (hp > 0 && target.Pid == Data.myId && target.userHeroData is { } before) HeroMgr.Instance.RemarkOnHealth(before, hp);
        target.userHeroData?.hp = hp;
        if (target.Pid == Data.myId)
        {
            if (!byHimself)
            {
                if (!FightManager.IsInFight) Unasked.YieldToFight();
                FightManager.NoteBlowTaken();
                // Where players meet, this is the only place that tells "Auto" about an attacker.
                if (Data.IsInPvpRaid && Data.GetPlayerUnit((ulong)hit.actorId) is { } attacker && !FightManager.IsFriend(attacker)) target.SetAttacker(attacker);
            }
            if (!byHimself && !Data.IsInPvpRaid)
            {
                target.StateMachine.RemoveState(States.Sneak);
                target.StateMachine.RemoveState(States.SingSkill);
            }
            if (target.userHeroData is { } hero) CallHud(target, "RefreshHPOwn", (float)hero.hp / hero.hpMax);
            // The hero may be dying of hunger or thirst, so the server has to know where he stands.
            if (byHimself && !Data.IsInPvpRaid) target.TellPlace();
        }
        else if ((ulong)hit.actorId == Data.myId) FightManager.NoteOwnBlow(target);
        if (byHimself) AudioManager.Instance.PlayPlaced(CommonAudioConstants.SURVIVAL_HURT, target.PlayerObj);
    }

    static void HurtEnemy(BaseUnit target, S2C_unitAttacked hit)
    {
        target.ClientData.Hp = hit.currentHp;
        if ((ulong)hit.actorId == Data.myId) FightManager.NoteOwnBlow(target);
        if (Guest(hit.actorId) is { } guest) target.SetAttacker(guest);
        if (!Data.IsInPvpRaid && !target.StateMachine.HasState(States.FightS)) target.StateMachine.RaiseEvent(UnitState.Fight);
    }

    internal static void ShowHealth(BaseUnit unit)
    {
        if (unit.Pid == CurrentTarget.Ring) EventConstants.ENEMY_HP_CHANGE.Send(unit.Pid.ToString(CultureInfo.InvariantCulture));
        if (unit.Pid == Data.myId) EventConstants.PLAYER_HP_CHANGE.Send();
        else if (unit.ClientData.Type == EntityType.Player) CallHud(unit, "RefreshOtherPlayerHP");
        CallHud(unit, "OnHpChange");
    }

    public void OnReceiveStiff(SocketConnectEventArgs e) => e.Use<SyncStiff>(OnReceiveStiff);

    public void OnReceiveStiff(SyncStiff response) => FightManager.HurtAction(
        (ulong)response.unitId, (ulong)response.attackerId, (uint)response.hurtTemplate, (uint)response.stiffId, response.moveTime, response.noMoveTime,
        new Vector3(response.posX, 0, response.posZ), new Vector3(response.targetPosX, 0, response.targetPosZ));

    /// <summary>The server sends casts only for places where players meet. Elsewhere the client casts by itself.</summary>
    public void OnSyncUseTargetSkill(SocketConnectEventArgs e)
    {
        if (Data.IsInPvpRaid) e.Use<S2C_syncUseTargetSkill>(OnSyncUseTargetSkill);
    }

    public void OnSyncUseTargetSkill(S2C_syncUseTargetSkill response)
    {
        if (!Data.playerUnits.ContainsKey((ulong)response.sourceId))
        {
            LogUtils.Debug($"Unit not exist, id:{response.sourceId}");
            return;
        }
        if (Data.GetPlayerUnit((ulong)response.sourceId) is not { IsDestroy: false } caster) return;
        // The player's own hero has begun this cast already, when the player asked for it.
        if (Data.IsInPvpRaid && caster.State.IsMe) return;
        caster.lockTargetId = (ulong)response.targetId;
        var (angles, at) = (new Vector3(0, float.RadiansToDegrees(response.angle), 0), new Vector3(response.x, response.y, response.z));
        if (Data.IsInPvpRaid) FightManager.DoActionState(caster.Pid, (uint)response.skillId, angles, at, response.targetId != 0, 0, false);
        else FightManager.ClientCastSkill(caster.Pid, (uint)response.skillId, angles, at, response.targetId != 0, 0, false);
        if (caster.CanUseRes && Data.GetPlayerUnit(caster.lockTargetId) is { CanUseRes: true } target)
            caster.ForceChangeFaceDirection(target.LocalPosition);
    }

    public void OnReceiveUnitAction(SocketConnectEventArgs e) => e.Use<UnitAction>(OnReceiveUnitAction);

    /// <summary>Shows above an enemy that it has noticed someone.</summary>
    public void OnReceiveUnitAction(UnitAction unitAction)
    {
        var unit = Data.GetPlayerUnit((ulong)unitAction.unitId);
        CallHud(unit, "ShowFindTip");
        unit?.effectControl.enterFightTips.OnEnemyEnterFight(new Message(EventConstants.BC_NONE, unit));
    }

    static void CallHud(BaseUnit? unit, string function, params object?[] args)
    {
        if (unit?.hudController is { } hud) LuaUtils.CallLuaFunctionWithSelf(function, hud, args);
    }
}
