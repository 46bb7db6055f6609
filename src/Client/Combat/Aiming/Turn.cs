namespace Mox.Engine;

/// <summary>Of all whom the hero could mean, those are meant whose turn comes first in this list; of these, the nearest.</summary>
enum Turn
{
    AttacksHim,
    Fights,
    StandsWithFighters,
    /// <summary>A foe who knows nothing of the hero.</summary>
    Unaware,
    /// <summary>An animal to hunt, or whoever comes no sooner than that.</summary>
    Animal,
    AtPeace,
    /// <summary>Whom the attack that has begun doesn't take.</summary>
    LeftOut,
}

static class Turns
{
    /// <summary>When the player chooses with Tab.</summary>
    public static Turn ForTab(BaseUnit unit)
    {
        if (Foes.IsHarmless(unit)) return Foes.IsAtPeace(unit) ? Turn.AtPeace : Turn.Animal;
        if (!Foes.IsFighting(unit)) return Foes.IsOfPackInFight(unit) ? Turn.StandsWithFighters : Turn.Unaware;
        return unit.lockTargetId == Data.myId && FightManager.IsInReach(unit) ? Turn.AttacksHim : Turn.Fights;
    }

    /// <summary>
    /// When the game gives the ring by itself. A foe who isn't at hand doesn't go before a nearer animal, or a stroke at a hare would lead the hero into a
    /// sleeping pack. A sneaking hero means whom he faces, be it a foe or a hare.
    /// </summary>
    public static Turn ForRing(BaseUnit unit)
    {
        if (FightManager.NormalSkill is not { } skill || Data.myPlayerUnit is not { } me) return ForTab(unit);
        if (!NextFoe.Takes(unit, skill)) return Turn.LeftOut;
        var turn = ForTab(unit);
        if (turn is not (Turn.Unaware or Turn.Animal)) return turn;
        var goesFirst = Foes.IsUnawareOf(unit, me) ? Vector3.Dot(unit.LocalPosition - me.LocalPosition, me.Forward) > 0
            : turn == Turn.Unaware && NextFoe.IsAtHand(unit, skill);
        return goesFirst ? Turn.Unaware : Turn.Animal;
    }
}
