/*
 * Records a player's progress in quests and raids. Raid progress is nested: chapters hold levels,
 * and each level holds its stars.
 */
namespace Jq.Game;

public class PlayerInfoQuest
{
    public Quest[] QuestArray = [];
    public uint[] CommitedQuestArray = [], TrackedQuestArray = [];
    public DailyQuestInfo DailyQuestInfo = new();
    public QuestNeed[] AcquiredCounterArray = [];
}

public class Quest
{
    public uint QuestId;
    /// <summary>
    /// Null until it is set, unlike the arrays of PlayerInfoQuest, so check it before looping.
    /// </summary>
    public QuestNeed[]? QuestNeedArray;
    /// <summary>
    /// A plain number, so comparing it with an enumeration takes a cast.
    /// </summary>
    public int State;
}

public class QuestNeed
{
    public int NeedType;
    public uint NeedId, NeedCount;
}

public class DailyQuestInfo
{
    public List<uint> FinishedQuestList = [];
    public uint QuestId, QuestAcceptTime;
    public bool QuestFinished;
}

public class PlayerInfoRaid
{
    public List<RaidChapterTrack> RaidChapterTracks = [];
    public uint Vitality, LadderVitality;
    public List<int> LadderOpponentList = [];
    public uint LastPassRaidId, HeroPoint;
    public List<uint> LeifengtaSavePoints = [];
}

public class RaidChapterTrack
{
    public uint RaidChapterId;
    public List<RaidLevelTrack>? RaidLevelTracks;
}

public class RaidLevelTrack
{
    public uint RaidLevelId;
    /// <summary>
    /// The stars are bits, so 5 means Star1 and Star3, and 0 means none.
    /// </summary>
    public RaidLevelStar LevelStarTrack;
}

public class Activity
{
    public uint ActivityId, CurrentVitality, Round;
}
