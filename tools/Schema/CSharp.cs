namespace Nerrin.Schema;

/// <summary>How the cell types look in C#.</summary>
public static class CSharp
{
    private static readonly string[] types =
        ["", "bool", "int", "uint", "long", "ulong", "float", "string", "global::Zr.Game.Vector3"];

    public static bool IsArray(CellType type) => type >= CellType.BoolArray;

    public static CellType Element(CellType type) => IsArray(type) ? type - 8 : type;

    public static string Name(CellType type) => types[(int)Element(type)] + (IsArray(type) ? "[]" : "");

    /// <summary>A text cell may hold no text; an array is there as soon as the record is built.</summary>
    public static string Field(string name, CellType type, string? enumName) =>
        type == CellType.Str ? $"public string? {name};"
        : IsArray(type) ? $"public {Name(type)} {name} = null!;"
        : $"public {enumName ?? Name(type)} {name};";

    /// <summary>What the packer insists on is never null once the tables are loaded.</summary>
    public static string Static(Constant c) =>
        c.Type != CellType.Str && !IsArray(c.Type) ? $"public static {Name(c.Type)} {c.Name};"
        : c.Required ? $"public static {Name(c.Type)} {c.Name} = null!;"
        : $"public static {Name(c.Type)}? {c.Name};";
}
