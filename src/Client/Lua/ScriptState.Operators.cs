using System.Reflection;
using Mox.Lua.Binding;
using LuaStack = KeraLua.Lua;

namespace Mox.Lua;

// What scripts can do with the client's objects without naming a member: take items in brackets, call them, and use operators on them.
public sealed partial class ScriptState
{
    readonly Dictionary<(Type, string), Method?> special = [];

    int GetItem(LuaStack l)
    {
        var target = Target(l)!;
        if (target is Array array) return Answer(l, l.IsInteger(2) ? array.GetValue(l.ToInteger(2)) : null);
        // An object without items has none of that name, so the script gets nil.
        if (Members.Indexer(target.GetType()) is not { } indexer) return Answer(l, null);
        if (target is IList list && l.IsInteger(2)) return Answer(l, list[checked((int)l.ToInteger(2))]);
        var key = Parameter.Of(indexer.GetIndexParameters()[0].ParameterType);
        if (key.Fit(this, l, 2) < 0) return Answer(l, null);
        var k = key.Read(this, l, 2);
        return Answer(l, target is IDictionary map ? map[k!] : indexer.GetValue(target, BindingFlags.DoNotWrapExceptions, null, [k], null));
    }

    int SetItem(LuaStack l)
    {
        var target = Target(l)!;
        if (target is Array array)
        {
            var index = (int)ReadAs(l, 2, Parameter.Of(typeof(int)))!;
            array.SetValue(ReadAs(l, 3, Parameter.Of(array.GetType().GetElementType()!)), index);
        }
        else if (Members.Indexer(target.GetType()) is { SetMethod.IsPublic: true } indexer)
        {
            var key = ReadAs(l, 2, Parameter.Of(indexer.GetIndexParameters()[0].ParameterType));
            indexer.SetValue(target, ReadAs(l, 3, Parameter.Of(indexer.PropertyType)), BindingFlags.DoNotWrapExceptions, null, [key], null);
        }
        else throw new ArgumentException($"{target.GetType().Name} has no '{Pull(l, 2)}' that can be set");
        return Answer(l, null);
    }

    int CountItems(LuaStack l)
    {
        var count = Target(l) is ICollection items ? items.Count : 0;
        l.PushBoolean(true);
        l.PushInteger(count);
        return 2;
    }

    int CallHandler(LuaStack l)
    {
        if (Objects.Get(l, 1) is not Delegate handler) throw new InvalidOperationException("this client object isn't a function");
        return Special(handler.GetType(), "Invoke")!.Call(this, l);
    }

    /// <summary>Takes the number of a callback type, a script function, and perhaps the function's first argument (a table). Returns the handler.</summary>
    int MakeHandler(LuaStack l)
    {
        var type = classes[(int)l.ToInteger(1)];
        if (!type.IsSubclassOf(typeof(Delegate)))
            throw new InvalidOperationException($"{type.Name} can't be called; write {type.Name}.New(…)");
        if (Pull(l, 2) is not ScriptFunction function) throw new ArgumentException($"{type.Name} needs a function");
        return Answer(l, Handlers.Make(type, new ScriptCallback(function, Pull(l, 3) as ScriptTable)));
    }

    /// <summary>
    /// Finds the method behind an operator, or behind the call of a handler. Scripts can't name
    /// these, but they are called like any other method.
    /// </summary>
    Method? Special(Type type, string name)
    {
        if (special.TryGetValue((type, name), out var known)) return known;
        const BindingFlags AnyPublic = BindingFlags.Public | BindingFlags.Static | BindingFlags.Instance | BindingFlags.FlattenHierarchy;
        var forms = type.GetMember(name, AnyPublic).OfType<MethodInfo>().ToArray();
        return special[(type, name)] = forms.Length == 0 ? null : new Method(name, forms, null);
    }

    /// <summary>Takes the name of an operator and its one or two values. Returns the result.</summary>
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
}
