namespace response;

public partial class EnergyInfo
{
    /// <summary>Counts on by itself between two words of the server.</summary>
    public int CurEnergy { get; set; }

    // TODO EnergyInfo.GetDeltaTime
}
