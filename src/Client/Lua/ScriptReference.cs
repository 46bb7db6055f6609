namespace Mox.Lua;

/// <summary>A value that lives in the scripts and stays there while the client holds it. Gone when disposed, or with the interpreter.</summary>
public abstract class ScriptReference : EngineObject, IDisposable
{
    internal readonly ScriptState State;
    internal readonly int Id;

    internal ScriptReference(ScriptState state, int id) => (State, Id) = (state, id);

    ~ScriptReference() => State.DropLater(Id);

    public override bool IsDestroyed => base.IsDestroyed || State.IsClosed;

    public void Dispose()
    {
        if (base.IsDestroyed) return;
        base.IsDestroyed = true;
        GC.SuppressFinalize(this);
        State.DropLater(Id);
    }
}

/// <summary>A table that lives in the scripts. It goes back to them as the same table.</summary>
public sealed class ScriptTable : ScriptReference
{
    internal ScriptTable(ScriptState state, int id) : base(state, id) { }

    public object? this[string field]
    {
        get => State.GetField(this, field);
        set => State.SetField(this, field, value);
    }

    /// <summary>The item at a number, counted as scripts do: from 1.</summary>
    public object? this[long index]
    {
        get => State.GetField(this, index);
        set => State.SetField(this, index, value);
    }

    /// <summary>The table's length, as the operator # gives it to scripts.</summary>
    public int Length => State.LengthOf(this);

    /// <summary>The function under that name, or null when there is none or something else.</summary>
    public ScriptFunction? Function(string name) => this[name] as ScriptFunction;
}

/// <summary>A function that lives in the scripts.</summary>
public sealed class ScriptFunction : ScriptReference
{
    internal ScriptFunction(ScriptState state, int id) : base(state, id) { }

    /// <summary>The results in the function's order; null when it returns none.</summary>
    public object?[]? Call(params ReadOnlySpan<object?> args) => State.Call(this, null, args);

    /// <summary>Passes the table first, as the scripts' colon does.</summary>
    public object?[]? CallWithSelf(ScriptTable self, params ReadOnlySpan<object?> args) => State.Call(this, self, args);
}
