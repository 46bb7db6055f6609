using System.Collections.Generic;
using common;
using response;

namespace Nerrin.Server;

/// <summary>What is kept of a player between two visits.</summary>
sealed class Account
{
    /// <summary>Pets are numbered from one milliard on, and scripts hold ids as doubles.</summary>
    public const long MaxUid = 999_999_999;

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
    public List<UserFurniture> Furniture { get; init; } = [];

    public int RaidId { get; set; }
    public float X { get; set; }
    public float Z { get; set; }

    /// <summary>In degrees.</summary>
    public float Angle { get; set; }

    /// <summary>The raid where he stands on the world map, and the march that leads him away from it.</summary>
    public int MapPlace { get; set; }
    public WorldMoveResp? March { get; set; }

    public int SpentEnergy { get; set; }
    /// <summary>When the last point of it came back, in seconds since 1970.</summary>
    public int RestedAt { get; set; }
}
