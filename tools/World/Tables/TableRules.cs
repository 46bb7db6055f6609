using System.Linq;
using System.Text.Json;

namespace Nerrin.World;

/// <summary>What must hold between values, beyond the type and the references of each.</summary>
public static class TableRules
{
    public static void Check(Job job, TableSources sources)
    {
        foreach (var state in System.Enum.GetValues<Jq.ConfigGen.UnitStateConfig.TwoDimRow>().Where(s => s != Jq.ConfigGen.UnitStateConfig.TwoDimRow.Max))
            if (!sources.Exists("UnitState", (uint)state)) Fault("UnitState", $"the state {state} ({(int)state}) has no row");

        if (Number("GridLength") * 4 > Number("HomeLength")) Fault("Game", "HomeLength must be at least 4 times GridLength");
        if (Entries("Language") != Entries("Languagelist")) Fault("Game", "Language and Languagelist must have as many entries each");

        uint Number(string name) => sources.Constants.TryGetValue($"Game.{name}", out var c) && c.Value.ValueKind == JsonValueKind.Number && c.Value.TryGetUInt32(out var n) ? n : 0;
        int Entries(string name) => sources.Constants.TryGetValue($"Game.{name}", out var c) ? c.Value.ToString().Split(',').Length : 0;
        void Fault(string table, string text) => job.Fault(System.IO.Path.Combine(job.Source, "tables", $"{table}.json"), 1, text);
    }
}
