/*
 * Loads small sets of packed tables, together with the text sidecar that describes them, and
 * checks what the static config classes then return. The constructor sends the static logger's
 * output to a list, and the field tables starts with an empty table for each one in the schema
 * that has columns. A test adds rows with AddRow and then calls Load, which writes both files into
 * a temporary folder and loads them; rows added after that would not be in the files. Dispose
 * detaches the logger and deletes the folder.
 */
using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using Jq.ConfigGen;
using JqConfig;
using JqConfig.TwoDimConfig;
using Nerrin.Schema;
using Nerrin.World;
using Xunit;

namespace Nerrin.Tables.Tests;

/// <summary>Loads files with all tables of the schema, which contain only the rows that a test adds.</summary>
[Collection(Repo.LoadedTables)]
public sealed class LoaderTests : IDisposable
{
    private sealed class Warnings() : LogOutput(level: 4)
    {
        public List<string> Lines { get; } = [];
        public override void DoPrint(int level, string message) => Lines.Add(message);
    }

    private readonly string folder = Directory.CreateTempSubdirectory("nerrin-load-").FullName;
    private readonly Warnings warnings = new();
    private readonly List<PackedTable> tables =
        [.. SchemaFile.Read(Repo.Schema).Tables.Where(t => t.Columns.Count > 0).Select(t => new PackedTable(t.Name, t.Columns, []))];

    public LoaderTests() => Logger.output = warnings;

    public void Dispose()
    {
        Logger.output = null;
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public void A_record_is_built_once_and_then_allocates_nothing()
    {
        AddRow("Skill", 5, ("Range", 2.5f), ("ActionId", new[] { 1u, 2u }));
        Load();
        var skill = SkillConfig.GetConfig(5)!;
        // The row sets neither Name nor EffectIds: a missing text comes back as null, a missing
        // list as an empty array.
        Assert.Equal((2.5f, null, 1), (skill.Range, skill.Name, SkillConfig.count));
        Assert.Equal([1u, 2u], skill.ActionId);
        Assert.Empty(skill.EffectIds);
        Assert.Null(SkillConfig.GetConfig(6));
        // Reading by index has to give an array of its own, so that a change to one of the two
        // doesn't show in the other.
        Assert.NotSame(skill.ActionId, ConfigLoader.GetSkillConfigByIndex(0).ActionId);

        // The first GetConfig(5) above has already built the record, so this second call must
        // return the same object without allocating. The counter covers this thread alone, which
        // keeps work on other threads out of the result.
        var before = GC.GetAllocatedBytesForCurrentThread();
        var again = SkillConfig.GetConfig(5);
        Assert.Equal(before, GC.GetAllocatedBytesForCurrentThread());
        Assert.Same(skill, again);
    }

    [Fact]
    public void A_base_looks_up_an_id_in_each_of_its_tables_in_turn()
    {
        AddRow("Building", 1);
        AddRow("Furniture", 1);
        AddRow("Furniture", 2, ("Durability", 40u));
        Load();
        // ID 1 is in both tables and the row of Building wins, 2 is found in Furniture after
        // Building lacks it, and 3 is in neither, which gives null.
        Assert.IsType<BuildingConfig>(GeneralBuildingConfig.GetConfig(1));
        Assert.Equal(40u, Assert.IsType<FurnitureConfig>(GeneralBuildingConfig.GetConfig(2)).Durability);
        Assert.Null(GeneralBuildingConfig.GetConfig(3));
    }

    [Fact]
    public void Each_action_reads_the_column_of_its_name_in_the_unit_states()
    {
        var actions = Enum.GetValues<UnitState>().Where(action => action != UnitState.NoEvent).ToArray();
        // Each column holds 100 plus the number of its action, so reading a neighbour's column
        // would show up as a wrong value, and the 0 expected for columns without an action can't
        // come from the row.
        AddRow("UnitState", 8, [.. actions.Select(action => (action.ToString(), (object)(100 + (uint)action)))]);
        Load();
        Assert.All(actions, action => Assert.Equal(100 + (uint)action, UnitStateConfig.GetUInt(8, (int)action)));
        Assert.All([-1, 0, 30], column => Assert.Equal(0u, UnitStateConfig.GetUInt(8, column)));
    }

    [Fact]
    public void The_sidecar_sets_only_values_named_exactly_and_ignores_the_rest()
    {
        Load(sidecar => sidecar + """
            =>Alias
            Raid.Home:uint=5
            Raid.Home.more:= 9
            raid.Home:uint=1
            RaidConfig.Home:uint=2
            Raid..Home:uint=3
            Nothing:uint=4
            # a comment

            =>Consts
            Game.GridLength:float=2.5
            Game.gridlength:uint=no number
            Game.ServerDomain:Str= a=b:c
            CountryCode.DE:Str=eu
            =>Consts?
            Game.GridLength:uint=7
            """.ReplaceLineEndings("\r\n"));
        // Home ends as 9: the line with "Home.more" still sets it and comes after the 5, while the
        // lines with 1, 2 and 3 spell the name differently and do nothing. The text after
        // "gridlength" isn't a number, but that name is unknown, so it does no harm. A value
        // begins after the first equals sign, which is why "a=b:c" stays whole.
        Assert.Equal((9u, 2u, "a=b:c"), (RaidConfig.Home, GameConfig.GridLength, GameConfig.ServerDomain));
        Assert.Equal(("eu", null), (CountryCodeConfig.Prefix("DE"), CountryCodeConfig.Prefix("de")));
    }

    [Theory]
    [InlineData("=>Consts\nGame.GridLength:uint=two", "uint 格式不正确: [two]")]
    [InlineData("=>Consts\nGame:uint=2", "'Game' names a table, but nothing in it")]
    [InlineData("=>Other\n ", "' ' must look like name:type=value")]
    [InlineData("=>Alias\nRaid.Home:uint=", "")]
    public void A_bad_line_in_the_sidecar_stops_the_load_and_is_reported(string text, string expected)
    {
        var fault = Assert.Throws<InvalidDataException>(() => Load(_ => text));
        // The bad line comes second in each text, after the heading of its section, hence the 2 in
        // the place.
        Assert.StartsWith($"{Path.Combine(folder, TableFiles.InfoName)}(2): {expected}", fault.Message);
    }

    [Fact]
    public void A_column_that_is_unbound_misplaced_or_of_the_wrong_type_stops_the_load()
    {
        var columns = tables.Find(t => t.Name == "Color")!.Columns;
        // Changes the list inside the table itself, so the sidecar and the data file both get the
        // wrong type. The two replacements below touch the sidecar alone: one comments a column
        // out, the other points Lv at column 0, where AddRow puts the ID.
        columns[1] = columns[1] with { Type = CellType.UInt };
        var fault = Assert.Throws<InvalidDataException>(() => Load(sidecar => sidecar
            .Replace("\nSkill.Range:", "\n#Skill.Range:")
            .Replace("\nGrowth.Lv:UInt=1", "\nGrowth.Lv:UInt=0")));
        Assert.Equal(["缺列: ColorConfig.Color", "缺列: GrowthConfig.Lv", "缺列: SkillConfig.Range"], warnings.Lines);
        Assert.Contains("ColorConfig.Color, GrowthConfig.Lv, SkillConfig.Range", fault.Message);
        Assert.Contains("有部分配表列加载加载不到, 导致功能会出错", fault.Message);
    }

    [Fact]
    public void A_missing_table_is_reported_column_by_column()
    {
        // The sidecar has to be written while Action is still in the list. It then names columns
        // whose table is absent from the data file.
        var whole = Sidecar.Write(tables, [], []);
        tables.RemoveAll(t => t.Name == "Action");
        var fault = Assert.Throws<InvalidDataException>(() => Load(_ => whole));
        Assert.Equal((23, "缺列: ActionConfig.Id", "缺列: ActionConfig.IsUI"), (warnings.Lines.Count, warnings.Lines[0], warnings.Lines[^1]));
        // The log gets a line for each of the 23 columns, while the exception names the first 6
        // and counts the other 17.
        Assert.Contains("and 17 more", fault.Message);
    }

    [Fact]
    public void Without_a_table_of_blows_the_built_in_ones_are_used()
    {
        tables.RemoveAll(t => t.Name == "Blow");
        // Load writes the sidecar from the shortened list, so neither file mentions Blow and there
        // is nothing to warn about.
        Load();
        Assert.Empty(warnings.Lines);
        Assert.Equal((0.2f, 120, null), (BlowConfig.GetConfig(51940022)!.Share, BlowConfig.GetConfig(51940018)!.Angle, BlowConfig.GetConfig(51940006)));
        Assert.Contains(BlowConfig.All, row => row is { Id: 51940015, IsMagic: true });
    }

    /// <summary>
    /// Cells that aren't given stay null. A misspelt column makes FindIndex return -1, so the test
    /// stops with an exception at the array instead of going on without the value.
    /// </summary>
    private void AddRow(string name, uint id, params (string Column, object Value)[] cells)
    {
        var table = tables.Find(t => t.Name == name)!;
        var row = new object?[table.Columns.Count];
        row[0] = id;
        foreach (var (column, value) in cells) row[table.Columns.FindIndex(c => c.Name == column)] = value;
        table.Rows.Add(row);
    }

    /// <summary>
    /// A change applies to the sidecar's text only; the data file is written from the tables as
    /// they are.
    /// </summary>
    private void Load(Func<string, string>? changeSidecar = null)
    {
        var sidecar = Sidecar.Write(tables, [], []);
        File.WriteAllBytes(Path.Combine(folder, TableFiles.DataName), TableWriter.Write(tables));
        File.WriteAllText(Path.Combine(folder, TableFiles.InfoName), changeSidecar?.Invoke(sidecar) ?? sidecar);
        TableFiles.Load(folder);
    }
}
