using System.Collections.Generic;
using System.Linq;

namespace Nerrin.Schema;

/// <summary>The types of the cells in a table. Their numbers are those of the packed file.</summary>
public enum CellType
{
    Bool = 1, Int, UInt, Long, ULong, Float, Str, Vector,
    BoolArray, IntArray, UIntArray, LongArray, ULongArray, FloatArray, StrArray, VectorArray,
}

public static class CellTypes
{
    private const int ToArrayType = CellType.BoolArray - CellType.Bool;

    public static bool IsArray(this CellType type) => type >= CellType.BoolArray;
    public static CellType AsArray(this CellType element) => element + ToArrayType;
    public static CellType Element(this CellType type) => type.IsArray() ? type - ToArrayType : type;
}

/// <param name="Enum">The enumeration that names the column's values.</param>
/// <param name="Target">The table whose rows the column's values refer to.</param>
public sealed record Column(string Name, CellType Type, string? Enum = null, string? Target = null);

public sealed record Constant(string Name, CellType Type, string? Target)
{
    /// <summary>The constant must be set, and not to 0.</summary>
    public bool Required { get; init; }

    public bool NotEmpty { get; init; }

    /// <summary>How many values the list must have.</summary>
    public int? Length { get; init; }
}

/// <param name="Tables">The record classes that the enumeration is nested in; if there are none, its name includes the namespace.</param>
public sealed record EnumType(string Name, string[] Tables, List<(string Name, int Value)> Members)
{
    public bool IsNested => Tables.Length > 0;
    public string ShortName => Name[(Name.LastIndexOf('.') + 1)..];
}

/// <param name="Lookup">Whether an id can be looked up in all tables of the base at once.</param>
public sealed record BaseRecord(string Name, bool Lookup, string[] Tables);

/// <param name="access">How code reaches the table's rows: "get", "row", "build", or not at all.</param>
public sealed class TableType(string name, string[] access)
{
    public string Name => name;

    /// <summary>The name of the record class, and of the table in the packed file.</summary>
    public string FullName => name + "Config";

    public bool ById => access.Contains("get");
    public bool ByRow => access.Contains("row");
    public bool HasRecords => access.Length > 0;
    public List<Column> Columns { get; } = [];
    public List<string> Ids { get; } = [];
    public List<Constant> Constants { get; } = [];
}

/// <summary>What Tables.schema describes; the head of that file explains its notation.</summary>
public sealed class SchemaFile
{
    /// <summary>The target of a column that holds the number of a text.</summary>
    public const string TextTarget = "Text", WordsTarget = "Words";

    public List<TableType> Tables { get; } = [];
    public List<EnumType> Enums { get; } = [];
    public List<BaseRecord> Bases { get; } = [];

    /// <summary>Things that only our own world has, and other people's files lack: "Blow" for a whole table, "Skill.Range" for something in one.</summary>
    public HashSet<string> Own { get; } = [];

    /// <exception cref="System.FormatException">Names the line that is wrong, in the format that the build shows as an error.</exception>
    public static SchemaFile Read(string path) => new SchemaReader(path).Read();

    public TableType? Find(string table) => Tables.Find(t => t.Name == table);

    public BaseRecord? BaseOf(TableType table) => Bases.Find(b => b.Tables.Contains(table.Name));

    /// <summary>The columns that all tables of the base have in common.</summary>
    public List<Column> Shared(BaseRecord record)
    {
        var tables = record.Tables.Select(name => Find(name)!).ToArray();
        return tables[0].Columns.FindAll(c => tables.All(t => t.Columns.Exists(o => o.Name == c.Name && o.Type == c.Type)));
    }
}
