using System.Text.Json.Serialization;

namespace Nerrin.Server;

sealed record ClanSeat(long Uid, int Since);

sealed record ClanApplication(int Id, long Uid);

sealed class Clan
{
    public int Id { get; init; }
    public string Name { get; init; } = "";
    public string Introduction { get; set; } = "";

    /// <summary>Who wants in has to ask.</summary>
    public bool OnRequest { get; set; }

    /// <summary>In the order of their coming; never empty.</summary>
    public List<ClanSeat> Members { get; init; } = [];
    public List<ClanApplication> Applications { get; init; } = [];
    public List<ChatLine> Lines { get; init; } = [];

    /// <summary>What is left of the beast of its raid; null while that lives.</summary>
    public Hoard? Quarry { get; set; }

    /// <summary>Always the one who has been there longest.</summary>
    [JsonIgnore]
    public long President => Members[0].Uid;

    public bool Has(long uid) => Members.Exists(member => member.Uid == uid);

    public bool IsAskedBy(long uid) => Applications.Exists(application => application.Uid == uid);
}

/// <summary>All clans of the world.</summary>
sealed class ClanRoll
{
    public int LastClan { get; set; }
    public int LastApplication { get; set; }
    public List<Clan> Clans { get; init; } = [];
}

/// <summary>How an account lost its last clan. A client that was cut off at the time still believes in it.</summary>
sealed class ClanParting
{
    public ServerPushId? Told { get; set; }
}

/// <summary>His client knows of the clan by now. Not announced for somebody who is let in while he is away.</summary>
sealed record ClanJoined(Player Player, Clan Clan);

/// <summary>Whatever way he went, or was sent.</summary>
sealed record ClanLeft(Player Player);
