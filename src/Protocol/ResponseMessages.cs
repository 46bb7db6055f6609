using System.Collections.Generic;
using System.ComponentModel;
using Mox.Network;
using ProtoBuf;

// The bodies of the server's replies and pushes. Times go by the server's clock, in seconds since 1970.
namespace response;

[ProtoContract]
public partial class LoginResponse : Extensible
{
    [ProtoMember(1)] public long gameUid { get; set; }
    [ProtoMember(2)] public List<response.UserBuilding> buildings { get; } = [];
    [ProtoMember(3)] public List<response.UserQueueResp> queues { get; } = [];
    [ProtoMember(4)] public common.UserResource? resource { get; set; }
    [ProtoMember(5)] public List<response.UserArmy> armyList { get; } = [];
    [ProtoMember(6)] public response.UserItems? items { get; set; }
    [ProtoMember(7)] public response.UserKingdomInfo? kingdom { get; set; }
    [ProtoMember(8)] public response.AllianceInfo? allianceInfo { get; set; }
    [ProtoMember(9)] public int unreadMailAmount { get; set; }
    [ProtoMember(10)] public response.EnergyInfo? energyInfo { get; set; }
    [ProtoMember(11)] public int x { get; set; }
    [ProtoMember(12)] public int y { get; set; }
    [Addition, ProtoMember(13)] public List<common.BuffInfo> buffList { get; } = [];
    [ProtoMember(14)] public List<response.UserScience> scienceList { get; } = [];
    [ProtoMember(15)] public List<common.UserHero> userHeroList { get; } = [];
    [ProtoMember(16)] public long power { get; set; }
    [ProtoMember(17)] public List<response.UserState> userStateList { get; } = [];
    [ProtoMember(18)] public common.UserProfile? profile { get; set; }
    [ProtoMember(19)] public int appUpdateFlag { get; set; }
    [ProtoMember(20), DefaultValue("")] public string downloadUrl { get; set; } = "";
    [ProtoMember(21)] public response.UserWall? userWall { get; set; }
    [ProtoMember(22)] public List<response.UserTrap> userTrapList { get; } = [];
    [ProtoMember(23)] public List<int> pveLevelMax { get; } = [];
    [ProtoMember(24)] public response.UserGeneral? userGeneral { get; set; }
    [ProtoMember(25)] public List<response.UserEquipment> userEquipment { get; } = [];
    [ProtoMember(26)] public int equipSpace { get; set; }
    [ProtoMember(27)] public List<string> chatChannel { get; } = [];
    [ProtoMember(28)] public response.GeneralTalentList? talentList { get; set; }
    [Addition, ProtoMember(29)] public response.UserQuestList? userQuestList { get; set; }
    [ProtoMember(30)] public List<int> unlockedBattleId { get; } = [];
    [Addition, ProtoMember(31)] public List<response.UserFurniture> furnitures { get; } = [];
    [ProtoMember(32)] public response.UserItemsResp? userHeroBag { get; set; }
    [ProtoMember(33)] public response.UserItemsResp? userStoreHouse { get; set; }
    [ProtoMember(34)] public int serverTime { get; set; }
    [ProtoMember(35)] public List<int> userBluePrints { get; } = [];
    [ProtoMember(36)] public List<response.UserBoxItemsResp> userBoxList { get; } = [];
    [ProtoMember(37), DefaultValue("")] public string chatSession { get; set; } = "";
    [ProtoMember(38)] public List<response.PlayerBuilding> building { get; } = [];
    [ProtoMember(39)] public List<response.ExchangeInfo> exechangeList { get; } = [];
    [ProtoMember(40)] public List<response.PayInfo> payInfoList { get; } = [];
    [ProtoMember(41)] public List<common.SharedUserInfo> neighborList { get; } = [];
    [ProtoMember(42)] public int chatFurnitureId { get; set; }
    [ProtoMember(43)] public List<common.UserPet> userPetList { get; } = [];
    [ProtoMember(44)] public int questId { get; set; }
    [ProtoMember(45)] public List<response.UserBoxItemsResp> userBlueprintBoxList { get; } = [];
    [ProtoMember(46)] public int timeShareRewardTs { get; set; }
    [ProtoMember(47)] public bool verLow { get; set; }
    [ProtoMember(48)] public List<response.UserBuildingBluePrintsInfo> buildingBluePrintsList { get; } = [];
    [ProtoMember(49)] public int adsRewardNextTS { get; set; }
}

[ProtoContract]
public partial class EnergyInfo : Extensible
{
    [ProtoMember(1)] public int actionEnergy { get; set; }
    [ProtoMember(2)] public int energyMax { get; set; }
    [ProtoMember(3)] public int energySyncTime { get; set; }
    [ProtoMember(4)] public int energyRestorePoint { get; set; }
    [ProtoMember(5)] public int energyRestore { get; set; }
}

[ProtoContract]
public partial class UserQueueResp : Extensible
{
    [ProtoMember(1)] public int qid { get; set; }
    [ProtoMember(2)] public int type { get; set; }
    [ProtoMember(3)] public int itemId { get; set; }
    [Addition, ProtoMember(4)] public int @params { get; set; }
    [ProtoMember(5)] public int level { get; set; }
    [ProtoMember(6)] public int helpFlag { get; set; }
    [ProtoMember(7)] public int startTime { get; set; }
    [ProtoMember(8)] public int expireTime { get; set; }
    [ProtoMember(9)] public int finishTime { get; set; }
    [ProtoMember(10)] public int amount { get; set; }
    [ProtoMember(11)] public int lastTime { get; set; }
    [ProtoMember(12)] public int pushState { get; set; }
    [ProtoMember(13)] public int endTime { get; set; }
}

[ProtoContract]
public partial class UserItemsResp : Extensible
{
    [ProtoMember(1), DefaultValue("")] public string items { get; set; } = "";
    [ProtoMember(2)] public int useItemId { get; set; }
}

[ProtoContract]
public partial class UserBoxItemsResp : Extensible
{
    [ProtoMember(1)] public int furnitureId { get; set; }
    [ProtoMember(2), DefaultValue("")] public string items { get; set; } = "";
    [ProtoMember(3)] public int useItemId { get; set; }
}

[ProtoContract]
public partial class UserEquipment : Extensible
{
    [ProtoMember(1)] public int equipId { get; set; }
    [ProtoMember(2)] public int itemId { get; set; }
    [ProtoMember(3)] public int durability { get; set; }
}

[ProtoContract]
public partial class UserBuildingBluePrintsInfo : Extensible
{
    [ProtoMember(1)] public int bluePrintsId { get; set; }
    [ProtoMember(2)] public int itemId { get; set; }
    [ProtoMember(3)] public int durability { get; set; }
}

[ProtoContract]
public partial class ExchangeInfo : Extensible
{
    [ProtoMember(1)] public int id { get; set; }
    [ProtoMember(2), DefaultValue("")] public string productId { get; set; } = "";
    [ProtoMember(3)] public float price { get; set; }
    [ProtoMember(4)] public int gold { get; set; }
    [ProtoMember(5)] public int reward { get; set; }
    [ProtoMember(6)] public int timeType { get; set; }
    [ProtoMember(7)] public int para1 { get; set; }
    [ProtoMember(8)] public int para2 { get; set; }
    [ProtoMember(9)] public int order { get; set; }
    [ProtoMember(10), DefaultValue("")] public string name { get; set; } = "";
    [ProtoMember(11), DefaultValue("")] public string slogan { get; set; } = "";
    [ProtoMember(12), DefaultValue("")] public string briefDesc { get; set; } = "";
    [ProtoMember(13), DefaultValue("")] public string desc { get; set; } = "";
    [ProtoMember(14), DefaultValue("")] public string art { get; set; } = "";
    [ProtoMember(15)] public int countdownTime { get; set; }
    [ProtoMember(16)] public int type { get; set; }
    [ProtoMember(17)] public int buyTimes { get; set; }
    [ProtoMember(18)] public int currentTimes { get; set; }
    [ProtoMember(19), DefaultValue("")] public string item { get; set; } = "";
    [ProtoMember(20)] public int best { get; set; }
    [ProtoMember(21)] public int goodsType { get; set; }
    [ProtoMember(22)] public int goodsNameBg { get; set; }
    [ProtoMember(23), DefaultValue("")] public string saleOff { get; set; } = "";
    [ProtoMember(24), DefaultValue("")] public string originalPrice { get; set; } = "";
    [ProtoMember(25)] public int isLottery { get; set; }
    [ProtoMember(26)] public int group { get; set; }
    [ProtoMember(27), DefaultValue("")] public string itemPreview { get; set; } = "";
    [ProtoMember(28), DefaultValue("")] public string rare { get; set; } = "";
    [ProtoMember(29), DefaultValue("")] public string explain { get; set; } = "";
    [ProtoMember(30)] public int endTime { get; set; }
    [ProtoMember(31)] public int iconType { get; set; }
    [ProtoMember(32), DefaultValue("")] public string bigImage { get; set; } = "";
    [ProtoMember(33)] public int giveawayNum { get; set; }
}

[ProtoContract]
public partial class PayInfo : Extensible
{
    [ProtoMember(1), DefaultValue("")] public string orderId { get; set; } = "";
    [ProtoMember(2)] public int createTime { get; set; }
    [ProtoMember(3)] public List<common.ItemSpec> items { get; } = [];
    [ProtoMember(4)] public int exchangeId { get; set; }
}

[ProtoContract]
public partial class UserFurniture : Extensible
{
    [ProtoMember(1)] public int furnitureId { get; set; }
    [ProtoMember(2)] public int x { get; set; }
    [ProtoMember(3)] public int z { get; set; }
    [ProtoMember(4)] public int itemId { get; set; }
    [ProtoMember(5)] public int level { get; set; }
    [ProtoMember(6)] public int rotation { get; set; }
    [ProtoMember(7), DefaultValue("")] public string inItem1 { get; set; } = "";
    [ProtoMember(8), DefaultValue("")] public string inItem2 { get; set; } = "";
    [ProtoMember(9), DefaultValue("")] public string outItem { get; set; } = "";
    [ProtoMember(10)] public int beginTime { get; set; }
    [ProtoMember(11)] public int state { get; set; }
    [ProtoMember(12)] public int hp { get; set; }
    [ProtoMember(13)] public long unitId { get; set; }
    [ProtoMember(14), DefaultValue("")] public string inItem3 { get; set; } = "";
    [ProtoMember(15), DefaultValue("")] public string inItem4 { get; set; } = "";
    [ProtoMember(16), DefaultValue("")] public string inItem5 { get; set; } = "";
    [ProtoMember(17)] public int fuelBeginTime { get; set; }
    [ProtoMember(18)] public int fuelEndTime { get; set; }
    [ProtoMember(19)] public bool isBeginCountDown { get; set; }
    [ProtoMember(20)] public int formulaId { get; set; }
    [ProtoMember(21)] public int endTime { get; set; }
    [ProtoMember(22)] public int nextStartTime { get; set; }
    [ProtoMember(23), DefaultValue("")] public string speedFormulaIds { get; set; } = "";
}

[ProtoContract]
public partial class PlayerBuilding : Extensible
{
    [ProtoMember(1)] public int buildingId { get; set; }
    [ProtoMember(2)] public int x { get; set; }
    [ProtoMember(3)] public int z { get; set; }
    [ProtoMember(4)] public int side { get; set; }
    [ProtoMember(5)] public int itemId { get; set; }
    [ProtoMember(6)] public int level { get; set; }
    [ProtoMember(7)] public int hp { get; set; }
    [ProtoMember(8)] public long unitId { get; set; }
}

[ProtoContract]
public partial class UserItems : Extensible
{
    [ProtoMember(1)] public List<common.ItemSpec> items { get; } = [];
}

[ProtoContract]
public partial class UserBuilding : Extensible
{
    [ProtoMember(1)] public int position { get; set; }
    [ProtoMember(2)] public int level { get; set; }
    [ProtoMember(3)] public int itemId { get; set; }
    [ProtoMember(4)] public int state { get; set; }
    [ProtoMember(5)] public int finishTime { get; set; }
}

[ProtoContract]
public partial class UserArmy : Extensible
{
    [ProtoMember(1)] public int armyId { get; set; }
    [ProtoMember(2)] public long freeCount { get; set; }
    [ProtoMember(3)] public long march { get; set; }
    [ProtoMember(4)] public long wounded { get; set; }
    [ProtoMember(5)] public int healing { get; set; }
    [ProtoMember(6)] public int training { get; set; }
    [ProtoMember(7)] public int trainFinishTime { get; set; }
    [ProtoMember(8)] public int healFinishTime { get; set; }
    [ProtoMember(9)] public int hiding { get; set; }
    [ProtoMember(10)] public int hidingFinishTime { get; set; }
}

[ProtoContract]
public partial class UserKingdomInfo : Extensible
{
    [ProtoMember(1)] public int originalKingdom { get; set; }
    [ProtoMember(2)] public int currentKingdom { get; set; }
    [ProtoMember(3)] public int visaExpireTime { get; set; }
}

[ProtoContract]
public partial class AllianceInfo : Extensible
{
    [ProtoMember(1), DefaultValue("")] public string name { get; set; } = "";
    [ProtoMember(2), DefaultValue("")] public string tag { get; set; } = "";
    [ProtoMember(3)] public int allianceId { get; set; }
    [ProtoMember(4)] public int maxMembers { get; set; }
    [ProtoMember(5)] public int members { get; set; }
    [ProtoMember(6)] public long leaderUid { get; set; }
    [ProtoMember(7), DefaultValue("")] public string leaderName { get; set; } = "";
    [ProtoMember(8)] public int allianceFlag { get; set; }
    [ProtoMember(9)] public int giftLevel { get; set; }
    [ProtoMember(10)] public long alliancePower { get; set; }
    [ProtoMember(11)] public int giftPoint { get; set; }
}

[ProtoContract]
public partial class UserScience : Extensible
{
    [ProtoMember(1)] public int scienceId { get; set; }
    [ProtoMember(2)] public int level { get; set; }
    [ProtoMember(3)] public int state { get; set; }
}

[ProtoContract]
public partial class UserState : Extensible
{
    [ProtoMember(1)] public int effectId { get; set; }
    [ProtoMember(2)] public int effectValue { get; set; }
    [ProtoMember(3)] public int startTime { get; set; }
    [ProtoMember(4)] public int endTime { get; set; }
}

[ProtoContract]
public partial class UserWall : Extensible
{
    [ProtoMember(1)] public int health { get; set; }
    [ProtoMember(2)] public int syncTime { get; set; }
    [ProtoMember(3)] public int fireTime { get; set; }
    [ProtoMember(4)] public int hero1 { get; set; }
    [ProtoMember(5)] public int hero2 { get; set; }
    [ProtoMember(6)] public int hero3 { get; set; }
    [ProtoMember(7)] public int hero4 { get; set; }
    [ProtoMember(8)] public int hero5 { get; set; }
    [ProtoMember(9)] public int recover { get; set; }
}

[ProtoContract]
public partial class UserTrap : Extensible
{
    [ProtoMember(1)] public int trapId { get; set; }
    [ProtoMember(2)] public int trapAmount { get; set; }
    [ProtoMember(3)] public int training { get; set; }
    [ProtoMember(4)] public int wounded { get; set; }
    [ProtoMember(5)] public int healing { get; set; }
    [ProtoMember(6)] public int finishTime { get; set; }
    [ProtoMember(7)] public int healing_time { get; set; }
}

[ProtoContract]
public partial class UserGeneral : Extensible
{
    [ProtoMember(1)] public int heroId { get; set; }
    [ProtoMember(2)] public long generalExp { get; set; }
    [ProtoMember(3)] public int generalEnergy { get; set; }
    [ProtoMember(4)] public int maxEnergy { get; set; }
    [ProtoMember(5)] public int energySyncTime { get; set; }
    [ProtoMember(6)] public int level { get; set; }
    [ProtoMember(7)] public int skillPoint { get; set; }
    [ProtoMember(8)] public int state { get; set; }
    [ProtoMember(9)] public int equipSlot1 { get; set; }
    [ProtoMember(10)] public int equipSlot2 { get; set; }
    [ProtoMember(11)] public int equipSlot3 { get; set; }
    [ProtoMember(12)] public int equipSlot4 { get; set; }
    [ProtoMember(13)] public int equipSlot5 { get; set; }
    [ProtoMember(14)] public int equipSlot6 { get; set; }
    [ProtoMember(15)] public int equipSlot7 { get; set; }
    [ProtoMember(16)] public int equipSlot8 { get; set; }
}

[ProtoContract]
public partial class GeneralTalentList : Extensible
{
    [ProtoMember(1)] public List<response.GeneralTalent> generalTalent { get; } = [];
}

[ProtoContract]
public partial class GeneralTalent : Extensible
{
    [ProtoMember(1)] public int talentGroupId { get; set; }
    [ProtoMember(2)] public int talentLevel { get; set; }
}

[ProtoContract]
public partial class UserQuestList : Extensible
{
    [ProtoMember(1)] public List<response.UserQuest> userQuest { get; } = [];
}

[ProtoContract]
public partial class UserQuest : Extensible
{
    [ProtoMember(1)] public int questId { get; set; }
    [ProtoMember(2)] public int state { get; set; }
    [ProtoMember(3)] public int amount { get; set; }
}

[ProtoContract]
public partial class UserFurnitureOpt : Extensible
{
    [ProtoMember(1)] public int interactId { get; set; }
    [ProtoMember(2)] public int nextStartTime { get; set; }
}

[ProtoContract]
public partial class FurnitureAndBuildingList : Extensible
{
    [ProtoMember(1)] public List<response.UserFurniture> furnitureList { get; } = [];
    [ProtoMember(2)] public List<response.PlayerBuilding> buildingList { get; } = [];
    [ProtoMember(3)] public List<response.PlayerBluePrintsBuilding> bluePrintsBuildingList { get; } = [];
    [ProtoMember(4)] public List<response.UserFurnitureOpt> optList { get; } = [];
}

[ProtoContract]
public partial class PlayerBluePrintsBuilding : Extensible
{
    [ProtoMember(1)] public int buildingId { get; set; }
    [ProtoMember(2)] public int x { get; set; }
    [ProtoMember(3)] public int z { get; set; }
    [ProtoMember(4)] public int rotation { get; set; }
    [ProtoMember(5)] public int itemId { get; set; }
    [ProtoMember(6)] public int status { get; set; }
    [ProtoMember(7)] public long unitId { get; set; }
}

[ProtoContract]
public partial class BuildingBluePrintsAddResp : Extensible
{
    [ProtoMember(1)] public List<response.UserBuildingBluePrintsInfo> addBuildingBluePrintsList { get; } = [];
}

[ProtoContract]
public partial class BuildingBluePrintsRemoveResp : Extensible
{
    [ProtoMember(1)] public List<int> bluePrintsIdList { get; } = [];
}

[ProtoContract]
public partial class UserBluePrintsResp : Extensible
{
    [ProtoMember(1)] public int actionType { get; set; }
    [ProtoMember(2)] public List<int> bluePrintsIdList { get; } = [];
}

[ProtoContract]
public partial class EquipmentAddResp : Extensible
{
    [ProtoMember(1)] public List<response.UserEquipment> addEquipmentList { get; } = [];
}

[ProtoContract]
public partial class EquipmentRemoveResp : Extensible
{
    [ProtoMember(1)] public List<int> equipIdList { get; } = [];
}

[ProtoContract]
public partial class EquipBrokenInfo : Extensible
{
    [ProtoMember(1)] public long playerId { get; set; }
    [ProtoMember(2)] public List<int> equipItemIdList { get; } = [];
}

[ProtoContract]
public partial class UserHeroListInfo : Extensible
{
    [ProtoMember(1)] public List<common.UserHero> userHeroList { get; } = [];
}

[ProtoContract]
public partial class HeroExpChangeList : Extensible
{
    [ProtoMember(1)] public long uid { get; set; }
    [ProtoMember(2)] public List<response.HeroExpChange> changeList { get; } = [];
}

[ProtoContract]
public partial class HeroExpChange : Extensible
{
    [ProtoMember(1)] public int heroId { get; set; }
    [ProtoMember(2)] public int addExp { get; set; }
    [ProtoMember(3)] public long curExp { get; set; }
    [ProtoMember(4)] public int curLevel { get; set; }
}

[ProtoContract]
public partial class MainHeroAndPet : Extensible
{
    [ProtoMember(1)] public int heroId { get; set; }
    [ProtoMember(2)] public int petId { get; set; }
}

[ProtoContract]
public partial class UserGoldResp : Extensible
{
    [ProtoMember(1)] public long freeGold { get; set; }
    [ProtoMember(2)] public long paidGold { get; set; }
}

[ProtoContract]
public partial class CutGrassResp : Extensible
{
    [ProtoMember(1)] public long uid { get; set; }
    [ProtoMember(2)] public List<int> grassIdList { get; } = [];
    [ProtoMember(3)] public List<common.ItemSpec> dropList { get; } = [];
    [ProtoMember(4)] public bool bagFull { get; set; }
}

[ProtoContract]
public partial class StatusMessageResp : Extensible
{
    [ProtoMember(1)] public int statusCode { get; set; }
    [ProtoMember(2), DefaultValue("")] public string message { get; set; } = "";
}

[ProtoContract]
public partial class PayResponse : Extensible
{
    [ProtoMember(1)] public int result { get; set; }
    [ProtoMember(2)] public int exchangeId { get; set; }
    [ProtoMember(3), DefaultValue("")] public string productId { get; set; } = "";
    [ProtoMember(4), DefaultValue("")] public string orderId { get; set; } = "";
}

[ProtoContract]
public partial class PayInfoList : Extensible
{
    [ProtoMember(1)] public List<response.PayInfo> payInfoList { get; } = [];
}

[ProtoContract]
public partial class GainPushGiftResp : Extensible
{
    [ProtoMember(1)] public response.ExchangeInfo? exchange { get; set; }
}

[ProtoContract]
public partial class PlatformBindInfo : Extensible
{
    [ProtoMember(1)] public int status { get; set; }
    [ProtoMember(2), DefaultValue("")] public string pf { get; set; } = "";
    [ProtoMember(3), DefaultValue("")] public string pfId { get; set; } = "";
    [ProtoMember(4), DefaultValue("")] public string pfName { get; set; } = "";
}

[ProtoContract]
public partial class PlatformBindInfoList : Extensible
{
    [ProtoMember(1)] public List<response.PlatformBindInfo> platformBindInfo { get; } = [];
}

[ProtoContract]
public partial class WorldMoveResp : Extensible
{
    [ProtoMember(1)] public int fromRaidId { get; set; }
    [ProtoMember(2)] public int toRaidId { get; set; }
    [ProtoMember(3)] public int toRaidType { get; set; }
    [ProtoMember(4)] public int startTime { get; set; }
    [ProtoMember(5)] public int endTime { get; set; }
    [ProtoMember(6)] public long uid { get; set; }
    [ProtoMember(7), DefaultValue("")] public string uname { get; set; } = "";
    [ProtoMember(8)] public int ulevel { get; set; }

    /// <summary>In another player's march, one of the two raids is 0. This is the one at that end, on the receiver's own map; 0 if it isn't there.</summary>
    [Addition, ProtoMember(9)] public int otherEndRaidId { get; set; }
}

[ProtoContract]
public partial class OtherWorldMoveResp : Extensible
{
    [ProtoMember(1)] public List<response.WorldMoveResp> move { get; } = [];
}

[ProtoContract]
public partial class SyncWorldInfo : Extensible
{
    [ProtoMember(1)] public List<common.TimingRaid> timingRaid { get; } = [];
}

[ProtoContract]
public partial class UnitAction : Extensible
{
    [ProtoMember(1)] public long unitId { get; set; }
    [ProtoMember(2)] public int actionId { get; set; }
}

[ProtoContract]
public partial class ChatTranslateTokenResp : Extensible
{
    [ProtoMember(1), DefaultValue("")] public string token { get; set; } = "";
    [ProtoMember(2)] public int code { get; set; }
    [ProtoMember(3)] public int status { get; set; }
}

[ProtoContract]
public partial class TranslationResp : Extensible
{
    [ProtoMember(1), DefaultValue("")] public string content { get; set; } = "";
    [ProtoMember(2)] public List<common.TranslationContent> translation { get; } = [];
}

[ProtoContract]
public partial class ClanResp : Extensible
{
    [ProtoMember(1)] public int clanId { get; set; }
    [ProtoMember(2), DefaultValue("")] public string clanName { get; set; } = "";
    [ProtoMember(3), DefaultValue("")] public string clanDesc { get; set; } = "";
    [ProtoMember(4), DefaultValue("")] public string clanOwner { get; set; } = "";
    [ProtoMember(5)] public int joinType { get; set; }
    [ProtoMember(6)] public List<response.ClanMemberResp> member { get; } = [];
    [ProtoMember(7)] public List<response.ClanApplyResp> apply { get; } = [];
    [ProtoMember(8)] public bool applyFlag { get; set; }
    [ProtoMember(9)] public int numOfMember { get; set; }
}

[ProtoContract]
public partial class ClanMemberResp : Extensible
{
    [ProtoMember(1), DefaultValue("")] public string uname { get; set; } = "";
    [ProtoMember(2)] public long uid { get; set; }
    [ProtoMember(3)] public int privileges { get; set; }
    [ProtoMember(4)] public int ulevel { get; set; }
    [ProtoMember(5)] public int joinTs { get; set; }
}

[ProtoContract]
public partial class ClanApplyResp : Extensible
{
    [ProtoMember(1)] public int id { get; set; }
    [ProtoMember(2), DefaultValue("")] public string uname { get; set; } = "";
    [ProtoMember(3)] public int ulevel { get; set; }
}

[ProtoContract]
public partial class ClanListResp : Extensible
{
    [ProtoMember(1)] public int page { get; set; }
    [ProtoMember(2)] public List<response.ClanResp> clan { get; } = [];
}

[ProtoContract]
public partial class UserInfo : Extensible
{
    [ProtoMember(1), DefaultValue("")] public string name { get; set; } = "";
    [ProtoMember(2)] public int allianceId { get; set; }
    [ProtoMember(3), DefaultValue("")] public string lang { get; set; } = "";
    [ProtoMember(4)] public int actionEnergy { get; set; }
    [ProtoMember(5)] public int energyMax { get; set; }
    [ProtoMember(6)] public int energySyncTime { get; set; }
    [ProtoMember(7)] public long uid { get; set; }
}
