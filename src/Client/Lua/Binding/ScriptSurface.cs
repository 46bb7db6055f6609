using System.Reflection;
using System.Runtime.CompilerServices;

namespace Mox.Lua.Binding;

/// <summary>
/// Knows which classes and members of the client scripts may use. Surface.txt and CoreMembers.txt list them, along with hidden members and preferred
/// overloads. Anything that isn't listed doesn't exist for scripts.
/// </summary>
sealed partial class ScriptSurface
{
    const string SingletonBase = "JqClient.Utils.Singleton_", LinkedList = "JqClient.Utils.Link_";

    /// <param name="Name">The name of the class in scripts.</param>
    sealed record Entry(string Name, string ClientName)
    {
        public HashSet<string> Hidden { get; } = [];
        /// <summary>The members that scripts may use. If this is empty, they may use all members that aren't hidden.</summary>
        public HashSet<string> Offered { get; } = [];
        /// <summary>For methods with several overloads: the type of the first parameter of the one that scripts mean.</summary>
        public Dictionary<string, string> Preferred { get; } = [];
        public Type? Type { get => field ??= FindType(ClientName); set; }

        public bool Shows(string member) => !Hidden.Contains(member) && (Offered.Count == 0 || Offered.Contains(member));
    }

    readonly Dictionary<string, Entry> classes = [];
    readonly Dictionary<string, Entry> byClientName = [];
    readonly HashSet<string> modules = [];
    readonly Dictionary<Type, Entry?> byType = [];

    public static ScriptSurface Shared { get; } = new();

    /// <summary>The names of all classes in the list, as scripts write them.</summary>
    internal IEnumerable<string> Listed => classes.Keys;

    public bool IsModule(string name) => modules.Contains(name);

    public string NameOf(Type type) => Of(type)?.Name ?? type.Name;

    /// <summary>Finds a class by the full name that scripts use; null if scripts may not use such a class.</summary>
    public Type? Class(string name)
    {
        if (Flattened(name, SingletonBase) is { } manager) return manager.BaseType;
        if (Flattened(name, LinkedList) is { } item) return typeof(Link<>).MakeGenericType(item);
        if (classes.TryGetValue(name, out var entry)) return entry.Type;
        // Scripts may use all scene components and enumerations of the engine, so that a new widget needs no entry in the list.
        if (name.StartsWith("Engine.", StringComparison.Ordinal) && FindType("Nerrin." + name) is { } type && IsEngineClass(type)) return type;
        // The name may mean a class inside a listed one, such as a callback type.
        var dot = name.LastIndexOf('.');
        return dot > 0 && classes.TryGetValue(name[..dot], out var outer) ? outer.Type?.GetNestedType(name[(dot + 1)..]) : null;
    }

    /// <summary>Whether the client has a class of that name, even if scripts may not use it.</summary>
    public static bool Keeps(string name) => FindType(name) != null;

    /// <summary>Finds the class that a generic class was made for. Scripts write its name after the prefix, with "_" for each ".".</summary>
    Type? Flattened(string name, string prefix) =>
        name.StartsWith(prefix, StringComparison.Ordinal) ? classes.GetValueOrDefault(name[prefix.Length..].Replace('_', '.'))?.Type : null;

    /// <summary>Whether scripts may use this public member.</summary>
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

        // A member that overrides another one is shown or hidden like the one it overrides.
        for (var above = owner.BaseType; above != null && origin.IsAssignableFrom(above); above = above.BaseType)
        {
            if (Of(above) is not { } listed) continue;
            if (listed.Hidden.Contains(name)) return false;
            shown = true;
        }
        return shown;
    }

    /// <summary>If a method has several overloads and the list says which one scripts mean: the type of that overload's first parameter.</summary>
    public string? Preferred(Type type, string method)
    {
        for (var owner = type; owner != null; owner = owner.BaseType)
            if (Of(owner)?.Preferred.GetValueOrDefault(method) is { } preferred) return preferred;
        return null;
    }

    /// <summary>The name of the member in the list. The methods behind a property have the property's name there, so that they are hidden with it.</summary>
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
        // The name may mean a nested class, which is written like a member of its outer class.
        var dot = name.LastIndexOf('.');
        return dot < 0 ? null : FindType(name[..dot])?.GetNestedType(name[(dot + 1)..]);
    }

    static bool IsEngineClass(Type type) =>
        type.Assembly == typeof(SceneObject).Assembly && (type.IsEnum || type.IsSubclassOf(typeof(EngineObject)));

    /// <summary>
    /// Whether scripts may use the type without an entry in the list. Lists, vectors, the rows of tables and the like give them access to nothing else,
    /// and generic classes can't be listed.
    /// </summary>
    static bool IsPlain(Type type) =>
        type.IsArray || type == typeof(Array) || type == typeof(DateTime) || type == typeof(TimeSpan) || typeof(ITuple).IsAssignableFrom(type)
        || type.Namespace is "System.Collections" or "System.Collections.Generic" or "System.Collections.ObjectModel" or "Zr.Game" or "Jq.ConfigGen"
        || type.IsGenericType && type.Assembly == typeof(ScriptSurface).Assembly;
}
