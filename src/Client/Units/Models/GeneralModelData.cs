using System.Linq;
using System.Reflection;
using JqClient.Config;

namespace Mox.Config;

/// <summary>A unit's own copy of its model row.</summary>
public class GeneralModelData : BaseGeneralModelConfigData
{
    public float RemoveDelay;
    public Zr.Game.Vector3 EffectCoordinate;

    static readonly (FieldInfo From, FieldInfo To)[] columns =
        [.. from to in typeof(GeneralModelData).GetFields()
            where to.Name != nameof(IsBuildingModel)
            select (typeof(GeneralModelConfig).GetField(to.Name)!, to)];

    public GeneralModelData(GeneralModelConfig row)
    {
        // An empty text cell is null in the row, and leaves the field's default.
        foreach (var (from, to) in columns) if (from.GetValue(row) is { } value) to.SetValue(this, value);
    }
}
