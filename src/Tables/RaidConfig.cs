namespace Jq.ConfigGen;

public partial class RaidConfig
{
    const uint Field = 1;

    /// <summary>Whether a hero who dies there leaves his things.</summary>
    public bool TakesThings => Type == Field && Id != Home && Id != neighbor1 && Id != neighbor2;
}
