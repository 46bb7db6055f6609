using System.Diagnostics.CodeAnalysis;
using System.Reflection;
using System.Text;

namespace Mox.Lua;

/// <summary>
/// Writes a component's public members as text, which scripts read. They rely on its exact form: one member per line, indented by tabs, and strings
/// without escapes.
/// </summary>
static class FieldDump
{
    static readonly string[] notForScripts = ["exportType", "luaFile", "luaData"];
    static readonly Dictionary<Type, List<MemberInfo>> members = [];

    public static string Value(object? value, int depth, string name, bool last, bool inArray)
    {
        if (notForScripts.Contains(name)) return "";
        var text = IsNone(value) ? (inArray ? "{\"UnknownType\":null}" : "\"UnknownType\":null")
            : inArray ? Text(value, depth)
            : $"\"{(name == "" ? value.GetType().FullName : name)}\":{Text(value, depth)}";
        return Line(depth, text, last);
    }

    static bool IsNone([NotNullWhen(false)] object? value) => value is null or EngineObject { IsDestroyed: true };
    static string Line(int depth, string text, bool last) => new string('\t', depth) + text + (last ? "\n" : ",\n");

    static string Text(object value, int depth) => value switch
    {
        string or byte or sbyte => FormattableString.Invariant($"\"{value}\""),
        bool flag => flag ? "true" : "false",
        Enum named => named.ToString("D"),
        double or float or ushort or short or uint or int or ulong or long => FormattableString.Invariant($"{value}"),
        Vector2 v => Fields(("x", v.X), ("y", v.Y)),
        Vector3 v => Fields(("x", v.X), ("y", v.Y), ("z", v.Z)),
        Vector4 v => Fields(("x", v.X), ("y", v.Y), ("z", v.Z), ("w", v.W)),
        Quaternion q => Text(q.AsVector4(), depth),
        Matrix4x4 m => Matrix(m),
        IDictionary map => $"{{\n{Entries(map, depth)}{new string('\t', depth)}}}",
        IList list => Items(list, depth),
        Curve curve => Items(Array.ConvertAll(curve.Keys, key => new Vector4(key.Time, key.Value, key.InTangent, key.OutTangent)), depth),
        _ when depth == 1 => $"{{\n{Members(value)}\t}}",
        SceneObject go => $"\"{go.Path}\"",
        Transform place => $"\"{place.Object.Path}\"",
        Component part => $"\"{part.Object.Path}\"",
        // Other objects have no text form. With null in their place, scripts can still read the rest.
        _ => "null",
    };

    static string Fields(params (string Name, float Value)[] fields) =>
        "{" + string.Join(",", fields.Select(f => FormattableString.Invariant($"\"{f.Name}\":{f.Value}"))) + "}";

    /// <summary>Writes the matrix row by row. The engine stores it by columns, so the indexes are swapped.</summary>
    static string Matrix(Matrix4x4 m) => Fields([.. Enumerable.Range(0, 16).Select(i => ($"m{i / 4}{i % 4}", m[i % 4, i / 4]))]);

    static string Items(IList list, int depth)
    {
        var items = list.Cast<object?>().Select((item, i) => Value(item, depth + 1, "", last: i == list.Count - 1, inArray: true));
        return $"[\n{string.Concat(items)}{new string('\t', depth)}]";
    }

    static string Entries(IDictionary map, int depth)
    {
        var text = new StringBuilder();
        var left = map.Count;
        foreach (DictionaryEntry entry in map)
        {
            text.Append('\t', depth + 1).Append(CultureInfo.InvariantCulture, $"\"{entry.Key}\":");
            text.Append(Value(entry.Value, depth + 2, "", last: --left == 0, inArray: true));
        }
        return text.ToString();
    }

    static string Members(object owner)
    {
        var text = new StringBuilder();
        var all = MembersOf(owner.GetType());
        foreach (var member in all)
        {
            var last = member == all[^1];
            var value = member is FieldInfo field ? field.GetValue(owner) : ((PropertyInfo)member).GetValue(owner);
            text.Append(IsNone(value) ? Line(2, $"\"{member.Name}\":null", last) : Value(value, 2, member.Name, last, inArray: false));
        }
        return text.ToString();
    }

    /// <summary>
    /// The members in the order in which they are written: properties before fields, and a class's
    /// own members before those that it inherits.
    /// </summary>
    static List<MemberInfo> MembersOf(Type type)
    {
        if (members.TryGetValue(type, out var known)) return known;
        const BindingFlags Own = BindingFlags.Public | BindingFlags.Instance | BindingFlags.DeclaredOnly;
        var chain = new List<Type>();
        for (var t = type; t != null && t != typeof(Component); t = t.BaseType) chain.Add(t);
        var properties = chain.SelectMany(t => t.GetProperties(Own | BindingFlags.Static))
            .Where(p => p.GetMethod is { IsPublic: true } && p.GetIndexParameters().Length == 0)
            .Where(p => p.PropertyType != typeof(SceneObject) && p.PropertyType != typeof(Component));
        var fields = chain.SelectMany(t => t.GetFields(Own)).Where(f => f.FieldType != typeof(Component));
        MemberInfo[] all = [.. properties, .. fields];
        return members[type] = [.. all.Where(m => m.Name != "root" && !notForScripts.Contains(m.Name))];
    }
}
