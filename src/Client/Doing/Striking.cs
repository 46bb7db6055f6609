using static Mox.Engine.FightManager;
using States = Jq.ConfigGen.UnitStateConfig.TwoDimRow;

namespace Mox.Engine;

/// <summary>
/// What the attack button does. A press leads the hero to the unit with the ring, for one attack. While the button is held, he continues; but if the
/// player is steering him, he attacks only what he is steered into. If no unit has the ring, he cuts grass or swings at the air.
/// </summary>
sealed class Striking : Activity
{
    /// <summary>How many seconds a press stays valid until the hero can attack, so that a press just before the end of a swing isn't lost.</summary>
    const double Patience = 0.22;
    /// <summary>The same if an enemy is no more than a stride out of reach. This is also how long a press may lead the hero off his way.</summary>
    const double LongestStepUp = 0.55;
    /// <summary>
    /// How far from the hero's way, in degrees, something may lie if the player is steering him into it. Once the hero has gone a few steps, he also
    /// attacks what he passes within the wider angle, so that he can circle an enemy.
    /// </summary>
    const float Into = 60, Past = 100;
    /// <summary>How many seconds the hero spends on getting to grass.</summary>
    const float LongestWayToGrass = 1.5f;

    HeroWalker legs = new();
    /// <summary>When the player pressed the button. Null once the hero has made the attack that this press was for.</summary>
    double? pressedAt;
    /// <summary>The attack that the hero was still making when the player pressed the button.</summary>
    CastActionStateData? earlier;
    /// <summary>Whether the next attack of the series happens only because the button is still held.</summary>
    bool chainsByHolding;

    /// <summary>The unit that the hero is walking up to and will attack; 0 if none.</summary>
    public ulong Followed { get; set; }
    public bool IsOnHisWay { get; private set; }
    /// <summary>Whether the player has clicked grass or a barrel, or steered the hero into it, so that this attack isn't meant for any unit.</summary>
    public bool IsForThing { get; init; }

    /// <summary>The unit that the player wants to attack.</summary>
    BaseUnit? Marked => IsForThing ? null : Lockable(CurrentTarget.Ring);
    bool IsPressed => Clock.UnscaledTime - pressedAt < Patience;

    /// <summary>Whether the player has just pressed the button for an enemy that is no more than a stride out of reach.</summary>
    bool StepsUp => Clock.UnscaledTime - pressedAt < LongestStepUp && Marked is { } target && !Foes.IsHarmless(target)
        && Data.myPlayerUnit is { } hero && NormalSkill is { } skill && hero.DistanceTo(target) <= skill.Range + LongestStride;

    /// <summary>Whether a press is leading the hero to a victim that hasn't noticed him. An attack on the way would give him away.</summary>
    bool IsAmbush => pressedAt != null && Data.myPlayerUnit is { } hero && Marked is { } target && Foes.IsUnawareOf(target, hero);

    /// <summary>
    /// A press leads the hero to his enemy, wherever the player was steering him. If the player steers him anew, the hero obeys at once, and attacks
    /// only if that leads him there, too.
    /// </summary>
    public override bool GoesWithWalking => !IsAmbush && (!StepsUp || Doing.SteeredTo is { } way && IsAhead(way, Marked!.LocalPosition, Into));

    /// <summary>If the player releases the button, the attack that he pressed it for still comes, but no further one.</summary>
    bool IsWanted => IsPressed || StepsUp || IsHeldOn || IsOnHisWay && pressedAt != null && !Doing.IsSteered;

    bool IsHeldOn => !IsForThing && IsAttackHeld && (Doing.SteeredTo is not { } way || MeetsTarget(way));

    /// <summary>
    /// The attack that follows because the button is still held. If the player is steering the hero, he attacks only what is in his way; null if
    /// nothing is.
    /// </summary>
    internal static Striking? Next => !IsAttackHeld ? null
        : Doing.SteeredTo is not { } way || MeetsTarget(way) ? new()
        : MeetsThing(way) ? new() { IsForThing = true }
        : null;

    /// <summary>
    /// Whether a press that is meant for no enemy may cut grass. While an enemy is hunting the hero, it may not, since that enemy may only be out of
    /// sight for a moment.
    /// </summary>
    static bool IsFightOver => !IsHunted && !CurrentTarget.HasJustLost;

    static float Widest => Doing.Now is Walking { Seconds: > 0.3f } ? Past : Into;

    static bool MeetsTarget(Vector3 way) => Data.myPlayerUnit is { } hero && Lockable(CurrentTarget.Ring) is { } target
        && IsInReachOfSeries(hero, target) && IsAhead(way, target.LocalPosition, Widest);

    /// <summary>Grass and barrels have to wait until no enemy has the ring.</summary>
    static bool MeetsThing(Vector3 way) => Data.myPlayerUnit is { } hero && NormalSkill is { } skill
        && (Lockable(CurrentTarget.Ring) is not { } target || Foes.IsHarmless(target))
        && (IsFightOver && CutGrassMgr.Instance.CheckHaveGrass() || skill.AttackType != FlyingAttack && BreakableObjects.Whole.Any(thing =>
            Vector3.Distance(hero.LocalPosition, thing.Transform.Position) < skill.Range && IsAhead(way, thing.Transform.Position, Widest)));

    static bool IsAhead(Vector3 way, Vector3 place, float widest) => Data.myPlayerUnit is { } hero
        && MathF.Abs(Angles.Turn(Angles.Heading(way), Angles.Heading(place - hero.LocalPosition))) < widest;

    /// <summary>The later attacks of a series reach farther than the first, but only for the unit that the hero is already attacking.</summary>
    static bool IsInReachOfSeries(PlayerUnit hero, BaseUnit target) =>
        CheckInNormalSkillRange(target.LocalPosition, target.BodyRadius + (hero.State.ActionStateData?.TargetId == target.Pid ? 1 : 0));

    public override bool EndsByEscape => false;

    /// <summary>If the hero is opening a crate and there is no enemy, the attack button must not interrupt him.</summary>
    public override Refusal? Objection(PlayerUnit hero) =>
        CurrentTarget.Ring == 0 && hero.StateMachine.HasState(States.SingSkill) ? Refusal.NobodyInReach : null;

    public void Press(PlayerUnit hero) => (pressedAt, earlier) = (Clock.UnscaledTime, hero.State.ActionStateData);

    public override bool Step(PlayerUnit hero)
    {
        if (NormalSkill is not { } skill || !IsWanted) return false;
        // The player is already steering the hero to the enemy.
        if (StepsUp && Doing.IsSteered && hero.DistanceTo(Marked!) > skill.Range) return true;
        if (IsPressed || IsHeldOn) Chain(hero);
        if (Followed == 0 && CanStrike) Attack(hero, skill);
        if (Followed != 0) Follow(hero, skill);
        if (hero.State.ActionStateData is { } attack && attack != earlier) pressedAt = null;
        return true;
    }

    public override void End(PlayerUnit hero)
    {
        if (chainsByHolding && IsAttackHeld) hero.State.CacheActionState = 0;
    }

    /// <summary>Pressing the button during an attack adds the next attack of the series, if the target is near.</summary>
    void Chain(PlayerUnit hero)
    {
        if (!hero.State.InSkill() || hero.State.CanUseSKill() || Marked is not { IsDead: false } target || !IsInReachOfSeries(hero, target)) return;
        chainsByHolding = !IsPressed && (chainsByHolding || hero.State.CacheActionState == 0);
        CheckSkillState(0, hero.State, target.LocalPosition, 0);
    }

    void Attack(PlayerUnit hero, SkillConfig skill)
    {
        var (locked, grass) = (Marked, CutGrassMgr.Instance);
        var mowing = locked != null || IsForThing || IsFightOver ? grass.GetCutGrassSkillCfg() : null;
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
        else if (locked != null && hero.DistanceTo(locked) <= skill.Range) StrikeAround();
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
        hero.DistanceTo(target) > skill.Range && !LeadsAstray(hero, target) && GoTo(Formation.PlaceFor(hero, target, skill.Range * 0.9f + target.BodyRadius));

    /// <summary>The hero doesn't chase a harmless animal into the view of enemies that haven't noticed him, unless the player has chosen it.</summary>
    static bool LeadsAstray(PlayerUnit hero, BaseUnit target) =>
        Foes.IsHarmless(target) && !CurrentTarget.IsPicked(target) && Foes.IsWatched(target.LocalPosition) && !Foes.IsWatched(hero.LocalPosition);

    bool GoToGrass(PlayerUnit hero, SkillConfig mowing) => !CutGrassMgr.Instance.CheckHaveGrass()
        && CutGrassMgr.Instance.NearestGrass(hero.LocalPosition, mowing.CutGrassRadius + LongestStride) is { } patch
        && Vector3.Distance(hero.LocalPosition, patch) > mowing.CutGrassRadius && GoTo(patch, LongestWayToGrass);

    bool GoTo(Vector3 place, float seconds = float.PositiveInfinity) => IsOnHisWay = !Doing.IsSteered && legs.GetsNearer(place, seconds);

    void Halt(PlayerUnit hero)
    {
        if (hero.State.IsMove && !Doing.IsSteered) hero.State.OnMoveEnd();
        IsOnHisWay = false;
        legs = new HeroWalker();
    }
}
