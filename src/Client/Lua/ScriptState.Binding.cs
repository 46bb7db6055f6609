using KeraLua;
using Mox.Lua.Binding;
using LuaStack = KeraLua.Lua;

namespace Mox.Lua;

/// <summary>The functions of the client that Prelude.lua calls. Each returns true, followed by its results; after an error it returns false.</summary>
public sealed partial class ScriptState
{
    internal readonly ClientObjects Objects;
    internal readonly Handlers Handlers = new();

    readonly Dictionary<Type, ScriptTable> rules = [];
    readonly Dictionary<Type, ScriptTable> classTables = [];
    readonly List<Type> classes = [];
    readonly List<Method> methods = [];
    readonly List<Variable> variables = [];
    // The scripts use these functions, but the client's garbage collector can't see that. The list keeps them alive.
    readonly List<LuaFunction> hostFunctions = [];
    LuaFunction callMethod = null!, getVariable = null!, setVariable = null!, forget = null!;

    object[] HostFunctions()
    {
        forget = pointer => { Objects.Forget(LuaStack.FromIntPtr(pointer)); return 0; };
        callMethod = HostFunction(l => methods[Upvalue(l)].Call(this, l));
        getVariable = HostFunction(GetVariable);
        setVariable = HostFunction(SetVariable);
        // The first line of Prelude.lua takes these functions in the same order.
        Func<LuaStack, int>[] asked =
            [ReadScript, FindClass, FindMember, GetItem, SetItem, CountItems, CallHandler, MakeHandler, Operate, AreEqual, TextOf, Write];
        hostFunctions.AddRange(asked.Select(HostFunction));
        return [.. hostFunctions];
    }

    static int Upvalue(LuaStack l) => (int)l.ToInteger(LuaStack.UpValueIndex(1));

    int Answer(LuaStack l, object? value)
    {
        l.SetTop(0);
        l.PushBoolean(true);
        Push(l, value);
        return 2;
    }

    /// <summary>For the name of a script: returns its code as a function; nil when there is no such script.</summary>
    int ReadScript(LuaStack l)
    {
        var name = l.ToString(1, false);
        if (read(name) is not { } text) return Answer(l, null);
        l.PushBoolean(true);
        return l.LoadBuffer(text, "@" + name, "t") == LuaStatus.OK ? 2 : throw new ScriptException(l.ToString(-1, false));
    }

    /// <summary>Takes a full name. Returns "module" for a namespace, a table of named numbers for an enumeration, or the table of a class.</summary>
    int FindClass(LuaStack l)
    {
        var name = l.ToString(1, false);
        if (ScriptSurface.Shared.IsModule(name) && ScriptSurface.Shared.Class(name) == null) return Answer(l, "module");
        var type = ScriptSurface.Shared.Class(name);
        if (type == null && ScriptSurface.Keeps(name)) Tell(l, $"src/Client/Lua/Surface.txt does not list the class '{name}'");
        return type is { IsEnum: true } ? AnswerEnumeration(l, type) : Answer(l, type);
    }

    static int AnswerEnumeration(LuaStack l, Type type)
    {
        l.PushBoolean(true);
        l.NewTable();
        foreach (var name in Enum.GetNames(type))
        {
            l.PushInteger(Convert.ToInt64(Enum.Parse(type, name)));
            l.SetField(-2, name);
        }
        l.PushString("enumeration");
        return 3;
    }

    /// <summary>
    /// Takes the number of a class, the name of a member, and whether the member is static. Returns three values: the function, if it is a method;
    /// otherwise a getter and a setter.
    /// </summary>
    int FindMember(LuaStack l)
    {
        var (type, name, isStatic) = (classes[(int)l.ToInteger(1)], l.ToString(2, false), l.ToBoolean(3));
        var member = Members.Find(type, name, isStatic);
        if (member == null && !isStatic && !type.IsArray && Members.Indexer(type) == null) Tell(l, $"{type.Name} has no '{name}'");
        l.SetTop(0);
        l.PushBoolean(true);
        if (member is Method method)
        {
            PushClosure(l, callMethod, methods.Count);
            methods.Add(method);
        }
        else if (member is Variable variable)
        {
            l.PushNil();
            PushClosure(l, variable.Get == null ? null : getVariable, variables.Count);
            PushClosure(l, variable.Set == null ? null : setVariable, variables.Count);
            variables.Add(variable);
        }
        return l.GetTop();
    }

    /// <summary>
    /// Logs that a script asks for something that doesn't exist. The script gets nil: that may be intended, but the name may also be misspelt.
    /// </summary>
    static void Tell(LuaStack l, string slip)
    {
        const int Script = 3; // above the prelude's two functions
        l.Where(Script);
        Log.Warning(l.ToString(-1, false) + slip);
    }

    static void PushClosure(LuaStack l, LuaFunction? function, int number)
    {
        if (function == null)
        {
            l.PushNil();
            return;
        }
        l.PushInteger(number);
        l.PushCClosure(function, 1);
    }

    object? Target(LuaStack l) => l.Type(1) == LuaType.UserData ? Objects.Living(l, 1) : null;

    int GetVariable(LuaStack l)
    {
        var (variable, target) = (variables[Upvalue(l)], Target(l));
        if (variable.Push?.Function is not { } push) return Answer(l, variable.Get!(target));
        l.PushBoolean(true);
        push(l, target);
        return 2;
    }

    int SetVariable(LuaStack l)
    {
        var variable = variables[Upvalue(l)];
        variable.Set!(Target(l), ReadAs(l, 2, variable.Type));
        return Answer(l, null);
    }

    object? ReadAs(LuaStack l, int index, Parameter type) =>
        type.Fit(this, l, index) >= 0 ? type.Read(this, l, index) : throw new ArgumentException($"expected {type}, got {KindAt(l, index)}");

    /// <summary>Says in an error message what kind of value a script has passed.</summary>
    internal string KindAt(LuaStack l, int index) =>
        l.Type(index) == LuaType.UserData ? Objects.Get(l, index)!.GetType().Name : l.TypeName(index);

    int AreEqual(LuaStack l) => Answer(l, Equals(Objects.Get(l, 1), Objects.Get(l, 2)));

    int TextOf(LuaStack l) => Answer(l, Convert.ToString(Objects.Get(l, 1), CultureInfo.InvariantCulture) ?? "");

    int Write(LuaStack l)
    {
        var (isError, text) = (l.ToBoolean(1), l.ToString(2, false));
        if (Logger != null) Logger.Log(text, "", isError ? ScriptLogType.Error : ScriptLogType.Log);
        else if (isError) Log.Error(text);
        else Log.Info(text);
        return Answer(l, null);
    }

    void PushRules(LuaStack l, Type type)
    {
        if (!rules.TryGetValue(type, out var table))
            rules[type] = table = (ScriptTable)makeRules.Call(NumberOf(type), type.Name, forget)![0]!;
        Push(l, table);
    }

    int NumberOf(Type type)
    {
        classes.Add(type);
        return classes.Count - 1;
    }

    /// <summary>Passes a class to the scripts: as the table of its static members.</summary>
    void PushClass(LuaStack l, Type type)
    {
        if (!classTables.TryGetValue(type, out var table))
            classTables[type] = table = (ScriptTable)makeClass.Call(NumberOf(type), ScriptSurface.Shared.NameOf(type))![0]!;
        Push(l, table);
    }

    /// <summary>The class that a script's table represents; null if none.</summary>
    internal Type? ClassAt(LuaStack l, int index)
    {
        if (l.GetMetaField(index, "__class") != LuaType.Number) return null;
        var number = (int)l.ToInteger(-1);
        l.Pop(1);
        return classes[number];
    }
}
