namespace Mox.Engine;

/// <summary>Short names for what nearly every file of the client uses. GlobalUsings.cs makes them available everywhere.</summary>
static class Shortcuts
{
    /// <summary>The player's state: his hero, the place, the connection, the locked target.</summary>
    public static GameDataMgr Data => GameDataMgr.Instance;
}
