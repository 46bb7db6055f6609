using Mox.Tutorial;

namespace Mox.Controller;

/// <summary>
/// What the player is to do next: to fetch the things that he has lost, or the pet that the guide's present step needs, or else that step. The goal's
/// text, the arrows and the mark on the map all ask here, so that they never lead to different things.
/// </summary>
public static class Goal
{
    /// <summary>The quest of friends who defend the home of one of them.</summary>
    const uint Together = 60005120;

    /// <summary>
    /// The raid with the lost things that the player should fetch now; 0 when he should go on with the guide's step. That step comes first while they lie
    /// elsewhere: he may have died where he wasn't up to it yet, and the HUD and the map show how long his things are safe.
    /// </summary>
    public static uint RaidOfLostThings => GuideLineMgr.Instance.LeadsToLostThings ? Data.CurrentRaidId
        : GuideController.Instance.GetCurrentGuideData() == null && PickBodyMgr.Instance.MostUrgent is { } left
            && left.raidId != Data.CurrentRaidId && left.endTime > Data.GetClientSeconds() ? (uint)left.raidId : 0;

    /// <summary>Whether the player's pet has to be fetched at home before the guide's step can be done.</summary>
    public static bool IsToFetchPet => GuideController.Instance.GetCurrentGuideData()?.LacksPet == true;

    /// <summary>Whether the guide's step is to visit a place.</summary>
    internal static bool IsToVisit => GuideController.Instance.GetCurrentGuideData()?.IsSceneGuide() == true;

    /// <summary>Whether the player hasn't agreed yet to the favour whose reward he is to fetch.</summary>
    public static bool IsFavourAsked => GuideController.Instance.GetCurrentGuideData()?.FavourState == QuestStateC.Acceptable;

    /// <summary>Whether the player has agreed to that favour, and still has to do it.</summary>
    public static bool IsFavourOwed => GuideController.Instance.GetCurrentGuideData()?.FavourState == QuestStateC.Working;

    /// <summary>
    /// The item that the player has to make next: the tool that he has just been told to make, or else what the guide's present step needs; 0 when there is
    /// none. While a lesson is under way, the step comes first, since the lesson may be about it.
    /// </summary>
    public static int ToMake
    {
        get
        {
            var (tool, item) = (GatherMgr.Instance.ToolToMake, GuideController.Instance.GetCurrentGuideData()?.ToMake ?? 0);
            return item == 0 || tool != 0 && TutorialSystem.Instance.TutorialLogic == null ? tool : item;
        }
    }

    /// <summary>The raid in which the goal lies; 0 when any raid will do, or when the goal waits.</summary>
    public static uint RaidId => RaidOfLostThings is not 0 and var raid ? raid : Waits ? 0 : RaidOfStep;

    static uint RaidOfStep => IsToFetchPet ? RaidConfig.Home : GuideController.Instance.GetCurrentGuideData()?.RaidId ?? 0;

    /// <summary>Whether the guide's step waits: it would lead the hero away from the friend with whom he defends a home.</summary>
    public static bool Waits => PlayerQuestDataMgr.Instance.StateOf(Together) == QuestStateC.Working && Data.HasCompany
        && (Data.CurrentRaidId == RaidConfig.Home || WorldMapMgr.Instance.IsInNeighborHome()) && RaidOfStep is not 0 and var raid && !IsHere(raid);

    public static bool IsElsewhere => RaidId is not 0 and var raid && !IsHere(raid);

    /// <summary>Whether the hero is in the raid in which a goal lies. For a goal at a neighbour's home any neighbour will do.</summary>
    public static bool IsHere(uint raid) =>
        raid == Data.CurrentRaidId || WorldMapMgr.Instance.IsInNeighborHome() && WorldMapMgr.Instance.IsRaidNeighbor(raid);
}
