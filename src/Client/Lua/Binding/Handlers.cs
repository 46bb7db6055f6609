using System.Linq.Expressions;
using System.Reflection;

namespace Mox.Lua.Binding;

using Expression = System.Linq.Expressions.Expression;

/// <summary>
/// Turns script functions into handlers for the client's events and callbacks. While the client keeps a handler, the same function gives the same
/// handler again, so that a script can remove it by passing the function.
/// </summary>
sealed class Handlers
{
    readonly Dictionary<(Type, IntPtr), WeakReference<Delegate>> made = [];
    readonly Dictionary<Type, Func<ScriptCallback, Delegate>> makers = [];
    int sweepAt = 256;

    /// <param name="identity">The address of the function in memory. No other function has it while this one is held.</param>
    public Delegate Make(Type type, ScriptFunction function, IntPtr identity)
    {
        if (made.TryGetValue((type, identity), out var known) && known.TryGetTarget(out var handler)) return handler;
        handler = Make(type, new ScriptCallback(function, null));
        made[(type, identity)] = new WeakReference<Delegate>(handler);
        if (made.Count > sweepAt) Sweep();
        return handler;
    }

    public Delegate Make(Type type, ScriptCallback callback)
    {
        if (!makers.TryGetValue(type, out var maker)) makers[type] = maker = Compile(type);
        return maker(callback);
    }

    void Sweep()
    {
        foreach (var (key, handler) in made.ToArray())
            if (!handler.TryGetTarget(out _)) made.Remove(key);
        sweepAt = Math.Max(256, made.Count * 2);
    }

    /// <summary>Builds a function that turns a script's callback into a handler of this type: callback => (a, b) => (Result)callback.Invoke([a, b])</summary>
    static Func<ScriptCallback, Delegate> Compile(Type type)
    {
        var invoke = type.GetMethod("Invoke")!;
        var callback = Expression.Parameter(typeof(ScriptCallback));
        var parameters = invoke.GetParameters().Select(p => Expression.Parameter(p.ParameterType)).ToArray();
        var args = Expression.NewArrayInit(typeof(object), parameters.Select(p => Expression.Convert(p, typeof(object))));
        var result = Expression.Constant(invoke.ReturnType, typeof(Type));
        Expression body = Expression.Call(callback, nameof(ScriptCallback.Invoke), null, args, result);
        if (invoke.ReturnType != typeof(void)) body = Expression.Convert(body, invoke.ReturnType);
        return Expression.Lambda<Func<ScriptCallback, Delegate>>(Expression.Lambda(type, body, parameters), callback).Compile();
    }
}

/// <summary>What a handler of the client calls: a script function. If there is a table, the function gets it as its first argument.</summary>
sealed class ScriptCallback(ScriptFunction function, ScriptTable? self)
{
    public object? Invoke(object?[] args, Type result)
    {
        var values = self == null ? function.Call(args) : function.CallWithSelf(self, args);
        return result == typeof(void) ? null : Parameter.Of(result).From(values?[0]);
    }
}

/// <summary>An event of a client object, as scripts see it: "o.Changed = o.Changed + f" adds a handler, "-" removes it.</summary>
sealed class ScriptEvent(object? target, EventInfo info)
{
    public Type HandlerType => info.EventHandlerType!;

    public ScriptEvent Add(Delegate handler)
    {
        info.AddEventHandler(target, handler);
        return this;
    }

    public ScriptEvent Remove(Delegate handler)
    {
        info.RemoveEventHandler(target, handler);
        return this;
    }
}
