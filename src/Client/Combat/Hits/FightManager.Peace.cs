using States = Jq.ConfigGen.UnitStateConfig.TwoDimRow;

namespace Mox.Engine;

// Whether the own hero is in a fight, and whether somebody is about to attack him.
public partial class FightManager
{
    /// <summary>After a blow at a wall, an enemy may look for another way for so many seconds before its next.</summary>
    const double LongestPause = 8;
    /// <summary>A player who has left his home's attackers alone for so many seconds means to do other things.</summary>
    const double Neglect = 60;

    sealed class Blows : Singleton<Blows>
    {
        public double Last = double.NegativeInfinity;
        public double LastTaken = double.NegativeInfinity;
        /// <summary>When an enemy last struck at the hero's home or friends.</summary>
        public double LastAtOurs = double.NegativeInfinity;
        /// <summary>When that attack began. After a pause, the next blow begins a new one.</summary>
        public double AttackBegan;
        /// <summary>The last moment without any enemy at the home or any attack on the hero's friends.</summary>
        public double LastQuiet;
    }

    /// <summary>
    /// Whether the own hero is in a fight. It begins with the first blow between him and a foe; <see cref="FightRule"/> says when it is over.
    /// </summary>
    public static bool IsInFight => Clock.Time - Blows.Instance.Last < FightRule.Quiet;

    internal static void NoteBlow() => Blows.Instance.Last = Clock.Time;

    /// <summary>To be called when somebody's blow has hit the own hero.</summary>
    internal static void NoteBlowTaken()
    {
        NoteBlow();
        Blows.Instance.LastTaken = Clock.Time;
    }

    /// <summary>To be called when a unit begins a stroke at its <see cref="BaseUnit.lockTargetId"/>.</summary>
    static void NoteStroke(BaseUnit attacker)
    {
        if (attacker.lockTargetId == Data.myId || !Foes.IsAssailant(attacker)) return;
        if (!AreOursAttacked) Blows.Instance.AttackBegan = Clock.Time;
        Blows.Instance.LastAtOurs = Clock.Time;
    }

    static bool AreOursAttacked => Clock.Time - Blows.Instance.LastAtOurs < LongestPause;

    /// <summary>Whether the player has left those who have come to the home where the hero is, or strike at his friends, alone for long.</summary>
    internal static bool HasLeftThem =>
        Clock.Time - Math.Max(Blows.Instance.Last, Math.Max(Blows.Instance.AttackBegan, Blows.Instance.LastQuiet)) >= Neglect;

    /// <summary>Whether enemies strike at the home where the hero is, or at his friends, and the player hasn't left them to it.</summary>
    internal static bool IsNeeded => AreOursAttacked && !HasLeftThem;

    /// <summary>
    /// To be called when the own hero has struck. A foe who falls at the first blow doesn't begin a fight, and neither does an animal that he
    /// hunts.
    /// </summary>
    internal static void NoteOwnBlow(BaseUnit target)
    {
        if (IsInFight || target.ClientData.Hp > 0 && (target is PlayerUnit || Foes.IsFoe(target))) NoteBlow();
    }

    /// <summary>
    /// To be called when a lost line has taken the hero out of a fight, and he is back. If a foe still stands there, the fight goes on: it has a few seconds to
    /// see him again.
    /// </summary>
    internal static void GoOn()
    {
        if (IsFoeNear) NoteBlow();
    }

    /// <summary>Called in every frame: makes the hero raise his weapon or lower it. His death and a change of place end a fight at once.</summary>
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

    /// <summary>Whether an enemy who is near hunts the hero.</summary>
    public static bool IsHunted => Data.myPlayerUnit is { IsDead: false } me && HasNear(me, hunting: true);

    internal static bool IsFoeNear => Data.myPlayerUnit is { } me && HasNear(me, hunting: false);

    /// <summary>This is asked in every frame of a fight, and so must make no garbage.</summary>
    static bool HasNear(BaseUnit me, bool hunting)
    {
        foreach (var unit in Data.playerUnits.GetUnits())
            if (Foes.IsFoe(unit) && Vector3.Distance(unit.LocalPosition, me.LocalPosition) < FightRule.Near && (!hunting || ((BaseUnit)unit).HuntsHero)) return true;
        return false;
    }

    /// <summary>Why the hero can't talk to anybody now, beside him or from afar: while he reads he would be struck. Null if he can.</summary>
    internal static Refusal? ObjectionToTalk => IsHunted ? Refusal.Hunted : null;

    /// <summary>Why the player can't look at the map now; null if he can.</summary>
    internal static Refusal? ObjectionToMap =>
        FightRule.KeepsFromMap(Data.IsAmongPlayers, Clock.Time - Blows.Instance.LastTaken, Quarrels.HasRival) ? Refusal.Struck : null;

    /// <summary>Whether an enemy is at the walls of the home where the hero is, his own or that of his host.</summary>
    internal static bool IsBesieged => BuildingManager.Householder != 0 && Data.playerUnits.GetUnits().Exists(Foes.IsFoe);
}
