using static Mox.Engine.FightManager;
using States = Jq.ConfigGen.UnitStateConfig.TwoDimRow;

namespace Mox.Engine;

/// <summary>
/// What the attack button does: the hero walks up to the unit with the ring and attacks it. If no unit has the ring, he cuts grass or swings at the
/// air. One press makes him do this once; while the button is held, he continues.
/// </summary>
sealed class Striking : Activity
{
    /// <summary>How many seconds a press stays valid until the hero can attack, so that a press just before the end of a swing isn't lost.</summary>
    const double Patience = 0.22;
    /// <summary>For how many seconds a press leads the hero to an enemy before he again goes where the player is steering him.</summary>
    const double LongestStepUp = 0.5;
    /// <summary>How many seconds the hero spends on getting to grass.</summary>
    const float LongestWayToGrass = 1.5f;

    HeroWalker legs = new();
    double waitsUntil, stepsUntil;
    bool wasIdle;
    /// <summary>Whether the next attack of the series, or the walk to the next enemy, happens only because the button is still held.</summary>
    bool chainsByHolding, goesByHolding;

    /// <summary>The unit that the hero is walking up to and will attack; 0 if none.</summary>
    public ulong Followed { get; set; }
    public bool IsOnHisWay { get; private set; }
    /// <summary>Whether the player has clicked grass or a barrel, so that this attack isn't meant for any unit.</summary>
    public bool IsForThing { get; init; }

    /// <summary>The unit that the player wants to attack.</summary>
    BaseUnit? Marked => IsForThing ? null : Lockable(CurrentTarget.Ring);
    bool IsAmbush => Data.myPlayerUnit is { } hero && Marked is { } target && Foes.IsUnawareOf(target, hero);
    bool IsPressed => Clock.UnscaledTime < waitsUntil;
    bool WantsToStrike => IsAttackHeld || IsPressed;

    /// <summary>
    /// If the player steers the hero and then presses the attack button, the hero attacks as he walks. If an enemy is only a stride out of reach, he
    /// first steps up to it. After one blow, or if the player steers later, he goes where he is steered. While the button is still held, he then
    /// strikes only what he is steered into. A sneaking hero walks up to his victim instead, since an attack on the way would give him away.
    /// </summary>
    public override bool GoesWithWalking => !IsAmbush && (Doing.IsWalkedSince(AttackPress) ? IsPressed : !StepsUp);

    bool StepsUp => Clock.UnscaledTime < stepsUntil && Data.myPlayerUnit is { } hero && NormalSkill is { } skill && Marked is { } target
        && !Foes.IsHarmless(target) && hero.DistanceTo(target) is var gap && gap > skill.Range && gap <= skill.Range + LongestStride;

    public override bool EndsByEscape => false;

    /// <summary>If the hero is opening a crate and there is no enemy, the attack button must not interrupt him.</summary>
    public override Refusal? Objection(PlayerUnit hero) =>
        CurrentTarget.Ring == 0 && hero.StateMachine.HasState(States.SingSkill) ? Refusal.NobodyInReach : null;

    public void Press(PlayerUnit hero) =>
        (waitsUntil, stepsUntil, wasIdle) = (Clock.UnscaledTime + Patience, Clock.UnscaledTime + LongestStepUp, !hero.State.InSkill());

    public override bool Step(PlayerUnit hero)
    {
        if (NormalSkill is not { } skill) return false;
        if (WantsToStrike) Chain(hero);
        if (Followed == 0 && CanStrike) Attack(hero, skill);
        if (Followed != 0) Follow(hero, skill);
        // The press has now led to its attack, and mustn't cause another one.
        if (wasIdle && hero.State.InSkill()) waitsUntil = 0;
        // If the player releases the button, the attack that he pressed it for still comes, but no further one.
        return WantsToStrike || IsOnHisWay && !goesByHolding;
    }

    public override void End(PlayerUnit hero)
    {
        if (chainsByHolding && IsAttackHeld) hero.State.CacheActionState = 0;
    }

    /// <summary>Pressing the button during an attack adds the next attack of the series, if the target is near.</summary>
    void Chain(PlayerUnit hero)
    {
        if (!hero.State.InSkill() || hero.State.CanUseSKill() || Marked is not { IsDead: false } target) return;
        if (!CheckInNormalSkillRange(target.LocalPosition, target.BodyRadius + 1)) return;
        chainsByHolding = !IsPressed && (chainsByHolding || hero.State.CacheActionState == 0);
        CheckSkillState(0, hero.State, target.LocalPosition, 0);
    }

    void Attack(PlayerUnit hero, SkillConfig skill)
    {
        var (grass, mowing) = (CutGrassMgr.Instance, CutGrassMgr.Instance.GetCutGrassSkillCfg());
        var locked = Marked;
        HasMetSomebody |= locked != null;
        if (locked != null && skill.CastType != 0)
        {
            (Followed, CurrentTarget.IsHeld) = (locked.Pid, true);
            return;
        }
        if (locked != null ? WalkToTarget(hero, locked, skill) : mowing != null && GoToGrass(hero, mowing)) return;
        Halt(hero);
        var mows = mowing != null && (grass.CheckHaveGrass() || locked == null && !Doing.IsSteered && grass.TurnToGrass(hero));
        if ((skill.CastType != 0 || IsForThing) && !mows) SwingAtNobody(hero, skill);
        else if (locked != null && hero.DistanceTo(locked) <= skill.Range)
        {
            StrikeAround();
            Doing.LetSteer();
        }
        else StrikeWithFreeLegs(hero, StrikeAround);

        void StrikeAround()
        {
            if (mows) Mow(hero, mowing!);
            else StopAndReport(hero);
            if (skill.CastType == 0 && !IsForThing) Strike(hero, skill, null);
        }
    }

    void Follow(PlayerUnit hero, SkillConfig skill)
    {
        if (Lockable(Followed) is not { } target || IsSpared(target) || hero.DistanceTo(target) is var gap && gap > KeepRange(skill, target))
        {
            Halt(hero);
            CurrentTarget.DropRing();
        }
        // A staggering hero can't attack. Without this check he would try in every frame, and report each attempt to the server.
        else if (Data.IsSkillInCd(skill.Id) || hero.StateMachine.IsEventForbidden(UnitState.Skill)) return;
        else if (gap <= skill.Range)
        {
            Halt(hero);
            Strike(hero, skill, target);
            Doing.LetSteer();
            Followed = 0;
        }
        else if (!IsInEmptyCastSkill) Approach(hero, skill, target, isFar: gap > skill.Range + LongestStride && !CurrentTarget.IsPicked(target));
    }

    /// <summary>
    /// Walks up to the target. If it is far away, the hero first attacks any other enemy within reach, unless the player has chosen the target.
    /// </summary>
    void Approach(PlayerUnit hero, SkillConfig skill, BaseUnit target, bool isFar)
    {
        if (!isFar && WalkToTarget(hero, target, skill)) return;
        var nearer = CurrentTarget.IsPicked(target) ? null : GetAttackTarget(useSelectRange: false, setAutoSkillId: false);
        if (nearer != null && nearer != target)
        {
            CurrentTarget.GiveRing(nearer.Pid);
            Followed = nearer.Pid;
        }
        else if (!isFar || !WalkToTarget(hero, target, skill))
        {
            Halt(hero);
            SwingAtNobody(hero, skill);
        }
    }

    /// <summary>
    /// A press makes the hero swing at the air. If the button is still held, he continues only with a melee weapon, which may hit a crate; a
    /// ranged weapon would only wear out.
    /// </summary>
    void SwingAtNobody(PlayerUnit hero, SkillConfig skill)
    {
        if (IsPressed || skill.AttackType != FlyingAttack) StrikeWithFreeLegs(hero, () => Swing(hero, skill));
    }

    /// <returns>False if the hero has arrived, if the player is steering him, or if he can't get any nearer.</returns>
    bool WalkToTarget(PlayerUnit hero, BaseUnit target, SkillConfig skill) =>
        hero.DistanceTo(target) > skill.Range && !LeadsAstray(hero, target) && GoTo(OwnSide(hero, target, skill));

    /// <summary>
    /// Where the hero stands to attack the target. If another hero is near it, he goes to where neither hides the other on the screen, and each keeps to his
    /// own side. If a wall is in the way, he goes straight to the target instead of round the wall.
    /// </summary>
    static Vector3 OwnSide(PlayerUnit hero, BaseUnit target, SkillConfig skill)
    {
        const float Turn = 20, Furthest = 100, Near = 5;
        var (place, reach) = (target.LocalPosition, skill.Range * 0.9f + target.BodyRadius);
        var others = Data.playerUnits.GetUnits().FindAll(unit => unit is PlayerUnit { IsDead: false } && unit != hero && unit != target
            && Vector3.Distance(unit.LocalPosition, place) < reach + Near);
        if (others is not [var first, ..]) return place;
        var heading = Angles.Heading(hero.LocalPosition - place);
        var ahead = Angles.Turn(Angles.Heading(first.LocalPosition - place), heading);
        var side = MathF.Abs(ahead) < 1 ? hero.Id > first.Id ? 1 : -1 : MathF.Sign(ahead);
        for (var turn = 0f; turn <= Furthest; turn += Turn)
            for (var i = 0; i < 2; i++, side = -side)
            {
                var aside = place + Angles.Direction(heading + side * turn) * reach;
                if (others.Exists(other => IsInLine(EndOf((BaseUnit)other), aside))) continue;
                if (turn == 0) return place;
                if (HeroWalker.MayGo(new(hero.LocalPosition.X, hero.LocalPosition.Z), new(aside.X, aside.Z))) return aside;
            }
        return place;

        // Another hero who is still walking probably comes for the same target.
        Vector3 EndOf(BaseUnit other) => other.Stands || Vector3.Distance(other.LocalPosition, place) < reach ? other.LocalPosition
            : place + Vector3.Normalize(other.LocalPosition - place) * reach;
    }

    /// <summary>Whether one of two heroes who stand there would hide the other on the screen.</summary>
    static bool IsInLine(Vector3 one, Vector3 other)
    {
        const float Width = 0.6f, Depth = 1.8f;
        if (Data.MainCamera?.Transform is not { } eye) return false;
        var (way, right) = ((other - one) with { Y = 0 }, Vector3.Normalize(eye.Right with { Y = 0 }));
        var aside = Vector3.Dot(way, right);
        return MathF.Abs(aside) < Width && (way - right * aside).Length() < Depth;
    }

    /// <summary>The hero doesn't chase a harmless animal into the view of enemies that haven't noticed him, unless the player has chosen it.</summary>
    static bool LeadsAstray(PlayerUnit hero, BaseUnit target) =>
        Foes.IsHarmless(target) && !CurrentTarget.IsPicked(target) && Foes.IsWatched(target.LocalPosition) && !Foes.IsWatched(hero.LocalPosition);

    bool GoToGrass(PlayerUnit hero, SkillConfig mowing) => !CutGrassMgr.Instance.CheckHaveGrass()
        && CutGrassMgr.Instance.NearestGrass(hero.LocalPosition, mowing.CutGrassRadius + LongestStride) is { } patch
        && Vector3.Distance(hero.LocalPosition, patch) > mowing.CutGrassRadius && GoTo(patch, LongestWayToGrass);

    bool GoTo(Vector3 place, float seconds = float.PositiveInfinity)
    {
        if (!IsOnHisWay) goesByHolding = !IsPressed;
        return IsOnHisWay = !Doing.IsSteered && legs.GetsNearer(place, seconds);
    }

    void Halt(PlayerUnit hero)
    {
        if (hero.State.IsMove && !Doing.IsSteered) hero.State.OnMoveEnd();
        IsOnHisWay = false;
        legs = new HeroWalker();
    }
}
