using System;
using System.Numerics;
using Mox.Constants;
using Mox.Network;

namespace Nerrin.Server;

/// <summary>Somebody who is logged in.</summary>
sealed class Player(Account account, Session session)
{
    public Account Account => account;
    public Session Session => session;

    /// <summary>Null only while he logs in or out.</summary>
    public Place? Place { get; set; }

    /// <summary>The client has loaded the place and may be told what is in it.</summary>
    public bool IsReady { get; set; }

    /// <summary>The user ids of the neighbours that his client has been told of.</summary>
    public long[] KnownNeighbors { get; set; } = [];

    public bool IsWalking { get; set; }

    /// <summary>Whether the others have yet to hear of his last move, and when they heard of the one before.</summary>
    public bool HasMoved { get; set; }
    public DateTimeOffset MoveToldAt { get; set; }

    /// <summary>Where his pet is, as far as the server leads it.</summary>
    public Vector2? PetPlace { get; set; }

    public void Send<T>(Enum command, T record) => session.Send(command, record);

    /// <summary>Answers a request with an error, unless there is none.</summary>
    public bool IsRefused(ClientRequestId command, ServerErrorCode why)
    {
        if (why == ServerErrorCode.OK) return false;
        session.SendEmpty(command, (short)why);
        return true;
    }
}
