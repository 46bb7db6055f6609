namespace Mox.Lua;

/// <summary>The one script interpreter of the client; main thread only. The rest of the client knows only this class, <see cref="ScriptTable"/> and <see cref="ScriptFunction"/>.</summary>
public sealed partial class ScriptState;

/// <summary>A table that lives in the scripts. It goes back to them as the same table.</summary>
public sealed partial class ScriptTable;

/// <summary>A function that lives in the scripts.</summary>
public sealed partial class ScriptFunction;
