namespace Mox.Engine;

/// <summary>
/// The target of the hero's attacks: the unit with the ring. The game gives the ring to the best target. If the player picks a unit by a click or
/// with Tab, or attacks, the unit keeps the ring as long as it is near. The hero attacks a peaceful person only if the player has picked that person.
/// That choice lasts until their quarrel is over, or until an enemy attacks the hero while that person doesn't.
/// </summary>
public sealed class CurrentTarget : Singleton<CurrentTarget>
{
    /// <summary>A press within this many seconds after the hero has lost his target may still have been meant for it.</summary>
    const double Reaction = 0.6;

    ulong ring, chosen, aim;
    bool isHeld, isPicked, isAtEase;
    double waryUntil;

    public CurrentTarget() => PlaceChange.Clears(Forget);

    /// <summary>The unit with the ring, which the hero will attack next. If it is 0, an attack cuts grass or hits the air.</summary>
    public static ulong Ring => Instance.ring;

    /// <summary>The target of a skill that needs one, or the NPC that the hero has turned to; 0 if none. A click also sets it.</summary>
    public static ulong Chosen => Instance.chosen;

    /// <summary>The unit that the hero faces when he uses a skill; 0 if none.</summary>
    public static ulong Aim { get => Instance.aim; internal set => Instance.aim = value; }

    /// <summary>Whether the unit with the ring keeps it, so that the game doesn't look for a better target.</summary>
    public static bool IsHeld
    {
        get => Instance.isHeld;
        internal set => (Instance.isHeld, Instance.isPicked) = (value, value && Instance.isPicked);
    }

    /// <summary>
    /// Whether the hero has lost his target so recently that the player may still be attacking it. Until then, the ring goes only to enemies that are
    /// already fighting. Otherwise a press that came too late would lead him to a sleeping one.
    /// </summary>
    internal static bool HasJustLost => Clock.UnscaledTime < Instance.waryUntil;

    /// <summary>
    /// Whether the game looks for targets only very near the hero. It does so just after he has lost one, unless an enemy is fighting him or his
    /// friends.
    /// </summary>
    public static bool IsWary
    {
        get => HasJustLost && !Data.playerUnits.GetUnits().Exists(static unit => Foes.IsFoe(unit) && Foes.IsFighting((BaseUnit)unit));
        internal set => Instance.waryUntil = value ? Clock.UnscaledTime + Reaction : 0;
    }

    /// <summary>The unit that the player himself gave the ring to; 0 if none.</summary>
    internal static ulong Picked => Instance.isPicked ? Ring : 0;

    /// <summary>Whether the player gave the ring to this unit, by a click or with Tab, rather than the game.</summary>
    internal static bool IsPicked(BaseUnit unit) => Picked == unit.Pid;

    /// <summary>
    /// The unit that the player wants to attack; 0 if none. After a kill, the ring may already have moved on while the hero is finishing his last
    /// blow, but only another press is meant for the next unit.
    /// </summary>
    internal static ulong Intended => IsHeld || FightManager.IsAttacking ? Ring : 0;

    /// <summary>Whether the hero is attacking the unit now.</summary>
    internal static bool IsAttacked(BaseUnit unit) => Ring == unit.Pid && (FightManager.IsAttacking || Data.myPlayerUnit?.State.InSkill() == true);

    /// <summary>
    /// Whether the ring may go to the unit, or stay with it. The first target of an attack may be any unit, but after that only units that are
    /// fighting the hero. Otherwise a long press could lead him from a guard to a sleeping boss.
    /// </summary>
    internal static bool MayGoOnTo(BaseUnit unit) =>
        !HasJustLost && !(FightManager.IsAttacking && FightManager.HasMetSomebody) || unit.Pid == Ring || Foes.IsFighting(unit) || Foes.IsAssailant(unit);

    /// <summary>The person whom the player has picked; null if none.</summary>
    internal static BaseUnit? Person => Instance.isPicked && Data.GetPlayerUnit(Ring) is { } unit && Foes.IsPerson(unit) ? unit : null;

    /// <summary>
    /// Makes a unit the target for skills without giving it the ring; 0 clears the target. A unit that can't be targeted changes nothing.
    /// </summary>
    internal static void Choose(ulong pid)
    {
        if (!Data.CheckTargetCanChoose(pid)) return;
        Data.OnMouseClickTargetChange(pid);
        Instance.chosen = pid;
    }

    /// <summary>The player has picked the unit, so it gets the ring and keeps it.</summary>
    internal static void Pick(BaseUnit unit)
    {
        Choose(unit.Pid);
        if (Chosen != unit.Pid) return;
        GiveRing(unit.Pid);
        Instance.isHeld = Instance.isPicked = true;
    }

    /// <summary>The hero aims a skill at the unit.</summary>
    internal static void AimAt(ulong pid)
    {
        Choose(pid);
        Aim = pid;
    }

    internal static void GiveRing(ulong pid)
    {
        if (Ring == pid) return;
        var before = Ring;
        (Instance.ring, Instance.isPicked) = (pid, false);
        Data.ShowRing(before, pid);
    }

    /// <summary>Takes the ring away. The game then looks for another target.</summary>
    /// <param name="wary">How many seconds it may choose only enemies that are already fighting.</param>
    internal static void DropRing(double wary = Reaction)
    {
        LetGo();
        GiveRing(0);
        LookAround(wary);
    }

    /// <summary>Lets the game choose the best target again. The hero stops following the last one.</summary>
    static void LookAround(double wary = 0)
    {
        (Instance.waryUntil, IsHeld, Instance.isAtEase) = (Clock.UnscaledTime + wary, false, false);
        if (Doing.Now is Striking striking) striking.Followed = 0;
    }

    /// <summary>
    /// Call this while the player steers the hero: the game then chooses the best target again. During a quarrel the player's own choice stays, since
    /// both opponents keep moving.
    /// </summary>
    internal static void Step()
    {
        if (Person is { } person && !Foes.IsAtPeace(person)) return;
        LetGo();
        LookAround();
    }

    /// <summary>
    /// Gives up the person whom the player has picked. This happens when the player presses Escape, clicks elsewhere, starts some work or "Auto", or
    /// peacefully walks away; when the quarrel is over; or when an enemy is more urgent. False if no person is picked.
    /// </summary>
    internal static bool LetGo()
    {
        if (Person is not { } person) return false;
        Forget(person.Pid);
        LookAround();
        Quarrels.LetGo(person);
        return true;
    }

    /// <summary>
    /// Handles Escape: drops the target that the player has picked by a click or with Tab. A unit that is fighting the hero keeps the ring. False if
    /// there was nothing to drop.
    /// </summary>
    internal static bool GiveUp()
    {
        if (LetGo()) return true;
        if (!Instance.isPicked || Data.GetPlayerUnit(Ring) is not { } unit || Foes.IsFighting(unit)) return false;
        Forget(unit.Pid);
        // The next press may target the same unit again.
        DropRing(wary: 0);
        return Instance.isAtEase = true;
    }

    /// <summary>
    /// Whether the game must not give the ring to this unit: the player has dropped his target, and hasn't asked the hero to do anything since.
    /// </summary>
    internal static bool Leaves(BaseUnit unit) => Instance.isAtEase && !Foes.IsFighting(unit);

    /// <summary>Call this when the player wants the hero to do something. The best target then gets the ring again.</summary>
    internal static void TakeHeed()
    {
        if (!Instance.isAtEase) return;
        Instance.isAtEase = false;
        FightManager.AutoCheckLockUnit();
    }

    /// <summary>Drops the unit as the target for skills.</summary>
    internal static void Forget(ulong pid)
    {
        if (Chosen == pid) Choose(0);
        if (Aim == pid) Aim = 0;
    }

    void Forget()
    {
        GiveRing(0);
        (chosen, aim, isHeld, isAtEase, waryUntil) = (0, 0, false, false, 0);
    }
}

/// <summary>The priorities of possible targets, highest first. Among units with the same priority, the nearest is chosen.</summary>
enum Turn
{
    AttacksHim,
    Fights,
    /// <summary>An enemy that hasn't noticed the hero.</summary>
    Unaware,
    /// <summary>An animal to hunt, or an enemy that is no more urgent than one.</summary>
    Animal,
    /// <summary>An enemy that hasn't noticed the hero and is too strong for him.</summary>
    TooStrong,
    AtPeace,
    /// <summary>A unit that the current attack must not move on to.</summary>
    LeftOut,
}

static class Turns
{
    /// <summary>For Tab: units that are attacking the hero come first, then all others.</summary>
    public static Turn ForTab(BaseUnit unit) => Strikes(unit) ? Turn.AttacksHim : Turn.Fights;

    static Turn Of(BaseUnit unit)
    {
        if (Foes.IsHarmless(unit)) return Foes.IsAtPeace(unit) ? Turn.AtPeace : Turn.Animal;
        if (!Foes.IsFighting(unit)) return Turn.Unaware;
        return Strikes(unit) ? Turn.AttacksHim : Turn.Fights;
    }

    /// <summary>Whether the unit is attacking the hero and is near enough to hit him.</summary>
    internal static bool Strikes(BaseUnit unit) => unit.lockTargetId == Data.myId && Data.myPlayerUnit is { } me
        && unit.DistanceTo(me) <= (SkillConfig.GetConfig(unit.GetCurrentNormalSkill())?.Range ?? 0);

    /// <summary>
    /// For the game's own choice. A distant enemy has no priority over a nearer animal, and enemies that are too strong come last; otherwise an
    /// attack on a hare could lead the hero into a sleeping pack. If he is sneaking, any unit in front of him comes first, and so does an enemy right
    /// next to him.
    /// </summary>
    public static Turn ForRing(BaseUnit unit)
    {
        if (FightManager.NormalSkill is not { } skill || Data.myPlayerUnit is not { } me) return Of(unit);
        if (!CurrentTarget.MayGoOnTo(unit)) return Turn.LeftOut;
        var turn = Of(unit);
        if (turn is not (Turn.Unaware or Turn.Animal)) return turn;
        if (Foes.IsUnawareOf(unit, me)) return IsFaced() || turn == Turn.Unaware && me.DistanceTo(unit) <= FightManager.LongestStride ? Turn.Unaware : Turn.Animal;
        return turn == Turn.Animal ? turn : Foes.IsTooStrong(unit) ? Turn.TooStrong : IsAtHand(unit) ? turn : Turn.Animal;

        bool IsFaced() => Vector3.Dot(unit.LocalPosition - me.LocalPosition, me.Forward) > 0;

        // Within the weapon's range. A melee weapon gets one more stride.
        bool IsAtHand(BaseUnit foe) => me.DistanceTo(foe) <= Math.Max(skill.Range, Math.Min(skill.Range, FightManager.LongestStride) + FightManager.LongestStride);
    }
}
