using System;

namespace Jq.ConfigGen;

// What the hit points in the record of a building piece or furniture mean. Client and server use the same rule.
public partial class GeneralBuildingConfig
{
    /// <summary>Stands for full hit points until the thing is first damaged. After that, full hit points may also be recorded as a number.</summary>
    public const int Unharmed = -1;

    /// <summary>The row of an item that can be set up at home; null for any other.</summary>
    public static GeneralBuildingConfig? Of(int item) => GetConfig(ItemConfig.GetConfig((uint)item)?.RelatedId ?? 0);

    public int HitPoints(int recorded) => recorded == Unharmed ? (int)Durability : recorded;
    public bool IsWhole(int recorded) => HitPoints(recorded) >= Durability;

    /// <summary>Whether the thing is undamaged enough to be used.</summary>
    public bool Works(int recorded) => HitPoints(recorded) >= Durability * StopWorkingPercent;

    /// <summary>How many portions of the materials a repair takes. Each restores the same share of the hit points.</summary>
    public int PortionsToRepair(int recorded) => IsWhole(recorded) ? 0 : (int)MathF.Ceiling((Durability - HitPoints(recorded)) / (float)Durability / FixPercent);
}
