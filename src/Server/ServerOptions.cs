namespace Nerrin.Server;

public sealed record ServerOptions
{
    /// <summary>0 takes any free port.</summary>
    public int Port { get; init; } = 9933;

    /// <summary>The database of the accounts; null keeps them only as long as the server lives. A ".json" beside it is an older one, and is taken over.</summary>
    public string? StateFile { get; init; }

    /// <summary>A client that stays silent longer is dropped; one that has not logged in, after a sixth of it. One in the background may be silent for half a minute.</summary>
    public TimeSpan Silence { get; init; } = TimeSpan.FromSeconds(60);

    /// <summary>Every player reads it once after his log-in. It may hold the client's markup, such as &lt;item=1001&gt;.</summary>
    public string Announcement { get; init; } = "";

    /// <summary>Where a newer version of the game can be had.</summary>
    public string Download { get; init; } = "";

    /// <summary>So long after its start the server cuts all lines once. Its players see a countdown.</summary>
    public TimeSpan? BreakAfter { get; init; }

    public required GameRules Rules { get; init; }

    /// <summary>Tells the time and gives the ticks.</summary>
    public TimeProvider Clock { get; init; } = TimeProvider.System;

    /// <summary>With one, chance falls the same way in every run.</summary>
    public int? Seed { get; init; }

    /// <summary>Off, a new account begins behind the last step of the guide, and so without its tutorials.</summary>
    public bool GuidesNewcomers { get; init; } = true;

    /// <summary>Takes finished lines, from any thread.</summary>
    public Action<string> Log { get; init; } = Console.WriteLine;
}
