using System.Text.Json.Serialization;

namespace Nerrin.Server;

sealed record ClanSeat(long Uid, int Since);

sealed record ClanApplication(int Id, long Uid);

sealed class Clan
{
    public int Id { get; init; }
    public string Name { get; init; } = "";
    public string Introduction { get; set; } = "";

    /// <summary>Whether players have to apply, so that the president decides.</summary>
    public bool OnRequest { get; set; }

    /// <summary>The members, the longest-standing first. Never empty.</summary>
    public List<ClanSeat> Members { get; init; } = [];
    public List<ClanApplication> Applications { get; init; } = [];
    public List<ChatLine> Lines { get; init; } = [];

    /// <summary>What the dead beast of the clan's raid has left; null while it lives.</summary>
    public Hoard? Quarry { get; set; }

    /// <summary>The longest-standing member.</summary>
    [JsonIgnore]
    public long President => Members[0].Uid;

    public bool Has(long uid) => Members.Exists(member => member.Uid == uid);

    public bool IsAskedBy(long uid) => Applications.Exists(application => application.Uid == uid);
}

sealed class ClanRoll
{
    public int LastClan { get; set; }
    public int LastApplication { get; set; }
    public List<Clan> Clans { get; init; } = [];
}

/// <summary>The message that told the player how he lost his last clan. It is repeated at each log-in, since he may have been offline when it was sent.</summary>
sealed class ClanParting
{
    public ServerPushId? Told { get; set; }
}

/// <summary>A player has joined a clan, and his client has been told. Not announced for a player who is let in while he isn't logged in.</summary>
sealed record ClanJoined(Player Player, Clan Clan);

/// <summary>A player who is logged in has lost his clan, either by leaving or by being sent away.</summary>
sealed record ClanLeft(Player Player);
