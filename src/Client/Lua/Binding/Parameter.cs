using KeraLua;
using LuaStack = KeraLua.Lua;

namespace Mox.Lua.Binding;

/// <summary>Converts the values of scripts to one type of the client.</summary>
sealed class Parameter
{
    enum Kind { Any, Flag, Whole, Fraction, Text, Table, Function, Handler, Class, List, Map, Object }

    /// <summary>How well a script's value fits the type. Scripts call the overload with the highest total. A text never counts as a number.</summary>
    public const int No = -1, AsLastResort = 0, Barely = 1, Fairly = 2, Well = 3, Exactly = 4;

    static readonly Dictionary<Type, Parameter> known = [];

    const int RecentNumbers = 64;

    static readonly object True = true, False = false;

    readonly Kind kind;
    readonly TypeCode code;
    readonly bool takesNil;
    readonly Type type;
    readonly Parameter? item;
    (long Number, object? Box)[]? recent;

    public static Parameter Of(Type type)
    {
        if (type.IsByRef) type = type.GetElementType()!;
        if (known.TryGetValue(type, out var parameter)) return parameter;
        return known[type] = new Parameter(type);
    }

    Parameter(Type declared)
    {
        type = Nullable.GetUnderlyingType(declared) ?? declared;
        takesNil = !type.IsValueType || type != declared;
        code = Type.GetTypeCode(type);
        kind = KindOf(type);
        if (kind == Kind.List) item = Of(type.IsArray ? type.GetElementType()! : type.GetGenericArguments()[0]);
        if (kind == Kind.Map) item = Of(type.GetGenericArguments()[1]);
    }

    static Kind KindOf(Type type) => Type.GetTypeCode(type) switch
    {
        TypeCode.Boolean => Kind.Flag,
        TypeCode.Single or TypeCode.Double or TypeCode.Decimal => Kind.Fraction,
        >= TypeCode.SByte and <= TypeCode.UInt64 => Kind.Whole,
        TypeCode.String or TypeCode.Char => Kind.Text,
        _ when type == typeof(object) => Kind.Any,
        _ when type == typeof(ScriptTable) => Kind.Table,
        _ when type == typeof(ScriptFunction) => Kind.Function,
        _ when type == typeof(Type) => Kind.Class,
        _ when type.IsSubclassOf(typeof(Delegate)) => Kind.Handler,
        _ when type.IsArray || IsGeneric(type, typeof(List<>), typeof(IList<>), typeof(IEnumerable<>), typeof(IReadOnlyList<>)) => Kind.List,
        _ when IsGeneric(type, typeof(Dictionary<,>)) => Kind.Map,
        _ => Kind.Object,
    };

    static bool IsGeneric(Type type, params Type[] definitions) => type.IsGenericType && definitions.Contains(type.GetGenericTypeDefinition());

    public int Fit(ScriptState state, LuaStack l, int index)
    {
        var given = l.Type(index);
        if (given is LuaType.Nil or LuaType.None) return takesNil ? Well : kind == Kind.Flag ? Barely : No;
        if (kind == Kind.Any) return Barely;
        if (given == LuaType.UserData)
        {
            var o = state.Objects.Get(l, index);
            return o?.GetType() == type ? Exactly : type.IsInstanceOfType(o) ? Well : No;
        }
        return (kind, given) switch
        {
            (Kind.Whole, LuaType.Number) => type.IsEnum || !l.IsInteger(index) ? Barely : Well,
            (Kind.Fraction, LuaType.Number) => l.IsInteger(index) ? Fairly : Exactly,
            (Kind.Text, LuaType.Number) => AsLastResort,
            (Kind.Text, LuaType.String) or (Kind.Flag, LuaType.Boolean) => Exactly,
            (Kind.Table, LuaType.Table) or (Kind.Function, LuaType.Function) => Exactly,
            (Kind.Handler, LuaType.Function) or (Kind.List or Kind.Map, LuaType.Table) => Well,
            (Kind.Class, LuaType.Table) => state.ClassAt(l, index) == null ? No : Exactly,
            _ => No,
        };
    }

    /// <summary>Converts the script's value to this type. Call this only if <see cref="Fit"/> has found that the value fits.</summary>
    public object? Read(ScriptState state, LuaStack l, int index)
    {
        var given = l.Type(index);
        if (given is LuaType.Nil or LuaType.None) return kind == Kind.Flag ? False : null;
        if (given == LuaType.UserData) return state.Objects.Get(l, index) is var o and not EngineObject { IsDestroyed: true } ? o : null;
        return kind switch
        {
            Kind.Flag => Flag(l.ToBoolean(index)),
            Kind.Whole => Whole(l.IsInteger(index) ? l.ToInteger(index) : checked((long)l.ToNumber(index))),
            Kind.Fraction => Fraction(l.ToNumber(index)),
            Kind.Text => Text(l, index),
            Kind.Handler => state.Handlers.Make(type, (ScriptFunction)state.Pull(l, index)!, l.ToPointer(index)),
            Kind.Class => state.ClassAt(l, index),
            Kind.List => ReadList(state, l, index),
            Kind.Map => ReadMap(state, l, index),
            _ => state.Pull(l, index),
        };
    }

    /// <summary>Returns the flag as an object without allocating a new one.</summary>
    public static object Flag(bool value) => value ? True : False;

    object Text(LuaStack l, int index)
    {
        l.PushCopy(index); // reading a number as text would change it in place
        var text = ScriptText.Read(l, -1);
        l.Pop(1);
        return code == TypeCode.Char ? text[0] : text;
    }

    object Fraction(double n) => code switch
    {
        TypeCode.Single => (object)(float)n,
        TypeCode.Double => n,
        _ => (decimal)n,
    };

    /// <summary>Keeps the latest numbers as objects, since scripts pass the same few ids in every frame.</summary>
    object Whole(long n)
    {
        ref var known = ref (recent ??= new (long, object?)[RecentNumbers])[n & RecentNumbers - 1];
        if (known.Box == null || known.Number != n) known = (n, Box(n));
        return known.Box;
    }

    object Box(long n)
    {
        if (type.IsEnum) return Enum.ToObject(type, n);
        return code switch
        {
            TypeCode.Int32 => checked((int)n),
            TypeCode.UInt32 => checked((uint)n),
            TypeCode.Int64 => n,
            TypeCode.UInt64 => unchecked((ulong)n),
            _ => Convert.ChangeType(n, code, CultureInfo.InvariantCulture),
        };
    }

    object ReadList(ScriptState state, LuaStack l, int index)
    {
        var items = Array.CreateInstance(item!.type, (int)l.RawLen(index));
        for (var i = 0; i < items.Length; i++)
        {
            l.RawGetInteger(index, i + 1);
            items.SetValue(item.ReadItem(state, l), i);
        }
        return type.IsArray || type.IsInterface ? items : Activator.CreateInstance(type, items)!;
    }

    object ReadMap(ScriptState state, LuaStack l, int index)
    {
        var map = (IDictionary)Activator.CreateInstance(type)!;
        var key = Of(type.GetGenericArguments()[0]);
        l.PushNil();
        while (l.Next(index))
        {
            l.PushCopy(-2);
            var k = key.ReadItem(state, l)!;
            map[k] = item!.ReadItem(state, l);
        }
        return map;
    }

    /// <summary>Reads an item of a list or a table from the top of the stack, and removes it there.</summary>
    object? ReadItem(ScriptState state, LuaStack l)
    {
        var index = l.GetTop();
        if (Fit(state, l, index) < 0) throw new ArgumentException($"a list item should be {this}, not {l.TypeName(index)}");
        var value = Read(state, l, index);
        l.SetTop(index - 1);
        return value;
    }

    /// <summary>Converts a value that a script function has returned to this type.</summary>
    public object? From(object? value) => value switch
    {
        null => type.IsValueType && !takesNil ? Activator.CreateInstance(type) : null,
        long n when kind == Kind.Whole => Whole(n),
        long or double when kind is Kind.Whole or Kind.Fraction => Convert.ChangeType(value, code, CultureInfo.InvariantCulture),
        _ when type.IsInstanceOfType(value) => value,
        _ when kind == Kind.Flag => true,
        _ => throw new InvalidCastException($"the script returned {value.GetType().Name}, not {this}"),
    };

    public override string ToString() => kind switch
    {
        Kind.Flag => "a boolean",
        Kind.Whole => "a whole number",
        Kind.Fraction => "a number",
        Kind.Text => "a text",
        Kind.Handler or Kind.Function => "a function",
        Kind.List or Kind.Map or Kind.Table => "a table",
        Kind.Class => "a class",
        _ => type.Name,
    };
}
