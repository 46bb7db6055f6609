/*
 * Turns the JSON value of a cell into the .NET value that its type calls for. Read takes lists
 * apart and hands each value to Single, which looks up texts, rows and enum members and leaves
 * literal values to Plain. Reading also has an effect: English texts are added to the shared
 * TextSources. The messages of the FormatExceptions name no file or line, so the caller has to add
 * the place, as ConstantTexts does.
 */
using System;
using System.Globalization;
using System.Linq;
using System.Text.Json;
using Nerrin.Schema;

namespace Nerrin.World;

using Vector3 = Zr.Game.Vector3;

/// <summary>Converts the values in the sources to typed ones, and follows references. For a wrong value it throws an exception that says what is wrong.</summary>
public sealed class CellReader(SchemaFile schema, TableSources tables, TextSources texts)
{
    /// <exception cref="FormatException">The value doesn't fit.</exception>
    public object Read(Cell cell, CellType type, string? enumName, string? target)
    {
        var value = cell.Value;
        if (target is SchemaFile.TextTarget or SchemaFile.WordsTarget) texts.NotePlace(cell);
        if (!type.IsArray()) return Single(value, type, enumName, target);
        if (value.ValueKind != JsonValueKind.Array) throw Wants("a list", value);
        if (value.GetArrayLength() > ushort.MaxValue) throw new FormatException($"a list holds {ushort.MaxValue} values at most");
        // The array has the exact element type, such as uint[] rather than object[].
        var array = Array.CreateInstance(RuntimeType(type.Element()), value.GetArrayLength());
        foreach (var (i, item) in value.EnumerateArray().Index()) array.SetValue(Single(item, type.Element(), enumName, target), i);
        return array;
    }

    /// <summary>
    /// The order of the cases matters. A text target comes first, because there a string is English
    /// text and not a row's name. Next, a string where the type isn't Str must be a name: of a row
    /// if there is a target, otherwise of an enum member.
    /// </summary>
    private object Single(JsonElement value, CellType type, string? enumName, string? target)
    {
        if (target == SchemaFile.TextTarget)
        {
            var number = TextNumber(value);
            // A Str column gets the text's number as digits, so 120 becomes "120".
            return type == CellType.Str ? number.ToString(CultureInfo.InvariantCulture) : number;
        }
        if (value.ValueKind == JsonValueKind.String && type != CellType.Str)
        {
            if (target != null) return Named(value.GetString()!, target);
            if (enumName != null) return Member(value.GetString()!, enumName);
        }
        var plain = Plain(value, type);
        if (target == SchemaFile.WordsTarget) texts.Add((string)plain);
        if (target is null or SchemaFile.WordsTarget) return plain;
        // With a row target, a uint is one row's id, and a string is a list of rows.
        return plain is uint id ? Known(id, target) : RowList((string)plain, target);
    }

    /// <summary>
    /// A number that its type can't hold fails its "when" and reaches the last arm: 2.5 for Int, -1
    /// for UInt or 1e39 for Float. The message for -1 is "needs a whole number from 0, not -1".
    /// </summary>
    private static object Plain(JsonElement value, CellType type) => (type, value.ValueKind) switch
    {
        (CellType.Bool, JsonValueKind.True or JsonValueKind.False) => value.GetBoolean(),
        (CellType.Int, JsonValueKind.Number) when value.TryGetInt32(out var number) => number,
        (CellType.UInt, JsonValueKind.Number) when value.TryGetUInt32(out var number) => number,
        (CellType.Long, JsonValueKind.Number) when value.TryGetInt64(out var number) => number,
        (CellType.ULong, JsonValueKind.Number) when value.TryGetUInt64(out var number) => number,
        (CellType.Float, JsonValueKind.Number) when value.TryGetSingle(out var number) && float.IsFinite(number) => number,
        (CellType.Str, JsonValueKind.String) => value.GetString()!,
        (CellType.Vector, JsonValueKind.Array) when value.GetArrayLength() == 3 =>
            new Vector3(Float(value[0]), Float(value[1]), Float(value[2])),
        _ => throw Wants(Description(type), value),
    };

    private static float Float(JsonElement value) => (float)Plain(value, CellType.Float);

    // Reads a text such as "wood,3;1002,1". Each entry starts with a row's name or id; the game needs the id.
    private string RowList(string text, string target)
    {
        // Empty entries are dropped, so a trailing semicolon does no harm and an empty text stays
        // empty.
        var entries = text.Split(';', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries);
        return string.Join(';', entries.Select(entry =>
        {
            // Only the first comma splits, so whatever follows it is kept as one piece. If wood
            // has the id 1001, "wood, 3" becomes "1001,3".
            var parts = entry.Split(',', 2, StringSplitOptions.TrimEntries);
            var id = IsNumber(parts[0], out var number) ? Known(number, target) : Named(parts[0], target);
            return parts.Length > 1 ? $"{id},{parts[1]}" : $"{id}";
        }));
    }

    // The source contains either the text's number in the language files, or the English text itself.
    private uint TextNumber(JsonElement value)
    {
        // ToString gives the digits of a number and the content of a string, so 120 and "120" mean
        // the same. An English text made only of digits is therefore taken for a number. 0 is
        // accepted without a lookup.
        if (IsNumber(value.ToString(), out var number))
            return number == 0 || texts.Exists(number) ? number : throw new FormatException($"there is no English text {number}");
        return value.ValueKind == JsonValueKind.String ? texts.Add(value.GetString()!) : throw Wants("a text or its number", value);
    }

    /// <summary>
    /// 0 passes although no row needs to have that id.
    /// </summary>
    private uint Known(uint id, string target) =>
        id == 0 || tables.Exists(target, id) ? id : throw new FormatException($"there is no {target} {id}");

    private uint Named(string name, string target) =>
        tables.Find(target, name, out var id) ? id : throw new FormatException($"no row of {target} is called '{name}'");

    /// <summary>
    /// enumName has to be an enum of the schema; only the member's name is checked here.
    /// </summary>
    private int Member(string name, string enumName)
    {
        var members = schema.Enums.Find(e => e.Name == enumName)!.Members;
        var i = members.FindIndex(m => m.Name == name);
        if (i < 0) throw new FormatException($"'{name}' isn't one of {string.Join(", ", members.Select(m => m.Name))}");
        return members[i].Value;
    }

    /// <summary>
    /// NumberStyles.None allows nothing but digits. "-1", "+5" and "4294967296", which is too large
    /// for a uint, are not numbers here, and callers go on to treat such strings as names or texts.
    /// </summary>
    private static bool IsNumber(string text, out uint number) =>
        uint.TryParse(text, NumberStyles.None, CultureInfo.InvariantCulture, out number);

    private static FormatException Wants(string what, JsonElement value) => new($"needs {what}, not {value.GetRawText()}");

    /// <summary>
    /// Completes the message "needs …, not …". List types don't get here, since Read passes on
    /// their element type.
    /// </summary>
    private static string Description(CellType type) => type switch
    {
        CellType.Bool => "true or false",
        CellType.Int or CellType.Long => "a whole number",
        CellType.UInt or CellType.ULong => "a whole number from 0",
        CellType.Float => "a number",
        CellType.Str => "a text",
        _ => "three numbers [x, y, z]",
    };

    /// <summary>
    /// These types must match what Single returns, or SetValue throws in Read. A new CellType needs
    /// an arm here, in Plain and in Description, or it is treated as a vector.
    /// </summary>
    private static Type RuntimeType(CellType type) => type switch
    {
        CellType.Bool => typeof(bool),
        CellType.Int => typeof(int),
        CellType.UInt => typeof(uint),
        CellType.Long => typeof(long),
        CellType.ULong => typeof(ulong),
        CellType.Float => typeof(float),
        CellType.Str => typeof(string),
        _ => typeof(Vector3),
    };
}
