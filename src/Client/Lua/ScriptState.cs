using System.Collections.Concurrent;
using System.IO;
using System.Text;
using KeraLua;
using Mox.Lua.Binding;
using LuaStack = KeraLua.Lua;

namespace Mox.Lua;

/// <summary>
/// The one script interpreter of the client; main thread only. The rest of the client knows only this class,
/// <see cref="ScriptTable"/> and <see cref="ScriptFunction"/>. Script errors reach the caller as <see cref="ScriptException"/>.
/// </summary>
public sealed partial class ScriptState : IDisposable
{
    readonly LuaStack main = new(openLibs: true) { Encoding = Encoding.UTF8 };
    readonly Func<string, byte[]?> read;
    readonly ConcurrentQueue<int> dropped = new();
    readonly ScriptFunction require, getField, setField, lengthOf, makeRules, makeClass;

    /// <summary>The stack in use: the main one, or that of the script coroutine that is calling the client right now.</summary>
    LuaStack stack;

    ScriptState(Func<string, byte[]?> read)
    {
        this.read = read;
        stack = main;
        Objects = new ClientObjects(PushRules);
        Objects.Open(main);
        using var prelude = new StreamReader(typeof(ScriptState).Assembly.GetManifestResourceStream("Prelude.lua")!);
        var made = Run(Encoding.UTF8.GetBytes(prelude.ReadToEnd()), "Prelude.lua", HostFunctions())!;
        // The prelude's last lines return these functions in the same order.
        require = (ScriptFunction)made[0]!;
        getField = (ScriptFunction)made[1]!;
        setField = (ScriptFunction)made[2]!;
        lengthOf = (ScriptFunction)made[3]!;
        makeRules = (ScriptFunction)made[4]!;
        makeClass = (ScriptFunction)made[5]!;
    }

    /// <summary>Null until <see cref="Start"/>.</summary>
    public static ScriptState? Current { get; private set; }

    /// <summary>Makes the interpreter anew; everything held of an earlier one counts as released.</summary>
    /// <param name="reader">Gives the text of a script by name, for tests; otherwise <see cref="FileUtils.LoadLuaFile"/>.</param>
    public static ScriptState Start(Func<string, byte[]?>? reader = null)
    {
        Current?.Dispose();
        var state = Current = new ScriptState(reader ?? FileUtils.LoadLuaFile);
        Singletons.OnReset(state.Dispose);
        return state;
    }

    /// <summary>Receives what scripts print; when this is null, that goes to the engine's log.</summary>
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

    /// <summary>Runs a script file, read anew each time.</summary>
    public object?[]? RunFile(string name) =>
        Run(Read(name), name.EndsWith(".lua", StringComparison.OrdinalIgnoreCase) ? name : name + ".lua");

    /// <param name="name">Stands in error messages in place of a file.</param>
    public object?[]? RunText(string text, string name = "text") => Run(Encoding.UTF8.GetBytes(text), name);

    /// <summary>The value of a module; its file runs at the first time only.</summary>
    public object? Require(string module) => require.Call(module)?[0];

    /// <summary>Frees what the scripts no longer use; takes a while, so between scenes.</summary>
    public void Collect()
    {
        ReleaseDropped();
        main.GarbageCollector(LuaGC.Collect, 0);
    }

    /// <summary>What the scripts hold, in bytes.</summary>
    public long Memory => main.GarbageCollector(LuaGC.Count, 0) * 1024L;

    /// <summary>The scripts' global names.</summary>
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
