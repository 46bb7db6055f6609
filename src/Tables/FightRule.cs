namespace Jq.ConfigGen;

/// <summary>When a hero's fight is over: client and server go by the same rule.</summary>
public static class FightRule
{
    /// <summary>Seconds after the last blow that he took or dealt.</summary>
    public const double Quiet = 4;
}
