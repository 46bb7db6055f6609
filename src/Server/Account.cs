using System.Collections.Generic;
using common;
using response;

namespace Nerrin.Server;

/// <summary>What is kept of a player between two visits.</summary>
sealed class Account
{
    public long Uid { get; init; }
    public string Name { get; set; } = "";
    public int RegisteredAt { get; init; }
    public UserHero Hero { get; set; } = new();

    /// <summary>The one that comes along; none in a world without pets.</summary>
    public UserPet? Pet { get; set; }

    /// <summary>The items of the bag: "id,count;id,count".</summary>
    public string Bag { get; set; } = "";

    /// <summary>What stands at home.</summary>
    public List<PlayerBuilding> Buildings { get; init; } = [];

    public int RaidId { get; set; }
    public float X { get; set; }
    public float Z { get; set; }

    /// <summary>In degrees.</summary>
    public float Angle { get; set; }

    /// <summary>The raid where he stands on the world map, and the march that leads him away from it.</summary>
    public int MapPlace { get; set; }
    public WorldMoveResp? March { get; set; }

    public int SpentEnergy { get; set; }

    /// <summary>When the last point of energy came back, in seconds since 1970.</summary>
    public int RestedAt { get; set; }

    public void PutAtEntrance(Raid raid)
    {
        RaidId = raid.Id;
        X = raid.X;
        Z = raid.Z;
        Angle = raid.Angle;
    }

    /// <summary>Ends any march: on the map he stands at that raid now.</summary>
    public void ArriveAt(int raidId)
    {
        MapPlace = raidId;
        March = null;
    }
}
