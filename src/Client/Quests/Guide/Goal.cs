using Mox.Tutorial;

namespace Mox.Controller;

/// <summary>
/// What the player should do next: fetch the things that he has lost, fetch the pet that the guide's current step needs, or do that step. The goal's text, the
/// arrows and the mark on the map all ask this class, so that they never disagree.
/// </summary>
public static class Goal
{
    /// <summary>The quest in which friends defend one of their homes together.</summary>
    const uint Together = 60005120;

    /// <summary>
    /// The raid with the lost things that the player should fetch now; 0 if he should continue with the guide's step. If the things lie in another place, the
    /// step comes first, since that place may have been too hard for him. The HUD and the map show how long his things are safe.
    /// </summary>
    public static uint RaidOfLostThings => GuideLineMgr.Instance.LeadsToLostThings ? Data.CurrentRaidId
        : GuideController.Instance.GetCurrentGuideData() == null && PickBodyMgr.Instance.MostUrgent is { } left
            && left.raidId != Data.CurrentRaidId && left.endTime > Data.GetClientSeconds() ? (uint)left.raidId : 0;

    /// <summary>Whether the player's pet has to be fetched at home before the guide's step can be done.</summary>
    public static bool IsToFetchPet => GuideController.Instance.GetCurrentGuideData()?.LacksPet == true;

    /// <summary>Whether the player first needs a card for the guide's step, which an enemy drops.</summary>
    public static bool IsToFetchCard => GuideController.Instance.GetCurrentGuideData()?.LacksCard == true;

    /// <summary>What the player has to make or set up before he can do the guide's step; 0 if nothing is missing.</summary>
    public static int Missing => GuideController.Instance.GetCurrentGuideData()?.Missing ?? 0;

    /// <summary>Whether the guide's step is to visit a place.</summary>
    internal static bool IsToVisit => GuideController.Instance.GetCurrentGuideData()?.IsSceneGuide() == true;

    /// <summary>Whether the player's next goal is the reward of a quest that he hasn't accepted yet.</summary>
    public static bool IsFavourAsked => GuideController.Instance.GetCurrentGuideData()?.FavourState == QuestStateC.Acceptable;

    /// <summary>Whether the player has accepted that quest, but hasn't finished it.</summary>
    public static bool IsFavourOwed => GuideController.Instance.GetCurrentGuideData()?.FavourState == QuestStateC.Working;

    /// <summary>
    /// The item that the player has to make next: the tool that he has just been told to make, or else what the guide's current step needs; 0 if there is none.
    /// During a tutorial, the step comes first, since the tutorial may be about it.
    /// </summary>
    public static int ToMake
    {
        get
        {
            var (tool, item) = (GatherMgr.Instance.ToolToMake, GuideController.Instance.GetCurrentGuideData()?.ToMake ?? 0);
            return item == 0 || tool != 0 && TutorialSystem.Instance.TutorialLogic == null ? tool : item;
        }
    }

    /// <summary>The raid where the goal is; 0 if any raid will do, or while the goal waits.</summary>
    public static uint RaidId => RaidOfLostThings is not 0 and var raid ? raid : Waits ? 0 : RaidOfStep;

    static uint RaidOfStep => IsToFetchPet ? RaidConfig.Home : GuideController.Instance.GetCurrentGuideData()?.RaidId ?? 0;

    /// <summary>
    /// Whether the guide's step waits, because it would lead the hero away from the friend with whom he is defending a home. The dead only come while the
    /// home's owner is there.
    /// </summary>
    public static bool Waits => PlayerQuestDataMgr.Instance.StateOf(Together) == QuestStateC.Working && Data.HasCompany
        && Data.GetPlayerUnit(BuildingManager.Householder) is PlayerUnit && RaidOfStep is not 0 and var raid && !IsHere(raid);

    public static bool IsElsewhere => RaidId is not 0 and var raid && !IsHere(raid);

    /// <summary>Whether the hero is in the raid that a goal names. If that is a neighbour's home, any neighbour's will do.</summary>
    public static bool IsHere(uint raid) =>
        raid == Data.CurrentRaidId || WorldMapMgr.Instance.IsInNeighborHome() && WorldMapMgr.Instance.IsRaidNeighbor(raid);
}
