namespace Mox.Engine;

/// <summary>
/// Whom the own hero means to strike. The ring shows it. The game gives the ring to the best target by itself, until the player presses the attack
/// button or chooses somebody by a click or with Tab: then the unit keeps the ring as long as it is near. Only a person whom the player has clicked is
/// struck in spite of peace, and only until the player does something else: see <see cref="LetGo"/>.
/// </summary>
public sealed class Meant : Singleton<Meant>
{
    ulong ring, chosen, aim;
    bool isHeld, isWary, isAtEase;

    public Meant() => PlaceChange.Clears(Forget);

    /// <summary>The unit with the ring, whom the hero strikes next; 0 for none.</summary>
    public static ulong Ring => Instance.ring;

    /// <summary>The unit that the player has chosen, or the NPC to whom he has turned; 0 for none.</summary>
    public static ulong Chosen => Instance.chosen;

    /// <summary>The unit toward which the hero turns for a skill; 0 for none.</summary>
    public static ulong Aim { get => Instance.aim; internal set => Instance.aim = value; }

    /// <summary>Whether the unit with the ring keeps it, so that the game looks for nobody else.</summary>
    public static bool IsHeld { get => Instance.isHeld; internal set => Instance.isHeld = value; }

    /// <summary>Whether the game looks only at units that are very near, since the hero has just lost his last target.</summary>
    public static bool IsWary { get => Instance.isWary; internal set => Instance.isWary = value; }

    /// <summary>The person whom the player has chosen, and whom every blow names to the server; null when he has chosen none.</summary>
    internal static BaseUnit? Person => Data.GetPlayerUnit(Chosen) is { } unit && Foes.IsPerson(unit) ? unit : null;

    /// <summary>Chooses a unit without giving it the ring; 0 chooses nobody. One that can't be chosen changes nothing.</summary>
    internal static void Choose(ulong pid)
    {
        if (!Data.CheckTargetCanChoose(pid)) return;
        Data.OnMouseClickTargetChange(pid);
        Instance.chosen = pid;
    }

    /// <summary>The player has chosen the unit, so it gets the ring and keeps it.</summary>
    internal static void ChooseAndHold(BaseUnit unit)
    {
        Choose(unit.Pid);
        if (Chosen != unit.Pid) return;
        GiveRing(unit.Pid);
        IsHeld = true;
    }

    /// <summary>The hero aims a skill at the unit.</summary>
    internal static void AimAt(ulong pid)
    {
        Choose(pid);
        Aim = pid;
    }

    /// <summary>The game has found a better target by itself. So the player's choice is over: that person must not be the next when this foe has fallen.</summary>
    internal static void GoOnTo(BaseUnit unit)
    {
        if (unit.Pid != Chosen && Person != null) Choose(0);
        GiveRing(unit.Pid);
    }

    internal static void GiveRing(ulong pid)
    {
        if (Ring == pid) return;
        Data.ShowRing(Ring, pid);
        Instance.ring = pid;
    }

    /// <summary>Takes the ring away. The game then looks for another target, but only near the hero, unless somebody is left of those whom he fights.</summary>
    internal static void DropRing()
    {
        GiveRing(0);
        LookAround(isWary: !Data.playerUnits.GetUnits().Exists(unit => unit is EnemyUnit foe && Foes.IsOfPackInFight(foe)));
    }

    /// <summary>Lets the game look for the best target again. The hero no longer follows the last one.</summary>
    internal static void LookAround(bool isWary)
    {
        LetGo();
        (IsWary, IsHeld, Instance.isAtEase) = (isWary, false, false);
        if (Doing.Now is Striking striking) striking.Followed = 0;
    }

    /// <summary>
    /// Whom the player has clicked although there is peace, he means no longer: he has pressed Escape, clicked elsewhere, walked off, or begun to work or
    /// "Auto", or a foe is near. False if he has meant nobody like that.
    /// </summary>
    internal static bool LetGo()
    {
        if (Person is not { } person || !Foes.IsAtPeace(person)) return false;
        Forget(person.Pid);
        return true;
    }

    /// <summary>
    /// For Escape: the hero means nobody any more whom the player has chosen by a click or with Tab. Whoever fights him keeps the ring. False if the player
    /// has chosen nobody.
    /// </summary>
    internal static bool GiveUp()
    {
        if (LetGo()) return true;
        if (!IsHeld || Data.GetPlayerUnit(Chosen) is not { } unit || Foes.IsFighting(unit)) return false;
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

    /// <summary>The player's choice of that unit is over: it has gone, or the quarrel with it has ended.</summary>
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
