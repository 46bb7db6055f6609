using System;
using System.IO;
using System.Linq;
using System.Security.Cryptography;
using Jq.ConfigGen;
using JqConfig;
using JqConfig.Db;
using Nerrin.Schema;
using Nerrin.World;

namespace Nerrin.Bench;

/// <summary>Loading all tables with 50,000 rows beside reading and hashing the same bytes, and looking up a cached row.</summary>
public static class TableBench
{
    private const int Rows = 50_000;

    public static void Run()
    {
        var path = Path.GetTempFileName();
        try
        {
            File.WriteAllBytes(path, TableWriter.Write(Sample()));
            var ratio = Best.Ratio(() => Load(path), () => SHA256.HashData(File.ReadAllBytes(path)));
            Console.WriteLine($"  {Rows} rows, {new FileInfo(path).Length / 1024} KB: loading takes {ratio:F1} times as long as reading and hashing (aim: 3 or less)");
        }
        finally
        {
            File.Delete(path);
        }
        Lookup();
    }

    private static void Lookup()
    {
        TableFiles.Load(Path.Combine(Root, "artifacts/world"));
        var id = GeneralModelConfig.Me;
        var bytes = 0L;
        for (var round = 0; round < 2; round++) // the first one still compiles
        {
            var before = GC.GetAllocatedBytesForCurrentThread();
            for (var i = 0; i < 1000; i++) GeneralModelConfig.GetConfig(id);
            bytes = GC.GetAllocatedBytesForCurrentThread() - before;
        }
        Console.WriteLine($"  1000 times GetConfig of a cached row: {bytes} bytes allocated (aim: 0)");
    }

    public static string Root
    {
        get
        {
            var root = AppContext.BaseDirectory;
            while (!File.Exists(Path.Combine(root, "Nerrin.slnx"))) root = Path.GetDirectoryName(root)!;
            return root;
        }
    }

    private static void Load(string path)
    {
        using var file = File.OpenRead(path);
        Table.LoadTables(new DataReader(file));
    }

    private static PackedTable[] Sample()
    {
        var tables = SchemaFile.Read(Path.Combine(Root, "src/Tables/Tables.schema")).Tables.Where(t => t.Columns.Count > 0).ToArray();
        var random = new Random(1);
        return [.. tables.Select((t, i) => new PackedTable(t.Name + "Config", t.Columns,
            [.. Enumerable.Range(1, Rows / tables.Length + (i < Rows % tables.Length ? 1 : 0))
                .Select(id => t.Columns.Select((c, n) => n == 0 ? (uint)id : Value(c.Type, random)).ToArray())]))];
    }

    // Two thirds of the cells are set; texts and lists repeat as they do in real tables.
    private static object? Value(CellType type, Random random) => random.Next(3) == 0 ? null : type switch
    {
        CellType.Bool => true,
        CellType.Int => random.Next(1000),
        CellType.UInt => (uint)random.Next(1000),
        CellType.ULong => (ulong)random.Next(1000),
        CellType.Float => random.Next(1000) / 10f,
        CellType.Str => $"text {random.Next(200)}",
        CellType.Vector => new Zr.Game.Vector3(random.Next(10), 0, random.Next(10)),
        CellType.IntArray => Enumerable.Range(0, 3).Select(_ => random.Next(50)).ToArray(),
        CellType.UIntArray => Enumerable.Range(0, 3).Select(_ => (uint)random.Next(50)).ToArray(),
        CellType.FloatArray => Enumerable.Range(0, 3).Select(_ => random.Next(50) / 10f).ToArray(),
        CellType.StrArray => new[] { $"a{random.Next(50)}", $"b{random.Next(50)}" },
        _ => null,
    };
}
