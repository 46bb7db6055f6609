using System.Reflection;
using System.Runtime.CompilerServices;
using LuaStack = KeraLua.Lua;

namespace Mox.Lua.Binding;

using Expression = System.Linq.Expressions.Expression;

/// <summary>A field, property, constant or event of the client, as scripts see it. Get is null if they can't read it, Set if they can't change it.</summary>
sealed record Variable(Func<object?, object?>? Get, Action<object?, object?>? Set, Parameter Type)
{
    /// <summary>Passes a number or a flag to the scripts. Unlike <see cref="Get"/> it allocates no object, since scripts read these in every frame.</summary>
    public Compiled<Action<LuaStack, object?>>? Push { get; init; }
}

/// <summary>Finds the members of the client's classes by the names that scripts use.</summary>
static class Members
{
    static readonly Dictionary<Type, PropertyInfo?> indexers = [];

    /// <summary>Returns a <see cref="Method"/> or a <see cref="Variable"/>; null when scripts can't use any member of that name.</summary>
    public static object? Find(Type type, string name, bool isStatic)
    {
        if (isStatic && name == "New") return Constructors(type);
        if (!isStatic && name == "this") return Indexer(type) == null ? null : new Variable(o => o, null, Parameter.Of(type));
        var flags = BindingFlags.Public | BindingFlags.FlattenHierarchy | (isStatic ? BindingFlags.Static : BindingFlags.Instance);
        // A dictionary may have a key named "count", so that name must not find the member "Count".
        foreach (var spelling in type.IsAssignableTo(typeof(IDictionary)) ? [name] : Spellings(name))
        {
            var found = type.GetMember(spelling, flags).Where(ScriptSurface.Shared.Shows).ToArray();
            if (found.Length == 0) continue;
            if (found[0] is MethodInfo) return new Method(name, found.OfType<MethodInfo>(), ScriptSurface.Shared.Preferred(type, name));
            return Variable(found.MaxBy(m => Depth(m.DeclaringType))!);
        }
        // Scripts can also read a constant of a class through an object of that class.
        return isStatic ? null : Find(type, name, true) as Variable;
    }

    /// <summary>
    /// The spellings to try for a member. The engine's names begin with a capital, but scripts may also write them in lower case, as in go.transform.
    /// </summary>
    static IEnumerable<string> Spellings(string name)
    {
        yield return name;
        if (name != "" && char.IsLower(name[0])) yield return char.ToUpperInvariant(name[0]) + name[1..];
        if (name == "gameObject") yield return "Object";
    }

    static int Depth(Type? type) => type == null ? 0 : 1 + Depth(type.BaseType);

    static Method? Constructors(Type type)
    {
        if (type.IsSubclassOf(typeof(Component)) || type.IsAbstract) return null;
        var shown = type.GetConstructors().Cast<MethodBase>().Where(ScriptSurface.Shared.Shows).ToList();
        if (type.IsValueType) shown.Add(((Func<int>)Zero<int>).Method.GetGenericMethodDefinition().MakeGenericMethod(type));
        return shown.Count == 0 ? null : new Method("New", shown, null);
    }

    /// <summary>Stands in for a struct's constructor without parameters, which reflection doesn't list.</summary>
    static T Zero<T>() where T : struct => default;

    static Variable? Variable(MemberInfo member)
    {
        switch (member)
        {
            case FieldInfo f:
                return new(f.GetValue, f.IsLiteral || f.IsInitOnly ? null : f.SetValue, Parameter.Of(f.FieldType)) { Push = Pusher(f, f.FieldType, f.IsStatic) };
            case PropertyInfo p when p.GetIndexParameters().Length == 0:
                var get = p.GetMethod is { IsPublic: true } g ? MethodInvoker.Create(g) : null;
                var set = p.SetMethod is { IsPublic: true } s && !OnlyWhenMade(s) ? MethodInvoker.Create(s) : null;
                return new(
                    get == null ? null : o => get.Invoke(o),
                    set == null ? null : (o, value) => set.Invoke(o, value),
                    Parameter.Of(p.PropertyType)) { Push = get == null ? null : Pusher(p, p.PropertyType, p.GetMethod!.IsStatic) };
            case EventInfo e:
                // In "o.Changed = o.Changed + f", the "+" has already added the handler, so the assignment has nothing left to do.
                return new(o => new ScriptEvent(o, e), (_, _) => { }, Parameter.Of(typeof(ScriptEvent)));
            default:
                return null;
        }
        static bool OnlyWhenMade(MethodInfo set) => set.ReturnParameter.GetRequiredCustomModifiers().Contains(typeof(IsExternalInit));
    }

    /// <summary>
    /// Builds a function such as (l, o) => l.PushBoolean(((Owner)o).Member), which passes the member
    /// to the scripts. Null when the member is neither a number nor a flag.
    /// </summary>
    static Compiled<Action<LuaStack, object?>>? Pusher(MemberInfo member, Type type, bool isStatic) => PushOf(type) is not { } push ? null : new(() =>
    {
        var (stack, target) = (Expression.Parameter(typeof(LuaStack)), Expression.Parameter(typeof(object)));
        var value = Expression.MakeMemberAccess(isStatic ? null : Expression.Convert(target, member.DeclaringType!), member);
        return Expression.Lambda<Action<LuaStack, object?>>(Pushed(push, stack, value), stack, target).Compile();
    });

    /// <summary>The function that passes a flag or a number to the scripts without allocating an object for it; null for other types.</summary>
    public static Delegate? PushOf(Type type) => Type.GetTypeCode(type) switch
    {
        TypeCode.Boolean => static (LuaStack l, bool flag) => l.PushBoolean(flag),
        TypeCode.Single or TypeCode.Double => ScriptState.PushNumber,
        >= TypeCode.SByte and <= TypeCode.UInt64 => static (LuaStack l, long n) => l.PushInteger(n),
        _ when type == typeof(ClockTime) => ScriptState.PushNumber,
        _ => null,
    };

    public static Expression Pushed(Delegate push, Expression stack, Expression value) =>
        Expression.Invoke(Expression.Constant(push), stack, Expression.Convert(value, push.Method.GetParameters()[^1].ParameterType));

    /// <summary>The property behind the brackets of a class, as in list[1]; null when the class has none.</summary>
    public static PropertyInfo? Indexer(Type type) => indexers.TryGetValue(type, out var known) ? known : indexers[type] =
        type.GetDefaultMembers().OfType<PropertyInfo>()
            .FirstOrDefault(p => p.GetIndexParameters().Length == 1 && ScriptSurface.Shared.Shows(p));
}
