namespace Mox.Units;

/// <summary>Answers what a unit may do now; for the own hero it also turns the stick into movement.</summary>
public partial class ClientState(BaseUnit u) : BaseClientState(u)
{
    public BaseUnit Unit { get; } = u;
}
