namespace Mox.Engine;

/// <summary>
/// Whom the hero strikes next, as long as one press of the attack button lasts: always who fights him, and of the others who is at hand or stands with
/// those whom he fights, but nobody from whom the player has walked him away. Anybody else wants a new press, or a long one would lead the hero from a
/// sentry to the sleeping boss.
/// </summary>
sealed class NextFoe : Singleton<NextFoe>
{
    /// <summary>
    /// The direction in which the player has walked the hero since he pressed the attack button, and since the hero's last blow at a foe; null if he hasn't.
    /// </summary>
    Vector3? way;

    /// <summary>To be called in every frame in which the player walks the hero.</summary>
    internal static void LeadTo(Vector3 ahead) => Instance.way = ahead;

    /// <summary>To be called when the player presses the attack button, and when the hero has struck a foe.</summary>
    internal static void ForgetWay() => Instance.way = null;

    /// <summary>Whether the attack goes on to that unit. Before it has begun, it may begin with anybody.</summary>
    internal static bool Takes(BaseUnit unit, SkillConfig skill) => !FightManager.IsAttacking
        || FightManager.IsChosen(unit) || Foes.IsFighting(unit) || LiesAhead(unit) && (IsAtHand(unit, skill) || Foes.IsOfPackInFight(unit) || IsLedTo(unit));

    /// <summary>Whether the unit is within the weapon's reach, or no more than a stride away from a blade's.</summary>
    internal static bool IsAtHand(BaseUnit unit, SkillConfig skill) =>
        Data.myPlayerUnit!.DistanceTo(unit) <= Math.Max(skill.Range, Math.Min(skill.Range, FightManager.LongestStride) + FightManager.LongestStride);

    /// <summary>Whether the player has walked the hero up to that foe: he means it as if he had pressed the button anew.</summary>
    static bool IsLedTo(BaseUnit unit) => Instance.way != null && Foes.IsFoe(unit) && Data.myPlayerUnit!.DistanceTo(unit) <= GameConfig.AutoAttackRange;

    static bool LiesAhead(BaseUnit unit) => Instance.way is not { } ahead || Vector3.Dot(unit.LocalPosition - Data.myPlayerUnit!.LocalPosition, ahead) > 0;
}
