using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using JqConfig;
using JqConfig.Db;

namespace Jq.ConfigGen;

/// <summary>Loads the two packed files into the record classes; client, server and packer share it.</summary>
public static class TableFiles
{
    public const string DataName = "ClientConfig.dat";
    public const string InfoName = "ClientConfig.txt";

    /// <summary>How many missing columns the message names. More wouldn't fit in the window.</summary>
    private const int MostColumnsNamed = 6;

    /// <summary>Loads both files from a packed world folder.</summary>
    public static Dictionary<string, Table> Load(string folder) =>
        Load(Path.Combine(folder, DataName), Path.Combine(folder, InfoName));

    /// <summary>Replaces what is loaded. If a column that the game needs is missing, fails and names it.</summary>
    public static Dictionary<string, Table> Load(string dataPath, string infoPath)
    {
        ConfigLoader.InitializeFieldIndex();
        ConfigLoader.ResetCache();

        var tables = ReadTables(dataPath);
        foreach (var (name, table) in tables) ConfigLoader.SetTable(name, table);
        if (!tables.ContainsKey(nameof(BlowConfig))) BlowConfig.TakeBuiltIn();
        ReadInfo(infoPath);
        ConfigLoader.AddOwnColumns();

        if (ConfigLoader.CheckColumnIndex() > 0) throw Lacking(ConfigLoader.MissingColumns());
        return tables;
    }

    private static InvalidDataException Lacking(List<string> columns)
    {
        var names = string.Join(", ", columns.Take(MostColumnsNamed));
        if (columns.Count > MostColumnsNamed) names += $" and {columns.Count - MostColumnsNamed} more";
        return new($"The tables lack columns that the game needs: {names} (有部分配表列加载加载不到, 导致功能会出错)");
    }

    private static Dictionary<string, Table> ReadTables(string path)
    {
        using var file = File.OpenRead(path);
        try { return Table.LoadTables(new DataReader(file)); }
        catch (Exception e) { throw new InvalidDataException($"{path} is damaged: {e.Message}", e); }
    }

    private static void ReadInfo(string path)
    {
        var number = 0;
        foreach (var line in File.ReadLines(path))
        {
            number++;
            try { ConfigLoader.Process(line); }
            catch (Exception e) { throw new InvalidDataException($"{path}({number}): {e.Message}", e); }
        }
    }
}
