using JqClient.Config;

namespace Mox.Config;

public class GeneralModelData : BaseGeneralModelConfigData
{
    public float RemoveDelay;
    public Zr.Game.Vector3 EffectCoordinate;

    /// <summary>An empty text cell is null in the row. The field then keeps its default.</summary>
    public GeneralModelData(GeneralModelConfig row) => DataMembers.Copy(row, this);
}
