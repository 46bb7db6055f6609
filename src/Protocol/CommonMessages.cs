using System.Collections.Generic;
using System.ComponentModel;
using System.ComponentModel.DataAnnotations;
using Mox.Network;
using ProtoBuf;

// Things that many messages share: the player's data, things in a scene, and bodies with a single value.
namespace common;

[ProtoContract]
public partial class IntInfo : Extensible
{
    [ProtoMember(1)] public int value { get; set; }
}

[ProtoContract]
public partial class LongInfo : Extensible
{
    [ProtoMember(1)] public long value { get; set; }
}

[ProtoContract]
public partial class BoolInfo : Extensible
{
    [ProtoMember(1)] public bool value { get; set; }
}

[ProtoContract]
public partial class IntArrayInfo : Extensible
{
    [ProtoMember(1), MaxLength(20)] public List<int> array { get; } = [];
}

[ProtoContract]
public partial class LongArrayInfo : Extensible
{
    [ProtoMember(1), MaxLength(200)] public List<long> array { get; } = [];
}

[ProtoContract]
public partial class TitleAndContent : Extensible
{
    [ProtoMember(1), DefaultValue("")] public string title { get; set; } = "";
    [ProtoMember(2), DefaultValue("")] public string content { get; set; } = "";
}

/// <summary>
/// The save was damaged when the server started. "file" is where the damaged file is now. "since" is when the copy that has replaced it
/// was made; 0 if there was none.
/// </summary>
[ProtoContract]
public partial class SaveDamage : Extensible
{
    [ProtoMember(1), DefaultValue("")] public string file { get; set; } = "";
    [ProtoMember(2)] public int since { get; set; }
}

[ProtoContract]
public partial class UserProfile : Extensible
{
    [ProtoMember(1)] public int vipLevel { get; set; }
    [ProtoMember(2)] public long vipPoints { get; set; }
    [ProtoMember(3)] public int vipExpireTime { get; set; }
    [ProtoMember(4)] public int fireTime { get; set; }
    [ProtoMember(5)] public int loginStreak { get; set; }
    [ProtoMember(6), DefaultValue("")] public string name { get; set; } = "";
    [ProtoMember(7), DefaultValue("")] public string nickName { get; set; } = "";
    [ProtoMember(8), DefaultValue("")] public string lang { get; set; } = "";
    [ProtoMember(9), DefaultValue("")] public string serverId { get; set; } = "";
    [ProtoMember(10)] public int allianceId { get; set; }
    [ProtoMember(11)] public int mainHeroId { get; set; }
    [ProtoMember(12)] public int bluePrintPoint { get; set; }
    [ProtoMember(13)] public long freeGold { get; set; }
    [ProtoMember(14)] public long paidGold { get; set; }
    [ProtoMember(15)] public int mainPetId { get; set; }
    [ProtoMember(16)] public int regTime { get; set; }
}

[ProtoContract]
public partial class UserHero : Extensible
{
    [ProtoMember(1)] public int heroId { get; set; }
    [ProtoMember(2)] public long heroExp { get; set; }
    [ProtoMember(3)] public int level { get; set; }
    [ProtoMember(4)] public int hp { get; set; }
    [ProtoMember(5)] public int hunger { get; set; }
    [ProtoMember(6)] public int thirst { get; set; }
    [ProtoMember(7)] public int state { get; set; }
    [ProtoMember(8)] public int equipSlot1 { get; set; }
    [ProtoMember(9)] public int equipSlot2 { get; set; }
    [ProtoMember(10)] public int equipSlot3 { get; set; }
    [ProtoMember(11)] public int equipSlot4 { get; set; }
    [ProtoMember(12)] public int equipSlot5 { get; set; }
    [ProtoMember(13)] public int equipSlot6 { get; set; }
    [ProtoMember(14)] public int equipSlot7 { get; set; }
    [ProtoMember(15)] public int equipSlot8 { get; set; }
    [ProtoMember(16)] public long userId { get; set; }
    [ProtoMember(17)] public int bornTime { get; set; }
    [ProtoMember(18)] public int equipSlot1ItemId { get; set; }
    [ProtoMember(19)] public int equipSlot2ItemId { get; set; }
    [ProtoMember(20)] public int equipSlot3ItemId { get; set; }
    [ProtoMember(21)] public int equipSlot4ItemId { get; set; }
    [ProtoMember(22)] public int equipSlot5ItemId { get; set; }
    [ProtoMember(23)] public int equipSlot6ItemId { get; set; }
    [ProtoMember(24), DefaultValue("")] public string name { get; set; } = "";
    [ProtoMember(25)] public int dirty { get; set; }
}

[ProtoContract]
public partial class UserPet : Extensible
{
    [ProtoMember(1)] public long uid { get; set; }
    [ProtoMember(2)] public int petId { get; set; }
    [ProtoMember(3), DefaultValue("")] public string name { get; set; } = "";
    [ProtoMember(4)] public int hp { get; set; }
    [ProtoMember(5)] public int hunger { get; set; }
    [ProtoMember(6)] public int state { get; set; }
    [ProtoMember(7), DefaultValue("")] public string bowl { get; set; } = "";
    [ProtoMember(8), DefaultValue("")] public string pack { get; set; } = "";
    [ProtoMember(9)] public int useItemId { get; set; }
}

[ProtoContract]
public partial class UserVehicle : Extensible
{
    [ProtoMember(1)] public long actorId { get; set; }
    [ProtoMember(2)] public long masterUid { get; set; }
    [ProtoMember(3)] public int gasoline { get; set; }
    [ProtoMember(4), DefaultValue("")] public string bowl { get; set; } = "";
    [ProtoMember(5), DefaultValue("")] public string pack { get; set; } = "";
    [ProtoMember(6)] public int useItemId { get; set; }
    [ProtoMember(7)] public int id { get; set; }
}

[ProtoContract]
public partial class UserResource : Extensible
{
    [ProtoMember(1)] public long food { get; set; }
    [ProtoMember(2)] public long stone { get; set; }
    [ProtoMember(3)] public long ore { get; set; }
    [ProtoMember(4)] public long wood { get; set; }
    [ProtoMember(5)] public long silver { get; set; }
    [ProtoMember(6)] public long gold { get; set; }
}

[ProtoContract]
public partial class ItemSpec : Extensible
{
    [ProtoMember(1)] public int itemId { get; set; }
    [ProtoMember(2)] public int itemCount { get; set; }
}

[ProtoContract]
public partial class BuffInfo : Extensible
{
    [ProtoMember(1)] public int buffId { get; set; }
    [ProtoMember(2)] public long value { get; set; }
}

[Addition, ProtoContract]
public partial class BuffList : Extensible
{
    [ProtoMember(1)] public List<common.BuffInfo> buffs { get; } = [];
}

[ProtoContract]
public partial class SharedUserInfo : Extensible
{
    /// <summary>The number of Mara, the guide, whose home is next to those of the players.</summary>
    public const long Mara = 500_000_000;

    [ProtoMember(1)] public long uid { get; set; }
    [ProtoMember(2), DefaultValue("")] public string name { get; set; } = "";
    [ProtoMember(3)] public int serverId { get; set; }
    [ProtoMember(4)] public int bindRaidId { get; set; }
}

[ProtoContract]
public partial class Resource : Extensible
{
    [ProtoMember(1)] public int configId { get; set; }
    [ProtoMember(2)] public float x { get; set; }
    [ProtoMember(3)] public float z { get; set; }
    [ProtoMember(4)] public int rotation { get; set; }
    [ProtoMember(5)] public int hp { get; set; }
    [ProtoMember(6)] public long uid { get; set; }
    [ProtoMember(7)] public int globalId { get; set; }
    [ProtoMember(8), DefaultValue("")] public string itemStr { get; set; } = "";
    [ProtoMember(9)] public long ts { get; set; }
    [ProtoMember(10)] public int objId { get; set; }
    [ProtoMember(11), DefaultValue("")] public string uname { get; set; } = "";
    [ProtoMember(12)] public int freezeExpireTime { get; set; }
    [ProtoMember(13)] public long ts2 { get; set; }
    [ProtoMember(14)] public int userItemId { get; set; }
}

[ProtoContract]
public partial class ResourceList : Extensible
{
    [ProtoMember(1)] public int state { get; set; }
    [ProtoMember(2)] public List<common.Resource> list { get; } = [];
}

[ProtoContract]
public partial class Grass : Extensible
{
    [ProtoMember(1)] public int configId { get; set; }
    [ProtoMember(2)] public float x { get; set; }
    [ProtoMember(3)] public float z { get; set; }
    [ProtoMember(4)] public int rotation { get; set; }
    [ProtoMember(5)] public int hp { get; set; }
    [ProtoMember(6)] public long uid { get; set; }
    [ProtoMember(7)] public int globalId { get; set; }
}

[ProtoContract]
public partial class GrassList : Extensible
{
    [ProtoMember(1)] public int state { get; set; }
    [ProtoMember(2)] public List<common.Grass> list { get; } = [];
}

[ProtoContract]
public partial class Enemy : Extensible
{
    [ProtoMember(1)] public int configId { get; set; }
    [ProtoMember(2)] public float x { get; set; }
    [ProtoMember(3)] public float z { get; set; }
    [ProtoMember(4)] public float hp { get; set; }
    [ProtoMember(5)] public float angle { get; set; }
}

[ProtoContract]
public partial class TimingRaid : Extensible
{
    [ProtoMember(1)] public int raidId { get; set; }
    [ProtoMember(2)] public long globalId { get; set; }
    [ProtoMember(3)] public int start { get; set; }
    [ProtoMember(4)] public int end { get; set; }
    [ProtoMember(5)] public List<common.Resource> resource { get; } = [];
    [ProtoMember(6)] public List<common.Enemy> enemy { get; } = [];
    [ProtoMember(7)] public List<common.Grass> grass { get; } = [];
    [ProtoMember(8)] public int robotCn { get; set; }
}

[ProtoContract]
public partial class Timer : Extensible
{
    [ProtoMember(1)] public int id { get; set; }
    [ProtoMember(2)] public int start { get; set; }
    [ProtoMember(3)] public int end { get; set; }
    [ProtoMember(4), DefaultValue("")] public string para1 { get; set; } = "";
    [ProtoMember(5), DefaultValue("")] public string para2 { get; set; } = "";
}

[ProtoContract]
public partial class TimerList : Extensible
{
    [ProtoMember(1)] public List<common.Timer> timer { get; } = [];
}

[ProtoContract]
public partial class StateSet : Extensible
{
    [ProtoMember(1)] public long actorId { get; set; }
    [ProtoMember(2)] public List<int> state { get; } = [];
    [ProtoMember(3)] public int addOrRem { get; set; }
}

[ProtoContract]
public partial class GatherAction : Extensible
{
    [ProtoMember(1)] public bool action { get; set; }
    [ProtoMember(2)] public long actorId { get; set; }
    [ProtoMember(3)] public int globalId { get; set; }
}

[ProtoContract]
public partial class ChatMessage : Extensible
{
    [ProtoMember(1)] public long uid { get; set; }
    [ProtoMember(2), DefaultValue("")] public string name { get; set; } = "";
    [ProtoMember(3), DefaultValue("")] public string content { get; set; } = "";
    [ProtoMember(4)] public long ts { get; set; }
    [ProtoMember(5)] public List<common.TranslationContent> translate { get; } = [];
}

[ProtoContract]
public partial class ChatMessageList : Extensible
{
    [ProtoMember(1)] public List<common.ChatMessage> message { get; } = [];
}

[ProtoContract]
public partial class TranslationContent : Extensible
{
    [ProtoMember(1), DefaultValue("")] public string type { get; set; } = "";
    [ProtoMember(2), DefaultValue("")] public string content { get; set; } = "";
}

[ProtoContract]
public partial class FightInfo : Extensible
{
    [ProtoMember(1)] public long attUnitId { get; set; }
    [ProtoMember(2)] public int skillId { get; set; }
    [ProtoMember(3), MaxLength(100)] public List<common.FightInfoExt> ext { get; } = [];
}

[ProtoContract]
public partial class FightInfoExt : Extensible
{
    [ProtoMember(1)] public long targetId { get; set; }
    [ProtoMember(2)] public float sneakCrit { get; set; }
    [ProtoMember(3)] public int atkType { get; set; }
    [ProtoMember(4), DefaultValue(""), MaxLength(64)] public string pos { get; set; } = "";
}

[ProtoContract]
public partial class PosInfoArray : Extensible
{
    [ProtoMember(1), MaxLength(200)] public List<common.PosInfo> array { get; } = [];
}

[ProtoContract]
public partial class PosInfo : Extensible
{
    [ProtoMember(1)] public long unitId { get; set; }
    [ProtoMember(2), DefaultValue(""), MaxLength(64)] public string pos { get; set; } = "";
}

[ProtoContract]
public partial class UserPetQuestInfoList : Extensible
{
    [ProtoMember(1)] public int state { get; set; }
    [ProtoMember(2)] public List<common.UserPetQuestInfo> info { get; } = [];
    [ProtoMember(3)] public int rcTime { get; set; }
}

[ProtoContract]
public partial class UserPetQuestInfo : Extensible
{
    [ProtoMember(1)] public int questCfgId { get; set; }
    [ProtoMember(2)] public List<int> pet { get; } = [];
    [ProtoMember(3)] public List<common.UserPetQuestExtInfo> extInfo { get; } = [];
    [ProtoMember(4)] public long startTs { get; set; }
    [ProtoMember(5)] public long endTs { get; set; }
    [ProtoMember(6)] public int suType { get; set; }
    [ProtoMember(7)] public List<common.ItemSpec> suRew { get; } = [];
    [ProtoMember(8)] public int goldFinish { get; set; }
}

[ProtoContract]
public partial class UserPetQuestExtInfo : Extensible
{
    [ProtoMember(1)] public int extInfoCfgId { get; set; }
    [ProtoMember(2)] public int index { get; set; }
    [ProtoMember(3)] public common.ItemSpec? item { get; set; }
    [ProtoMember(4)] public long skipTime { get; set; }
}

[ProtoContract]
public partial class Day7Status : Extensible
{
    [ProtoMember(1)] public int ts { get; set; }
    [ProtoMember(2)] public int dd { get; set; }
}

[ProtoContract]
public partial class ArmyInfo : Extensible
{
    [ProtoMember(1)] public int armyId { get; set; }
    [ProtoMember(2)] public int armyNum { get; set; }
}

[ProtoContract]
public partial class Hero : Extensible
{
    [ProtoMember(1)] public int heroId { get; set; }
    [ProtoMember(2)] public int rank { get; set; }
}

[ProtoContract]
public partial class UserReward : Extensible
{
    [ProtoMember(1)] public common.UserResource? resource { get; set; }
    [ProtoMember(2)] public List<common.ItemSpec> items { get; } = [];
}

[ProtoContract]
public partial class Position : Extensible
{
    [ProtoMember(1)] public int k { get; set; }
    [ProtoMember(2)] public int x { get; set; }
    [ProtoMember(3)] public int y { get; set; }
}

[ProtoContract]
public partial class MarchArmy : Extensible
{
    [ProtoMember(1)] public int armyId { get; set; }
    [ProtoMember(2)] public int armyTotal { get; set; }
    [ProtoMember(3)] public int killed { get; set; }
    [ProtoMember(4)] public int wounded { get; set; }
    [ProtoMember(5)] public long enemyKilled { get; set; }
    [ProtoMember(6)] public int trapDestroyed { get; set; }
    [ProtoMember(7)] public long destroyedPower { get; set; }
    [ProtoMember(8)] public long uid { get; set; }
}

[ProtoContract]
public partial class Supply : Extensible
{
    [ProtoMember(1)] public bool isSupplied { get; set; }
    [ProtoMember(2)] public int enterWorldTime { get; set; }
    [ProtoMember(3)] public int supplyCondition { get; set; }
}

[ProtoContract]
public partial class ComplexStatus : Extensible
{
    [ProtoMember(1)] public List<common.RandomRaidCount> rrc { get; } = [];
    [ProtoMember(2)] public List<common.FirstTimeDouble> ftd { get; } = [];
    [ProtoMember(3)] public int ftdVersion { get; set; }
    [ProtoMember(4)] public int timeLimitGiftId { get; set; }
    [ProtoMember(5)] public int timeLimitGiftTs { get; set; }
    [ProtoMember(6)] public int timeLimitGiftSg { get; set; }
    [ProtoMember(7)] public int timeShareRewardTs { get; set; }
    [ProtoMember(8)] public List<common.UserPetQuestInfo> userPetQuestInfo { get; } = [];
    [ProtoMember(9)] public int dailyPetQuestCbTime { get; set; }
    [ProtoMember(10)] public long dailyResetTs { get; set; }
    [ProtoMember(11)] public common.UserMonthlyInfo? monthlyInfo { get; set; }
    [ProtoMember(12)] public common.DeadInfo? deadInfo { get; set; }
    [ProtoMember(13)] public List<common.KeyValue> keyValue { get; } = [];
}

[ProtoContract]
public partial class RandomRaidCount : Extensible
{
    [ProtoMember(1)] public int cfgId { get; set; }
    [ProtoMember(2)] public int raidId { get; set; }
    [ProtoMember(3)] public int count { get; set; }
    [ProtoMember(4)] public long tsStart { get; set; }
    [ProtoMember(5)] public long tsEnd { get; set; }
}

[ProtoContract]
public partial class FirstTimeDouble : Extensible
{
    [ProtoMember(1)] public int cfgId { get; set; }
}

[ProtoContract]
public partial class UserMonthlyInfo : Extensible
{
    [ProtoMember(1)] public long uid { get; set; }
    [ProtoMember(2)] public long endTs { get; set; }
    [ProtoMember(3)] public int exchangeCfgId { get; set; }
}

[ProtoContract]
public partial class DeadInfo : Extensible
{
    [ProtoMember(1)] public int deadByKilled { get; set; }
    [ProtoMember(2)] public int deadByStarved { get; set; }
}

[ProtoContract]
public partial class KeyValue : Extensible
{
    [ProtoMember(1), DefaultValue("")] public string key { get; set; } = "";
    [ProtoMember(2), DefaultValue("")] public string value { get; set; } = "";
}
