using System.Collections.Concurrent;
using System.IO;
using System.Text;
using KeraLua;
using Mox.Lua.Binding;
using LuaStack = KeraLua.Lua;

namespace Mox.Lua;

/// <summary>
/// The client's only script interpreter, to be used on the main thread. Other code only needs this class, <see cref="ScriptTable"/> and
/// <see cref="ScriptFunction"/>. Errors in scripts reach the caller as a <see cref="ScriptException"/>.
/// </summary>
public sealed partial class ScriptState : IDisposable
{
    readonly LuaStack main = new(openLibs: true) { Encoding = Encoding.UTF8 };
    readonly Func<string, byte[]?> read;
    readonly ConcurrentQueue<int> dropped = new();
    readonly ScriptFunction require, getField, setField, lengthOf, makeRules, makeClass;

    /// <summary>The interpreter's stack that is in use: the main one, or that of a script's coroutine while it calls the client.</summary>
    LuaStack stack;

    ScriptState(Func<string, byte[]?> read)
    {
        this.read = read;
        stack = main;
        Objects = new ClientObjects(PushRules);
        Objects.Open(main);
        using var prelude = new StreamReader(typeof(ScriptState).Assembly.GetManifestResourceStream("Prelude.lua")!);
        var made = Run(Encoding.UTF8.GetBytes(prelude.ReadToEnd()), "Prelude.lua", HostFunctions())!;
        // The last lines of Prelude.lua return these functions in the same order.
        require = (ScriptFunction)made[0]!;
        getField = (ScriptFunction)made[1]!;
        setField = (ScriptFunction)made[2]!;
        lengthOf = (ScriptFunction)made[3]!;
        makeRules = (ScriptFunction)made[4]!;
        makeClass = (ScriptFunction)made[5]!;
    }

    /// <summary>The interpreter that is running; null before <see cref="Start"/>.</summary>
    public static ScriptState? Current { get; private set; }

    /// <summary>Starts a new interpreter. Tables and functions of an earlier one can't be used any more.</summary>
    /// <param name="reader">For tests: returns the text of a script by its name. Without it, <see cref="FileUtils.LoadLuaFile"/> does.</param>
    public static ScriptState Start(Func<string, byte[]?>? reader = null)
    {
        Current?.Dispose();
        var state = Current = new ScriptState(reader ?? FileUtils.LoadLuaFile);
        Singletons.OnReset(state.Dispose);
        return state;
    }

    /// <summary>Receives what the scripts print. If this is null, the engine's log receives it.</summary>
    public static IScriptLogger? Logger { get; set; }

    public bool IsClosed { get; private set; }

    public void Dispose()
    {
        if (IsClosed) return;
        if (depth > 0) throw new InvalidOperationException("a script is running");
        IsClosed = true;
        if (Current == this) Current = null;
        main.Dispose();
    }

    /// <summary>Runs a script file. The file is read again each time.</summary>
    public object?[]? RunFile(string name) =>
        Run(Read(name), name.EndsWith(".lua", StringComparison.OrdinalIgnoreCase) ? name : name + ".lua");

    /// <param name="name">The name that error messages give instead of a file.</param>
    public object?[]? RunText(string text, string name = "text") => Run(Encoding.UTF8.GetBytes(text), name);

    /// <summary>Returns the value of a module. Its file is run only the first time.</summary>
    public object? Require(string module) => require.Call(module)?[0];

    /// <summary>Frees the memory that the scripts no longer use. This takes a while, so it is done between scenes.</summary>
    public void Collect()
    {
        ReleaseDropped();
        main.GarbageCollector(LuaGC.Collect, 0);
    }

    /// <summary>How much memory the scripts use, in bytes.</summary>
    public long Memory => main.GarbageCollector(LuaGC.Count, 0) * 1024L;

    /// <summary>The table of the scripts' global variables.</summary>
    public ScriptTable Globals => globals ??= (ScriptTable)RunText("return _G")![0]!;
    ScriptTable? globals;

    byte[] Read(string name) => read(name) ?? throw new ScriptException($"script '{name}' not found");

    object?[]? Run(byte[] text, string name, params object?[] args)
    {
        var l = stack;
        var top = l.GetTop();
        l.PushCFunction(keepTrace);
        if (l.LoadBuffer(text, "@" + name, "t") != LuaStatus.OK) throw Failure(l, top);
        return Finish(l, top, args);
    }
}
