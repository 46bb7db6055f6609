using System;
using System.Collections.Generic;
using System.Linq;

namespace Nerrin.Server;

/// <summary>A place a hero can be in. A shared one holds everybody who enters, any other is the visitor's own.</summary>
public sealed record Raid(int Id, float X = 0, float Z = 0, float Angle = 0, float Edge = 100, bool Shared = false);

/// <summary>What the server needs to know about the world.</summary>
public sealed record GameRules
{
    /// <summary>Home comes first.</summary>
    // TODO GameRules.FromTables
    public IReadOnlyList<Raid> Raids { get; init; } = [new(Home)];
    public int HeroId { get; init; } = 1;
    public int HeroHp { get; init; } = 100;
    public int Energy { get; init; } = 100;
    public TimeSpan PushInterval { get; init; } = TimeSpan.FromMilliseconds(200);

    /// <summary>The client takes 0 for its home.</summary>
    public const int Home = 0;

    public Raid? FindRaid(int id) => Raids.FirstOrDefault(raid => raid.Id == id);
}
