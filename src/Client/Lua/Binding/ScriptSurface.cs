using System.Reflection;
using System.Runtime.CompilerServices;

namespace Mox.Lua.Binding;

/// <summary>
/// What scripts may reach of the client, from Surface.txt and CoreMembers.txt: classes by module, members kept from scripts,
/// and which form of a method is meant where numbers alone don't tell. Everything else doesn't exist for scripts.
/// </summary>
sealed partial class ScriptSurface
{
    const string SingletonBase = "JqClient.Utils.Singleton_", LinkedList = "JqClient.Utils.Link_";

    /// <param name="Name">In the scripts.</param>
    sealed record Entry(string Name, string ClientName)
    {
        public HashSet<string> Hidden { get; } = [];
        /// <summary>The members that scripts may use. When this is empty, they may use all that aren't hidden.</summary>
        public HashSet<string> Offered { get; } = [];
        /// <summary>Method → the type of the first parameter of its preferred form.</summary>
        public Dictionary<string, string> Preferred { get; } = [];
        public Type? Type { get => field ??= FindType(ClientName); set; }

        public bool Shows(string member) => !Hidden.Contains(member) && (Offered.Count == 0 || Offered.Contains(member));
    }

    readonly Dictionary<string, Entry> classes = [];
    readonly Dictionary<string, Entry> byClientName = [];
    readonly HashSet<string> modules = [];
    readonly Dictionary<Type, Entry?> byType = [];

    public static ScriptSurface Shared { get; } = new();

    /// <summary>The names of all listed classes.</summary>
    internal IEnumerable<string> Listed => classes.Keys;

    public bool IsModule(string name) => modules.Contains(name);

    public string NameOf(Type type) => Of(type)?.Name ?? type.Name;

    /// <summary>The class that scripts mean by a full name, or null.</summary>
    public Type? Class(string name)
    {
        if (Flattened(name, SingletonBase) is { } manager) return manager.BaseType;
        if (Flattened(name, LinkedList) is { } item) return typeof(Link<>).MakeGenericType(item);
        if (classes.TryGetValue(name, out var entry)) return entry.Type;
        // All scene components and enumerations of the engine, so that a new widget needs no entry.
        if (name.StartsWith("Engine.", StringComparison.Ordinal) && FindType("Nerrin." + name) is { } type && IsEngineClass(type)) return type;
        // A callback type or other class inside a listed one.
        var dot = name.LastIndexOf('.');
        return dot > 0 && classes.TryGetValue(name[..dot], out var outer) ? outer.Type?.GetNestedType(name[(dot + 1)..]) : null;
    }

    /// <summary>Whether the client has a class of that name, listed or not.</summary>
    public static bool Keeps(string name) => FindType(name) != null;

    /// <summary>A generic class is named after the class that it is made for, with "_" for each ".".</summary>
    Type? Flattened(string name, string prefix) =>
        name.StartsWith(prefix, StringComparison.Ordinal) ? classes.GetValueOrDefault(name[prefix.Length..].Replace('_', '.'))?.Type : null;

    /// <summary>Whether scripts see this public member.</summary>
    public bool Shows(MemberInfo member)
    {
        var owner = member.DeclaringType!;
        if (member.IsDefined(typeof(ObsoleteAttribute), true) || member is MethodInfo { IsGenericMethodDefinition: true }) return false;
        if (owner == typeof(object)) return member.Name is nameof(ToString) or nameof(Equals);
        if (IsPlain(owner) || IsEngineClass(owner)) return true;

        var name = ListedName(member);
        var shown = Of(owner) is { } entry && entry.Shows(name);
        var method = member as MethodInfo ?? (member as PropertyInfo)?.GetMethod;
        if (method?.GetBaseDefinition().DeclaringType is not { } origin || origin == owner) return shown;

        // An override is shown, or hidden, with what it overrides.
        for (var above = owner.BaseType; above != null && origin.IsAssignableFrom(above); above = above.BaseType)
        {
            if (Of(above) is not { } listed) continue;
            if (listed.Hidden.Contains(name)) return false;
            shown = true;
        }
        return shown;
    }

    /// <summary>The first parameter's type of the form that scripts mean, where the list says so.</summary>
    public string? Preferred(Type type, string method)
    {
        for (var owner = type; owner != null; owner = owner.BaseType)
            if (Of(owner)?.Preferred.GetValueOrDefault(method) is { } preferred) return preferred;
        return null;
    }

    /// <summary>The methods behind a property go by its name, so that they are hidden with it.</summary>
    static string ListedName(MemberInfo member) => member switch
    {
        ConstructorInfo => "New",
        PropertyInfo indexer when indexer.GetIndexParameters().Length > 0 => "this",
        MethodInfo { IsSpecialName: true } => member.Name[(member.Name.IndexOf('_') + 1)..],
        _ => member.Name,
    };

    Entry? Of(Type type)
    {
        if (byType.TryGetValue(type, out var entry)) return entry;
        return byType[type] = byClientName.GetValueOrDefault((type.FullName ?? "").Replace('+', '.'));
    }

    static Type? FindType(string name)
    {
        Assembly[] assemblies = [typeof(ScriptSurface).Assembly, typeof(SceneObject).Assembly, typeof(Vector3).Assembly];
        foreach (var assembly in assemblies)
            if (assembly.GetType(name) is { IsVisible: true } type) return type;
        // A nested class is written like a member of its outer one.
        var dot = name.LastIndexOf('.');
        return dot < 0 ? null : FindType(name[..dot])?.GetNestedType(name[(dot + 1)..]);
    }

    static bool IsEngineClass(Type type) =>
        type.Assembly == typeof(SceneObject).Assembly && (type.IsEnum || type.IsSubclassOf(typeof(EngineObject)));

    /// <summary>Lists, arrays, times and the managers' common base: the client hands them to scripts, and they lead nowhere else.</summary>
    static bool IsPlain(Type type) =>
        type.IsArray || type == typeof(Array) || type == typeof(DateTime) || type == typeof(TimeSpan) || typeof(ITuple).IsAssignableFrom(type)
        || type.Namespace is "System.Collections" or "System.Collections.Generic" or "System.Collections.ObjectModel"
        || type.IsGenericType && type.GetGenericTypeDefinition() is var open && (open == typeof(Singleton<>) || open == typeof(Link<>) || open == typeof(GiftOffer<>));
}
