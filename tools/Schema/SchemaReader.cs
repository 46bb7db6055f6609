using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using System.Text.RegularExpressions;

namespace Nerrin.Schema;

/// <summary>Reads the schema. An unindented line begins a table, an enumeration or a base; the indented lines below it list its contents.</summary>
internal sealed partial class SchemaReader(string path)
{
    /// <summary>The letter for each type of a cell, in the order of <see cref="CellType"/>.</summary>
    private const string TypeLetters = "biulUfsv";

    private readonly SchemaFile schema = new();

    // The names that the schema refers to. They are looked up at the end, since a name may be used before it is declared.
    private readonly List<(int Line, Func<bool> Exists, string Fault)> references = [];

    private int line;
    private TableType? table;
    private Action<string>? takeWord;

    // The declaration of a column or constant, such as "Raw:u*>Item", "ItemType:i=ItemTypeType" or "FixBuildColor:u*!4".
    [GeneratedRegex(@"^(?<name>\w+):(?<type>[" + TypeLetters + @"])(?<array>\*)?"
        + @"(=(?<enum>\w+))?(?<required>!(?<demand>\+|\d+)?)?(>(?<target>\w+))?$")]
    private static partial Regex Declaration();

    public SchemaFile Read()
    {
        foreach (var text in File.ReadLines(path))
        {
            line++;
            var words = text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
            if (words.Length == 0 || words[0].StartsWith('#')) continue;
            if (text[0] != ' ') Head(words);
            else Array.ForEach(words, Word);
        }
        foreach (var (at, exists, fault) in references)
            if (!exists()) throw Fault(at, fault);
        return schema;
    }

    private void Head(string[] words)
    {
        table = null;
        takeWord = null;
        switch (words)
        {
            case ["table", var marked, .. var access] when access.All(word => word is "get" or "row" or "build"):
                AddTable(Unmarked(marked), access);
                break;
            case ["enum", var name, "in", .. var tables]: BeginEnum(new(name, tables, [])); break;
            case ["enum", var name] when name.Contains('.'): BeginEnum(new(name, [], [])); break;
            case ["base", var name, "get", .. var tables]: AddBase(new(name, Lookup: true, tables)); break;
            case ["base", var name, .. var tables]: AddBase(new(name, Lookup: false, tables)); break;
            default: throw Fault(line, $"'{string.Join(' ', words)}' doesn't begin a table, an enum or a base");
        }
    }

    private void AddTable(string name, string[] access)
    {
        if (schema.Find(name) != null) throw Fault(line, $"the table {name} is there twice");
        schema.Tables.Add(table = new(name, access));
        takeWord = AddColumn;
    }

    private void Word(string word)
    {
        if (table != null && word == "@") takeWord = table.Ids.Add;
        else if (table != null && word == "$") takeWord = AddConstant;
        else if (takeWord != null) takeWord(Unmarked(word));
        else throw Fault(line, $"'{word}' belongs to no table or enum");
    }

    /// <summary>Records names that are marked as our own, and returns each without the mark.</summary>
    private string Unmarked(string word)
    {
        if (!word.StartsWith('+')) return word;
        var name = word[1..].Split(':')[0];
        schema.Own.Add(table == null ? name : $"{table.Name}.{name}");
        return word[1..];
    }

    private void BeginEnum(EnumType type)
    {
        schema.Enums.Add(type);
        Array.ForEach(type.Tables, NeedTable);
        var next = 0;
        takeWord = word =>
        {
            if (int.TryParse(word, out var number)) next = number;
            else type.Members.Add((word, next++));
        };
    }

    private void AddBase(BaseRecord record)
    {
        schema.Bases.Add(record);
        Array.ForEach(record.Tables, NeedTable);
    }

    private void AddColumn(string word)
    {
        var (name, type, target, parts) = Declared(word);
        var column = new Column(name, type, Optional(parts["enum"]), target);
        if (table!.Columns.Count == 0 && word != "Id:u") throw Fault(line, $"the first column of {table.Name} must be Id:u");
        if (table.Columns.Exists(c => c.Name == name)) throw Fault(line, $"{table.Name} has two columns called {name}");
        if (column.Enum != null) Need(() => schema.Enums.Exists(e => e.Name == column.Enum), $"there is no enum {column.Enum}");
        table.Columns.Add(column);
    }

    private void AddConstant(string word)
    {
        var (name, type, target, parts) = Declared(word);
        table!.Constants.Add(new(name, type, target)
        {
            Required = parts["required"].Success,
            NotEmpty = parts["demand"].Value == "+",
            Length = int.TryParse(parts["demand"].Value, out var length) ? length : null,
        });
    }

    private (string Name, CellType Type, string? Target, GroupCollection Parts) Declared(string word)
    {
        var match = Declaration().Match(word);
        if (!match.Success) throw Fault(line, $"'{word}' must look like Name:type");
        var parts = match.Groups;
        var type = CellType.Bool + TypeLetters.IndexOf(parts["type"].Value[0]);
        var target = Optional(parts["target"]);
        if (target != null && type is not (CellType.UInt or CellType.Str)) throw Fault(line, $"'{word}': only u and s can refer to rows");
        if (target is not (null or SchemaFile.TextTarget or SchemaFile.WordsTarget))
            Need(() => schema.Find(target) != null || schema.Bases.Exists(b => b.Name == target), $"there is no table {target}");
        return (parts["name"].Value, parts["array"].Success ? type.AsArray() : type, target, parts);
    }

    private void NeedTable(string name) => Need(() => schema.Find(name) != null, $"there is no table {name}");

    private void Need(Func<bool> exists, string fault) => references.Add((line, exists, fault));

    private FormatException Fault(int at, string text) => new($"{path}({at}): error : {text}");

    private static string? Optional(Group part) => part.Success ? part.Value : null;
}
