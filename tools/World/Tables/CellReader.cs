using System;
using System.Globalization;
using System.Linq;
using System.Text.Json;
using Nerrin.Schema;

namespace Nerrin.World;

using Vector3 = Zr.Game.Vector3;

/// <summary>Turns source values into typed ones and follows references. A wrong value is an exception whose text says why.</summary>
public sealed class CellReader(SchemaFile schema, TableSources tables, TextSources texts)
{
    public object? Read(JsonElement value, CellType type, string? enumName, string? target)
    {
        if (type < CellType.BoolArray) return Single(value, type, enumName, target);
        if (value.ValueKind != JsonValueKind.Array) throw Wants("a list", value);
        if (value.GetArrayLength() > ushort.MaxValue) throw new FormatException("a list holds 65535 values at most");
        var items = value.EnumerateArray().Select(v => Single(v, type - 8, enumName, target)).ToArray();
        var array = Array.CreateInstance(ElementType(type), items.Length);
        for (var i = 0; i < items.Length; i++) array.SetValue(items[i], i);
        return array;
    }

    private object Single(JsonElement value, CellType type, string? enumName, string? target)
    {
        if (target == "Text") return Text(value, type);
        if (value.ValueKind == JsonValueKind.String && type != CellType.Str)
        {
            if (target != null) return Named(value.GetString()!, target);
            if (enumName != null) return Member(value.GetString()!, enumName);
        }
        var result = Plain(value, type);
        if (target == null) return result;
        return result is uint id ? Known(id, target) : ItemList((string)result, target);
    }

    // "wood,3;1002,1": each entry begins with a row. The game wants its id.
    private string ItemList(string text, string target) => string.Join(';', text.Split(';', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries).Select(entry =>
    {
        var parts = entry.Split(',', 2);
        var id = uint.TryParse(parts[0], NumberStyles.None, CultureInfo.InvariantCulture, out var number) ? Known(number, target) : Named(parts[0].TrimEnd(), target);
        return parts.Length > 1 ? $"{id},{parts[1]}" : $"{id}";
    }));

    private uint Known(uint id, string target) => id == 0 || tables.Exists(target, id) ? id : throw new FormatException($"there is no {target} {id}");

    private static object Plain(JsonElement value, CellType type)
    {
        var number = value.ValueKind == JsonValueKind.Number;
        switch (type)
        {
            case CellType.Bool: return value.ValueKind is JsonValueKind.True or JsonValueKind.False ? value.GetBoolean() : throw Wants("true or false", value);
            case CellType.Int: return number && value.TryGetInt32(out var i) ? i : throw Wants("a whole number", value);
            case CellType.UInt: return number && value.TryGetUInt32(out var u) ? u : throw Wants("a whole number from 0", value);
            case CellType.Long: return number && value.TryGetInt64(out var l) ? l : throw Wants("a whole number", value);
            case CellType.ULong: return number && value.TryGetUInt64(out var ul) ? ul : throw Wants("a whole number from 0", value);
            case CellType.Float: return number && value.TryGetSingle(out var f) && float.IsFinite(f) ? f : throw Wants("a number", value);
            case CellType.Str: return value.ValueKind == JsonValueKind.String ? value.GetString()! : throw Wants("a text", value);
            default:
                if (value.ValueKind != JsonValueKind.Array || value.GetArrayLength() != 3) throw Wants("three numbers [x, y, z]", value);
                var parts = value.EnumerateArray().Select(v => (float)Plain(v, CellType.Float)).ToArray();
                return new Vector3(parts[0], parts[1], parts[2]);
        }
    }

    // A number of the language files, or the text itself.
    private object Text(JsonElement value, CellType type)
    {
        uint id;
        if (value.ValueKind == JsonValueKind.Number && value.TryGetUInt32(out id) || uint.TryParse(value.ToString(), NumberStyles.None, CultureInfo.InvariantCulture, out id))
        {
            if (id != 0 && !texts.Exists(id)) throw new FormatException($"there is no English text {id}");
        }
        else
        {
            id = value.ValueKind == JsonValueKind.String ? texts.Add(value.GetString()!) : throw Wants("a text or its number", value);
        }
        return type == CellType.Str ? id.ToString(CultureInfo.InvariantCulture) : id;
    }

    private uint Named(string name, string target) =>
        tables.Find(target, name, out var id) ? id : throw new FormatException($"no row of {target} has the name '{name}'");

    private object Member(string name, string enumName)
    {
        var members = schema.Enums.Find(e => e.Name == enumName)!.Members;
        var i = members.FindIndex(m => m.Name == name);
        return i >= 0 ? members[i].Value : throw new FormatException($"'{name}' is none of {string.Join(", ", members.Select(m => m.Name))}");
    }

    private static FormatException Wants(string what, JsonElement value) => new($"wants {what}, not {value.GetRawText()}");

    private static Type ElementType(CellType type) => type switch
    {
        CellType.BoolArray => typeof(bool),
        CellType.IntArray => typeof(int),
        CellType.UIntArray => typeof(uint),
        CellType.LongArray => typeof(long),
        CellType.ULongArray => typeof(ulong),
        CellType.FloatArray => typeof(float),
        CellType.StrArray => typeof(string),
        _ => typeof(Vector3),
    };
}
