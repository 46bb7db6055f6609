using System.Linq;
using System.Reflection;

namespace Nerrin.Engine;

/// <summary>A public field or settable property that scene files may name.</summary>
public sealed record DataMember(string Name, Type Type, Func<object, object?> Get, Action<object, object?> Set);

/// <summary>Keeps a public member out of scene files and out of copies.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class NotDataAttribute : Attribute;

/// <summary>Marks a plain class whose objects belong to components, such as the entries of a list: when a component is copied, they are copied too.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class DataAttribute : Attribute;

/// <summary>The data members of each component type. They are found once.</summary>
public static class DataMembers
{
    static readonly Dictionary<Type, Dictionary<string, DataMember>> known = [];
    static readonly Dictionary<string, Type> types = [];
    static readonly Dictionary<(Type From, Type To), (DataMember From, DataMember To)[]> copies = [];

    static DataMembers() => Register(typeof(DataMembers).Assembly);

    public static IReadOnlyDictionary<string, DataMember> Of(Type type)
    {
        lock (known)
        {
            if (known.TryGetValue(type, out var members)) return members;
            members = new Dictionary<string, DataMember>(StringComparer.OrdinalIgnoreCase);
            foreach (var (name, kind, member) in Members(type)) members.TryAdd(name, Make(member, kind));
            return known[type] = members;
        }
    }

    static IEnumerable<(string Name, Type Type, MemberInfo Member)> Members(Type type)
    {
        foreach (var m in type.GetMembers(BindingFlags.Public | BindingFlags.Instance))
        {
            if (m.IsDefined(typeof(NotDataAttribute), true)) continue;
            if (m is FieldInfo { IsInitOnly: false } f) yield return (f.Name, f.FieldType, f);
            else if (m is PropertyInfo { CanRead: true } p && p.SetMethod is { IsPublic: true } && p.GetIndexParameters().Length == 0)
                yield return (p.Name, p.PropertyType, p);
        }
    }

    /// <summary>Compiles nothing. That would take a few milliseconds for each class, and players could see it when something appears for the first time.</summary>
    static DataMember Make(MemberInfo member, Type type) => member switch
    {
        FieldInfo f => new(f.Name, type, f.GetValue, f.SetValue),
        PropertyInfo { DeclaringType: { IsValueType: false } owner } => (DataMember)ofProperty.MakeGenericMethod(owner, type).Invoke(null, [member])!,
        _ => new(member.Name, type, ((PropertyInfo)member).GetValue, ((PropertyInfo)member).SetValue),
    };

    static readonly MethodInfo ofProperty = ((Func<PropertyInfo, DataMember>)OfProperty<object, object>).Method.GetGenericMethodDefinition();

    static DataMember OfProperty<TOwner, T>(PropertyInfo property) where TOwner : class
    {
        var (get, set) = (property.GetMethod!.CreateDelegate<Func<TOwner, T>>(), property.SetMethod!.CreateDelegate<Action<TOwner, T>>());
        return new(property.Name, typeof(T), o => get((TOwner)o), (o, value) => set((TOwner)o, (T)value!));
    }

    /// <summary>Copies all values that both objects have under the same names and types. Where the first object has null, the second keeps its own value.</summary>
    public static void Copy(object from, object to)
    {
        (DataMember From, DataMember To)[]? shared;
        var types = (from.GetType(), to.GetType());
        lock (copies)
            if (!copies.TryGetValue(types, out shared)) copies[types] = shared = Shared(types.Item1, types.Item2);
        foreach (var (one, other) in shared)
        {
            var value = one.Get(from);
            if (value != null || one.Type.IsValueType) other.Set(to, value);
        }
    }

    static (DataMember From, DataMember To)[] Shared(Type giver, Type taker) =>
    [
        .. from one in Members(giver)
           join other in Members(taker) on (one.Name.ToUpperInvariant(), one.Type) equals (other.Name.ToUpperInvariant(), other.Type)
           select (Make(one.Member, one.Type), Make(other.Member, other.Type)),
    ];

    /// <summary>The component type with that name in any registered assembly; case matters.</summary>
    public static Type? ComponentType(string name)
    {
        lock (types) return types.GetValueOrDefault(name);
    }

    /// <summary>Makes an assembly's components known to scene files by their short names.</summary>
    public static void Register(Assembly assembly)
    {
        lock (types)
            foreach (var t in assembly.GetTypes().Where(t => t.IsSubclassOf(typeof(Component)) && !t.IsAbstract))
                types[t.Name] = t;
    }
}
