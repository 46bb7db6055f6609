namespace Mox.Engine;

// Which unit the player's hero attacks: the target that the game chooses automatically, or the one that the player has chosen.
public partial class FightManager
{
    internal static BaseUnit? Lockable(ulong pid) => Data.GetPlayerUnit(pid) is { CanUseRes: true, CanBeLocked: true } unit ? unit : null;

    /// <summary>
    /// The target of a skill that the player doesn't aim: the unit with the ring or, if that is out of range, the best enemy within range that is
    /// already fighting. If no unit has the ring, any enemy within range will do.
    /// </summary>
    internal static BaseUnit? TargetFor(SkillConfig skill)
    {
        if (Hero is not { } me) return null;
        return Lockable(CurrentTarget.Ring) is { } locked && Reaches(locked) ? locked
            : FindTarget(skill.Range > 0 ? skill.Range : GameConfig.SelectRange) is { } near && Foes.IsFoe(near) && (Foes.IsFighting(near) || CurrentTarget.Ring == 0) && Reaches(near) ? near : null;

        bool Reaches(BaseUnit unit) => skill.Reaches(NeedsTarget(skill) ? Vector3.Distance(me.LocalPosition, unit.LocalPosition) : me.DistanceTo(unit));
    }

    /// <summary>Why the skill would be wasted. Null if it has a target, or if the player is showing where to cast it.</summary>
    internal static Refusal? ObjectionToTarget(SkillConfig skill)
    {
        if (skill.Range <= 0 || TargetFor(skill) != null || GUI.SkillAreaPanel.ShowsPlaceFor(skill.Id)) return null;
        if (Lockable(CurrentTarget.Ring) is not { IsDead: false } locked) return Refusal.NobodyInReach;
        // If the target is only a stride out of range, the hero steps closer, as he does for an attack.
        var stepsUp = NeedsTarget(skill) && Hero is { } me && Vector3.Distance(me.LocalPosition, locked.LocalPosition) <= skill.Range + LongestStride;
        return stepsUp ? new TooFar(locked.LocalPosition) : Refusal.OutOfReach(locked);
    }

    /// <summary>The best target around the hero, by the player's settings.</summary>
    static BaseUnit? FindTarget(float range) => Data.myPlayerUnit is not { } me ? null : Data.ChangeLockTarget(
        me.LocalPosition, range, GameDataMgr.normalAttackMode == GameDataMgr.NORMALATTACKMODE_PLAYER, 0,
        GameDataMgr.normalAttackMode == GameDataMgr.NORMALATTACKMODE_PLAYERFIRST, CheckHpFirst(), noSetMouseClick: true, inListB: false);

    public static bool CheckHpFirst() => GameDataMgr.selectTargetModel == GameDataMgr.SELECT_TARGETMODEL_HP;

    /// <summary>
    /// How far away the game can choose a target. This includes the stride that the hero makes as he attacks; otherwise his shot would end just short
    /// of the unit.
    /// </summary>
    static float LockRange(SkillConfig skill) => Math.Max(skill.Range + LongestStride, Data.GetCheckEnemyRange());

    /// <summary>
    /// How far away the current target may go before it is dropped. The limit is higher for a unit that the player has picked, and for one that is
    /// attacking the hero's home or friends: both stay targets a little beyond the distance at which the player can pick them.
    /// </summary>
    internal static float KeepRange(SkillConfig skill, BaseUnit unit) => CurrentTarget.IsPicked(unit) || Foes.IsAssailant(unit) ? ChosenRange(skill) : LockRange(skill);

    /// <summary>How far away the player can choose a target, with Tab or a click.</summary>
    internal static float ClickRange => Math.Max(GameConfig.SelectRange, GameConfig.ClickCastRange);

    static float ChosenRange(SkillConfig skill) => Math.Max(LockRange(skill), ClickRange + 1);

    /// <summary>Whether the unit is too far away to stay the player's choice.</summary>
    static bool IsBeyondChoice(BaseUnit unit) => Hero is { } me && NormalSkill is { } skill && me.DistanceTo(unit) > ChosenRange(skill);

    /// <param name="useSelectRange">Whether to search as far as a target can be kept, instead of only within the weapon's range.</param>
    public static BaseUnit? GetAttackTarget(bool useSelectRange, bool setAutoSkillId)
    {
        if (NormalSkill is not { } skill) return null;
        var inReachOnly = !useSelectRange && (GameDataMgr.lockEnemyModel != 0 || AimsFreely);
        var target = FindTarget(inReachOnly ? skill.Range : LockRange(skill));
        if (useSelectRange && (target == null || Foes.IsHarmless(target))) target = Data.NearestAssailant() ?? target;
        if (target == null || !CurrentTarget.MayGoOnTo(target)) return null;
        if (setAutoSkillId) CurrentTarget.AimAt(target.Pid);
        return target;
    }

    /// <summary>Whether an enemy near the hero is fighting him. If so, that enemy becomes the target before a peaceful person does.</summary>
    static bool HasFoeBeside(BaseUnit person, SkillConfig skill)
    {
        foreach (var unit in Data.playerUnits.GetUnits())
            if (unit != person && Foes.IsFoe(unit) && Foes.IsFighting((BaseUnit)unit) && Data.myPlayerUnit!.DistanceTo((BaseUnit)unit) < LockRange(skill)) return true;
        return false;
    }

    public static bool CheckInNormalSkillRange(Vector3 aim, float radius) =>
        NormalSkill is { } skill && Data.myPlayerUnit is { } me && skill.Range >= Reach.To(me.LocalPosition, aim, radius);

    internal static bool IsInReach(BaseUnit unit) => CheckInNormalSkillRange(unit.LocalPosition, unit.BodyRadius);

    /// <summary>Called with each attack. Drops a player who has got away, and prefers a player within reach to a creature.</summary>
    static void Retarget(BaseUnit aimed)
    {
        var kind = aimed.ClientData.Type;
        var gotAway = kind == EntityType.Player && !IsInReach(aimed);
        if (!gotAway && kind != EntityType.Enemy) return;
        var best = GetAttackTarget(false, false);
        if (best == null || gotAway || best.ClientData.Type == EntityType.Player) CurrentTarget.AimAt(best?.Pid ?? 0);
    }

    public static void AutoCheckLockUnit()
    {
        if (Hero == null || !Data.CanCheckLockUnit) return;
        if (Data.GetPlayerUnit(CurrentTarget.Ring) is { IsDead: true }) CurrentTarget.DropRing();
        if (GetAttackTarget(true, false) is not { } best || CurrentTarget.Leaves(best))
        {
            CurrentTarget.GiveRing(0);
            return;
        }
        CurrentTarget.IsWary = false;
        CurrentTarget.GiveRing(best.Pid);
    }

    /// <summary>
    /// Called in every frame. Keeps the hero facing the target of his attack until that attack is over, even if the ring has moved on. Without a target,
    /// he attacks in the direction he is facing.
    /// </summary>
    public static void SetMyFaceToLockAim()
    {
        if (IsInEmptyCastSkill || Hero is not { State.ActionStateData: { } attack } me) return;
        if (Data.GetPlayerUnit(attack.TargetId) is not { CanUseRes: true, IsDead: false } target) return;
        if (me.State.CanChangeDirection(false) && Facing(me, target) is { } angles) me.SetFacing(angles);
    }

    public static void AutoGetUnitLock(bool useSkillRange)
    {
        if (NormalSkill is not { } skill) return;
        if (FindTarget(useSkillRange ? skill.Range : GameConfig.SelectRange) is { } found && CheckSetLockId(found.Pid)) CurrentTarget.AimAt(found.Pid);
    }

    /// <summary>Moves on to another target that wasn't chosen recently. The current one may be chosen again only if it is attacking the hero.</summary>
    public static void GetChangeTarget()
    {
        if (Lockable(CurrentTarget.Ring) is { } current && !Turns.Strikes(current) && !Data.autoGetUnitListB.Contains(current)) Data.autoGetUnitListB.Add(current);
        if (NormalSkill == null || Data.ChangeLockTarget(default, ClickRange, CyclesPlayers, 0, false, CheckHpFirst(), false, inListB: true) is not { } next) return;
        if (next.Pid != CurrentTarget.Aim) CurrentTarget.Aim = 0;
    }

    /// <summary>Whether <see cref="GetChangeTarget"/> would find a target: a unit that the player can see and could also pick by a click.</summary>
    public static bool HasNextTarget =>
        NormalSkill != null && Data.BestTarget(default, ClickRange, CyclesPlayers, false, CheckHpFirst(), inListB: true) != null;

    static bool CyclesPlayers => GameDataMgr.autoGetMode == GameDataMgr.AUTOGETMODE_PLAYER;

    internal static bool IsFriend(BaseUnit unit) => Data.myPlayerUnit is { } me && unit != me && Teams.AreFriends(TeamOf(me), TeamOf(unit));

    /// <summary>Whether the hero's attacks currently don't hurt the unit, even if they reach it.</summary>
    internal static bool IsSpared(BaseUnit unit) => !Foes.MayHurt(unit, CurrentTarget.IsPicked(unit));

    public static bool IsInSameTeam(BaseUnit a, BaseUnit b) => TeamOf(a) == TeamOf(b);

    static uint TeamOf(BaseUnit unit) => (Data.GetPlayerUnit(unit.ClientData.OwnerId) ?? unit).ClientData.TeamId;

    public static bool CheckCanOnHitUnit() => !Data.isObserve;

    /// <summary>
    /// Introduces a peaceful person at the player's first click. Only a second click picks that person, so that the hero doesn't attack someone whom
    /// the player only wanted to greet. A person whom the hero can't fight is introduced at every click. False if there is nothing to tell, or if a
    /// second click couldn't pick that person.
    /// </summary>
    internal static bool Introduces(BaseUnit unit)
    {
        const string ClickAgain = "3500006", OnYourSide = "3500007", InYourClan = "3500010";
        var mayFight = Foes.MayHurt(unit, isMeant: true);
        if (!Foes.IsPerson(unit) || !Foes.IsAtPeace(unit) || ObjectionToQuarrel(unit) == Refusal.FoesFirst) return false;
        if (mayFight && (CurrentTarget.Chosen == unit.Pid || IsBeyondChoice(unit))) return false;
        CurrentTarget.Choose(unit.Pid);
        GuiUtils.ShowNotice(mayFight ? ClickAgain : IsFriend(unit) ? InYourClan : OnYourSide,
            unit.ClientData.Name, (unit as PlayerUnit)?.userHeroData?.level ?? (int)unit.ClientData.Level);
        return true;
    }

    /// <summary>Called when the player has picked a unit. It gets the ring, and stays the target as long as it is near.</summary>
    public static void CheckSelectUnit(BaseUnit unit)
    {
        if (Foes.IsAtPeace(unit) && ObjectionToQuarrel(unit) is { } objection)
        {
            objection.Tell();
            return;
        }
        var canBeLocked = Lockable(unit.Pid) != null && !GameDataMgr.IsUntouchable(unit);
        if (canBeLocked && IsBeyondChoice(unit))
        {
            if (Foes.IsPerson(unit)) GuiUtils.ShowMessage(MessageConfig.NoCastSkillAim);
            else Doing.Wish(GoAndStrike(unit.Pid));
            return;
        }
        if (!canBeLocked)
        {
            CurrentTarget.Choose(unit.Pid);
            return;
        }
        CurrentTarget.Pick(unit);
        if (CurrentTarget.IsPicked(unit)) Data.AutoFollowingUnitId = 0;
    }

    /// <summary>
    /// Why the player can't pick this peaceful person. During a fight he can't, since a slip of the mouse must not turn the hero away from his enemy.
    /// </summary>
    static Refusal? ObjectionToQuarrel(BaseUnit person) =>
        !Foes.MayHurt(person, isMeant: true) ? Refusal.OnOneSide : NormalSkill is { } skill && HasFoeBeside(person, skill) ? Refusal.FoesFirst : null;

    /// <summary>
    /// For a creature that the player has clicked from far away: the hero walks up to it and attacks, just as he would walk up to a crate.
    /// </summary>
    static Deed GoAndStrike(ulong pid)
    {
        return new(_ => Lockable(pid) is not { IsDead: false } unit ? Refusal.Plain : IsBeyondChoice(unit) ? new TooFar(unit.LocalPosition) : null,
            () =>
            {
                CheckSelectUnit(Data.GetPlayerUnit(pid)!);
                QuickMenuAttack();
            });
    }
}
