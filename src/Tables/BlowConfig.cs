using System.IO;
using System.Linq;
using System.Text.Json;
using JqConfig.Db;

namespace Jq.ConfigGen;

public partial class BlowConfig
{
    private static readonly JsonSerializerOptions asWritten = new() { IncludeFields = true, ReadCommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true };

    /// <summary>For packed files without this table: uses the rows that world/tables/Blow.json had when the program was built.</summary>
    internal static void TakeBuiltIn()
    {
        using var file = typeof(BlowConfig).Assembly.GetManifestResourceStream("Blow.json") ?? throw new FileNotFoundException("Blow.json is not built in");
        var rows = JsonSerializer.Deserialize<BlowConfig[]>(file, asWritten)!.OrderBy(row => row.Id).ToArray();
        var table = new Table(nameof(BlowConfig), rows.Length);
        table.AddColumn(nameof(Id), [.. rows.Select(row => row.Id)]);
        table.AddColumn(nameof(IsMagic), [.. rows.Select(row => row.IsMagic)]);
        table.AddColumn(nameof(Share), [.. rows.Select(row => row.Share)]);
        table.AddColumn(nameof(Radius), [.. rows.Select(row => row.Radius)]);
        table.AddColumn(nameof(Angle), [.. rows.Select(row => row.Angle)]);
        table.InitIdRanges();
        ConfigLoader.SetTable(table.Name, table);
        foreach (var column in table.columnList) ConfigLoader.SetColumnIndex($"Blow.{column.name}", column.poolIndex);
    }
}
