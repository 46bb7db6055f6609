/*
 * Names the states, kinds and modes used by the game's records, input and scripts. QuestStateC and
 * RaidLevelStar give each basic member its own bit, so their values can be combined and tested
 * with a mask.
 */
namespace Jq.Game;

// The server, the tables and the scripts use the same numbers as these enumerations.

public enum QuestState { None = 0, Working = 1, Commited = 2, Accept = 4, Finished = 5, JustCommited = 6, Noavailable = 10 }
/// <summary>
/// These numbers differ from QuestState's, so a cast doesn't convert between the two: Working is 1
/// there and 16 here.
/// </summary>
public enum QuestStateC
{
    None = 1, NeedCheckAccept = 2, UnAcceptable = 4, Acceptable = 8, Working = 16, Finish = 32, Commited = 64, Noavailable = 128, ConflictQuest = 256,
    /// <summary>
    /// Masks for testing several states at once: 8 + 16 + 32 = 56 and 16 + 32 + 64 = 112.
    /// </summary>
    ShowQuestWorking = Acceptable | Working | Finish, QuestHasAccept = Working | Finish | Commited,
}
public enum MoveState { Idle = 0, Run = 1, Patrol = 2, MoveAway = 3, GoHome = 4, Follow = 5, MoveToAround = 6, CircleMove = 7 }
public enum DoorState { Closed = 0, Open = 1, Locked = 2, OneWay = 3 }
/// <summary>
/// Numbering starts at 1, so a field that was never set holds 0, which is no member.
/// </summary>
public enum ItemType { Item = 1, Ling = 2 }
public enum DropItemType { Common = 1, Public = 2 }
public enum RaidLevelStar { Star1 = 1, Star2 = 2, Star3 = 4 }
public enum SkillOwnerType { PlayerSkill = 1 }
public enum CreationEventType { Enter = 0, Leave = 1 }
public enum PlayerLifeStage { Normal = 0, First2Village = 1, PreRaid = 2 }
public enum PvpResultTitle { None = 0, Mvp = 1, Undefeatable = 2 }
public enum GetScenePlayerListMode { TeamInvite = 1 }
public enum TeamCommandType { CallForFollow = 1 }
public enum BatteryType { Common = 1, Jump = 2 }
public enum SpiritState { Normal = 0, Fight = 1, Guard = 2 }
/// <summary>
/// The numbers have gaps, so they can't serve as consecutive indexes.
/// </summary>
public enum SpiritQuality { Blue = 3, Purple = 5, Gold = 6 }
public enum PlayerType { Common = 1, Virtual = 2 }

/// <summary>How a skill is being aimed by touch.</summary>
public enum TouchCastType { None = 0, Screen = 1, Joystick = 2 }
public enum JoystickMode { DYNAMIC = 0, STATICK = 1, DOUBLE = 2 }
public enum WeatherType { Normal = 0, Rain = 1, Snow = 2 }
