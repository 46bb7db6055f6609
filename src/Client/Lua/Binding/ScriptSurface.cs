using System.IO;
using System.Linq;
using System.Reflection;
using System.Runtime.CompilerServices;

namespace Mox.Lua.Binding;

/// <summary>
/// What scripts may reach of the client, from Surface.txt: classes by module, members kept from scripts, constants,
/// and which form of a method is meant where numbers alone don't tell. Everything else doesn't exist for scripts.
/// </summary>
sealed class ScriptSurface
{
    sealed record Entry(string Name, string ClientName)
    {
        public HashSet<string> Hidden { get; } = [];
        public Dictionary<string, string> Preferred { get; } = [];
        public Dictionary<string, long>? Constants { get; set; }
        public Type? Type => type ??= FindType(ClientName);
        Type? type;
        public void Is(Type known) => type = known;
    }

    static readonly ScriptSurface shared = new();
    public static ScriptSurface Shared => shared;

    readonly Dictionary<string, Entry> classes = [];
    readonly Dictionary<string, Entry> byClientName = [];
    readonly HashSet<string> modules = [];
    readonly Dictionary<Type, Entry?> entries = [];

    ScriptSurface()
    {
        using var file = new StreamReader(typeof(ScriptSurface).Assembly.GetManifestResourceStream("Surface.txt")!);
        var (module, clientModule) = ("", "");
        while (file.ReadLine() is { } line)
        {
            if (line.Length == 0 || line[0] == '#') continue;
            if (line[0] == '[')
            {
                var names = line.Trim('[', ']').Split(" = ");
                (module, clientModule) = (names[0], names[^1]);
                for (var m = module; m != ""; m = m.Contains('.') ? m[..m.LastIndexOf('.')] : "") modules.Add(m);
                continue;
            }
            Read(line, module, clientModule);
        }
    }

    /// <summary>Adds a class by hand, with lines as in Surface.txt. For tests.</summary>
    internal void Allow(Type type, params string[] lines)
    {
        Add(type.Name, type.FullName!).Is(type);
        foreach (var line in lines) Read(line, "", "");
    }

    void Read(string line, string module, string clientModule)
    {
        string Full(string ns, string name) => ns == "" ? name : ns + "." + name;
        var words = line.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        if (words.Length > 1 && words[1] is "hides" or "prefers" or "has")
        {
            var entry = Add(Full(module, words[0]), Full(clientModule, words[0]));
            foreach (var word in words[2..])
                if (words[1] == "hides") entry.Hidden.Add(word);
                else if (words[1] == "prefers") entry.Preferred[word[..word.IndexOf('(')]] = word[(word.IndexOf('(') + 1)..^1];
                else (entry.Constants ??= [])[word[..word.IndexOf('=')]] = long.Parse(word[(word.IndexOf('=') + 1)..]);
            return;
        }
        foreach (var word in words) Add(Full(module, word), Full(clientModule, word));
    }

    Entry Add(string name, string clientName)
    {
        if (classes.TryGetValue(name, out var entry)) return entry;
        return byClientName[clientName] = classes[name] = new Entry(name, clientName);
    }

    static Type? FindType(string name)
    {
        foreach (var assembly in new[] { typeof(ScriptSurface).Assembly, typeof(SceneObject).Assembly, typeof(Vector3).Assembly })
        {
            // A nested class is written like a member of its outer one.
            for (var n = name; ; n = n.Remove(n.LastIndexOf('.'), 1).Insert(n.LastIndexOf('.'), "+"))
            {
                if (assembly.GetType(n) is { IsVisible: true } type) return type;
                if (!n.Contains('.')) break;
            }
        }
        return null;
    }

    public bool IsModule(string name) => modules.Contains(name);

    public Dictionary<string, long>? Constants(string name) => classes.GetValueOrDefault(name)?.Constants;

    public Type? Class(string name)
    {
        if (classes.TryGetValue(name, out var entry)) return entry.Type;
        // All scene components and enumerations of the engine, so that a new widget needs no entry.
        if (name.StartsWith("Engine.", StringComparison.Ordinal) && FindType("Nerrin." + name) is { } type && IsEngineClass(type)) return type;
        // The base of a manager stands under a flattened name.
        const string singleton = "JqClient.Utils.Singleton_";
        if (name.StartsWith(singleton, StringComparison.Ordinal)) return classes.GetValueOrDefault(name[singleton.Length..].Replace('_', '.'))?.Type?.BaseType;
        // A callback type or other class inside a registered one.
        var dot = name.LastIndexOf('.');
        return dot > 0 && classes.TryGetValue(name[..dot], out var outer) ? outer.Type?.GetNestedType(name[(dot + 1)..]) : null;
    }

    static bool IsEngineClass(Type type) => type.Assembly == typeof(SceneObject).Assembly && (type.IsEnum || type.IsSubclassOf(typeof(EngineObject)));

    Entry? Of(Type type)
    {
        if (entries.TryGetValue(type, out var entry)) return entry;
        return entries[type] = byClientName.GetValueOrDefault((type.FullName ?? "").Replace('+', '.'));
    }

    public string NameOf(Type type) => Of(type)?.Name ?? type.Name;

    /// <summary>Whether scripts see this public member.</summary>
    public bool Shows(MemberInfo member)
    {
        var owner = member.DeclaringType!;
        if (member.IsDefined(typeof(ObsoleteAttribute), true) || member is MethodInfo { IsGenericMethodDefinition: true }) return false;
        if (owner == typeof(object)) return member.Name is nameof(ToString) or nameof(Equals);
        if (IsPlain(owner) || IsEngineClass(owner) || owner.IsGenericType && owner.GetGenericTypeDefinition() == typeof(Singleton<>)) return true;
        var name = member is ConstructorInfo ? "New" : member.Name;
        var shown = Of(owner) is { } entry && !entry.Hidden.Contains(name);
        // An override is shown, or hidden, with what it overrides.
        var accessor = member as MethodInfo ?? (member as PropertyInfo)?.GetMethod;
        if (accessor is { IsVirtual: true } && accessor.GetBaseDefinition() != accessor)
            for (var b = owner.BaseType; b != null && b != typeof(object); b = b.BaseType)
            {
                if (Of(b) is not { } above) continue;
                if (above.Hidden.Contains(name)) return false;
                shown |= accessor.GetBaseDefinition().DeclaringType!.IsAssignableFrom(b);
            }
        return shown;
    }

    /// <summary>The runtime's own lists, arrays, texts and times: the client hands them to scripts, and they lead nowhere else.</summary>
    static bool IsPlain(Type type) => type.IsArray || type == typeof(Array) || type == typeof(DateTime) || type == typeof(TimeSpan) || typeof(ITuple).IsAssignableFrom(type)
        || type.Namespace is "System.Collections" or "System.Collections.Generic" or "System.Collections.ObjectModel";

    /// <summary>The first parameter's type of the form that scripts mean, where the table says so.</summary>
    public string? Preferred(Type type, string method)
    {
        for (var t = type; t != null; t = t.BaseType)
            if (Of(t)?.Preferred.GetValueOrDefault(method) is { } preferred) return preferred;
        return null;
    }
}
