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
        else if ((PlaceHere(quest) ?? (places.Contains(Data.CurrentRaidId) ? null : Field.WayOut)) is { } place) GuideLineMgr.FlashTowards(place);
    }

    /// <summary>The nearest of those whom the quest names, or of what gives the things that it counts; null when there is none here.</summary>
    static Vector3? PlaceHere(QuestWorkingInfo quest)
    {
        if (GuideLineBase.Standing(Data.myPlayerUnit) is not { } me) return null;
        IEnumerable<BaseUnit?> named = quest.State switch
        {
            QuestStateC.Acceptable => [GuideLineNpc.Find((int)quest.Row.ReceiveNPC)],
            QuestStateC.Finish => [GuideLineNpc.Find((int)quest.Row.SubmitNPC)],
            _ => [.. quest.Row.TargetNpcId.Select(id => GuideLineNpc.Find((int)id)), .. quest.Row.KillTarget.Select(id => Data.GetEnemyByCfgId((int)id))],
        };
        var sources = quest.State == QuestStateC.Working ? GatherMgr.Instance.ResDicValues.Where(res => GuideLineGather.Stands(res) && Gives(res, quest.Row.CounterTarget)) : [];
        return named.Select(GuideLineBase.Standing).OfType<BaseUnit>().Select(unit => unit.LocalPosition)
            .Concat(sources.Select(res => res._objTransform!.Position))
            .Select(place => (Vector3?)place).MinBy(place => Vector3.Distance(place!.Value, me.LocalPosition));
    }

    // What lies in a box doesn't count as gathered.
    static bool Gives(GatherRes res, uint[] items) => !res.IsBox
        && (res.resource.Row?.GatherDrop ?? "").Split(';').Any(line => ItemText.Numbers(line) is [var item, ..] && items.Contains((uint)item));
}
