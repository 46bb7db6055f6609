namespace response;

public partial class EnergyInfo
{
    /// <summary>The energy at this moment. The client keeps counting between the server's messages.</summary>
    public int CurEnergy { get; set; }

    /// <summary>Whole seconds since the server's last energy value.</summary>
    public int GetDeltaTime() => (int)(Data.GetClientSeconds() - energySyncTime);
}
