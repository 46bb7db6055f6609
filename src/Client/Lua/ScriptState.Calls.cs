using KeraLua;
using LuaStack = KeraLua.Lua;

namespace Mox.Lua;

public sealed partial class ScriptState
{
    /// <summary>How many places on the stack are kept free for converting values.</summary>
    const int SpareStack = 20;

    /// <summary>The client's own error that made a script fail. It is kept here, since only its text gets through the scripts.</summary>
    Exception? clientError;
    string? trace;
    int depth;
    readonly Dictionary<string, byte[]> functionNames = [];

    internal object?[]? Call(ScriptFunction function, ScriptTable? self, ReadOnlySpan<object?> args)
    {
        // When the game ends, handlers may still be called after the scripts have gone.
        if (IsClosed) return null;
        ReleaseDropped();
        var l = stack;
        var top = l.GetTop();
        l.PushCFunction(keepTrace);
        Push(l, function);
        if (self != null) Push(l, self);
        return Finish(l, top, args);
    }

    /// <summary>Calls a table's function by name, if there is one. This happens many times in every frame, so no object is made for the function.</summary>
    internal object?[]? Call(ScriptTable table, string name, ScriptTable? self, ReadOnlySpan<object?> args)
    {
        if (!table.Alive()) return null;
        ReleaseDropped();
        var l = stack;
        var top = l.GetTop();
        l.PushCFunction(keepTrace);
        Push(l, getField);
        Push(l, table);
        l.PushBuffer(functionNames.TryGetValue(name, out var bytes) ? bytes : functionNames[name] = l.Encoding.GetBytes(name));
        if (l.PCall(2, 1, top + 1) != LuaStatus.OK) throw Failure(l, top);
        if (!l.IsFunction(-1))
        {
            l.SetTop(top);
            return null;
        }
        if (self != null) Push(l, self);
        return Finish(l, top, args);
    }

    /// <summary>
    /// Calls a function that is on the stack, and removes everything above <paramref name="top"/>. The error handler has to be there first, then the
    /// function, and perhaps its first argument.
    /// </summary>
    object?[]? Finish(LuaStack l, int top, ReadOnlySpan<object?> args)
    {
        depth++;
        try
        {
            if (!l.CheckStack(args.Length + SpareStack)) throw new ScriptException("too many values");
            foreach (var arg in args) Push(l, arg);
            if (l.PCall(l.GetTop() - top - 2, -1, top + 1) != LuaStatus.OK) throw Failure(l, top);
            var count = l.GetTop() - top - 1;
            var results = count == 0 ? null : new object?[count];
            for (var i = 0; i < count; i++) results![i] = Pull(l, top + 2 + i);
            return results;
        }
        finally
        {
            l.SetTop(top);
            depth--;
        }
    }

    ScriptException Failure(LuaStack l, int top)
    {
        var text = l.Type(-1) is LuaType.String or LuaType.Number ? l.ToString(-1, false) : $"a script raised a {l.TypeName(-1)}";
        l.SetTop(top);
        var cause = clientError != null && text.Contains(clientError.Message) ? clientError : null;
        var error = new ScriptException(text, trace, cause);
        (clientError, trace) = (null, null);
        return error;
    }

    static readonly LuaFunction keepTrace = pointer =>
    {
        if (Current is not { } state) return 1;
        var l = LuaStack.FromIntPtr(pointer);
        l.Traceback(l, "", 1);
        state.trace = l.ToString(-1, false).TrimStart();
        l.Pop(1);
        return 1;
    };

    /// <summary>
    /// Wraps a function of the client so that scripts can call it. An exception must not pass through the script interpreter, so the wrapper returns
    /// false, the error's text, and whether that text says where it happened; Prelude.lua then raises the error.
    /// </summary>
    LuaFunction HostFunction(Func<LuaStack, int> body) => pointer =>
    {
        var before = stack;
        var l = pointer == before.Handle ? before : LuaStack.FromIntPtr(pointer);
        stack = l;
        try
        {
            return body(l);
        }
        catch (Exception e)
        {
            l.SetTop(0);
            if (e is not ScriptException) clientError = e;
            l.PushBoolean(false);
            l.PushString(e.Message);
            l.PushBoolean(e is ScriptException);
            return 3;
        }
        finally { stack = before; }
    };
}

/// <summary>An error in a script. Its text begins with the file and the line.</summary>
public sealed class ScriptException(string text, string? trace = null, Exception? cause = null) : Exception(text, cause)
{
    /// <summary>The calls within the scripts. If the error came from the client, the client's own calls follow.</summary>
    public override string? StackTrace => trace == null ? base.StackTrace : $"{trace}\n{InnerException?.StackTrace}".TrimEnd();
}
