using System.Collections.Generic;
using System.ComponentModel;
using Mox.Network;
using ProtoBuf;

namespace response;

/// <summary>The answer to LOCAL_RANKING, a request that only the local server knows.</summary>
[Addition, ProtoContract]
public partial class RankingResp : Extensible
{
    [ProtoMember(1)] public int type { get; set; }
    /// <summary>The players to show, the best first.</summary>
    [ProtoMember(2)] public List<RankedPlayer> players { get; } = [];
    [ProtoMember(3)] public int total { get; set; }
    /// <summary>The player's rank, counted from 1.</summary>
    [ProtoMember(4)] public int ownRank { get; set; }
}

[Addition, ProtoContract]
public partial class RankedPlayer : Extensible
{
    [ProtoMember(1)] public long uid { get; set; }
    [ProtoMember(2), DefaultValue("")] public string name { get; set; } = "";
    [ProtoMember(3), DefaultValue("")] public string clanName { get; set; } = "";
    [ProtoMember(4)] public int value { get; set; }
}
