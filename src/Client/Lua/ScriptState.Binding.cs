using System.Globalization;
using System.Linq;
using System.Reflection;
using KeraLua;
using Mox.Lua.Binding;
using LuaStack = KeraLua.Lua;

namespace Mox.Lua;

/// <summary>What the prelude asks of the client. Each answer begins with true.</summary>
public sealed partial class ScriptState
{
    internal readonly ClientObjects Objects;
    internal readonly Handlers Handlers = new();

    readonly Dictionary<Type, ScriptTable> rules = [];
    readonly Dictionary<Type, ScriptTable> classTables = [];
    readonly List<Type> classes = [];
    readonly List<Method> methods = [];
    readonly List<Variable> variables = [];
    readonly Dictionary<(Type, string), Method?> special = [];
    // The scripts' references to these are out of the collector's sight.
    readonly List<LuaFunction> hostFunctions = [];
    LuaFunction callMethod = null!, getVariable = null!, setVariable = null!, forget = null!;

    object[] HostFunctions()
    {
        forget = pointer => { Objects.Forget(LuaStack.FromIntPtr(pointer)); return 0; };
        callMethod = HostFunction(l => methods[Upvalue(l)].Call(this, l));
        getVariable = HostFunction(GetVariable);
        setVariable = HostFunction(SetVariable);
        Func<LuaStack, int>[] asked = [ReadScript, FindClass, FindMember, GetItem, SetItem, CountItems, CallHandler, MakeHandler, Operate, AreEqual, TextOf, Write];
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

    int ReadScript(LuaStack l)
    {
        var name = l.ToString(1, false);
        var text = Read(name);
        l.PushBoolean(true);
        return l.LoadBuffer(text, "@" + name, "t") == LuaStatus.OK ? 2 : throw new ScriptException(l.ToString(-1, false));
    }

    /// <summary>A full name → "module", a table of named numbers and their kind, or a class's table.</summary>
    int FindClass(LuaStack l)
    {
        var name = l.ToString(1, false);
        if (ScriptSurface.Shared.IsModule(name) && ScriptSurface.Shared.Class(name) == null) return Answer(l, "module");
        if (ScriptSurface.Shared.Constants(name) is { } constants) return AnswerConstants(l, constants, "constants");
        var type = ScriptSurface.Shared.Class(name);
        if (type is not { IsEnum: true }) return Answer(l, type);
        return AnswerConstants(l, Enum.GetNames(type).Select(n => KeyValuePair.Create(n, Convert.ToInt64(Enum.Parse(type, n)))), "enumeration");
    }

    static int AnswerConstants(LuaStack l, IEnumerable<KeyValuePair<string, long>> constants, string kind)
    {
        l.PushBoolean(true);
        l.NewTable();
        foreach (var (key, value) in constants) { l.PushInteger(value); l.SetField(-2, key); }
        l.PushString(kind);
        return 3;
    }

    /// <summary>Class number, name, whether of the class itself → function, getter, setter; nil for what isn't there.</summary>
    int FindMember(LuaStack l)
    {
        var member = Members.Find(classes[(int)l.ToInteger(1)], l.ToString(2, false), l.ToBoolean(3));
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
            if (variable.Get == null) l.PushNil(); else PushClosure(l, getVariable, variables.Count);
            if (variable.Set == null) l.PushNil(); else PushClosure(l, setVariable, variables.Count);
            variables.Add(variable);
        }
        return l.GetTop();
    }

    static void PushClosure(LuaStack l, LuaFunction function, int number)
    {
        l.PushInteger(number);
        l.PushCClosure(function, 1);
    }

    object? Target(LuaStack l) => l.Type(1) == LuaType.UserData ? Objects.Living(l, 1) : null;

    int GetVariable(LuaStack l) => Answer(l, variables[Upvalue(l)].Get!(Target(l)));

    int SetVariable(LuaStack l)
    {
        var variable = variables[Upvalue(l)];
        variable.Set!(Target(l), ReadAs(l, 2, variable.Type));
        return Answer(l, null);
    }

    object? ReadAs(LuaStack l, int index, Parameter type) => type.Fit(this, l, index) >= 0 ? type.Read(this, l, index)
        : throw new ArgumentException($"wants {type}, not {(l.Type(index) == LuaType.UserData ? Objects.Get(l, index)!.GetType().Name : l.TypeName(index))}");

    int GetItem(LuaStack l)
    {
        var target = Target(l)!;
        if (target is Array array) return Answer(l, array.GetValue((int)l.ToInteger(2)));
        // A name that the object doesn't have is simply not there; a dictionary answers for its keys.
        if (Members.Indexer(target.GetType()) is not { } indexer) return Answer(l, null);
        var key = Parameter.Of(indexer.GetIndexParameters()[0].ParameterType);
        if (key.Fit(this, l, 2) < 0) return Answer(l, null);
        var k = key.Read(this, l, 2);
        return Answer(l, target is System.Collections.IDictionary map ? map[k!] : indexer.GetValue(target, [k]));
    }

    int SetItem(LuaStack l)
    {
        var target = Target(l)!;
        if (target is Array array) array.SetValue(ReadAs(l, 3, Parameter.Of(array.GetType().GetElementType()!)), (int)l.ToInteger(2));
        else if (Members.Indexer(target.GetType()) is { SetMethod.IsPublic: true } indexer)
            indexer.SetValue(target, ReadAs(l, 3, Parameter.Of(indexer.PropertyType)), [ReadAs(l, 2, Parameter.Of(indexer.GetIndexParameters()[0].ParameterType))]);
        else throw new ArgumentException($"{target.GetType().Name} has no '{Pull(l, 2)}' that can be set");
        return Answer(l, null);
    }

    int CountItems(LuaStack l) => Answer(l, Target(l) is System.Collections.ICollection items ? items.Count : 0);

    int CallHandler(LuaStack l)
    {
        if (Objects.Get(l, 1) is not Delegate handler) throw new InvalidOperationException("this client object is no function");
        return Special(handler.GetType(), "Invoke")!.Call(this, l);
    }

    /// <summary>Class number of a callback type, a script function and perhaps a table that it gets first → the handler.</summary>
    int MakeHandler(LuaStack l)
    {
        var type = classes[(int)l.ToInteger(1)];
        if (!type.IsSubclassOf(typeof(Delegate))) throw new InvalidOperationException($"{type.Name} can't be called; write {type.Name}.New(…)");
        if (Pull(l, 2) is not ScriptFunction function) throw new ArgumentException($"{type.Name} wants a function");
        return Answer(l, Handlers.Make(type, new ScriptCallback(function, Pull(l, 3) as ScriptTable)));
    }

    /// <summary>Operators and the call of a handler: not members by name, but found like them.</summary>
    Method? Special(Type type, string name)
    {
        if (special.TryGetValue((type, name), out var known)) return known;
        var forms = type.GetMember(name, BindingFlags.Public | BindingFlags.Static | BindingFlags.Instance | BindingFlags.FlattenHierarchy).OfType<MethodInfo>().ToArray();
        return special[(type, name)] = forms.Length == 0 ? null : new Method(name, forms, null);
    }

    /// <summary>Operator name and its one or two values.</summary>
    int Operate(LuaStack l)
    {
        var name = l.ToString(1, false);
        l.Remove(1);
        object? a = Pull(l, 1), b = Pull(l, 2);
        if (a is Delegate or ScriptEvent) return Answer(l, Combine(l, a, name == "op_Addition"));
        foreach (var type in new[] { a?.GetType(), b?.GetType() })
            if (type != null && Special(type, name) is { } method)
            {
                if (name == "op_UnaryNegation") l.SetTop(1);
                return method.Call(this, l);
            }
        throw new ArgumentException($"{(a ?? b)?.GetType().Name} has no {name[3..].ToLowerInvariant()}");
    }

    object? Combine(LuaStack l, object handlers, bool add)
    {
        var type = handlers is ScriptEvent e ? e.HandlerType : handlers.GetType();
        var other = (Delegate)ReadAs(l, 2, Parameter.Of(type))!;
        if (handlers is ScriptEvent source) return add ? source.Add(other) : source.Remove(other);
        return add ? Delegate.Combine((Delegate)handlers, other) : Delegate.Remove((Delegate)handlers, other);
    }

    int AreEqual(LuaStack l)
    {
        l.PushBoolean(true);
        l.PushBoolean(Equals(Objects.Get(l, 1), Objects.Get(l, 2)));
        return 2;
    }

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
        if (!rules.TryGetValue(type, out var table)) rules[type] = table = (ScriptTable)makeRules.Call(NumberOf(type), type.Name, forget)![0]!;
        Push(l, table);
    }

    int NumberOf(Type type)
    {
        classes.Add(type);
        return classes.Count - 1;
    }

    /// <summary>A class goes to scripts as the table of its static members.</summary>
    void PushClass(LuaStack l, Type type)
    {
        if (!classTables.TryGetValue(type, out var table)) classTables[type] = table = (ScriptTable)makeClass.Call(NumberOf(type), ScriptSurface.Shared.NameOf(type))![0]!;
        Push(l, table);
    }

    /// <summary>The class behind a class table; null for other tables.</summary>
    internal Type? ClassAt(LuaStack l, int index)
    {
        if (l.GetMetaField(index, "__class") != LuaType.Number) return null;
        var number = (int)l.ToInteger(-1);
        l.Pop(1);
        return classes[number];
    }
}
