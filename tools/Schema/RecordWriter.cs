using System.Linq;

namespace Nerrin.Schema;

/// <summary>Writes the record classes, with their named ids, constants and lookups, and the enumerations.</summary>
internal static class RecordWriter
{
    public const string Namespace = "Jq.ConfigGen";

    public static Code Table(SchemaFile schema, TableType table)
    {
        var code = new Code(Namespace);
        var record = table.FullName;
        var parent = schema.BaseOf(table);
        var inherited = parent == null ? [] : schema.Shared(parent).Select(c => c.Name).ToHashSet();

        code.Block(parent == null ? $"public partial class {record}" : $"public partial class {record} : {parent.Name}Config", () =>
        {
            foreach (var id in table.Ids) code.Line($"public static uint {id};");
            foreach (var constant in table.Constants) code.Line(Field(constant));
            if (table.Columns.Count > 0) code.Line("public static int count;");
            if (table.HasRecords)
            {
                foreach (var column in table.Columns.Where(c => !inherited.Contains(c.Name))) code.Line(Field(column));
                code.Line($"public static System.Collections.Generic.IEnumerable<{record}> All {{ get {{ for (var i = 0; i < count; i++) yield return ConfigLoader.Get{record}ByIndex(i); }} }}");
            }
            if (table.ById)
            {
                var hides = parent is { Lookup: true } ? "new " : "";
                code.Line("/// <summary>The row with this id, or null. All callers share the record: change nothing in it.</summary>");
                code.Line($"public static {hides}{record}? GetConfig(uint id) => ConfigLoader.Get{record}(id);");
            }
            if (table.ByRow) code.Line($"public static {record} GetConfigByIndex(int index) => ConfigLoader.Get{record}ByIndex(index);");
            foreach (var type in schema.Enums.Where(e => e.Tables.Contains(table.Name))) AddEnum(code, type);
        });
        return code;
    }

    public static Code Base(SchemaFile schema, BaseRecord parent)
    {
        var code = new Code(Namespace);
        var record = parent.Name + "Config";
        code.Block($"public partial class {record}", () =>
        {
            foreach (var column in schema.Shared(parent)) code.Line(Field(column));
            if (!parent.Lookup) return;
            var lookups = string.Join(" ?? ", parent.Tables.Select(table => $"({record}?){table}Config.GetConfig(id)"));
            code.Line($"public static {record}? GetConfig(uint id) => {lookups};");
        });
        return code;
    }

    /// <summary>The file of an enumeration that is not nested in a record class.</summary>
    public static Code Enum(EnumType type)
    {
        var code = new Code(type.Name[..type.Name.LastIndexOf('.')]);
        AddEnum(code, type);
        return code;
    }

    private static void AddEnum(Code code, EnumType type) => code.Block($"public enum {type.ShortName}", () =>
    {
        foreach (var (name, value) in type.Members) code.Line($"{name} = {value},");
    });

    // A text field may be null, since its cell may be empty. An array is never null: it is filled when the record is built.
    private static string Field(Column column)
    {
        if (column.Type == CellType.Str) return $"public string? {column.Name};";
        if (column.Type.IsArray()) return $"public {TypeName(column.Type)} {column.Name} = null!;";
        return $"public {column.Enum ?? TypeName(column.Type)} {column.Name};";
    }

    // A constant that the packer requires is never null. Other people's tables may lack it, which leaves it empty.
    private static string Field(Constant constant)
    {
        var type = TypeName(constant.Type);
        if (constant.Type != CellType.Str && !constant.Type.IsArray()) return $"public static {type} {constant.Name};";
        var empty = constant.Type.IsArray() ? "[]" : "\"\"";
        return constant.Required ? $"public static {type} {constant.Name} = {empty};" : $"public static {type}? {constant.Name};";
    }

    private static string TypeName(CellType type) => type switch
    {
        _ when type.IsArray() => TypeName(type.Element()) + "[]",
        CellType.Str => "string",
        CellType.Vector => "global::Zr.Game.Vector3",
        _ => type.ToString().ToLowerInvariant(),
    };
}
