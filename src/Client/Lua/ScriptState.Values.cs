using KeraLua;
using Mox.Lua.Binding;
using LuaStack = KeraLua.Lua;

namespace Mox.Lua;

public sealed partial class ScriptState
{
    /// <summary>
    /// Passes a value to the scripts. Numbers, texts and booleans become Lua values, enumerations become numbers, and the scripts' own values are
    /// returned to them; anything else stays an object of the client. A destroyed object becomes nil.
    /// </summary>
    internal void Push(LuaStack l, object? value)
    {
        switch (value)
        {
            case null or EngineObject { IsDestroyed: true }: l.PushNil(); break;
            case string text: ScriptText.Push(l, text); break;
            case bool flag: l.PushBoolean(flag); break;
            case float n: PushNumber(l, n); break;
            case double n: PushNumber(l, n); break;
            case ClockTime n: PushNumber(l, n); break;
            case decimal n: PushNumber(l, (double)n); break;
            // Ids may use all 64 bits. A script may see such an id as a negative number, but the client gets the same id back.
            case ulong n: l.PushInteger(unchecked((long)n)); break;
            case int n: l.PushInteger(n); break;
            case uint n: l.PushInteger(n); break;
            case char c: l.PushString(c.ToString()); break;
            case Enum or long or short or ushort or byte or sbyte: l.PushInteger(Convert.ToInt64(value)); break;
            case ScriptReference r when r.State == this: l.RawGetInteger(LuaRegistry.Index, r.Id); break;
            case LuaFunction f: l.PushCFunction(f); break;
            case Type type: PushClass(l, type); break;
            default: Objects.Push(l, value); break;
        }
    }

    /// <summary>Passes a whole number as an integer, so that scripts write it as "100" in texts, and not as "100.0".</summary>
    internal static void PushNumber(LuaStack l, double n)
    {
        if (n == Math.Floor(n) && Math.Abs(n) < 1L << 53) l.PushInteger((long)n);
        else l.PushNumber(n);
    }

    /// <summary>Takes a value from the scripts. A whole number becomes a long, any other number a double.</summary>
    internal object? Pull(LuaStack l, int index) => l.Type(index) switch
    {
        LuaType.Boolean => Parameter.Flag(l.ToBoolean(index)),
        LuaType.Number => l.IsInteger(index) ? l.ToInteger(index) : (object)l.ToNumber(index),
        LuaType.String => ScriptText.Read(l, index),
        LuaType.Table => new ScriptTable(this, Hold(l, index)),
        LuaType.Function => new ScriptFunction(this, Hold(l, index)),
        LuaType.UserData => Objects.Get(l, index),
        _ => null,
    };

    int Hold(LuaStack l, int index)
    {
        l.PushCopy(index);
        return l.Ref(LuaRegistry.Index);
    }

    /// <summary>
    /// Marks a value of the scripts to be released the next time the client calls them. Unlike the release itself, this may be called on any thread,
    /// since the garbage collector does.
    /// </summary>
    internal void DropLater(int id) => dropped.Enqueue(id);

    void ReleaseDropped()
    {
        while (dropped.TryDequeue(out var id)) main.Unref(LuaRegistry.Index, id);
    }

    // Fields are read and written through script functions, since the table may have a metatable, whose own functions may fail.
    internal object? GetField(ScriptTable table, object key) => table.Alive() ? getField.Call(table, key)?[0] : null;
    internal void SetField(ScriptTable table, object key, object? value) { if (table.Alive()) setField.Call(table, key, value); }
    internal int LengthOf(ScriptTable table) => table.Alive() ? Convert.ToInt32(lengthOf.Call(table)![0]) : 0;
}
