namespace Jq.ConfigGen;

/// <summary>When a hero's fight is over, and when nobody may begin one. Client and server go by the same rule.</summary>
public static class FightRule
{
    /// <summary>
    /// A hero's fight is over so many seconds after the last blow that he took or dealt, and after an enemy who is after him was last near.
    /// </summary>
    public const double Quiet = 4;

    /// <summary>From this distance, an enemy who is after the hero reaches him in a few seconds.</summary>
    public const float Near = 10;

    /// <summary>For so many seconds nobody harms a hero who has just come to a place.</summary>
    public const double Look = 4;
    /// <summary>For so many seconds nobody harms a hero at home while panels greet the player, unless he has closed them before.</summary>
    public const double Greeting = 120;
}
