namespace JqClient.Units;

/// <summary>What is known about one unit: who it is, its position and camp, and values such as its hit points, as the server last sent them.</summary>
public class BaseClientUnitData(ulong p, string? n)
{
    public ulong Pid = p;
    public string? Name = n;
    public uint Level;
    public float ShootR, SpreadAngleNow;
    public uint shootAction;
    public float Hp, MaxHp, Mp, MaxMp, Shield;
    public float rotateY;
    public Vector3 position, direction, euler;
    /// <summary>The row id of the unit's kind: an enemy's, an NPC's and so on.</summary>
    public uint SubType;
    public uint Camp;
    public Dictionary<uint, ulong> skillToCreationDict = [];
    /// <summary>The row of each of the unit's creations, by the creation's instance id. (The name has it the wrong way round.)</summary>
    public Dictionary<ulong, uint> creationConfigToInstanceDict = [];
    public uint ModelId;
    public float UltraPoint;
    public ulong OwnerId;
    public uint[]? avatarEquiptList;
    public uint job;
    /// <summary>Whether the server decides if the unit can be hit.</summary>
    public bool ServerControlHitBox;
    public uint vehicleConfigId;
    /// <summary>Whether this is only a model that is never registered as a unit.</summary>
    public bool isVirtualUnit;
    public uint normalAttackId;
    public uint TeamId;
    public bool IsTeamLeader, IsGhost;
    public float normalAttackSpeed;

    public virtual float Speed { get; set => field = float.IsNaN(value) ? 0 : value; }
    public float SpreadAngleMin { get; set; }
    public float SpreadAngleMax { get; set; }

    public void AddSkillToCreationId(uint skillStateId, ulong creationId) => skillToCreationDict[skillStateId] = creationId;
    public ulong GetSkillToCreationId(uint skillStateId) => skillToCreationDict.GetValueOrDefault(skillStateId);

    public void RemoveSkillToCreationId(uint skillStateId)
    {
        if (skillStateId != 0) skillToCreationDict.Remove(skillStateId);
    }

    public void AddConfigToCreationId(uint creationCfg, ulong instanceId) => creationConfigToInstanceDict[instanceId] = creationCfg;
    public uint GetConfigToCreationId(ulong instanceId) => creationConfigToInstanceDict.GetValueOrDefault(instanceId);

    public void RemoveConfigToCreationId(ulong instanceId)
    {
        if (instanceId != 0) creationConfigToInstanceDict.Remove(instanceId);
    }
}
