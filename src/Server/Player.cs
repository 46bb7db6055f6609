using System.Collections.Generic;
using System.Numerics;

namespace Nerrin.Server;

/// <summary>Somebody who is logged in.</summary>
sealed class Player(Account account, Session session)
{
    public Account Account => account;
    public Session Session => session;
    public Place? Place { get; set; }

    /// <summary>The client has loaded the place and may be told what is in it.</summary>
    public bool IsReady { get; set; }

    public bool IsWalking { get; set; }

    /// <summary>The others have not been told yet.</summary>
    public bool HasMoved { get; set; }

    /// <summary>Where his pet is, as far as the server leads it.</summary>
    public Vector2? PetPlace { get; set; }
}

/// <summary>One copy of a raid with those who are in it.</summary>
sealed record Place(Raid Raid, long Owner)
{
    public List<Player> Players { get; } = [];
    public List<Creature> Creatures { get; } = [];
}
