/*
 * Groups a player's data by subject, with PlayerInfo holding one object for each part. The parts
 * are created together with it, so code can reach into them before any data has arrived and finds
 * default values there. Because scripts look fields up by name, the C# compiler won't notice when
 * a rename breaks them.
 */
namespace Jq.Game;

/// <summary>What the client knows about a player, in several parts. Scripts read and write every field by its name.</summary>
public class PlayerInfo
{
    public uint Uid;
    public ulong Pid;
    public PlayerInfoLogin InfoLogin = new();
    public PlayerInfoSkill InfoSkill = new();
    public PlayerInfoMinor InfoMinor = new();
    public PlayerInfoPosition InfoPosition = new();
    public PlayerInfoItem InfoItem = new();
    public PlayerInfoQuest InfoQuest = new();
    public PlayerInfoEquip InfoEquip = new();
    public PlayerInfoMail InfoMail = new();
    public PlayerInfoRaid InfoRaid = new();
    public PlayerInfoInvest InfoInvest = new();
    public PlayerInfoArrivalTime InfoArrivalTime = new();
    public PlayerInfoSpirit InfoSpirit = new();
}

public class PlayerInfoLogin
{
    /// <summary>
    /// A separate copy of the number in PlayerInfo.Pid; setting one doesn't change the other.
    /// </summary>
    public ulong Pid;
    public string Name = "";
    public uint Job, Level, LogoutTime, RaidId;
    public int Version;
    public uint[] ViewEquip = [];
    public ulong SceneInstanceId;
    public uint WeaponId, InServerTime, MeleeWeaponId;
    public PlayerLifeStage LifeStage;
    public uint SubWeaponId;
    /// <summary>
    /// Null until it is set, unlike Name, which starts as an empty string.
    /// </summary>
    public string? YunxinToken;
}

public class PlayerInfoMinor
{
    public long Exp;
    public uint Str, Agi, Intl, Stam, Con, HpAddon;
    public bool FinishFirstLogin;
    public uint Vitality, LastTime, PvpMark, PvpLadderScore;
    public bool LastPvpRaidOffline;
    public uint PvpGamePlayedCount, PvpLastPlayedTime, FightCapacity;
    public ulong ExpEverGet;
    public uint[] SwitchFlags = [];
    public float CurrentHp;
    public uint KillBoss;
    public ulong KillBossDate;
    public float CurrentEp;
}

public class PlayerInfoPosition
{
    /// <summary>
    /// Starts at the origin, so a zero position alone doesn't show whether one was ever received.
    /// </summary>
    public Vector3 Position;
    public float Facing;
}

public class PlayerInfoInvest
{
    public uint AlreadyInvestCount;
    public bool FirstRefresh;
}

public class PlayerInfoArrivalTime;
