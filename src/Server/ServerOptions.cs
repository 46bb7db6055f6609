namespace Nerrin.Server;

public sealed record ServerOptions
{
    /// <summary>0 takes any free port.</summary>
    public int Port { get; init; } = 9933;

    /// <summary>
    /// The database of the accounts; null keeps them only as long as the server lives. A ".json" of the same name is the file of an older
    /// server, whose accounts are taken over.
    /// </summary>
    public string? StateFile { get; init; }

    /// <summary>
    /// A client that stays silent for longer is disconnected. Before its log-in, a sixth of this time is enough. Clients in the background may be
    /// silent for half a minute.
    /// </summary>
    public TimeSpan Silence { get; init; } = TimeSpan.FromSeconds(60);

    /// <summary>A text that every player reads once after his log-in. It may hold the client's markup, such as &lt;item=1001&gt;.</summary>
    public string Announcement { get; init; } = "";

    /// <summary>Where a newer version of the game can be had.</summary>
    public string Download { get; init; } = "";

    /// <summary>The server takes a break when it has run for so long: it cuts all connections once. Players see a countdown before.</summary>
    public TimeSpan? BreakAfter { get; init; }

    public required GameRules Rules { get; init; }

    /// <summary>Tells the game's time and calls the ticks.</summary>
    public TimeProvider Clock { get; init; } = TimeProvider.System;

    /// <summary>If set, all random numbers are the same in every run.</summary>
    public int? Seed { get; init; }

    /// <summary>If false, new accounts begin behind the last step of the guide, and so without its tutorials.</summary>
    public bool GuidesNewcomers { get; init; } = true;

    /// <summary>Writes a line of the log. Called from any thread.</summary>
    public Action<string> Log { get; init; } = Console.WriteLine;
}
