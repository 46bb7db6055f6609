/*
 * Describes what a scene contains, such as units, NPCs, creations and buffs, and the results of
 * fights between players. The records only carry values and refer to each other by id rather than
 * by reference, so whoever uses an OwnerId or ParentId has to look the object up.
 */
namespace Jq.Game;

/// <summary>The data of a unit in a scene, from which the client builds the unit.</summary>
public class RaidBattleUnit
{
    public ulong Id;
    public EntityType Type;
    public uint SubType;
    public Vector3 Position;
    /// <summary>
    /// Starts empty, not null, so a unit without a route needs no special case when looping.
    /// </summary>
    public List<Vector3> Route = [];
    public Vector3 MovementDir;
    public float MaxHp, Hp, MaxMp, Mp, Shield, Speed;
    public uint[] States = [];
    public uint Camp;
    public ulong OwnerId, VehicleRelatedId;
    public uint ConfigId;
    public ulong MasterUnitId;
    public int EndTrapTime;
}

public class SceneNpcInfo
{
    public ulong Id;
    public uint NpcId;
    public Vector3 Position;
    public float RotateY;
    public ulong OwnerId;
    public uint Camp, NavTags;
    public bool Enable;
}

public class SceneCreationInfo
{
    public ulong Id, ParentId, TargetId;
    public uint CreationId, SkillStateId;
    public float Range;
    public Vector3 ParentPosition, Position;
    public float Rotate, Time;
    public bool WithoutTarget, ClientEnter, ClientLeave;
}

public class BuffViewData
{
    public ulong InstanceId;
    public uint Id;
    public ulong ReleaserId;
    public double ExpireTime;
    /// <summary>
    /// A buff whose tier was never set counts as one tier, not zero.
    /// </summary>
    public uint Tier = 1;
    /// <summary>
    /// A flag of its own, so an ExpireTime of 0 doesn't by itself mark a buff as permanent.
    /// </summary>
    public bool Permanent;
}

public class DamageData
{
    public float Amount;
    public byte SpecialEffect;
}

public class PlayerIndicator(ulong id, uint index, float value)
{
    public ulong PlayerId = id;
    public uint IndicatorIndex = index;
    public float IndicatorValue = value;

    /// <summary>
    /// A class with a primary constructor gets no parameterless one by itself; this one allows
    /// creating the object first and filling its fields later.
    /// </summary>
    public PlayerIndicator() : this(0, 0, 0) { }
}

public class PvpSceneData
{
    public uint RaidId;
    public ulong SceneInstanceId;
    public uint PlayerCount, RaidCreateTime;
}

public class PlayerPvpResultData
{
    public ulong PlayerId;
    public uint PlayerJob;
    public string? PlayerName;
    public uint Camp, OriginLadderScore;
    /// <summary>
    /// Signed, as a score can fall, while the origin is unsigned. C# adds the two as long: 1500 and
    /// -20 give 1480, which needs a cast to fit a uint again.
    /// </summary>
    public int LadderScoreChange;
    public uint OriginPvpMark;
    public int PvpMarkChange, KillCount, CoKillCount, DeathCount, AssistKillCount;
    public uint Killstreak;
    public float ObjectiveTime;
    public uint ObjectiveKill;
    public float TotalShield;
    public double Damage, DamageReceived, Heal;
    public uint GainedResourceRuneCount;
    public PvpResultTitle Title;
}

public class RaidRewardInfo;

public class RaidSummaryInfo;
