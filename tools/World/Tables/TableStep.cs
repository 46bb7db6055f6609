/*
 * Reads the table and text sources, packs each table into rows of typed cells, checks them, and
 * writes the data and the files that go with it. Run sets the order: sources first, then packing,
 * constants and rules, then the texts, and only then the output. Problems are collected in
 * job.Faults rather than thrown, and their count decides how far Run goes.
 */
using System;
using System.Collections.Generic;
using System.Linq;
using System.Numerics;
using Jq.ConfigGen;
using Nerrin.Schema;

namespace Nerrin.World;

/// <summary>Packs the tables and reads them back as the game does.</summary>
public static class TableStep
{
    public static string Run(Job job)
    {
        var schema = SchemaFile.Read(job.Schema);
        // Counts from here, so faults that the job already had don't stop this step, but a new one
        // from either Read does.
        var earlier = job.Faults.Count;
        var sources = new TableSources(job, schema);
        var texts = new TextSources(job);
        sources.Read();
        texts.Read();
        // After a fault in a file, the steps below would also report its rows as missing wherever others refer to them.
        if (job.Faults.Count > earlier) return "";
        Likeness.Apply(job, sources);

        var cells = new CellReader(schema, sources, texts);
        var language = schema.Find(TextSources.Table)!;
        // Tables without columns hold only constants, so they have nothing to pack. ToList packs
        // each table once; a lazy query would pack again, and repeat its faults, on every pass.
        var packed = schema.Tables.Where(t => t.Columns.Count > 0 && t != language).Select(t => Pack(job, t, sources, cells)).ToList();
        var constants = new ConstantTexts(job, schema, sources, cells).Lines();
        new TableRules(job, schema, sources, packed).Check();
        job.Maps.AddRange(Models.MapOrder.In(packed.Find(table => table.Name == "Scene")!));
        var preloads = new PreloadList(job, cells, packed);
        var preloaded = preloads.Write(sources.Rows(PreloadList.Table));
        new QuestRules(job, sources, packed, preloads.Met).Check();

        // The table of texts comes last, since rows and constants add their own texts to it.
        texts.Translate();
        // The key joins language and text number: the first text that Add numbers is 9000000, so
        // its English row (language 11) has key 119000000.
        packed.Add(new(language.Name, language.Columns, [.. texts.Rows.Select(text => new object?[] { text.Key, text.Value })]));

        var aliases = sources.Aliases.ToList();
        if (job.Lacks is { } lacks)
        {
            // Leaving things out waits until the rules have seen the full tables. Own is matched
            // with a table's name here, with "Table.Name" for aliases, and with what precedes the
            // first colon for constants.
            packed = [.. packed.Where(table => !schema.Own.Contains(table.Name)).Select(table => table.Without(schema.Own, lacks))];
            aliases.RemoveAll(alias => schema.Own.Contains(alias.Key));
            constants.RemoveAll(line => schema.Own.Contains(line.Split(':')[0]));
        }

        job.Write(TableFiles.DataName, TableWriter.Write(packed));
        job.Write(TableFiles.InfoName, Sidecar.Write(packed, aliases, constants));
        LuaModules.Write(job, schema, packed, aliases);
        job.Write("preload_info.txt", preloaded);
        if (job.Faults.Count == 0) ReadBack(job);
        // Counted again because ReadBack may have added a fault, and Seats looks up configs that
        // must have loaded.
        if (job.Faults.Count == 0) job.Seats.AddRange(Seats(sources));
        return $"{packed.Count} tables, {packed.Sum(t => t.Rows.Count)} rows";
    }

    private static IEnumerable<(string, Vector2, SourceRow)> Seats(TableSources sources) =>
        from scene in sources.Rows("Scene").Keys.Select(SceneConfig.GetConfig).OfType<SceneConfig>()
        from happening in scene.EventId.Select(EventConfig.GetConfig).OfType<EventConfig>()
        from enemy in Enumerable.Range(0, happening.ZombieValue.Length)
        select (scene.SceneFileClient ?? "", happening.Seat(enemy), sources.Rows("Event")[happening.Id]);

    /// <summary>
    /// Rows come out in order of id. A column that the source doesn't set stays null, which
    /// TableWriter writes as a default.
    /// </summary>
    private static PackedTable Pack(Job job, TableType table, TableSources sources, CellReader cells)
    {
        var rows = new List<object?[]>();
        foreach (var (id, source) in sources.Rows(table.Name))
        {
            var row = new object?[table.Columns.Count];
            foreach (var (name, cell) in source.Cells)
            {
                if (table.Name == PreloadList.Table && name == PreloadList.Enemies) continue;
                var i = table.Columns.FindIndex(c => c.Name == name);
                try
                {
                    // Thrown to share the handler below with CellReader's errors: the cell stays
                    // null, and the loop goes on to report further bad cells.
                    if (i < 0) throw new FormatException("there is no such column");
                    row[i] = cells.Read(cell, table.Columns[i].Type, table.Columns[i].Enum, table.Columns[i].Target);
                }
                catch (FormatException e)
                {
                    job.Fault(cell, $"{table.Name} {id}, {name}: {e.Message}");
                }
            }
            rows.Add(row);
        }
        return new(table.Name, table.Columns, rows);
    }

    private static void ReadBack(Job job)
    {
        try
        {
            TableFiles.Load(job.Output);
        }
        catch (Exception e)
        {
            job.Fault(job.Output, 1, $"the game could not read what was packed: {e.Message}");
        }
    }
}
