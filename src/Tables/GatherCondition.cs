using System;
using System.Globalization;
using Jq.ConfigGen;

namespace Mox.Gather;

/// <summary>What a hero needs to gather a resource: a tool, a material or a pet. Any one of the ids will do.</summary>
sealed record GatherCondition(string Kind, int[] Ids)
{
    public const string Tool = "BagItemMult", Material = "BagItemMat", Pet = "PetMult";
    const uint PickedByHand = 1;

    /// <summary>What the resource requires; null if nothing. An id that isn't a number counts as 0, which nobody has.</summary>
    public static GatherCondition? Of(GatherConfig row)
    {
        // What is picked by hand never needs anything. Its row may only have inherited the condition through "$like".
        if (row.Type == PickedByHand || string.IsNullOrEmpty(row.GatherCond)) return null;
        var parts = row.GatherCond.Split(',');
        return new(parts[0], Array.ConvertAll(parts[1..], id => int.TryParse(id, CultureInfo.InvariantCulture, out var number) ? number : 0));
    }
}
