using System.Globalization;
using KeraLua;
using Mox.Lua.Binding;
using LuaStack = KeraLua.Lua;

namespace Mox.Lua;

public sealed partial class ScriptState
{
    readonly ClientObjects objects;
    readonly Dictionary<Type, ScriptTable> rules = [];
    readonly List<LuaFunction> hostFunctions = [];
    readonly LuaFunction forget;

    object[] HostFunctions()
    {
        // The scripts hold no reference to these that the collector could see.
        hostFunctions.AddRange([HostFunction(ReadScript), HostFunction(CallHandler), HostFunction(TextOf)]);
        return [.. hostFunctions];
    }

    int ReadScript(LuaStack l)
    {
        var name = l.ToString(1, false);
        var text = read(name) ?? throw new ScriptException($"script '{name}' not found");
        l.PushBoolean(true);
        return l.LoadBuffer(text, "@" + name, "t") == LuaStatus.OK ? 2 : throw new ScriptException(l.ToString(-1, false));
    }

    int CallHandler(LuaStack l)
    {
        if (objects.Get(l, 1) is not Delegate handler) throw new InvalidOperationException("this client object is no function");
        var parameters = handler.Method.GetParameters();
        var args = new object?[parameters.Length];
        for (var i = 0; i < args.Length; i++) args[i] = Pull(l, i + 2);
        var result = handler.DynamicInvoke(args);
        l.PushBoolean(true);
        if (handler.Method.ReturnType == typeof(void)) return 1;
        Push(l, result);
        return 2;
    }

    int TextOf(LuaStack l)
    {
        l.PushBoolean(true);
        l.PushString(Convert.ToString(objects.Get(l, 1), CultureInfo.InvariantCulture) ?? "");
        return 2;
    }

    void PushRules(LuaStack l, Type type)
    {
        if (!rules.TryGetValue(type, out var table))
        {
            table = (ScriptTable)makeRules.Call(type.Name)![0]!;
            rules[type] = table;
            Push(l, table);
            l.PushCFunction(forget);
            l.SetField(-2, "__gc");
            return;
        }
        Push(l, table);
    }
}
