namespace Jq.ConfigGen;

/// <summary>When a hero's fight is over, and when nobody may begin one. Client and server use the same rule.</summary>
public static class FightRule
{
    /// <summary>A hero's fight is over this many seconds after he last took or dealt a blow, and after an enemy hunting him was last near.</summary>
    public const double Quiet = 4;

    /// <summary>
    /// Whether a hero is being attacked, so that his player can't look at the map. Where other players are, the fight would go on in the meantime,
    /// and the next blow would bring him back at once. Where he is alone, it stands still.
    /// </summary>
    /// <param name="sinceBlow">Seconds since a blow last hit him.</param>
    /// <param name="hasRival">Whether another hero who has struck him is there, and their quarrel isn't over.</param>
    public static bool KeepsFromMap(bool isAmongPlayers, double sinceBlow, bool hasRival) => isAmongPlayers && (hasRival || sinceBlow < Quiet);

    /// <summary>
    /// A quarrel between two people is over this many seconds after their last blow. This gives one of them time to run away, and the other time to follow.
    /// </summary>
    public const double Quarrel = 10;

    /// <summary>An enemy that is hunting the hero from this distance reaches him within a few seconds.</summary>
    public const float Near = 10;

    /// <summary>Whether a creature that is after a hero can strike him from where it is, or get to him. If not, it isn't hunting him.</summary>
    /// <param name="gap">The metres between the two, measured as for ranges.</param>
    /// <param name="ways">The creature's path search, which it chases him with.</param>
    public static bool MayReach(float gap, float range, WayRound ways) => gap <= range || ways.LeadsToGoal;

    /// <summary>For this many seconds nobody can harm a hero who has just come to a place.</summary>
    public const double Look = 4;
    /// <summary>For this many seconds nobody can harm a hero at home while panels greet the player. Closing them ends this early.</summary>
    public const double Greeting = 120;
}
