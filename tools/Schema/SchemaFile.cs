using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;

namespace Nerrin.Schema;

/// <summary>The numbers are those of the packed file.</summary>
public enum CellType
{
    Bool = 1, Int, UInt, Long, ULong, Float, Str, Vector,
    BoolArray, IntArray, UIntArray, LongArray, ULongArray, FloatArray, StrArray, VectorArray,
}

public sealed record Column(string Name, CellType Type, string? Enum, string? Target);

/// <param name="Length">How many values a required list must have; -1 for any number but none, 0 for any.</param>
public sealed record Constant(string Name, CellType Type, bool Required, int Length, string? Target);

public sealed record EnumType(string Name, string[] Tables, List<(string Name, int Value)> Members);

public sealed record BaseRecord(string Name, bool Lookup, string[] Tables);

public sealed class TableType(string name, string[] access)
{
    public string Name => name;
    public bool ById => access.Contains("get");
    public bool ByRow => access.Contains("row");
    public bool HasRecords => access.Length > 0;
    public List<Column> Columns { get; } = [];
    public List<string> Ids { get; } = [];
    public List<Constant> Constants { get; } = [];
}

/// <summary>The schema of all tables; its own head explains the notation.</summary>
public sealed class SchemaFile
{
    public List<TableType> Tables { get; } = [];
    public List<EnumType> Enums { get; } = [];
    public List<BaseRecord> Bases { get; } = [];

    public static SchemaFile Read(string path)
    {
        var schema = new SchemaFile();
        var lines = File.ReadAllLines(path);
        for (var i = 0; i < lines.Length; i++)
        {
            try
            {
                schema.Line(lines[i]);
            }
            catch (FormatException e)
            {
                throw new FormatException($"{path}({i + 1}): error: {e.Message}");
            }
        }
        return schema;
    }

    public BaseRecord? BaseOf(TableType table) => Bases.Find(b => b.Tables.Contains(table.Name));

    /// <summary>The columns that all tables of the base have alike.</summary>
    public List<Column> Shared(BaseRecord record)
    {
        var tables = record.Tables.Select(n => Tables.Find(t => t.Name == n)!).ToArray();
        return tables[0].Columns.FindAll(c => tables.All(t => t.Columns.Exists(o => o.Name == c.Name && o.Type == c.Type)));
    }

    private Action<string>? word;

    private void Line(string line)
    {
        var words = line.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        if (words.Length == 0 || words[0].StartsWith('#')) return;
        if (line[0] != ' ')
        {
            Head(words);
            return;
        }
        foreach (var w in words)
        {
            if (w == "@") word = Tables[^1].Ids.Add;
            else if (w == "$") word = s => Tables[^1].Constants.Add(ParseConstant(s));
            else if (word == null) throw new FormatException($"'{w}' stands before any table or enum");
            else word(w);
        }
    }

    private void Head(string[] words)
    {
        var name = words.Length > 1 ? words[1] : throw new FormatException("a name is missing");
        switch (words[0])
        {
            case "table":
                Tables.Add(new(name, words[2..]));
                word = s => Tables[^1].Columns.Add(ParseColumn(s));
                break;
            case "enum":
                Enums.Add(new(name, words.Length > 2 ? words[3..] : [], []));
                var next = 0;
                word = s =>
                {
                    if (!int.TryParse(s, out var number)) Enums[^1].Members.Add((s, next++));
                    else next = number;
                };
                break;
            case "base":
                var lookup = words[2] == "get";
                Bases.Add(new(name, lookup, words[(lookup ? 3 : 2)..]));
                break;
            default:
                throw new FormatException($"'{words[0]}' is none of table, enum, base");
        }
    }

    private static Column ParseColumn(string text)
    {
        var (name, rest) = Cut(text, ':');
        (rest, var target) = Cut(rest, '>');
        (rest, var type) = Cut(rest, '=');
        return new(name, ParseType(rest), Empty(type), Empty(target));
    }

    private static Constant ParseConstant(string text)
    {
        var (name, rest) = Cut(text, ':');
        (rest, var target) = Cut(rest, '>');
        var required = rest.Contains('!');
        (rest, var length) = Cut(rest, '!');
        return new(name, ParseType(rest), required, length == "+" ? -1 : length.Length > 0 ? int.Parse(length) : 0, Empty(target));
    }

    private static CellType ParseType(string text)
    {
        var index = text.Length == 0 ? -1 : "biulUfsv".IndexOf(text[0]);
        if (index < 0 || (text.Length > 1 && text[1..] != "*")) throw new FormatException($"unknown type '{text}'");
        return (CellType)(index + (text.Length > 1 ? 9 : 1));
    }

    private static (string Before, string After) Cut(string text, char at)
    {
        var i = text.IndexOf(at);
        return i < 0 ? (text, "") : (text[..i], text[(i + 1)..]);
    }

    private static string? Empty(string text) => text.Length == 0 ? null : text;
}
