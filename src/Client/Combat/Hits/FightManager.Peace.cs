using States = Jq.ConfigGen.UnitStateConfig.TwoDimRow;

namespace Mox.Engine;

// Whether the player's hero is in a fight, and whether anyone is about to attack him.
public partial class FightManager
{
    /// <summary>After hitting a wall, an enemy may spend up to this many seconds looking for a way round before it hits again.</summary>
    const double LongestPause = 8;
    /// <summary>If the player has ignored the attackers of his home for this many seconds, he wants to do something else.</summary>
    const double Neglect = 60;

    sealed class Blows : Singleton<Blows>
    {
        public double Last = double.NegativeInfinity;
        public double LastTaken = double.NegativeInfinity;
        /// <summary>When an enemy last struck at the hero's home or friends.</summary>
        public double LastAtOurs = double.NegativeInfinity;
        /// <summary>When that attack began. After a pause, the next hit counts as a new attack.</summary>
        public double AttackBegan;
        /// <summary>The last moment when there was no enemy at the home and no attack on the hero's friends.</summary>
        public double LastQuiet;
    }

    /// <summary>
    /// Whether the player's hero is in a fight. It begins with the first hit between him and an enemy; <see cref="FightRule"/> says when it is over.
    /// </summary>
    public static bool IsInFight => Clock.Time - Blows.Instance.Last < FightRule.Quiet;

    internal static void NoteBlow() => Blows.Instance.Last = Clock.Time;

    /// <summary>Call this when the player's hero has been hit.</summary>
    internal static void NoteBlowTaken()
    {
        NoteBlow();
        Blows.Instance.LastTaken = Clock.Time;
    }

    /// <summary>Call this when a unit starts to attack its <see cref="BaseUnit.lockTargetId"/>.</summary>
    static void NoteSwing(BaseUnit attacker)
    {
        if (attacker.lockTargetId == Data.myId || !Foes.IsAssailant(attacker)) return;
        if (!AreOursAttacked) Blows.Instance.AttackBegan = Clock.Time;
        Blows.Instance.LastAtOurs = Clock.Time;
    }

    static bool AreOursAttacked => Clock.Time - Blows.Instance.LastAtOurs < LongestPause;

    /// <summary>Whether the player has been ignoring the enemies that are attacking the home where the hero is, or his friends, for a long time.</summary>
    internal static bool HasLeftThem =>
        Clock.Time - Math.Max(Blows.Instance.Last, Math.Max(Blows.Instance.AttackBegan, Blows.Instance.LastQuiet)) >= Neglect;

    /// <summary>Whether enemies are attacking the home where the hero is, or his friends, and the player isn't ignoring them.</summary>
    internal static bool IsNeeded => AreOursAttacked && !HasLeftThem;

    /// <summary>
    /// Call this when the player's hero has hit a unit. An enemy that dies at the first hit doesn't start a fight, and neither does an animal that he
    /// hunts.
    /// </summary>
    internal static void NoteOwnBlow(BaseUnit target)
    {
        if (IsInFight || target.ClientData.Hp > 0 && (target is PlayerUnit || Foes.IsFoe(target))) NoteBlow();
    }

    /// <summary>
    /// Call this when the hero is back after a lost connection took him out of a fight. If there is still an enemy near, the fight goes on, which
    /// gives the enemy a few seconds to notice him again.
    /// </summary>
    internal static void GoOn()
    {
        if (IsFoeNear) NoteBlow();
    }

    /// <summary>Called in every frame. Makes the hero raise or lower his weapon. If he dies or leaves the place, the fight ends at once.</summary>
    internal static void TellOfFight()
    {
        if (!IsBesieged && !AreOursAttacked) Blows.Instance.LastQuiet = Clock.Time;
        if (Interruption.IsAway || Data.myPlayerUnit is { IsDead: true })
        {
            Blows.Instance.Last = Blows.Instance.LastTaken = double.NegativeInfinity;
            return;
        }
        if (IsInFight && IsHunted) NoteBlow();
        if (Data.myPlayerUnit is { CanUseRes: true } me) me.ClientData.SetState((uint)States.FightS, IsInFight);
    }

    /// <summary>Whether an enemy near the hero is chasing him.</summary>
    public static bool IsHunted => Data.myPlayerUnit is { IsDead: false } me && HasNear(me, hunting: true);

    internal static bool IsFoeNear => Data.myPlayerUnit is { } me && HasNear(me, hunting: false);

    /// <summary>This runs in every frame of a fight, so it mustn't create garbage.</summary>
    static bool HasNear(BaseUnit me, bool hunting)
    {
        foreach (var unit in Data.playerUnits.GetUnits())
            if (Foes.IsFoe(unit) && Vector3.Distance(unit.LocalPosition, me.LocalPosition) < FightRule.Near && (!hunting || ((BaseUnit)unit).HuntsHero)) return true;
        return false;
    }

    /// <summary>Why the hero can't talk to anyone now: he would be attacked while the player is reading. Null if he can.</summary>
    internal static Refusal? ObjectionToTalk => IsHunted ? Refusal.Hunted : null;

    /// <summary>Why the player can't look at the map now; null if he can.</summary>
    internal static Refusal? ObjectionToMap =>
        FightRule.KeepsFromMap(Data.IsAmongPlayers, Clock.Time - Blows.Instance.LastTaken, Quarrels.HasRival) ? Refusal.Struck : null;

    /// <summary>Whether there is an enemy at the home where the hero is, either his own or his host's.</summary>
    internal static bool IsBesieged => BuildingManager.Householder != 0 && Data.playerUnits.GetUnits().Exists(Foes.IsFoe);
}
