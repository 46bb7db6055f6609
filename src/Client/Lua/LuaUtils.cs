namespace Mox.Utils;

/// <summary>How client code runs scripts and calls their functions by name. Errors of scripts reach the caller.</summary>
public static partial class LuaUtils;
