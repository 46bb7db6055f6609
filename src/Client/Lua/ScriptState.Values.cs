using KeraLua;
using Mox.Lua.Binding;
using LuaStack = KeraLua.Lua;

namespace Mox.Lua;

public sealed partial class ScriptState
{
    /// <summary>
    /// Numbers, texts, booleans and script values go over as such, enumerations as numbers; everything else stays the client's own object.
    /// What was destroyed arrives as nil.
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
            case decimal n: PushNumber(l, (double)n); break;
            // All 64 bits of an id survive: as an unsigned number it comes back the same.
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

    /// <summary>Whole numbers read "100" in texts, not "100.0".</summary>
    internal static void PushNumber(LuaStack l, double n)
    {
        if (n == Math.Floor(n) && Math.Abs(n) < 1L << 53) l.PushInteger((long)n);
        else l.PushNumber(n);
    }

    /// <summary>The client's view of a script value: whole numbers are long, others double.</summary>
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

    /// <summary>Lets go of a script value at the next chance. May be called on any thread, as the garbage collector does.</summary>
    internal void DropLater(int id) => dropped.Enqueue(id);

    void ReleaseDropped()
    {
        while (dropped.TryDequeue(out var id)) main.Unref(LuaRegistry.Index, id);
    }

    // Fields are read and written by script functions: a table may have its own rules, and these may fail.
    internal object? GetField(ScriptTable table, object key) => table.Alive() ? getField.Call(table, key)?[0] : null;
    internal void SetField(ScriptTable table, object key, object? value) { if (table.Alive()) setField.Call(table, key, value); }
    internal int LengthOf(ScriptTable table) => table.Alive() ? Convert.ToInt32(lengthOf.Call(table)![0]) : 0;
}
