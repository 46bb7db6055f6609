using System;
using System.Collections.Generic;
using System.IO;
using System.Text;
using System.Text.Json;
using System.Text.Unicode;

namespace Nerrin.World;

/// <summary>One value in a source file, with its position for error messages.</summary>
public readonly record struct Cell(JsonElement Value, string File, int Line)
{
    /// <summary>The value as a number; null unless it is a whole number of at least 0.</summary>
    public uint? Number => Value.ValueKind == JsonValueKind.Number && Value.TryGetUInt32(out var number) ? number : null;
}

/// <summary>One JSON object of a source file. Keys that begin with "$" are meant for the packer, and not for the game.</summary>
public sealed class SourceRow(string table, string file, int line)
{
    public string Table => table;
    public string File => file;
    public int Line => line;
    public Dictionary<string, Cell> Cells { get; } = [];

    public uint? Number(string column) => Cells.TryGetValue(column, out var cell) ? cell.Number : null;
}

/// <summary>Reports faults with their positions in the table sources.</summary>
public static class SourceFaults
{
    public static void Fault(this Job job, Cell cell, string text) => job.Fault(cell.File, cell.Line, text);
    public static void Fault(this Job job, SourceRow row, string text) => job.Fault(row.File, row.Line, text);

    /// <summary>Reports a fault that has no line, because something is missing from the table.</summary>
    public static void TableFault(this Job job, string table, string text) =>
        job.Fault(Path.Combine(job.Source, "tables", $"{table}.json"), 1, text);
}

public static class RowFile
{
    private static readonly JsonReaderOptions options = new() { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true };

    /// <summary>The rows of a file, which is either a list of objects or a single object.</summary>
    /// <param name="table">Null for a file that is one object, with a list of rows for each of several tables.</param>
    public static List<SourceRow> Read(string path, Job job, string? table = "")
    {
        var isMixed = table == null;
        var rows = new List<SourceRow>();
        ReadOnlySpan<byte> data = File.ReadAllBytes(path);
        if (!Utf8.IsValid(data))
        {
            job.Fault(path, 1, "the file must be saved as UTF-8");
            return rows;
        }
        if (data.StartsWith(Encoding.UTF8.Preamble)) data = data[Encoding.UTF8.Preamble.Length..];
        var reader = new Utf8JsonReader(data, options);
        var line = 1;
        var counted = 0;
        try
        {
            while (reader.Read())
            {
                for (; counted < reader.TokenStartIndex; counted++)
                    if (data[counted] == '\n') line++;
                if (isMixed && reader.CurrentDepth == 0) continue;
                if (isMixed && reader is { CurrentDepth: 1, TokenType: JsonTokenType.PropertyName })
                {
                    table = reader.GetString();
                }
                else if (reader.TokenType == JsonTokenType.StartObject)
                {
                    rows.Add(new(table ?? "", path, line));
                }
                else if (reader.TokenType == JsonTokenType.PropertyName)
                {
                    var name = reader.GetString()!;
                    reader.Read();
                    if (!rows[^1].Cells.TryAdd(name, new(JsonElement.ParseValue(ref reader), path, line)))
                        job.Fault(path, line, $"'{name}' is there twice");
                }
                else if (reader.TokenType is not (JsonTokenType.StartArray or JsonTokenType.EndArray or JsonTokenType.EndObject))
                {
                    job.Fault(path, line, "there can only be objects here");
                }
            }
        }
        catch (JsonException e)
        {
            job.Fault(path, (int)(e.LineNumber ?? 0) + 1, e.Message);
        }
        return rows;
    }
}
