using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using System.Text.Json;
using System.Text.RegularExpressions;
using Jq.ConfigGen;
using Nerrin.Schema;

namespace Nerrin.World;

/// <summary>The rules for values that depend on each other, as opposed to the type and the references of each value.</summary>
public sealed class TableRules(Job job, SchemaFile schema, TableSources sources, List<PackedTable> packed)
{
    private const int LeastHomeCells = 4;

    /// <summary>The category of ordinary things. Wood needs no other row, but things that get used up ("Type" 2) do.</summary>
    private const uint Plain = 1, UsedUp = 2;

    // For some categories of items, the table that describes them in more detail. The item's "RelatedId" is its row there.
    private static readonly Dictionary<uint, string> tableOfCategory =
        new() { [Plain] = "Consumable", [2] = "Equip", [3] = "Furniture", [4] = "Building", [7] = "Sketch" };

    private static readonly string[] levelLists =
        ["HpMax", "Attack", "MagicAttack", "Defence", "MagicDefence", "Exp", "Hunger", "Thirst", "Weight", "Points"];

    private static readonly (string Table, string Column, string Pattern)[] fileColumns =
    [
        ("GeneralModel", "Model", "assets/Res/Prefab/Character/*.prefab"),
        ("GeneralModel", "ModelLow", "models/*.json"),
        ("Building", "ObjMod", "assets/Res/Prefab/Building/*.prefab"),
        ("Furniture", "ObjMod", "assets/Res/Prefab/Building/*.prefab"),
        ("Scene", "SceneFileClient", "scenes/*.json"),
        ("Gather", "ObjMod", "assets/Res/Prefab/Gahter/*.prefab"),
        ("DestructibleObj", "ObjMod", "assets/Res/Prefab/Gahter/*.prefab"),
        ("Rune", "LootModel", "assets/Res/Prefab/Loot/*.prefab"),
        ("GeneralModel", "WeaponModel", "assets/Res/Prefab/Weapon/*.prefab"),
        ("GeneralModel", "BagModel", "assets/Res/Prefab/Weapon/*.prefab"),
        ("Sketch", "PreviewPrb", "assets/Res/Prefab/Drawing/*.prefab"),
        ("Enemy", "ClientBehaviourTreeName", "trees/*.xml"),
    ];

    public void Check()
    {
        Constants();
        UnitStates();
        SharedIds();
        ItemCategories();
        HurtingSkills();
        Elites();
        HeroLevels();
        HousePieces();
        Happenings();
        ActionKeys();
        Dialogues();
        new RepairPrices(job, sources, packed).Check();
        Files();
    }

    private void Constants()
    {
        if (Constant("HomeLength") is { } home && home.Number < (long?)Constant("GridLength")?.Number * LeastHomeCells)
            job.Fault(home, $"HomeLength must be at least {LeastHomeCells} times GridLength");
        if (Constant("Language") is { } numbers && Constant("Languagelist") is { } names && Entries(numbers) != Entries(names))
            job.Fault(names, "Language and Languagelist must have the same number of entries");

        static int Entries(Cell cell) => cell.Value.ToString().Split(',').Length;
    }

    private Cell? Constant(string name) => sources.Constants.TryGetValue($"Game.{name}", out var cell) ? cell : null;

    private void UnitStates()
    {
        foreach (var state in Enum.GetValues<UnitStateConfig.TwoDimRow>().Where(s => s != UnitStateConfig.TwoDimRow.Max))
            if (!sources.Exists("UnitState", (uint)state)) job.TableFault("UnitState", $"the state {state} ({(int)state}) has no row");
    }

    // Some tables are searched one after another. If two have a row with the same id, the later table's row would never be found.
    private void SharedIds()
    {
        foreach (var tables in schema.Bases.Where(b => b.Lookup).Select(b => b.Tables))
            foreach (var id in sources.Rows(tables[0]).Keys.Intersect(sources.Rows(tables[1]).Keys))
                job.Fault(sources.Rows(tables[1])[id], $"{tables[1]} {id}: {tables[0]} has a row with the same ID, which hides this one");
    }

    private void ItemCategories()
    {
        foreach (var (id, row) in sources.Rows("Item"))
        {
            var (category, related) = (row.Number("Categry") ?? 0, row.Number("RelatedId") ?? 0);
            if (category == Plain && related == 0 && row.Number("Type") != UsedUp) continue;
            if (tableOfCategory.TryGetValue(category, out var table) && !sources.Exists(table, related))
                job.Fault(row, $"Item {id}, RelatedId: there is no {table} {related}");
        }
    }

    // A skill that shows a hit but has no row in Blow would strike without hurting anyone.
    private void HurtingSkills()
    {
        foreach (var (id, row) in sources.Rows("Skill"))
            if (row.Cells.TryGetValue("HurtTemplate", out var look) && !sources.Exists("Blow", id))
                job.Fault(look, $"Skill {id}, HurtTemplate: it wouldn't hurt anybody; give it a row in the table Blow, such as {{ \"Id\": {id} }}");
    }

    // Quests count an enemy's elite as that enemy, and players can tell only by the name what counts.
    private void Elites()
    {
        foreach (var (id, row) in sources.Rows("Enemy"))
            if (packed.Cell("Enemy", id, "EliteEnemyId") is uint elite and > 0 && packed.Cell("Enemy", elite, "Name") is string name && name != packed.Cell("Enemy", id, "Name") as string)
                job.Fault(row, $"Enemy {id}, Name: its elite {elite} must have the same name, but is called '{name}'");
    }

    // Each list needs a value for every level that a hero can reach.
    private void HeroLevels()
    {
        foreach (var (id, row) in sources.Rows("JobState"))
            foreach (var (column, cell) in row.Cells.Where(c => levelLists.Contains(c.Key)))
                if (cell.Value.ValueKind == JsonValueKind.Array && cell.Value.GetArrayLength() < (row.Number("LvMax") ?? 0))
                    job.Fault(cell, $"JobState {id}, {column}: it has {cell.Value.GetArrayLength()} values for {row.Number("LvMax")} levels");
    }

    // Build mode offers only pieces that are listed. Any other piece that is taken back would stay in the bag for ever.
    private void HousePieces()
    {
        const uint Piece = 4;
        if (Constant("BuildingList") is not { Value.ValueKind: JsonValueKind.Array } list) return;
        var listed = list.Value.EnumerateArray()
            .Select(entry => (list with { Value = entry }).Number ?? (sources.Find("Item", entry.ToString(), out var named) ? named : 0)).ToHashSet();
        foreach (var (id, row) in sources.Rows("Item"))
            if (row.Number("Categry") == Piece && !listed.Contains(id)) job.Fault(row, $"Item {id}: this piece of the house must be in the BuildingList of Game.json");
    }

    private void Happenings()
    {
        var listed = sources.Rows("Scene").Keys.SelectMany(scene => packed.Cell("Scene", scene, "EventId") as uint[] ?? []).ToHashSet();
        foreach (var (id, row) in sources.Rows("Event"))
            if (!listed.Contains(id)) job.Warn(row.File, row.Line, $"Event {id}: it never happens; name it in the EventId of a row of Scene");
    }

    // A model finds its actions by type, group and equipment, so no two of them may share all three.
    private void ActionKeys()
    {
        const uint Loop = 2, PingPong = 4;
        var table = packed.Find(t => t.Name == "Action")!;
        var keys = new HashSet<(string Model, uint Type, uint Group, uint Equip)>();
        foreach (var row in table.Rows.Where(r => Number(r, "IsUI") != 1))
        {
            var id = PackedTable.IdOf(row);
            foreach (var model in table.Cell(row, "ModelId") as string[] ?? [])
            {
                if (keys.Add((model, Number(row, "Type"), Number(row, "Group"), Number(row, "Equip")))) continue;
                var fault = $"Action {id}: the model '{model}' has another action of this type, group and equipment";
                job.Fault(sources.Rows("Action")[id], fault);
            }

            // Each "$defaults" replaces the one above it, so it's easy to lose these.
            if (table.Cell(row, "ModelId") is not string[] { Length: > 0 } || table.Cell(row, "Speed") is null or 0f)
                job.Fault(sources.Rows("Action")[id], $"Action {id}: it needs a ModelId and a Speed, or nobody would move");

            // Enabled actions start with every change of posture, so a clip that ends would be played for no reason.
            if (table.Cell(row, "Enable") is true && Number(row, "WrapMode") is not (Loop or PingPong))
                job.Fault(sources.Rows("Action")[id], $"Action {id}, Enable: only a clip that loops can always run; leave it out, or set WrapMode to {Loop}");
        }

        // A model without any action wouldn't move.
        var moving = keys.Select(key => key.Model).ToHashSet();
        foreach (var (id, row) in sources.Rows("GeneralModel"))
            if (row.Cells.TryGetValue("Model", out var own) && !moving.Contains(own.Value.ToString()) && !row.Cells.ContainsKey("IsEmptyAction"))
                job.Fault(own, $"GeneralModel {id}: no row of Action moves '{own.Value}'; say \"$like\" to move like another model");

        // In another shape, the hero can still do everything that he does on foot, so that model needs all of those actions.
        var types = keys.ToLookup(key => key.Model, key => (key.Type, key.Group));
        foreach (var hero in ModelsOf("Job"))
            foreach (var shape in ModelsOf("Transformation"))
                foreach (var (type, _) in types[hero].Where(own => own.Group == 0 && types[shape].All(other => other.Type != own.Type)))
                    job.TableFault("Action", $"'{hero}' can turn into '{shape}', which has no action of the type {type}");

        Strikes(types);

        uint Number(object?[] row, string column) => table.Cell(row, column) as uint? ?? 0;
    }

    // If an enemy's model has no action for a skill, it would strike without moving, and nobody could see the blow coming.
    private void Strikes(ILookup<string, (uint Type, uint Group)> types)
    {
        foreach (var (id, row) in sources.Rows("Enemy"))
            foreach (var column in (string[])["CommonAttack", "FirstSkill", "SecondSkill", "ThirdSkill"])
            {
                if (packed.Cell("Enemy", id, column) is not uint skill || packed.Cell("Skill", skill, "ActionId") is not uint[] { Length: > 0 } wanted) continue;
                if (packed.Cell("Enemy", id, "GeneralModelId") is not uint look || packed.Cell("GeneralModel", look, "Model") is not string model) continue;
                if (!types[model].Any(own => wanted.Contains(own.Type)))
                    job.Fault(row.Cells[column], $"Enemy {id}, {column}: '{model}' has no action of type {wanted[0]} to strike with");
            }
    }

    private IEnumerable<string> ModelsOf(string tableName)
    {
        var (table, models) = (packed.Find(t => t.Name == tableName)!, packed.Find(t => t.Name == "GeneralModel")!);
        var ids = table.Rows.Select(row => table.Cell(row, "ModelId") as uint? ?? 0).ToHashSet();
        return models.Rows.Where(row => ids.Contains(PackedTable.IdOf(row))).Select(row => (string)models.Cell(row, "Model")!).Distinct();
    }

    // Finds dialogues that are too long for the three lines of their panel, and actions that aren't a list of calls with numbers and quoted texts.
    private void Dialogues()
    {
        const int Lines = 3, UnbrokenLength = 20, Longest = 74;
        const string Value = """\s*(-?[\d.]+|'[^']*'|"[^"]*")\s*""", Calls = $@"^(\s*[A-Za-z]\w*\(({Value}(,{Value})*)?\))*\s*$";
        foreach (var (id, row) in sources.Rows("Dialog"))
        {
            // Dialogue rows with a type are shown in other panels, which wrap their lines.
            if (row.Number("Type") is null or 0 && row.Cells.TryGetValue("Message", out var message))
                foreach (var text in Regex.Replace(message.Value.ToString(), @"\[(-|\w{6})\]|<[^>]*>", "").Split("%1"))
                {
                    var lines = text.Split("%0");
                    if (lines is { Length: > Lines } or [{ Length: > UnbrokenLength }])
                        job.Fault(message, $"Dialog {id}, Message: it has more than {Lines} lines; split them with %0, or they break after 20 characters");
                    else if (Array.Find(lines, line => line.Length > Longest) is { } line)
                        job.Fault(message, $"Dialog {id}, Message: \"{line}\" has more than {Longest} characters and would run off the panel; split it with %0");
                }
            foreach (var column in (string[])["NextAction", "CurrAction"])
                if (row.Cells.TryGetValue(column, out var action) && !Regex.IsMatch(action.Value.ToString(), Calls))
                    job.Fault(action, $"Dialog {id}, {column}: an action must consist of calls such as FireRoom('Gate')");
        }
    }

    // Models and scenes are named after their files. The game ignores upper and lower case.
    private void Files()
    {
        var files = job.Files("", "*")
            .Select(file => Path.GetRelativePath(job.Source, file).Replace('\\', '/'))
            .ToHashSet(StringComparer.OrdinalIgnoreCase);
        foreach (var (table, column, pattern) in fileColumns)
        {
            foreach (var (id, row) in sources.Rows(table))
            {
                if (!row.Cells.TryGetValue(column, out var cell) || cell.Value.ToString() is not { Length: > 0 } name) continue;
                var file = pattern.Replace("*", name);
                // A model that is "$like" another one uses the other's template, so it needs only a recipe of its own.
                if (table == "GeneralModel" && sources.Likes.ContainsKey(row) && !files.Contains(file)) file = $"models/{name}.json";
                if (!files.Contains(file)) job.Fault(cell, $"{table} {id}, {column}: there is no file world/{file}");
            }
        }
    }
}
