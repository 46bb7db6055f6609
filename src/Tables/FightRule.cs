namespace Jq.ConfigGen;

/// <summary>When a hero's fight is over, and when nobody may begin one. Client and server go by the same rule.</summary>
public static class FightRule
{
    /// <summary>A hero's fight is over so many seconds after the last blow that he took or dealt.</summary>
    public const double Quiet = 4;

    /// <summary>For so many seconds nobody harms a hero who has just logged in, or come to a place in the wild.</summary>
    public const double Look = 4;
    /// <summary>The same at home while panels greet him, unless the player has closed them before.</summary>
    public const double Greeting = 120;
}
