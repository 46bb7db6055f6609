using States = Jq.ConfigGen.UnitStateConfig.TwoDimRow;

namespace ZrServerScriptAuto;

// The rules of damage. Each result goes to the handler that would receive it from the server, and the server is told of the hit.
public partial class ConfigScriptAuto
{
    const int Physical = 0, Magic = 1;
    const int FoundHim = 1;

    static ServerPushImpl Pushes => Data.pushDelegate;

    public void PhyAtt(double percent, double addtional) => HitTarget(percent, addtional, Physical);
    public void MagAtt(double percent, double addtional) => HitTarget(percent, addtional, Magic);

    public void PhyRound(double radius, double percent, double addtional) =>
        HitAll(ZrScriptUtils.GetAttackTargetsRound((BaseUnit?)Src, (float)radius), percent, addtional, Physical);

    /// <param name="angle">Degrees to either side of where the attacker looks.</param>
    public void PhySector(double angle, double radius, double percent, double addtional) =>
        HitSector(angle, radius, percent, addtional, Physical);

    void MagSector(double angle, double radius, double percent, double addtional) => HitSector(angle, radius, percent, addtional, Magic);

    void HitSector(double angle, double radius, double percent, double addtional, int attType) =>
        HitAll(ZrScriptUtils.GetAttackTargetsSphere((BaseUnit?)Src, (float)radius, (float)angle), percent, addtional, attType);

    void HitTarget(double percent, double addtional, int attType)
    {
        if (Attack((float)percent, (float)addtional, Src, Tar, ConfigId, attType) is { } hit) Report([hit]);
    }

    void HitAll(List<BaseUnit>? targets, double percent, double addtional, int attType)
    {
        if (((BaseUnit?)Src)?.State.IsMe == true) targets?.RemoveAll(unit => unit != Tar && FightManager.IsSpared(unit));
        if (SkillConfig.GetConfig(ConfigId) is { } skill) targets?.RemoveAll(unit => FightManager.PassesUnder(unit, skill.AttackType));
        if (targets is not { Count: > 0 }) return;
        List<FightInfoExt> hits = [];
        foreach (var target in targets)
            if (Attack((float)percent, (float)addtional, Src, target, ConfigId, attType) is { } hit) hits.Add(hit);
        Report(hits);
    }

    void Report(List<FightInfoExt> hits)
    {
        var attacker = (BaseUnit)Src!;
        var report = new FightInfo { attUnitId = (long)attacker.Pid, skillId = (int)ConfigId };
        report.ext.AddRange(hits);
        Data.SendData(report, ClientRequestId.FIGHT_INFO);
        if (attacker.Pid == Data.myId) ((PlayerUnit)attacker).OnAttackToReduceDurable(ConfigId);
    }

    /// <summary>Works out one hit. Returns what the server has to know about it; null if nothing was hit.</summary>
    public FightInfoExt? Attack(float percent, float addtional, IDestructibleUnit? self, IDestructibleUnit? target, uint skillId, int attType)
    {
        if (SkillConfig.GetConfig(skillId) is not { } skill || (BaseUnit?)self is not { IsDead: false } attacker) return null;
        var blow = new Blow(attacker, skill, attType, percent, addtional);
        return target?.GetDestructibleUnitType() switch
        {
            DestructibleUnitType.BaseUnit => HitUnit(blow, (BaseUnit)target),
            DestructibleUnitType.BuildingUnit => HitBuilding(blow, (BuildingBase)target),
            _ => null,
        };
    }

    readonly record struct Blow(BaseUnit Attacker, SkillConfig Skill, int Type, float Percent, float Extra)
    {
        public float Damage(float defence, float times) =>
            BlowCost.Damage(Type == Magic ? Attacker.GetMagicAttack() : Attacker.GetAttack(), defence, Percent, times, Extra);
    }

    /// <summary>Works out the damage to a building. Only enemies can damage buildings, and buildings have no defence.</summary>
    static FightInfoExt? HitBuilding(Blow blow, BuildingBase target)
    {
        if (target.GetHp() < 1 || blow.Attacker is not EnemyUnit { ClientData.Type: EntityType.Enemy, enemyConfig: { } enemy }) return null;
        if (SkillConfig.GetConfig(enemy.BuildingAttack) == null) return null;
        var damage = blow.Damage(0, 1);
        Pushes.OnReceiveAttackTarget(new S2C_unitAttacked { actorId = (long)blow.Attacker.Pid, targetId = target.GetGlobalId(), damage = damage });
        var hp = Math.Max(0, target.GetHp() - (int)damage);
        if (target is Furniture furniture)
        {
            var hit = ProtoBuf.Serializer.DeepClone(furniture.userFurniture);
            (hit.x, hit.z, hit.rotation, hit.hp) = (furniture.LastX, furniture.LastZ, furniture.LastRotation, hp);
            Pushes.OnReceiveFurniture(hit);
        }
        else if (target is Building { GetBuildingData: var was }) Pushes.OnReceiveBuilding(new PlayerBuilding
        {
            buildingId = was.buildingId, x = was.x, z = was.z, side = was.side, itemId = was.itemId, level = was.level, unitId = was.unitId, hp = hp,
        });
        return new FightInfoExt { targetId = target.GetGlobalId(), sneakCrit = 1, atkType = blow.Type };
    }

    FightInfoExt? HitUnit(Blow blow, BaseUnit target)
    {
        var (attacker, isMe) = (blow.Attacker, target.Pid == Data.myId);
        if (target.IsDead || isMe && LoginOpenPanelsManager.IsSheltered) return null;
        // The server decides what a hit does to a guest, and tells everyone.
        if (target.IsLedByServer) return new FightInfoExt { targetId = (long)target.Pid, sneakCrit = 1, atkType = blow.Type };
        if (isMe) ((PlayerUnit)target).OnDefenceToReduceDurable(blow.Skill.Id);
        var defence = blow.Type == Magic ? target.GetMagicDefense() : target.GetDefense();
        if (HurtEffectConfig.GetConfig(blow.Skill.HurtTemplate) is { } hurt && Dice.Shared.NextSingle() < hurt.StiffRate) Stun(attacker, target, hurt);

        var sneak = 1f;
        if (Foes.IsUnawareOf(target, attacker))
        {
            sneak = blow.Skill.SneakAttack;
            Pushes.OnReceiveUnitAction(new UnitAction { unitId = (long)target.Pid, actionId = FoundHim });
        }
        var damage = blow.Damage(defence, sneak);
        var hp = Math.Max(0, target.ClientData.Hp - damage);
        Pushes.OnReceiveAttackTarget(new S2C_unitAttacked
        {
            actorId = (long)attacker.Pid, targetId = (long)target.Pid, damage = damage, currentHp = hp,
            hurtTemplate = (int)blow.Skill.HurtTemplate, hurtEffectType = sneak > 1 ? FightManager.HeavyBlow : 0,
        });

        var hit = new FightInfoExt { targetId = (long)target.Pid, sneakCrit = sneak, atkType = blow.Type };
        if (hp <= 0)
        {
            // The victim's place is read before its death is shown, which may remove the body.
            var at = target.PlayerObj.Alive() ? target.LocalPosition : Vector3.Zero;
            hit.pos = FormattableString.Invariant($"{at.X},{at.Y},{at.Z}");
            var killerRow = isMe && attacker.ClientData.Type == EntityType.Enemy ? attacker.ClientData.SubType : 0;
            Pushes.OnSyncUnitDead(new S2C_syncUnitDead { killerId = (long)attacker.Pid, theDeadId = (long)target.Pid, killerConfigId = (int)killerRow });
        }
        var fightsBack = target.ClientData.Type is EntityType.Robot or EntityType.Enemy || isMe && Data.IsInAuto;
        if (attacker.CanBeLocked && fightsBack) target.SetAttacker(attacker);
        return hit;
    }

    /// <summary>
    /// Makes the target stagger. If this costs it an attack, it can't stagger again until it has attacked; but it can always be thrown into a hole.
    /// </summary>
    void Stun(BaseUnit attacker, BaseUnit target, HurtEffectConfig hurt)
    {
        var costsBlow = !target.StateMachine.HasState(States.CastSkill) || target.delayAttackEffectiveCo is { isDone: false };
        var from = target.LocalPosition;
        var to = from + Angles.Direction(target.LocalEulerAngles.Y) * hurt.MoveX;
        var isSteady = target is EnemyUnit { enemyConfig.IsUnshakable: true } || target.StateMachine.IsEventForbidden(UnitState.Stiff)
            || target.StateMachine.HasLostBlow || target.State.IsMe && Doing.Now is Conjuring;
        if (isSteady && !CollisionManager.Instance.IsOverHole(target, to)) return;
        Pushes.OnReceiveStiff(new SyncStiff
        {
            attackerId = (long)attacker.Pid, unitId = (long)target.Pid, hurtTemplate = (int)hurt.Id, stiffId = (int)hurt.StiffId,
            moveTime = hurt.MoveTime, noMoveTime = hurt.HurtActionTime + hurt.TargetActionDTime,
            posX = from.X, posZ = from.Z, targetPosX = to.X, targetPosZ = to.Z,
        });
        if (Log.Lowest <= LogLevel.Debug) LogUtils.Debug(FormattableString.Invariant($"{from.X}\n{from.Z}\n{to.X}\n{to.Z}"));
        target.StateMachine.RaiseEvent(UnitState.Stiff);
        if (costsBlow) target.StateMachine.HasLostBlow = true;
        // The task that ends an earlier stagger would end this one too soon.
        CoroutineMgr.Instance.CancelCoroutine(target.stiffCo);
        target.stiffCo = CoroutineMgr.Instance.StartCoroutine(RemoveStiffStateCo(hurt, target));
    }

    public IEnumerator RemoveStiffStateCo(HurtEffectConfig hurtCfg, BaseUnit? targetUnit)
    {
        yield return new IdleForSeconds(hurtCfg.HurtActionTime);
        targetUnit?.StateMachine.RemoveState(States.StiffS);
    }
}
