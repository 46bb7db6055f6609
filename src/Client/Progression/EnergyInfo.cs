namespace response;

public partial class EnergyInfo
{
    /// <summary>Counts on by itself between two words of the server.</summary>
    public int CurEnergy { get; set; }

    /// <summary>Whole seconds since the server told the energy.</summary>
    public int GetDeltaTime() => (int)(GameDataMgr.Instance.GetClientSeconds() - energySyncTime);
}
