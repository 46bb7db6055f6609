using JqClient.Engine;

namespace Mox.Engine;

/// <summary>Makes the units the server announces, and forgets them.</summary>
public partial class MapUnitsManager : BaseMapUnitsManager
{
    public override void Clear()
    {
        foreach (var unit in unitList.ToArray()) unit.DestroyUnit(true);
        unitList.Clear();
        playerUnits.Clear();
    }
}
