namespace response;

public partial class EnergyInfo
{
    /// <summary>The energy at this moment. The client goes on counting between two messages of the server.</summary>
    public int CurEnergy { get; set; }

    /// <summary>Whole seconds since the moment for which the server last sent the energy.</summary>
    public int GetDeltaTime() => (int)(Data.GetClientSeconds() - energySyncTime);
}
