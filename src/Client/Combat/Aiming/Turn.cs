namespace Mox.Engine;

/// <summary>Of all whom the hero could mean, those are meant whose turn comes first in this list; of these, the nearest.</summary>
enum Turn
{
    AttacksHim,
    Fights,
    /// <summary>A foe who knows nothing of the hero.</summary>
    Unaware,
    /// <summary>An animal to hunt, or whoever comes no sooner than that.</summary>
    Animal,
    /// <summary>A foe who knows nothing of the hero, and who is too strong for him.</summary>
    TooStrong,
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
        if (!Foes.IsFighting(unit)) return Turn.Unaware;
        return unit.lockTargetId == Data.myId && FightManager.IsInReach(unit) ? Turn.AttacksHim : Turn.Fights;
    }

    /// <summary>
    /// When the game gives the ring by itself. A foe who isn't at hand doesn't go before a nearer animal, and one who is too strong goes before none, or a stroke
    /// at a hare would lead the hero into a sleeping pack. A sneaking hero means whom he faces, be it a foe or a hare.
    /// </summary>
    public static Turn ForRing(BaseUnit unit)
    {
        if (FightManager.NormalSkill is not { } skill || Data.myPlayerUnit is not { } me) return ForTab(unit);
        if (!Meant.MayGoOnTo(unit)) return Turn.LeftOut;
        var turn = ForTab(unit);
        if (turn is not (Turn.Unaware or Turn.Animal)) return turn;
        if (Foes.IsUnawareOf(unit, me)) return Vector3.Dot(unit.LocalPosition - me.LocalPosition, me.Forward) > 0 ? Turn.Unaware : Turn.Animal;
        return turn == Turn.Animal ? turn : Foes.IsTooStrong(unit) ? Turn.TooStrong : IsAtHand(unit) ? turn : Turn.Animal;

        // Within the weapon's reach, or no more than a stride away from a blade's.
        bool IsAtHand(BaseUnit foe) => me.DistanceTo(foe) <= Math.Max(skill.Range, Math.Min(skill.Range, FightManager.LongestStride) + FightManager.LongestStride);
    }
}
