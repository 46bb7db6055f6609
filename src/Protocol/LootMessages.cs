using System.Collections.Generic;
using ProtoBuf;

namespace loot;

/// <summary>Something that lies on the ground until it is picked up.</summary>
[ProtoContract]
public class Loot : Extensible
{
    [ProtoMember(1)] public long id { get; set; }
    [ProtoMember(2)] public int itemId { get; set; }
    [ProtoMember(3)] public int count { get; set; }
    /// <summary>0 when anybody may take it.</summary>
    [ProtoMember(4)] public long ownerId { get; set; }
    [ProtoMember(5)] public float x { get; set; }
    [ProtoMember(6)] public float z { get; set; }
}

[ProtoContract]
public class LootChange : Extensible
{
    /// <summary>From whom it falls, or to whom it flies; 0 for nobody.</summary>
    [ProtoMember(1)] public long unitId { get; set; }
    [ProtoMember(2)] public List<Loot> dropped { get; } = [];
    [ProtoMember(3)] public List<Loot> gone { get; } = [];
}

/// <summary>What a raid has in store for who fights his way through it.</summary>
[ProtoContract]
public class DropPlan : Extensible
{
    [ProtoMember(1)] public List<PlannedDrop> normal { get; } = [];
    [ProtoMember(2)] public List<PlannedDrop> boss { get; } = [];
    [ProtoMember(3)] public List<int> bossIds { get; } = [];
    /// <summary>So many coins of that value are spread over so many kills.</summary>
    [ProtoMember(4)] public int coins { get; set; }
    [ProtoMember(5)] public float coinValue { get; set; }
    [ProtoMember(6)] public int enemies { get; set; }
    /// <summary>The item that a coin shows as.</summary>
    [ProtoMember(7)] public int coinItemId { get; set; }
}

[ProtoContract]
public class PlannedDrop : Extensible
{
    [ProtoMember(1)] public int itemId { get; set; }
    /// <summary>The weight of kills beyond which it falls; of a boss's drop, how many bosses fell before.</summary>
    [ProtoMember(2)] public int layer { get; set; }
}
