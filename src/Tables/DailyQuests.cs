namespace Jq.ConfigGen;

public static class DailyQuests
{
    /// <summary>The first quest of each series of daily quests. The series take turns, one each day.</summary>
    public static uint[] Roots =>
    [
        GameConfig.DailyQuest1, GameConfig.DailyQuest2, GameConfig.DailyQuest3, GameConfig.DailyQuest4, GameConfig.DailyQuest5,
        GameConfig.DailyQuest6, GameConfig.DailyQuest7, GameConfig.DailyQuest8, GameConfig.DailyQuest9, GameConfig.DailyQuest10,
    ];
}
