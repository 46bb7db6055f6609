using System.Collections.Generic;
using System.ComponentModel;
using System.ComponentModel.DataAnnotations;
using Mox.Network;
using ProtoBuf;

// The bodies of the client's requests. The client sets only the members that a request needs; defaults take no bytes. The server refuses a text
// or list that is longer than its MaxLength, in letters or entries, before any feature sees it.
namespace request;

[ProtoContract]
public partial class LoginReq : Extensible
{
    [ProtoMember(1), DefaultValue(""), MaxLength(128)] public string uuid { get; set; } = "";
    [ProtoMember(2), DefaultValue(""), MaxLength(128)] public string deviceId { get; set; } = "";
    [ProtoMember(3)] public long uid { get; set; }
    [ProtoMember(4), DefaultValue(""), MaxLength(128)] public string lang { get; set; } = "";
    [ProtoMember(5), DefaultValue(""), MaxLength(128)] public string packageName { get; set; } = "";
    [ProtoMember(6), DefaultValue(""), MaxLength(512)] public string deviceInfo { get; set; } = "";
    [ProtoMember(7), DefaultValue(""), MaxLength(128)] public string pf { get; set; } = "";
    [ProtoMember(8), DefaultValue(""), MaxLength(128)] public string pfId { get; set; } = "";
    [ProtoMember(9), DefaultValue(""), MaxLength(128)] public string appVersion { get; set; } = "";
    [ProtoMember(10), DefaultValue(""), MaxLength(512)] public string referrer { get; set; } = "";
    [ProtoMember(11), DefaultValue(""), MaxLength(512)] public string phoneMode { get; set; } = "";
    [ProtoMember(12), DefaultValue(""), MaxLength(512)] public string phoneVersion { get; set; } = "";
    [ProtoMember(13)] public int phoneWidth { get; set; }
    [ProtoMember(14)] public int phoneHeight { get; set; }
    [ProtoMember(15)] public int serverId { get; set; }
    /// <summary>Whether the player typed his number and may have made a mistake. If so, no new account is created for it.</summary>
    [Addition, ProtoMember(16)] public bool isTyped { get; set; }
}

[ProtoContract]
public partial class BindAccountReq : Extensible
{
    [ProtoMember(1), DefaultValue(""), MaxLength(128)] public string pf { get; set; } = "";
    [ProtoMember(2), DefaultValue(""), MaxLength(128)] public string pfId { get; set; } = "";
    [ProtoMember(3), DefaultValue(""), MaxLength(128)] public string pfName { get; set; } = "";
}

[ProtoContract]
public partial class RecordPingFpsReq : Extensible
{
    [ProtoMember(1)] public int ping { get; set; }
    [ProtoMember(2)] public int fps { get; set; }
}

[ProtoContract]
public partial class AdsRewardReq : Extensible
{
    [ProtoMember(1)] public int count { get; set; }
    [ProtoMember(2), DefaultValue(""), MaxLength(64)] public string reward { get; set; } = "";
}

[ProtoContract]
public partial class PayAndroidReq : Extensible
{
    [ProtoMember(1), DefaultValue(""), MaxLength(32)] public string pf { get; set; } = "";
    [ProtoMember(2), DefaultValue(""), MaxLength(32)] public string op { get; set; } = "";
    [ProtoMember(3), DefaultValue(""), MaxLength(4000)] public string param { get; set; } = "";
    [ProtoMember(4), DefaultValue(""), MaxLength(4000)] public string signData { get; set; } = "";
    [ProtoMember(5), DefaultValue(""), MaxLength(1000)] public string signature { get; set; } = "";
}

[ProtoContract]
public partial class PayInfoItemReq : Extensible
{
    [ProtoMember(1), DefaultValue(""), MaxLength(64)] public string orderId { get; set; } = "";
    [ProtoMember(2)] public int itemId { get; set; }
    [ProtoMember(3)] public int count { get; set; }
}

[ProtoContract]
public partial class ExChangeItemReq : Extensible
{
    [ProtoMember(1)] public int shopId { get; set; }
    [ProtoMember(2)] public int commodityId { get; set; }
}

[ProtoContract]
public partial class BuyItemReq : Extensible
{
    [ProtoMember(1)] public common.ItemSpec? item { get; set; }
    [ProtoMember(2)] public long gold { get; set; }
}

[ProtoContract]
public partial class GainPushGiftReq : Extensible;

[ProtoContract]
public partial class UseItemReq : Extensible
{
    [ProtoMember(1), MaxLength(100)] public List<common.ItemSpec> item { get; } = [];
    [ProtoMember(2)] public int heroId { get; set; }
    [ProtoMember(3)] public int itemSource { get; set; }
    [ProtoMember(4)] public int optType { get; set; }
}

[ProtoContract]
public partial class MoveItemReq : Extensible
{
    [ProtoMember(1), MaxLength(100)] public List<common.ItemSpec> item { get; } = [];
    [ProtoMember(2)] public int itemSource { get; set; }
    [ProtoMember(3)] public int itemTo { get; set; }
    [ProtoMember(4)] public int optType { get; set; }
}

[ProtoContract]
public partial class ItemReq : Extensible
{
    [ProtoMember(1)] public common.ItemSpec? item { get; set; }
}

[ProtoContract]
public partial class EquipReq : Extensible
{
    [ProtoMember(1)] public int heroId { get; set; }
    [ProtoMember(2)] public int equipmentId { get; set; }
    [ProtoMember(3)] public int itemId { get; set; }
    [ProtoMember(4)] public int position { get; set; }
    [ProtoMember(5)] public int itemSource { get; set; }
    [ProtoMember(6)] public int optType { get; set; }
}

[ProtoContract]
public partial class StringList : Extensible
{
    [ProtoMember(1), MaxLength(32)] public List<string> stringList { get; } = [];
}

[ProtoContract]
public partial class ChangePetActReq : Extensible
{
    [ProtoMember(1)] public int petId { get; set; }
    [ProtoMember(2)] public int actionType { get; set; }
}

[ProtoContract]
public partial class StringParam : Extensible
{
    [ProtoMember(1), DefaultValue(""), MaxLength(200)] public string param { get; set; } = "";
}

[ProtoContract]
public partial class BuildingReq : Extensible
{
    [ProtoMember(1)] public int position { get; set; }
    [ProtoMember(2)] public bool isImmediately { get; set; }
    [ProtoMember(3)] public common.UserResource? costRes { get; set; }
    [ProtoMember(4)] public common.ItemSpec? item1 { get; set; }
    [ProtoMember(5)] public common.ItemSpec? item2 { get; set; }
    [ProtoMember(6)] public request.StringParam? stringParam { get; set; }
}

[ProtoContract]
public partial class PlaceFurnitureReq : Extensible
{
    [ProtoMember(1)] public int furnitureId { get; set; }
    [ProtoMember(2)] public int x { get; set; }
    [ProtoMember(3)] public int z { get; set; }
    [ProtoMember(4)] public int itemId { get; set; }
    [ProtoMember(5)] public int rotation { get; set; }
    [ProtoMember(6)] public int level { get; set; }
}

[ProtoContract]
public partial class WorkbenchReq : Extensible
{
    [ProtoMember(1)] public int furnitureId { get; set; }
    [ProtoMember(2)] public int actionType { get; set; }
    [ProtoMember(3), DefaultValue(""), MaxLength(32)] public string inItem1 { get; set; } = "";
    [ProtoMember(4), DefaultValue(""), MaxLength(32)] public string inItem2 { get; set; } = "";
    [ProtoMember(5), DefaultValue(""), MaxLength(32)] public string outItem { get; set; } = "";
    [ProtoMember(6)] public int formulaId { get; set; }
    [ProtoMember(7), DefaultValue(""), MaxLength(32)] public string inItem3 { get; set; } = "";
    [ProtoMember(8), DefaultValue(""), MaxLength(32)] public string inItem4 { get; set; } = "";
    [ProtoMember(9), DefaultValue(""), MaxLength(32)] public string inItem5 { get; set; } = "";
}

[ProtoContract]
public partial class WorkbenchSpeedReq : Extensible
{
    [ProtoMember(1)] public int furnitureId { get; set; }
    [ProtoMember(2)] public bool speedAll { get; set; }
    [ProtoMember(3)] public int cost { get; set; }
}

[ProtoContract]
public partial class FurnitureOptReq : Extensible
{
    [ProtoMember(1)] public int opt { get; set; }
    [ProtoMember(2)] public int furnitureId { get; set; }
}

[ProtoContract]
public partial class IdReq : Extensible
{
    [ProtoMember(1)] public int id { get; set; }
}

[ProtoContract]
public partial class PlaceBuildingReq : Extensible
{
    [ProtoMember(1)] public int buildingId { get; set; }
    [ProtoMember(2)] public int x { get; set; }
    [ProtoMember(3)] public int z { get; set; }
    [ProtoMember(4)] public int side { get; set; }
    [ProtoMember(5)] public int itemId { get; set; }
    [ProtoMember(6)] public int level { get; set; }
}

[ProtoContract]
public partial class PlaceBluePrintsBuildingReq : Extensible
{
    [ProtoMember(1)] public int buildingBluePrintsId { get; set; }
    [ProtoMember(2)] public int x { get; set; }
    [ProtoMember(3)] public int z { get; set; }
    [ProtoMember(4)] public int rotation { get; set; }
    [ProtoMember(5)] public int itemId { get; set; }
}

[ProtoContract]
public partial class CollectResourceReq : Extensible
{
    [ProtoMember(1)] public int globalId { get; set; }
    [ProtoMember(2)] public float x { get; set; }
    [ProtoMember(3)] public float z { get; set; }
    [ProtoMember(4)] public float angle { get; set; }
}

[ProtoContract]
public partial class CutGrassReq : Extensible
{
    [ProtoMember(1)] public float x { get; set; }
    [ProtoMember(2)] public float z { get; set; }
    [ProtoMember(3)] public float angle { get; set; }
}

[ProtoContract]
public partial class PickUpResourceReq : Extensible
{
    [ProtoMember(1)] public int globalId { get; set; }
    [ProtoMember(2)] public int action { get; set; }
    [ProtoMember(3), MaxLength(100)] public List<common.ItemSpec> item { get; } = [];
}

[ProtoContract]
public partial class EnterRaidReq : Extensible
{
    [ProtoMember(1)] public int raidId { get; set; }
    [ProtoMember(2), DefaultValue(""), MaxLength(32)] public string raidStr { get; set; } = "";
}

[ProtoContract]
public partial class WorldMoveReq : Extensible
{
    [ProtoMember(1)] public int toRaidId { get; set; }
    [ProtoMember(2)] public int toRaidType { get; set; }
}

[ProtoContract]
public partial class LongIdReq : Extensible
{
    [ProtoMember(1)] public long id { get; set; }
}

[ProtoContract]
public partial class GainGuideRewardsReq : Extensible
{
    [ProtoMember(1)] public int guideId { get; set; }
}

[ProtoContract]
public partial class NpcDialogueReq : Extensible
{
    [ProtoMember(1)] public int state { get; set; }
    [ProtoMember(2)] public int npcId { get; set; }
}

[ProtoContract]
public partial class ClanReq : Extensible
{
    [ProtoMember(1)] public int value { get; set; }
    [ProtoMember(2), DefaultValue(""), MaxLength(40)] public string clanName { get; set; } = "";
    [ProtoMember(3), DefaultValue(""), MaxLength(120)] public string clanDesc { get; set; } = "";
    [ProtoMember(4)] public long uid { get; set; }
}
