namespace Mox.Engine;

/// <summary>
/// The target of the hero's attacks: the unit with the ring. The game gives the ring to the best target, until the player picks a unit by a click or with Tab, or
/// attacks: then that unit keeps the ring as long as it is near. The hero strikes a person who is at peace with him only if the player has picked that person.
/// Whom he has picked he means until their quarrel is over, or until an enemy fights the hero and that person doesn't.
/// </summary>
public sealed class CurrentTarget : Singleton<CurrentTarget>
{
    ulong ring, chosen, aim;
    bool isHeld, isPicked, isWary, isAtEase;

    public CurrentTarget() => PlaceChange.Clears(Forget);

    /// <summary>The unit with the ring, whom the hero strikes next; 0 for none. Then a stroke cuts grass, or the air.</summary>
    public static ulong Ring => Instance.ring;

    /// <summary>The unit at which a skill is aimed that needs one, or the NPC to whom the hero has turned; 0 for none. A click sets it, too.</summary>
    public static ulong Chosen => Instance.chosen;

    /// <summary>The unit toward which the hero turns for a skill; 0 for none.</summary>
    public static ulong Aim { get => Instance.aim; internal set => Instance.aim = value; }

    /// <summary>Whether the unit with the ring keeps it, so that the game looks for nobody else.</summary>
    public static bool IsHeld
    {
        get => Instance.isHeld;
        internal set => (Instance.isHeld, Instance.isPicked) = (value, value && Instance.isPicked);
    }

    /// <summary>Whether the game looks only at units that are very near, since the hero has lost his last target and nobody else fights him or his friends.</summary>
    public static bool IsWary
    {
        get => Instance.isWary && !Data.playerUnits.GetUnits().Exists(static unit => Foes.IsFoe(unit) && Foes.IsFighting((BaseUnit)unit));
        internal set => Instance.isWary = value;
    }

    /// <summary>The unit to which the player himself has given the ring; 0 for none.</summary>
    internal static ulong Picked => Instance.isPicked ? Ring : 0;

    /// <summary>Whether the player has given the unit the ring, by a click or with Tab, and not the game.</summary>
    internal static bool IsPicked(BaseUnit unit) => Picked == unit.Pid;

    /// <summary>Whether the hero is attacking the unit now.</summary>
    internal static bool IsAttacked(BaseUnit unit) => Ring == unit.Pid && (FightManager.IsAttacking || Data.myPlayerUnit?.State.InSkill() == true);

    /// <summary>
    /// Whether the ring may go to the unit, or stay with it. An attack begins with anybody, but only goes on to who fights the hero, or a long press would lead
    /// him from a sentry to the sleeping boss.
    /// </summary>
    internal static bool MayGoOnTo(BaseUnit unit) =>
        !FightManager.IsAttacking || !FightManager.HasMetSomebody || unit.Pid == Ring || Foes.IsFighting(unit) || Foes.IsAssailant(unit);

    /// <summary>The person whom the player has picked; null when he has picked none.</summary>
    internal static BaseUnit? Person => Instance.isPicked && Data.GetPlayerUnit(Ring) is { } unit && Foes.IsPerson(unit) ? unit : null;

    /// <summary>Aims at a unit without giving it the ring; 0 stands for nobody. One that can't be chosen changes nothing.</summary>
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
    internal static void DropRing()
    {
        LetGo();
        GiveRing(0);
        LookAround(isWary: true);
    }

    /// <summary>Lets the game look for the best target again. The hero no longer follows the last one.</summary>
    static void LookAround(bool isWary)
    {
        (IsWary, IsHeld, Instance.isAtEase) = (isWary, false, false);
        if (Doing.Now is Striking striking) striking.Followed = 0;
    }

    /// <summary>
    /// To be called when the player walks the hero: the game chooses the best target again. In a quarrel the player's own choice holds, since both fighters run.
    /// </summary>
    internal static void Step()
    {
        if (Person is { } person && !Foes.IsAtPeace(person)) return;
        LetGo();
        LookAround(isWary: false);
    }

    /// <summary>
    /// Gives up the person whom the player has picked: he has pressed Escape, clicked elsewhere, or begun to work or "Auto"; or he walks off in peace; or the quarrel
    /// is over, or an enemy is more urgent. False if the player has picked no person.
    /// </summary>
    internal static bool LetGo()
    {
        if (Person is not { } person) return false;
        Forget(person.Pid);
        LookAround(isWary: false);
        Quarrels.LetGo(person);
        return true;
    }

    /// <summary>
    /// For Escape: the hero means nobody any more whom the player has chosen by a click or with Tab. Whoever fights him keeps the ring. False if the player
    /// has chosen nobody.
    /// </summary>
    internal static bool GiveUp()
    {
        if (LetGo()) return true;
        if (!Instance.isPicked || Data.GetPlayerUnit(Ring) is not { } unit || Foes.IsFighting(unit)) return false;
        Forget(unit.Pid);
        DropRing();
        // The next press may mean the same unit again, wherever it had the ring before.
        IsWary = false;
        return Instance.isAtEase = true;
    }

    /// <summary>Whether the game leaves that unit without the ring, since the player has let it go and has wanted nothing of his hero since then.</summary>
    internal static bool Leaves(BaseUnit unit) => Instance.isAtEase && !Foes.IsFighting(unit);

    /// <summary>To be called when the player wants something of his hero: the best target gets the ring again.</summary>
    internal static void TakeHeed()
    {
        if (!Instance.isAtEase) return;
        Instance.isAtEase = false;
        FightManager.AutoCheckLockUnit();
    }

    /// <summary>Nothing is aimed at that unit any more.</summary>
    internal static void Forget(ulong pid)
    {
        if (Chosen == pid) Choose(0);
        if (Aim == pid) Aim = 0;
    }

    void Forget()
    {
        GiveRing(0);
        (chosen, aim, isHeld, isAtEase) = (0, 0, false, false);
    }
}

/// <summary>Of all whom the hero could mean, those are meant whose turn comes first in this list; of these, the nearest.</summary>
enum Turn
{
    AttacksHim,
    Fights,
    /// <summary>A foe who knows nothing of the hero.</summary>
    Unaware,
    /// <summary>An animal to hunt, or a foe who is no more urgent than one.</summary>
    Animal,
    /// <summary>A foe who knows nothing of the hero, and who is too strong for him.</summary>
    TooStrong,
    AtPeace,
    /// <summary>Somebody to whom the attack doesn't go on.</summary>
    LeftOut,
}

static class Turns
{
    /// <summary>When the player chooses with Tab: first come those who strike the hero, then all others.</summary>
    public static Turn ForTab(BaseUnit unit) => Strikes(unit) ? Turn.AttacksHim : Turn.Fights;

    static Turn Of(BaseUnit unit)
    {
        if (Foes.IsHarmless(unit)) return Foes.IsAtPeace(unit) ? Turn.AtPeace : Turn.Animal;
        if (!Foes.IsFighting(unit)) return Turn.Unaware;
        return Strikes(unit) ? Turn.AttacksHim : Turn.Fights;
    }

    /// <summary>Whether the unit attacks the hero and is near enough to strike him.</summary>
    internal static bool Strikes(BaseUnit unit) => unit.lockTargetId == Data.myId && Data.myPlayerUnit is { } me
        && unit.DistanceTo(me) <= (SkillConfig.GetConfig(unit.GetCurrentNormalSkill())?.Range ?? 0);

    /// <summary>
    /// When the game chooses by itself. It prefers no distant foe to a nearer animal, and takes a foe who is too strong last, or a stroke at a hare would lead the hero
    /// into a sleeping pack. For a sneaking hero it takes whoever is in front of him, foe or hare, or a foe right beside him.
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

        // Within the weapon's reach, or no more than a stride away from a blade's.
        bool IsAtHand(BaseUnit foe) => me.DistanceTo(foe) <= Math.Max(skill.Range, Math.Min(skill.Range, FightManager.LongestStride) + FightManager.LongestStride);
    }
}
