using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using KeraLua;
using LuaStack = KeraLua.Lua;

namespace Mox.Lua.Binding;

/// <summary>
/// The client's objects that scripts are using. As long as a script holds an object, it always gets the
/// same value for it. Two handlers with the same method and receiver count as the same object.
/// </summary>
sealed class ClientObjects(Action<LuaStack, Type> pushRules)
{
    readonly List<object?> held = [];
    readonly Stack<int> free = new();
    readonly Dictionary<object, int> numbers = new(new SameObject());
    int values;

    public void Open(LuaStack l)
    {
        // This table finds the script's value for an object by the object's number. It is a weak table, so it doesn't keep the value alive.
        l.NewTable();
        l.NewTable();
        l.PushString("v");
        l.SetField(-2, "__mode");
        l.SetMetaTable(-2);
        values = l.Ref(LuaRegistry.Index);
    }

    public void Push(LuaStack l, object o)
    {
        l.RawGetInteger(LuaRegistry.Index, values);
        if (numbers.TryGetValue(o, out var number))
        {
            if (l.RawGetInteger(-1, number) == LuaType.UserData)
            {
                l.Remove(-2);
                return;
            }
            l.Pop(1);
        }

        var memory = l.NewUserData(sizeof(int));
        // The number is chosen only now, since allocating memory may have made the scripts' garbage collector free some.
        if (!free.TryPop(out number))
        {
            number = held.Count;
            held.Add(null);
        }
        Marshal.WriteInt32(memory, number);
        held[number] = o;
        if (!o.GetType().IsValueType) numbers[o] = number;
        pushRules(l, o.GetType());
        l.SetMetaTable(-2);
        l.PushCopy(-1);
        l.RawSetInteger(-3, number);
        l.Remove(-2);
    }

    public object? Get(LuaStack l, int index) => held[Marshal.ReadInt32(l.ToUserData(index))];

    /// <summary>Returns the object whose member a script wants to use. Fails if the object has been destroyed, since it then has no members.</summary>
    public object Living(LuaStack l, int index)
    {
        var o = Get(l, index)!;
        return o is EngineObject { IsDestroyed: true } ? throw new InvalidOperationException($"the {o.GetType().Name} is destroyed") : o;
    }

    /// <summary>Called by the scripts' garbage collector when no script holds an object any more.</summary>
    public void Forget(LuaStack l)
    {
        var number = Marshal.ReadInt32(l.ToUserData(1));
        if (held[number] is { } o && numbers.TryGetValue(o, out var current) && current == number) numbers.Remove(o);
        held[number] = null;
        free.Push(number);
    }

    sealed class SameObject : IEqualityComparer<object>
    {
        public new bool Equals(object? a, object? b) => a is Delegate ? a.Equals(b) : ReferenceEquals(a, b);
        public int GetHashCode(object o) => o is Delegate ? o.GetHashCode() : RuntimeHelpers.GetHashCode(o);
    }
}
