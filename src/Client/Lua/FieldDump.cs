using System.Collections;
using System.Globalization;
using System.Linq;
using System.Reflection;
using System.Text;

namespace Mox.Lua;

/// <summary>
/// The text form of a component's public members that scripts read. Its exact shape matters to them: one member a line, indented by tabs,
/// texts without escapes.
/// </summary>
static class FieldDump
{
    static readonly string[] notForScripts = ["exportType", "luaFile", "luaData"];
    static readonly Dictionary<Type, List<MemberInfo>> members = [];

    public static string Value(object? value, int depth, string name, bool last, bool inArray)
    {
        if (notForScripts.Contains(name)) return "";
        var tabs = new string('\t', depth);
        var end = last ? "\n" : ",\n";
        if (value is null or EngineObject { IsDestroyed: true }) return tabs + (inArray ? "{\"UnknownType\":null}" : "\"UnknownType\":null") + end;
        if (!inArray) tabs += $"\"{(name == "" ? value.GetType().FullName : name)}\":";

        switch (value)
        {
            case string text: return $"{tabs}\"{text}\"{end}";
            case bool flag: return tabs + (flag ? "true" : "false") + end;
            case byte or sbyte: return FormattableString.Invariant($"{tabs}\"{value}\"{end}");
            case Enum e: return tabs + Number(e) + end;
            case double or float or ushort or short or uint or int or ulong or long: return FormattableString.Invariant($"{tabs}{value}{end}");
            case Vector2 v: return tabs + Fields(("x", v.X), ("y", v.Y)) + end;
            case Vector3 v: return tabs + Fields(("x", v.X), ("y", v.Y), ("z", v.Z)) + end;
            case Vector4 v: return tabs + Fields(("x", v.X), ("y", v.Y), ("z", v.Z), ("w", v.W)) + end;
            case Quaternion q: return tabs + Fields(("x", q.X), ("y", q.Y), ("z", q.Z), ("w", q.W)) + end;
            case Matrix4x4 m: return tabs + Matrix(m) + end;
            case IDictionary map: return tabs + "{\n" + Entries(map, depth) + new string('\t', depth) + "}" + end;
            case IList list:
                var items = list.Cast<object?>().Select((item, i) => Value(item, depth + 1, "", i == list.Count - 1, true));
                return tabs + "[\n" + string.Concat(items) + new string('\t', depth) + "]" + end;
        }
        if (depth == 1) return tabs + "{\n" + Members(value) + "\t}" + end;
        return value switch
        {
            SceneObject go => $"{tabs}\"{go.Path}\"{end}",
            Transform t => $"{tabs}\"{t.Object.Path}\"{end}",
            Component c => $"{tabs}\"{c.Object.Path}\"{end}",
            // An object of no known kind has no text form; null keeps the rest readable.
            _ => $"{tabs}null{end}",
        };
    }

    static string Number(Enum e) => Enum.GetUnderlyingType(e.GetType()) is var type && (type == typeof(long) || type == typeof(ulong) || type == typeof(uint))
        ? unchecked((ulong)Convert.ToInt64(e, CultureInfo.InvariantCulture)).ToString(CultureInfo.InvariantCulture)
        : Convert.ToInt32(e, CultureInfo.InvariantCulture).ToString(CultureInfo.InvariantCulture);

    static string Fields(params (string Name, float Value)[] fields) =>
        "{" + string.Join(",", fields.Select(f => FormattableString.Invariant($"\"{f.Name}\":{f.Value}"))) + "}";

    /// <summary>Row by row, as for column vectors.</summary>
    static string Matrix(Matrix4x4 m) => Fields([.. Enumerable.Range(0, 16).Select(i => ($"m{i / 4}{i % 4}", m[i % 4, i / 4]))]);

    static string Entries(IDictionary map, int depth)
    {
        var (text, left) = (new StringBuilder(), map.Count);
        foreach (DictionaryEntry entry in map)
            text.Append('\t', depth + 1).Append(CultureInfo.InvariantCulture, $"\"{entry.Key}\":").Append(Value(entry.Value, depth + 2, "", --left == 0, true));
        return text.ToString();
    }

    static string Members(object o)
    {
        var (text, list) = (new StringBuilder(), MembersOf(o.GetType()));
        foreach (var member in list)
        {
            var last = member == list[^1];
            var value = member is FieldInfo f ? f.GetValue(o) : ((PropertyInfo)member).GetValue(o);
            text.Append(value is null or EngineObject { IsDestroyed: true } ? $"\t\t\"{member.Name}\":null{(last ? "\n" : ",\n")}" : Value(value, 2, member.Name, last, false));
        }
        return text.ToString();
    }

    /// <summary>Properties, then fields; own ones before inherited ones, down to the engine's component.</summary>
    static List<MemberInfo> MembersOf(Type type)
    {
        if (members.TryGetValue(type, out var known)) return known;
        var chain = new List<Type>();
        for (var t = type; t != null && t != typeof(Component); t = t.BaseType) chain.Add(t);
        const BindingFlags Own = BindingFlags.Public | BindingFlags.Instance | BindingFlags.DeclaredOnly;
        var properties = chain.SelectMany(t => t.GetProperties(Own | BindingFlags.Static)).Where(p => p.GetMethod is { IsPublic: true } && p.GetIndexParameters().Length == 0
            && p.PropertyType != typeof(SceneObject) && p.PropertyType != typeof(Component));
        var fields = chain.SelectMany(t => t.GetFields(Own)).Where(f => f.FieldType != typeof(Component));
        return members[type] = [.. properties.Cast<MemberInfo>().Concat(fields).Where(m => m.Name != "root" && !notForScripts.Contains(m.Name))];
    }
}
