using System.Collections.Generic;
using Mox.Network;
using ProtoBuf;

namespace loot;

/// <summary>Something that lies on the ground until it is picked up.</summary>
[Addition, ProtoContract]
public class Loot : Extensible
{
    [ProtoMember(1)] public long id { get; set; }
    [ProtoMember(2)] public int itemId { get; set; }
    [ProtoMember(3)] public int count { get; set; }
    /// <summary>The player who may take it; 0 if anyone may.</summary>
    [ProtoMember(4)] public long ownerId { get; set; }
    [ProtoMember(5)] public float x { get; set; }
    [ProtoMember(6)] public float z { get; set; }
}

[Addition, ProtoContract]
public class LootChange : Extensible
{
    /// <summary>The unit that the loot falls from, or flies to; 0 for none.</summary>
    [ProtoMember(1)] public long unitId { get; set; }
    [ProtoMember(2)] public List<Loot> dropped { get; } = [];
    [ProtoMember(3)] public List<Loot> gone { get; } = [];
}

/// <summary>The loot that awaits a player who fights his way through a raid.</summary>
[Addition, ProtoContract]
public class DropPlan : Extensible
{
    [ProtoMember(1)] public List<PlannedDrop> normal { get; } = [];
    [ProtoMember(2)] public List<PlannedDrop> boss { get; } = [];
    [ProtoMember(3)] public List<int> bossIds { get; } = [];
    /// <summary>How many coins the raid yields, what each is worth, and over how many kills they are spread.</summary>
    [ProtoMember(4)] public int coins { get; set; }
    [ProtoMember(5)] public float coinValue { get; set; }
    [ProtoMember(6)] public int enemies { get; set; }
    /// <summary>The item that coins are shown as.</summary>
    [ProtoMember(7)] public int coinItemId { get; set; }
}

[Addition, ProtoContract]
public class PlannedDrop : Extensible
{
    [ProtoMember(1)] public int itemId { get; set; }
    /// <summary>
    /// The item drops once more kills than this have been counted; a boss counts as several. For a boss's loot, this is how many bosses have to die first.
    /// </summary>
    [ProtoMember(2)] public int layer { get; set; }
}
