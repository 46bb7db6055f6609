namespace Jq.ConfigGen;

/// <summary>When a hero's fight is over, and when nobody may begin one. Client and server go by the same rule.</summary>
public static class FightRule
{
    /// <summary>
    /// A hero's fight is over so many seconds after the last blow that he took or dealt, and after an enemy who hunts him was last near.
    /// </summary>
    public const double Quiet = 4;

    /// <summary>
    /// Whether a hero is struck, so that his player can't look at the map: where he is among players the fight goes on meanwhile, and the next blow would lead
    /// him back at once. Where he is alone it stands still.
    /// </summary>
    /// <param name="sinceBlow">Seconds since somebody's last blow has hit him.</param>
    /// <param name="hasRival">Whether another hero who has struck him is there, and their quarrel isn't over.</param>
    public static bool KeepsFromMap(bool isAmongPlayers, double sinceBlow, bool hasRival) => isAmongPlayers && (hasRival || sinceBlow < Quiet);

    /// <summary>A quarrel between two people is over so many seconds after their last blow, so that one may run away and the other one follow.</summary>
    public const double Quarrel = 10;

    /// <summary>From this distance, an enemy who hunts the hero reaches him in a few seconds.</summary>
    public const float Near = 10;

    /// <summary>Whether a creature that is after a hero can strike him from where it stands, or get to him. If it can't, it doesn't hunt him.</summary>
    /// <param name="gap">The metres between the two, as ranges count them.</param>
    /// <param name="ways">The creature's own ways, by which it chases him.</param>
    public static bool MayReach(float gap, float range, WayRound ways) => gap <= range || ways.LeadsToGoal;

    /// <summary>For so many seconds nobody harms a hero who has just come to a place.</summary>
    public const double Look = 4;
    /// <summary>For so many seconds nobody harms a hero at home while panels greet the player, unless he has closed them before.</summary>
    public const double Greeting = 120;
}
