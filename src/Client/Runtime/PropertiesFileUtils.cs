/*
 * Copies the public instance fields of an object to and from two formats, using reflection. Save
 * and Load use text, where each line names its field, so lines may come in another order or be
 * absent. SaveOnBytes and LoadOnBytes use bytes without names or types, so both sides need the
 * same fields in the same order. Each format handles just a few field types.
 */
using System.Globalization;
using System.IO;
using System.Linq;
using System.Reflection;
using System.Text;

namespace JqClient.Utils;

/// <summary>Reads and writes a record's public fields, in their order, as name=value lines or as packed bytes.</summary>
public static class PropertiesFileUtils
{
    public static bool IsPropertiesField(FieldInfo field) => field.IsPublic && !field.IsStatic;

    /// <summary>
    /// GetFields promises no order, so the fields are sorted by metadata token, which follows their
    /// declaration within a class. The packed bytes depend on this: moving a field in its class
    /// changes their layout.
    /// </summary>
    static IEnumerable<FieldInfo> Fields(object record) =>
        record.GetType().GetFields().Where(IsPropertiesField).OrderBy(f => f.MetadataToken);

    public static void Save<T>(T t, string path) where T : class
    {
        var text = new StringBuilder();
        foreach (var field in Fields(t))
        {
            var value = field.GetValue(t);
            // An empty array would give "name=" with no text, and Load would stop there, because
            // an empty string doesn't parse as a number. Without the line, the field keeps the
            // value it has when loading.
            if (value is Array { Length: 0 } || value == null && field.FieldType.IsArray) continue;
            // An array becomes one line with commas between its items, such as "Ids=3,7" for 3 and
            // 7.
            text.Append(field.Name).Append('=').Append(value is Array items ? string.Join(',', items.Cast<object>().Select(Text)) : Text(value)).Append('\n');
        }
        Storage.Write(path, text.ToString());
    }

    /// <summary>
    /// The invariant culture keeps the decimal point a point on every system, as Parse expects.
    /// Floats get up to seven significant digits.
    /// </summary>
    static string Text(object? value) => value is float f ? f.ToString("G7", CultureInfo.InvariantCulture) : FormattableString.Invariant($"{value}");

    /// <summary>A missing file changes nothing. Reading ends at the first line that doesn't fit; what was read before stays.</summary>
    public static void Load<T>(T t, string path) where T : class
    {
        if (!File.Exists(path)) return;
        foreach (var line in File.ReadAllLines(path))
        {
            // The line must split into exactly two parts, so "a=1=2" ends the reading, as does a
            // name that isn't a public instance field.
            if (line.Split('=') is not [var name, var text] || t.GetType().GetField(name) is not { } field || !IsPropertiesField(field)) break;
            try { if (Parse(text, field.FieldType) is { } value) field.SetValue(t, value); }
            catch (Exception e) when (e is FormatException or OverflowException)
            {
                Log.Warning($"{path}: '{line}' is no {field.FieldType.Name}; the rest of the file is left out");
                break;
            }
        }
    }

    /// <summary>
    /// Gives null for a type that isn't listed; Load then leaves that field alone and goes on with
    /// the next line.
    /// </summary>
    static object? Parse(string text, Type type) =>
        type == typeof(bool) ? bool.Parse(text)
        : type == typeof(int) ? int.Parse(text, CultureInfo.InvariantCulture)
        : type == typeof(uint) ? uint.Parse(text, CultureInfo.InvariantCulture)
        : type == typeof(float) ? float.Parse(text, CultureInfo.InvariantCulture)
        : type == typeof(uint[]) ? text.Split(',').Select(n => uint.Parse(n, CultureInfo.InvariantCulture)).ToArray()
        : null;

    public static byte[] SaveOnBytes<T>(T t) where T : class
    {
        var bytes = new MemoryStream();
        var writer = new BinaryWriter(bytes);
        foreach (var field in Fields(t))
            switch (field.GetValue(t))
            {
                // Fields of types without a case here take no bytes, and LoadOnBytes skips such
                // types too.
                case bool b: writer.Write(b); break;
                case uint n: writer.Write(n); break;
                case float f: writer.Write(f); break;
                case string s:
                    var utf8 = Encoding.UTF8.GetBytes(s);
                    // The length is stored in a single byte and counts UTF-8 bytes, not
                    // characters: 100 characters of three bytes each make 300 and throw.
                    if (utf8.Length > 255) throw new ArgumentException($"{field.Name} takes at most 255 bytes, has {utf8.Length}");
                    writer.Write((byte)utf8.Length);
                    writer.Write(utf8);
                    break;
            }
        return bytes.ToArray();
    }

    /// <summary>Bytes that end between two fields leave the others as they are; inside one, a warning is logged too.</summary>
    public static void LoadOnBytes<T>(T t, byte[] bytes) where T : class
    {
        var reader = new BinaryReader(new MemoryStream(bytes));
        try
        {
            foreach (var field in Fields(t))
            {
                if (reader.BaseStream.Position == bytes.Length) return;
                if (field.FieldType == typeof(bool)) field.SetValue(t, reader.ReadByte() != 0);
                else if (field.FieldType == typeof(uint)) field.SetValue(t, reader.ReadUInt32());
                else if (field.FieldType == typeof(float)) field.SetValue(t, reader.ReadSingle());
                else if (field.FieldType == typeof(string))
                {
                    var length = reader.ReadByte();
                    var utf8 = reader.ReadBytes(length);
                    // ReadBytes returns fewer bytes at the end of the stream instead of throwing.
                    // This check makes a cut-off string end like a cut-off number: the field isn't
                    // set, and those before it keep their new values.
                    if (utf8.Length < length) throw new EndOfStreamException();
                    field.SetValue(t, Encoding.UTF8.GetString(utf8));
                }
            }
        }
        catch (EndOfStreamException e) { LogUtils.Warn("LoadOnBytes Fail", e.Message); }
    }
}
