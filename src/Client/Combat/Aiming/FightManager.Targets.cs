namespace Mox.Engine;

// Whom the own hero attacks: the target that the game locks by itself, and the one that the player has chosen.
public partial class FightManager
{
    internal static BaseUnit? Lockable(ulong pid) => Data.GetPlayerUnit(pid) is { CanUseRes: true, CanBeLocked: true } unit ? unit : null;

    /// <summary>
    /// Whom the skill strikes if the player doesn't aim it: who has the ring, or else the best of those who fight the hero within its reach. If nobody has
    /// the ring, any foe there will do.
    /// </summary>
    internal static BaseUnit? TargetFor(SkillConfig skill)
    {
        if (Hero is not { } me) return null;
        return Lockable(CurrentTarget.Ring) is { } locked && Reaches(locked) ? locked
            : FindTarget(skill.Range > 0 ? skill.Range : GameConfig.SelectRange) is { } near && Foes.IsFoe(near) && (Foes.IsFighting(near) || CurrentTarget.Ring == 0) && Reaches(near) ? near : null;

        bool Reaches(BaseUnit unit) => skill.Reaches(NeedsTarget(skill) ? Vector3.Distance(me.LocalPosition, unit.LocalPosition) : me.DistanceTo(unit));
    }

    /// <summary>Why the skill would be wasted; null if it meets somebody, or if the player shows where it is to go.</summary>
    internal static Refusal? ObjectionToTarget(SkillConfig skill)
    {
        if (skill.Range <= 0 || TargetFor(skill) != null || GUI.SkillAreaPanel.ShowsPlaceFor(skill.Id)) return null;
        if (Lockable(CurrentTarget.Ring) is not { IsDead: false } locked) return Refusal.NobodyInReach;
        // As for a stroke, the hero steps up to whoever is only a stride too far away.
        var stepsUp = NeedsTarget(skill) && Hero is { } me && Vector3.Distance(me.LocalPosition, locked.LocalPosition) <= skill.Range + LongestStride;
        return stepsUp ? new TooFar(locked.LocalPosition) : Refusal.OutOfReach(locked);
    }

    /// <summary>The best target around the hero, by the player's settings.</summary>
    static BaseUnit? FindTarget(float range) => Data.myPlayerUnit is not { } me ? null : Data.ChangeLockTarget(
        me.LocalPosition, range, GameDataMgr.normalAttackMode == GameDataMgr.NORMALATTACKMODE_PLAYER, 0,
        GameDataMgr.normalAttackMode == GameDataMgr.NORMALATTACKMODE_PLAYERFIRST, CheckHpFirst(), noSetMouseClick: true, inListB: false);

    public static bool CheckHpFirst() => GameDataMgr.selectTargetModel == GameDataMgr.SELECT_TARGETMODEL_HP;

    /// <summary>How far away a unit can be locked: at least as far as the hero gets with a stride, or his shot would end just before the unit.</summary>
    static float LockRange(SkillConfig skill) => Math.Max(skill.Range + LongestStride, Data.GetCheckEnemyRange());

    /// <summary>
    /// How far away a locked unit may go. A unit that the player has picked stays locked a little farther than he can pick, and so does one that attacks the
    /// hero's home or friends.
    /// </summary>
    internal static float KeepRange(SkillConfig skill, BaseUnit unit) => CurrentTarget.IsPicked(unit) || Foes.IsAssailant(unit) ? ChosenRange(skill) : LockRange(skill);

    /// <summary>How far away the player can choose a target, with Tab or a click.</summary>
    internal static float ClickRange => Math.Max(GameConfig.SelectRange, GameConfig.ClickCastRange);

    static float ChosenRange(SkillConfig skill) => Math.Max(LockRange(skill), ClickRange + 1);

    /// <summary>Whether the unit is so far away that no choice of the player holds.</summary>
    static bool IsBeyondChoice(BaseUnit unit) => Hero is { } me && NormalSkill is { } skill && me.DistanceTo(unit) > ChosenRange(skill);

    /// <param name="useSelectRange">Whether to look as far as a lock is kept, and not only as far as the weapon reaches.</param>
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

    /// <summary>Whether somebody else near the hero fights him: that one becomes the target before a person who is at peace with him.</summary>
    static bool HasFoeBeside(BaseUnit person, SkillConfig skill)
    {
        foreach (var unit in Data.playerUnits.GetUnits())
            if (unit != person && Foes.IsFoe(unit) && Foes.IsFighting((BaseUnit)unit) && Data.myPlayerUnit!.DistanceTo((BaseUnit)unit) < LockRange(skill)) return true;
        return false;
    }

    public static bool CheckInNormalSkillRange(Vector3 aim, float radius) =>
        NormalSkill is { } skill && Data.myPlayerUnit is { } me && skill.Range >= Reach.To(me.LocalPosition, aim, radius);

    internal static bool IsInReach(BaseUnit unit) => CheckInNormalSkillRange(unit.LocalPosition, unit.BodyRadius);

    /// <summary>Called with each blow: drops a player who has got away, and prefers a player within reach to a creature.</summary>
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
        if (GetAttackTarget(true, false) is not { } best || CurrentTarget.Leaves(best))
        {
            CurrentTarget.GiveRing(0);
            return;
        }
        CurrentTarget.IsWary = false;
        CurrentTarget.GiveRing(best.Pid);
    }

    /// <summary>Called in every frame: turns the hero with his target while he strikes. A stroke at nobody, or at a barrel, goes where he looks.</summary>
    public static void SetMyFaceToLockAim()
    {
        if (IsInEmptyCastSkill || Data.GetPlayerUnit(CurrentTarget.Ring) is not { CanUseRes: true, IsDead: false } target || Hero is not { } me) return;
        if (me.State.CanChangeDirection(false) && Facing(me, target) is { } angles) me.SetFacing(angles);
    }

    public static void AutoGetUnitLock(bool useSkillRange)
    {
        if (NormalSkill is not { } skill) return;
        if (FindTarget(useSkillRange ? skill.Range : GameConfig.SelectRange) is { } found && CheckSetLockId(found.Pid)) CurrentTarget.AimAt(found.Pid);
    }

    /// <summary>Chooses another target, one that wasn't chosen lately. A unit that has the ring keeps it only if it strikes the hero.</summary>
    public static void GetChangeTarget()
    {
        if (Lockable(CurrentTarget.Ring) is { } current && !Turns.Strikes(current) && !Data.autoGetUnitListB.Contains(current)) Data.autoGetUnitListB.Add(current);
        if (NormalSkill == null || Data.ChangeLockTarget(default, ClickRange, CyclesPlayers, 0, false, CheckHpFirst(), false, inListB: true) is not { } next) return;
        if (next.Pid != CurrentTarget.Aim) CurrentTarget.Aim = 0;
    }

    /// <summary>Whether there is anybody whom <see cref="GetChangeTarget"/> could choose: one whom the player sees, and whom a click would choose, too.</summary>
    public static bool HasNextTarget =>
        NormalSkill != null && Data.BestTarget(default, ClickRange, CyclesPlayers, false, CheckHpFirst(), inListB: true) != null;

    static bool CyclesPlayers => GameDataMgr.autoGetMode == GameDataMgr.AUTOGETMODE_PLAYER;

    internal static bool IsFriend(BaseUnit unit) => Data.myPlayerUnit is { } me && unit != me && Teams.AreFriends(TeamOf(me), TeamOf(unit));

    /// <summary>Whether the hero's blows don't hurt the unit now, even if they reach it.</summary>
    internal static bool IsSpared(BaseUnit unit) => !Foes.MayHurt(unit, CurrentTarget.IsPicked(unit));

    public static bool IsInSameTeam(BaseUnit a, BaseUnit b) => TeamOf(a) == TeamOf(b);

    static uint TeamOf(BaseUnit unit) => (Data.GetPlayerUnit(unit.ClientData.OwnerId) ?? unit).ClientData.TeamId;

    public static bool CheckCanOnHitUnit() => !Data.isObserve;

    /// <summary>
    /// Tells who that person is, if he is at peace with the hero and the player hasn't just clicked him already. Only the next click chooses him, so that nobody
    /// strikes somebody whom he has only greeted. Whom he can't fight is introduced at each click. False if there is nothing to tell, or if the next click
    /// couldn't choose that person.
    /// </summary>
    internal static bool Introduces(BaseUnit unit)
    {
        const string ClickAgain = "3500006", OnYourSide = "3500007";
        var mayFight = Foes.MayHurt(unit, isMeant: true);
        if (!Foes.IsPerson(unit) || !Foes.IsAtPeace(unit) || ObjectionToQuarrel(unit) == Refusal.FoesFirst) return false;
        if (mayFight && (CurrentTarget.Chosen == unit.Pid || IsBeyondChoice(unit))) return false;
        CurrentTarget.Choose(unit.Pid);
        GuiUtils.ShowNotice(mayFight ? ClickAgain : OnYourSide, unit.ClientData.Name, (unit as PlayerUnit)?.userHeroData?.level ?? (int)unit.ClientData.Level);
        return true;
    }

    /// <summary>Called when the player has chosen a unit: it gets the ring, and is attacked as long as it is near.</summary>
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

    /// <summary>Why the player can't mean that person, who is at peace with the hero. A slip of the mouse must not disarm him in a fight.</summary>
    static Refusal? ObjectionToQuarrel(BaseUnit person) =>
        !Foes.MayHurt(person, isMeant: true) ? Refusal.OnOneSide : NormalSkill is { } skill && HasFoeBeside(person, skill) ? Refusal.FoesFirst : null;

    /// <summary>For a creature that the player has clicked from afar, as he clicks a crate.</summary>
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
