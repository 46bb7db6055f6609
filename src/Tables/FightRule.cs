namespace Jq.ConfigGen;

/// <summary>When a hero's fight is over. Client and server go by the same rule.</summary>
public static class FightRule
{
    /// <summary>A hero's fight is over so many seconds after the last blow that he took or dealt.</summary>
    public const double Quiet = 4;
}
