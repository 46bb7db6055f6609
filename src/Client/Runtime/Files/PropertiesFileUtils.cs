using System.IO;
using System.Reflection;
using System.Text;

namespace JqClient.Utils;

/// <summary>Reads and writes a record's public fields, in their order, as name=value lines or as packed bytes.</summary>
public static class PropertiesFileUtils
{
    public static bool IsPropertiesField(FieldInfo field) => field.IsPublic && !field.IsStatic;

    public static void Save<T>(T t, string path) where T : class
    {
        var lines = new StringBuilder();
        foreach (var field in Fields(t))
        {
            var value = field.GetValue(t);
            if (field.FieldType.IsArray && ArrayUtils.IsEmptyOrNull((Array?)value)) continue;
            lines.Append($"{field.Name}={Text(value)}\n");
        }
        Storage.WriteSoon(path, lines.ToString());
    }

    /// <summary>
    /// Fills the record's fields from a file. A missing file changes nothing. Reading stops at the first line that doesn't fit; the fields before it
    /// keep their new values.
    /// </summary>
    public static void Load<T>(T t, string path) where T : class
    {
        // The file may just have been saved.
        Storage.Finish();
        if (!File.Exists(path)) return;
        foreach (var line in File.ReadAllLines(path))
        {
            if (TryTake(t, line)) continue;
            Log.Warning($"{path}: '{line}' isn't a setting: ignoring the rest of the file");
            return;
        }
    }

    /// <summary>Packs the record's flags, unsigned numbers, floats and texts; fields of other types are left out.</summary>
    public static byte[] SaveOnBytes<T>(T t) where T : class
    {
        var bytes = new MemoryStream();
        var writer = new BinaryWriter(bytes);
        foreach (var field in Fields(t))
        {
            var value = field.GetValue(t);
            if (value is bool flag) writer.Write(flag);
            else if (value is uint whole) writer.Write(whole);
            else if (value is float number) writer.Write(number);
            else if (field.FieldType == typeof(string)) WriteText(writer, field.Name, (string?)value ?? "");
        }
        return bytes.ToArray();
    }

    /// <summary>
    /// Fills the record's fields from packed bytes. If there are too few bytes, the remaining fields stay as they are; a warning is logged if the
    /// bytes end within a field.
    /// </summary>
    public static void LoadOnBytes<T>(T t, byte[] bytes) where T : class
    {
        var reader = new BinaryReader(new MemoryStream(bytes));
        try
        {
            foreach (var field in Fields(t))
            {
                if (reader.BaseStream.Position == bytes.Length) return;
                if (field.FieldType == typeof(bool)) field.SetValue(t, reader.ReadBoolean());
                else if (field.FieldType == typeof(uint)) field.SetValue(t, reader.ReadUInt32());
                else if (field.FieldType == typeof(float)) field.SetValue(t, reader.ReadSingle());
                else if (field.FieldType == typeof(string)) field.SetValue(t, ReadText(reader));
            }
        }
        catch (EndOfStreamException e) { LogUtils.Warn($"the data of {typeof(T).Name} ends too early: {e.Message}"); }
    }

    static IEnumerable<FieldInfo> Fields(object record) =>
        record.GetType().GetFields().Where(IsPropertiesField).OrderBy(f => f.MetadataToken);

    static string Text(object? value) => value switch
    {
        Array items => string.Join(',', items.Cast<object>().Select(Text)),
        float number => number.ToString("G7", CultureInfo.InvariantCulture),
        _ => FormattableString.Invariant($"{value}"),
    };

    static bool TryTake(object record, string line)
    {
        if (line.Split('=') is not [var name, var text] || record.GetType().GetField(name) is not { } field) return false;
        try
        {
            if (IsPropertiesField(field) && Parse(text, field.FieldType) is { } value) field.SetValue(record, value);
            return true;
        }
        catch (Exception e) when (e is FormatException or OverflowException) { return false; }
    }

    /// <summary>Turns a text into a value. Null for types that are only written and never read back, such as texts.</summary>
    static object? Parse(string text, Type type)
    {
        if (type == typeof(bool)) return bool.Parse(text);
        if (type == typeof(int)) return int.Parse(text, CultureInfo.InvariantCulture);
        if (type == typeof(uint)) return uint.Parse(text, CultureInfo.InvariantCulture);
        if (type == typeof(float)) return float.Parse(text, CultureInfo.InvariantCulture);
        if (type == typeof(uint[])) return Array.ConvertAll(text.Split(','), n => uint.Parse(n, CultureInfo.InvariantCulture));
        return null;
    }

    static void WriteText(BinaryWriter writer, string name, string text)
    {
        var utf8 = Encoding.UTF8.GetBytes(text);
        if (utf8.Length > byte.MaxValue) throw new ArgumentException($"{name} can have {byte.MaxValue} bytes at most, not {utf8.Length}");
        writer.Write((byte)utf8.Length);
        writer.Write(utf8);
    }

    static string ReadText(BinaryReader reader)
    {
        var utf8 = new byte[reader.ReadByte()];
        reader.BaseStream.ReadExactly(utf8);
        return Encoding.UTF8.GetString(utf8);
    }
}
