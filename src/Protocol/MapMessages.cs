using System.Collections.Generic;
using System.ComponentModel;
using Mox.Network;
using ProtoBuf;

// What happens in a scene. "C2S" goes to the server, "S2C" comes from it. Unless noted, angles are in degrees, and x and z are coordinates on the ground.
namespace map;

[ProtoContract]
public partial class S2C_sceneInfo : Extensible
{
    [ProtoMember(1)] public int lastRaidId { get; set; }
    [ProtoMember(2)] public int raidId { get; set; }
    [ProtoMember(3)] public long actorId { get; set; }
    [ProtoMember(4)] public float x { get; set; }
    [ProtoMember(5)] public float y { get; set; } // the world's z
    [ProtoMember(6)] public float angle { get; set; }
    [ProtoMember(7)] public int homeEnemyRefreshTime { get; set; }
    [ProtoMember(8)] public bool homeEnemyArrived { get; set; }
    [ProtoMember(9)] public int homeEnemyNextTime { get; set; }
    [ProtoMember(10)] public int homeEnemyNextCount { get; set; }
    [ProtoMember(11)] public long vehicleRelatedId { get; set; }
    [Addition, ProtoMember(12)] public List<map.RaidTrack> raidTracks { get; } = [];
    [Addition, ProtoMember(13)] public bool hasStayed { get; set; } // the hero is still where he was, so nothing starts over
    [Addition, ProtoMember(14)] public long placeSince { get; set; } // when his place began; if that hasn't changed, the place is as he left it
    [Addition, ProtoMember(15)] public long strikerId { get; set; } // the fighter whose blow brought him back from the map; 0 if there was none
}

/// <summary>How far the player has explored a raid.</summary>
[Addition, ProtoContract]
public partial class RaidTrack : Extensible
{
    [ProtoMember(1)] public int raidId { get; set; }
    [ProtoMember(2)] public int stars { get; set; } // one bit for each star
}

[ProtoContract]
public partial class C2S_ready : Extensible
{
    [ProtoMember(1)] public int raidId { get; set; }
}

[ProtoContract]
public partial class S2C_actorEnterScene : Extensible
{
    [ProtoMember(1)] public List<map.ProtoSceneUnit> units { get; } = [];
}

[ProtoContract]
public partial class ProtoSceneUnit : Extensible
{
    [ProtoMember(1)] public long actorId { get; set; }
    [ProtoMember(2)] public int type { get; set; }
    [ProtoMember(3)] public int configId { get; set; }
    [ProtoMember(4)] public common.UserHero? mainHero { get; set; }
    [ProtoMember(5)] public float x { get; set; }
    [ProtoMember(6)] public float z { get; set; }
    [ProtoMember(7)] public float angle { get; set; } // in radians
    [ProtoMember(8)] public float hp { get; set; }
    [ProtoMember(9)] public List<int> state { get; } = [];
    [ProtoMember(10)] public common.UserPet? mainPet { get; set; }
    [ProtoMember(11)] public common.UserVehicle? mainVehicle { get; set; }
    [ProtoMember(12)] public long vehicleRelatedId { get; set; }
    [ProtoMember(13)] public long masterUnitId { get; set; }
    [ProtoMember(14)] public int endTrapTime { get; set; }
}

[Addition, ProtoContract]
public partial class UnitTeam : Extensible
{
    [ProtoMember(1)] public long actorId { get; set; }
    [ProtoMember(2)] public uint teamId { get; set; }
}

[Addition, ProtoContract]
public partial class UnitQuarrel : Extensible
{
    [ProtoMember(1)] public long actorId { get; set; }
    [ProtoMember(2)] public bool isOpen { get; set; }
}

[ProtoContract]
public partial class S2C_actorLeaveScene : Extensible
{
    [ProtoMember(1)] public List<long> actorIds { get; } = [];
}

[ProtoContract]
public partial class C2S_moveAction : Extensible
{
    [ProtoMember(1)] public float x { get; set; }
    [ProtoMember(2)] public float y { get; set; } // the world's z
    [ProtoMember(3)] public bool onMove { get; set; }
    [ProtoMember(4)] public float angle { get; set; }
}

[ProtoContract]
public partial class S2C_moveAction : Extensible
{
    [ProtoMember(1)] public long actorId { get; set; }
    [ProtoMember(2)] public float x { get; set; }
    [ProtoMember(3)] public float y { get; set; } // the world's z
    [ProtoMember(4)] public bool onMove { get; set; }
    [ProtoMember(5)] public float angle { get; set; }
    [ProtoMember(6)] public float speed { get; set; }
}

[ProtoContract]
public partial class MoveActionEnd : Extensible
{
    [ProtoMember(1)] public long unitId { get; set; }
    [ProtoMember(2)] public float x { get; set; }
    [ProtoMember(3)] public float z { get; set; }
    [ProtoMember(4)] public float angle { get; set; }
}

[ProtoContract]
public partial class S2C_forceStopMove : Extensible
{
    [ProtoMember(1)] public long actorId { get; set; }
    [ProtoMember(2)] public float x { get; set; }
    [ProtoMember(3)] public float z { get; set; }
    [ProtoMember(4)] public float angle { get; set; }
}

[ProtoContract]
public partial class C2S_castNormalAttack : Extensible
{
    [ProtoMember(1)] public long actorId { get; set; }
    [ProtoMember(2)] public long targetId { get; set; }
    [ProtoMember(3)] public int skillId { get; set; }
    [ProtoMember(4)] public float locationX { get; set; }
    [ProtoMember(5)] public float locationY { get; set; }
    [ProtoMember(6)] public float locationZ { get; set; }
}

[ProtoContract]
public partial class S2C_syncUseTargetSkill : Extensible
{
    [ProtoMember(1)] public long sourceId { get; set; }
    [ProtoMember(2)] public long targetId { get; set; }
    [ProtoMember(3)] public int skillId { get; set; }
    [ProtoMember(4)] public float angle { get; set; } // in radians
    [ProtoMember(5)] public float x { get; set; }
    [ProtoMember(6)] public float y { get; set; }
    [ProtoMember(7)] public float z { get; set; }
}

[ProtoContract]
public partial class S2C_unitAttacked : Extensible
{
    [ProtoMember(1)] public long actorId { get; set; }
    [ProtoMember(2)] public long targetId { get; set; }
    [ProtoMember(3)] public float damage { get; set; }
    [ProtoMember(4)] public float currentHp { get; set; }
    [ProtoMember(5)] public int hurtTemplate { get; set; }
    [ProtoMember(6)] public int hurtEffectType { get; set; }
}

[ProtoContract]
public partial class SyncStiff : Extensible
{
    [ProtoMember(1)] public long attackerId { get; set; }
    [ProtoMember(2)] public long unitId { get; set; }
    [ProtoMember(3)] public int hurtTemplate { get; set; }
    [ProtoMember(4)] public int stiffId { get; set; }
    [ProtoMember(5)] public float moveTime { get; set; }
    [ProtoMember(6)] public float noMoveTime { get; set; }
    [ProtoMember(7)] public float posX { get; set; }
    [ProtoMember(8)] public float posZ { get; set; }
    [ProtoMember(9)] public float targetPosX { get; set; }
    [ProtoMember(10)] public float targetPosZ { get; set; }
}

[ProtoContract]
public partial class S2C_syncUnitDead : Extensible
{
    [ProtoMember(1)] public long killerId { get; set; }
    [ProtoMember(2)] public long theDeadId { get; set; }
    [ProtoMember(3)] public int survivalPeriod { get; set; }
    [ProtoMember(4)] public int killerConfigId { get; set; }
    [ProtoMember(5)] public bool isFirstDie { get; set; }
    [ProtoMember(6)] public int deadCount { get; set; }
    [ProtoMember(7)] public int killedDeadCount { get; set; }
    [ProtoMember(8)] public int selfDeadCount { get; set; }
    [ProtoMember(9)] public int raidDeadCount { get; set; }
}

[ProtoContract]
public partial class C2S_askRevive : Extensible
{
    [ProtoMember(1)] public long playerId { get; set; }
}

[ProtoContract]
public partial class S2C_syncRevive : Extensible
{
    [ProtoMember(1)] public long playerId { get; set; }
    [ProtoMember(2)] public int raidId { get; set; }
    [ProtoMember(3)] public common.UserHero? mainHero { get; set; }
}

[ProtoContract]
public partial class S2C_sceneObject : Extensible
{
    [ProtoMember(1)] public List<map.ProtoSceneObject> itemList { get; } = [];
    [ProtoMember(2)] public bool isAdd { get; set; }
}

[ProtoContract]
public partial class ProtoSceneObject : Extensible
{
    [ProtoMember(1)] public int id { get; set; }
    [ProtoMember(2)] public int objId { get; set; }
    [ProtoMember(3)] public int gridId { get; set; }
    [ProtoMember(4)] public float x { get; set; }
    [ProtoMember(5)] public float y { get; set; }
    [ProtoMember(6)] public int gridX { get; set; }
    [ProtoMember(7)] public int gridY { get; set; }
    [ProtoMember(8)] public int angle { get; set; }
    [ProtoMember(9)] public int gatherHp { get; set; }
    [ProtoMember(10)] public long lastChewPlayerId { get; set; }
}

[ProtoContract]
public partial class C2S_Collect_Res : Extensible
{
    [ProtoMember(1)] public int gridX { get; set; }
    [ProtoMember(2)] public int gridY { get; set; }
}

[ProtoContract]
public partial class S2C_PUSH_RES_DEAD : Extensible
{
    [ProtoMember(1)] public List<map.RES_DROP> dropList { get; } = [];
}

[ProtoContract]
public partial class RES_DROP : Extensible
{
    [ProtoMember(1)] public int itemId { get; set; }
    [ProtoMember(2)] public int itemCount { get; set; }
}

[ProtoContract]
public partial class C2S_PICK_DROP : Extensible
{
    [ProtoMember(1)] public int gridX { get; set; }
    [ProtoMember(2)] public int gridY { get; set; }
    [ProtoMember(3)] public List<int> pick { get; } = [];
}

[ProtoContract]
public partial class SyncSceneRoomState : Extensible
{
    [ProtoMember(1)] public int sceneRoomId { get; set; }
    [ProtoMember(2)] public bool enabled { get; set; }
}
