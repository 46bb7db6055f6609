namespace Jq.Game;

// Numbers that the tables and the server use. Most of them are only needed by scripts.

public enum MoxItemType { None = 0, Property = 1, Equipment = 2, Building = 3 }
public enum WarehouseType { Player = 0, Bag = 1, SafeBox = 2 }
public enum MoxItemValueType
{
    None = 0, PHP = 10, PHungary = 11, PThirsty = 12, EEndure = 20, EHP = 21, EAttack = 22, EDefence = 23, ELoad = 24, EGather = 25,
    EAttackSpeed = 26, BRelatedID = 30
}
public enum NpcType { Unknown = 0, Common = 1, Gather = 2, Target = 3 }
public enum RaidRule
{
    Bee = 1001, AnimalsHunting = 1002, AncientLode = 1003, PreRaid = 1004, Gentlemen = 1005, TowerDefense = 1006, GuildProtect = 1007,
    RaidRuleNavalBattle = 1008, ProtectRaid = 1009, PveExam = 2003, PveLeiFengTa = 2004, PvpBattle = 3001, PvpArena = 3002,
    PvpGuanNing = 3003, PvpTowerDefence = 3004, Ladder = 6001, ClientRaid = 7001
}
public enum RaidType { Pve = 1, Pvp = 2, PveShare = 3, Guild = 4, Town = 5, Ladder = 6, PvpPrepare = 7 }
public enum RankType { PlayerLevel = 1, PlayerFightCapacity = 2, PlayerPvpScore = 3 }
public enum SSLErrorType
{
    OK = 0, OKNeedDynamicPassWord = 1, OKNeedCard = 2, RequestTimesBeyondLimit = 412, UserNotExist = 420, UserLocked = 422,
    PassWordError = 460, DynamicPassWordError = 480, AlreadyVerified = 481, CardPassWordError = 493, CardPassWordTimeOut = 494,
    ConnectHttpServerTimeOut = 600
}
public enum UnitCampType { Neutral = 0, PlayerOrTeamA = 1, TeamB = 2, Unreachable = 3 }
