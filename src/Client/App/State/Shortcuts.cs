namespace Mox.Engine;

/// <summary>What nearly every file of the client asks. GlobalUsings.cs lets them all name it without this class.</summary>
static class Shortcuts
{
    /// <summary>The player's state: his hero, the place, the line, the locked target.</summary>
    public static GameDataMgr Data => GameDataMgr.Instance;
}
