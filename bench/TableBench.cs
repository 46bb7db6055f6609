using System;
using System.IO;
using System.Linq;
using System.Security.Cryptography;
using Jq.ConfigGen;
using Nerrin.Schema;
using Nerrin.World;

namespace Nerrin.Bench;

/// <summary>Loading all tables with 50,000 rows, compared with reading and hashing the same bytes; and looking up a cached row.</summary>
public static class TableBench
{
    private const int Rows = 50_000;

    public static void Run()
    {
        var folder = Directory.CreateTempSubdirectory("nerrin-bench-").FullName;
        try
        {
            Load(Path.Combine(folder, TableFiles.DataName), Path.Combine(folder, TableFiles.InfoName));
            Lookup();
        }
        finally
        {
            Directory.Delete(folder, recursive: true);
        }
    }

    // The whole load as the game does it: the cells, the sidecar and the column check.
    private static void Load(string data, string info)
    {
        var tables = Sample();
        File.WriteAllBytes(data, TableWriter.Write(tables));
        File.WriteAllText(info, Sidecar.Write(tables, [], []));
        var ratio = Best.Ratio(() => TableFiles.Load(data, info), () =>
        {
            SHA256.HashData(File.ReadAllBytes(data));
            SHA256.HashData(File.ReadAllBytes(info));
        });
        Console.WriteLine($"  {tables.Length} tables, {Rows} rows, {new FileInfo(data).Length / 1024} KB: "
            + $"loading takes {ratio:F1} times as long as reading and hashing (aim: 3 or less)");
    }

    private static void Lookup()
    {
        var bytes = 0L;
        for (var round = 0; round < 2; round++) // the first one builds the record
        {
            var before = GC.GetAllocatedBytesForCurrentThread();
            for (var i = 0; i < 1000; i++) SkillConfig.GetConfig(1);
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

    private static PackedTable[] Sample()
    {
        var tables = SchemaFile.Read(Path.Combine(Root, "src/Tables/Tables.schema")).Tables.FindAll(t => t.Columns.Count > 0);
        var random = new Random(1);
        var sample = tables.Select(t => new PackedTable(t.Name, t.Columns, [])).ToArray();
        for (var i = 0; i < Rows; i++)
        {
            var (_, columns, rows) = sample[i % sample.Length];
            rows.Add([(uint)rows.Count + 1, .. columns.Skip(1).Select(column => Value(column.Type, random))]);
        }
        return sample;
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
