using System.Collections.Generic;
using System.IO;
using System.Linq;
using System.Text.Json;

namespace Nerrin.World;

/// <summary>
/// Lets a model move like another one if its row of GeneralModel says "$like". It gets all actions of the other model that it doesn't have itself. If
/// it has no template in assets/Res/Prefab/Character, it gets a copy of the other model's, with its own name in place of the other's. Skills can copy
/// the way that another skill hurts in the same way.
/// </summary>
public static class Likeness
{
    private const string Models = "GeneralModel", Column = "ModelId";

    public static string Template(string model) => $"assets/Res/Prefab/Character/{model}.prefab";

    /// <summary>Call this before the rows are packed.</summary>
    public static void Apply(Job job, TableSources sources)
    {
        // A model may be like one that is itself like a third, so the third has to come first.
        var pairs = sources.Rows(Models).Values.Where(sources.Likes.ContainsKey).OrderBy(Depth)
            .Select(row => (Own: ModelOf(row), Other: ModelOf(sources.Rows(Models)[sources.Likes[row]])))
            .Where(pair => pair.Own != pair.Other && pair is not ("", _) and not (_, "")).Distinct().ToList();
        var templates = new Dictionary<string, string>();
        foreach (var (own, other) in pairs)
        {
            TakeActions(sources, own, other);
            TakeTemplate(job, own, other, templates);
        }
        // A low-detail model replaces the full one, and moves with its actions.
        foreach (var row in sources.Rows(Models).Values)
            if (row.Cells.TryGetValue("ModelLow", out var low)) TakeTemplate(job, low.Value.ToString(), ModelOf(row), templates);
        foreach (var skill in sources.Rows("Skill").Values) TakeBlow(sources, skill);

        int Depth(SourceRow row)
        {
            var depth = 0;
            for (; depth < sources.Likes.Count && sources.Likes.TryGetValue(row, out var other); depth++) row = sources.Rows(Models)[other];
            return depth;
        }
    }

    // The other skill may itself copy a third, so this follows the whole chain.
    private static void TakeBlow(TableSources sources, SourceRow skill)
    {
        var (blows, own) = (sources.Rows("Blow"), (uint)skill.Number("Id")!);
        for (var other = skill; !blows.ContainsKey(own) && sources.Likes.TryGetValue(other, out var id); other = sources.Rows("Skill")[id])
        {
            if (!blows.TryGetValue(id, out var model)) continue;
            var blow = new SourceRow(model.Table, skill.File, skill.Line);
            foreach (var (name, cell) in model.Cells) blow.Cells[name] = name == "Id" ? skill.Cells["Id"] : cell;
            blows[own] = blow;
        }
    }

    private static string ModelOf(SourceRow row) => row.Cells.TryGetValue("Model", out var cell) ? cell.Value.ToString() : "";

    private static void TakeActions(TableSources sources, string own, string other)
    {
        var actions = sources.Rows("Action").Values.ToLookup(row => Names(row).Contains(own), row => row);
        var taken = actions[true].Select(KeyOf).ToHashSet();
        foreach (var row in actions[false].Where(row => Names(row).Contains(other) && !taken.Contains(KeyOf(row))).ToList())
            row.Cells[Column] = row.Cells[Column] with { Value = JsonSerializer.SerializeToElement(Names(row).Append(own)) };

        static (uint?, uint?, uint?) KeyOf(SourceRow row) => (row.Number("Type"), row.Number("Group") ?? 0, row.Number("Equip") ?? 0);
    }

    private static List<string> Names(SourceRow action) =>
        action.Cells.TryGetValue(Column, out var cell) && cell.Value.ValueKind == JsonValueKind.Array ? [.. cell.Value.EnumerateArray().Select(name => $"{name}")] : [];

    /// <param name="templates">The templates that have been made like this so far, by model.</param>
    private static void TakeTemplate(Job job, string own, string other, Dictionary<string, string> templates)
    {
        var file = Path.Combine(job.Source, Template(other));
        if (File.Exists(Path.Combine(job.Source, Template(own))) || !File.Exists(Path.Combine(job.Source, "models", $"{own}.json"))) return;
        if ((templates.GetValueOrDefault(other) ?? (File.Exists(file) ? File.ReadAllText(file) : null)) is not { } text) return;
        templates[own] = text.Replace($"\"{other}\"", $"\"{own}\"").Replace($"/{other}\"", $"/{own}\"").Replace($"/{other}.glb\"", $"/{own}.glb\"");
        job.Write(AssetStep.Packed(Path.GetRelativePath("assets", Template(own))), templates[own]);
    }
}
