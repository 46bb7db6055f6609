/*
 * Holds a player's skills, cards and saved buffs, and the spirits with their words and values.
 */
namespace Jq.Game;

public class PlayerInfoSkill
{
    public uint[] SkillIdArray = [];
    /// <summary>
    /// Null until it is set, while SkillIdArray starts empty.
    /// </summary>
    public uint[]? SkillPoolIdArray;
    public BuffData[] SavedBuff = [];
    /// <summary>
    /// Three slots that exist from the start, each null until filled, so check a slot before
    /// reading its groups.
    /// </summary>
    public BattleSkillData?[] BattleSkillArray = new BattleSkillData?[3];
    /// <summary>
    /// Two slots; an unfilled one holds 0, not null.
    /// </summary>
    public uint[] PassiveSkillArray = new uint[2];
    public uint ExtendedSkillVolume;
    public List<uint> Cards = [], NormalSkills = [];
    public float Cost;
    public uint AwesSkill, AICardMode;
    public List<uint> PriorityCards = [];
    public float BlockCost;
}

public class BattleSkillData
{
    public uint BaseSkillGroupId, UpgradeSkillGroupId;
}

public class SkillViewData
{
    public uint SkillId, SkillIdReal;
}

public class PlayerInfoSpirit
{
    public List<SpiritInfo> Spirits = [];
}

public class SpiritInfo
{
    public ulong SpiritInstanceId;
    public uint SpiritTemplateId;
    public SpiritState SpiritState;
    public bool ShowAtHome;
    public float Factor;
    public List<SpiritWordInfo> Words = [];
    /// <summary>
    /// Starts at 0, which SpiritQuality doesn't name.
    /// </summary>
    public SpiritQuality Quality;
    public uint Level;
    public List<float>? ExplainParaList;
}

public class SpiritWordInfo
{
    public uint WordTemplateId;
}

public class SpiritViewData
{
    public float Atk, Hp, PhyDef, MagDef;
}

public class BuffData;
