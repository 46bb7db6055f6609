namespace Mox.Lua;

/// <summary>A table or function of the scripts, which stays alive as long as the client holds it, or until the script interpreter closes.</summary>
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

/// <summary>A table of the scripts. If the client passes it back to them, they get the very same table.</summary>
public sealed class ScriptTable : ScriptReference
{
    internal ScriptTable(ScriptState state, int id) : base(state, id) { }

    public object? this[string field]
    {
        get => State.GetField(this, field);
        set => State.SetField(this, field, value);
    }

    /// <summary>The item with this number. As in scripts, the first item has the number 1.</summary>
    public object? this[long index]
    {
        get => State.GetField(this, index);
        set => State.SetField(this, index, value);
    }

    /// <summary>The length of the table, which scripts get with the operator #.</summary>
    public int Length => State.LengthOf(this);

    /// <summary>The table's function of that name; null when there is nothing of that name, or something else.</summary>
    public ScriptFunction? Function(string name) => this[name] as ScriptFunction;
}

/// <summary>A function of the scripts, which the client can call.</summary>
public sealed class ScriptFunction : ScriptReference
{
    internal ScriptFunction(ScriptState state, int id) : base(state, id) { }

    /// <summary>Calls the function and returns its results in order; null when it returns none.</summary>
    public object?[]? Call(params ReadOnlySpan<object?> args) => State.Call(this, null, args);

    /// <summary>Calls the function with the table as its first argument, as table:name() does in scripts.</summary>
    public object?[]? CallWithSelf(ScriptTable self, params ReadOnlySpan<object?> args) => State.Call(this, self, args);
}
