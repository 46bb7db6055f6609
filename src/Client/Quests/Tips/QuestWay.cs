using Mox.Controller;

namespace Mox.Units;

/// <summary>
/// Leads on with a quest that the player has clicked in the list: on the map its place is chosen, elsewhere a flash at the hero's feet shows the way.
/// </summary>
static class QuestWay
{
    public static void Show(uint questId)
    {
        if (PlayerQuestDataMgr.Instance.GetQuestInfo(questId) is not { } quest) return;
        var places = quest.State switch
        {
            QuestStateC.Acceptable => quest.Row.ReceivePostion,
            QuestStateC.Finish => quest.Row.FinishPostion,
            _ => quest.Row.TargetPostion,
        };
        if (RaidUtils.CheckInWorldRaid(Data.CurrentRaidId)) WorldMapMgr.Instance.ShowRaid(places.FirstOrDefault());
        else if ((places.Length == 0 || places.Contains(Data.CurrentRaidId) ? PlaceHere(quest) : Field.WayOut) is { } place) GuideLineMgr.FlashTowards(place);
    }

    /// <summary>The nearest of those whom the quest names and who are here; null when there is none.</summary>
    static Vector3? PlaceHere(QuestWorkingInfo quest)
    {
        if (GuideLineBase.Standing(Data.myPlayerUnit) is not { } me) return null;
        IEnumerable<BaseUnit?> named = quest.State switch
        {
            QuestStateC.Acceptable => [GuideLineNpc.Find((int)quest.Row.ReceiveNPC)],
            QuestStateC.Finish => [GuideLineNpc.Find((int)quest.Row.SubmitNPC)],
            _ => [.. quest.Row.TargetNpcId.Select(id => GuideLineNpc.Find((int)id)), .. quest.Row.KillTarget.Select(id => Data.GetEnemyByCfgId((int)id))],
        };
        return named.Select(GuideLineBase.Standing).OfType<BaseUnit>().MinBy(unit => Vector3.Distance(unit.LocalPosition, me.LocalPosition))?.LocalPosition;
    }
}
