namespace Nerrin.Server;

public sealed record ServerOptions
{
    /// <summary>0 uses any free port.</summary>
    public int Port { get; init; } = 9933;

    /// <summary>The database of the accounts; if null, they last only as long as the server.</summary>
    public string? StateFile { get; init; }

    /// <summary>
    /// A client that stays silent for longer is disconnected; before it logs in, after a sixth of this time. Clients in the background
    /// may be silent for half a minute.
    /// </summary>
    public TimeSpan Silence { get; init; } = TimeSpan.FromSeconds(60);

    /// <summary>A text that every player is shown once after he logs in. It may contain the client's markup, such as &lt;item=1001&gt;.</summary>
    public string Announcement { get; init; } = "";

    /// <summary>Where players can get a newer version of the game.</summary>
    public string Download { get; init; } = "";

    /// <summary>After running for this long, the server takes a break: it cuts all connections once, after a countdown.</summary>
    public TimeSpan? BreakAfter { get; init; }

    public required GameRules Rules { get; init; }

    /// <summary>Tells the game's time and triggers the ticks.</summary>
    public TimeProvider Clock { get; init; } = TimeProvider.System;

    /// <summary>If set, all random numbers are the same in every run.</summary>
    public int? Seed { get; init; }

    /// <summary>If false, new accounts start after the last step of the guide, and so get none of its tutorials.</summary>
    public bool GuidesNewcomers { get; init; } = true;

    /// <summary>Writes a line of the log. Called from any thread.</summary>
    public Action<string> Log { get; init; } = Console.WriteLine;
}
