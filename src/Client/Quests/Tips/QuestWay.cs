using Mox.Controller;

namespace Mox.Units;

/// <summary>Shows the way for a quest that the player has clicked in the list: a flash at the hero's feet points to where the quest continues.</summary>
static class QuestWay
{
    /// <returns>The raid that he has to go to first; 0 if the quest continues where he is.</returns>
    public static uint Show(uint questId)
    {
        if (PlayerQuestDataMgr.Instance.GetQuestInfo(questId) is not { } quest) return 0;
        var isHere = IsHere(quest);
        if ((isHere ? PlaceHere(quest) : Field.WayOut) is { } place) GuideLineMgr.FlashTowards(place);
        return isHere ? 0 : Places(quest)[0];
    }

    /// <summary>Whether the quest can continue where the hero is, either because it names this place, or because something that it asks for is here, too.</summary>
    public static bool IsHere(QuestWorkingInfo quest) =>
        Places(quest) is var places && (places.Length == 0 || places.Contains(Data.CurrentRaidId)) || PlaceHere(quest) != null;

    static uint[] Places(QuestWorkingInfo quest) => quest.State switch
    {
        QuestStateC.Acceptable => quest.Row.ReceivePostion,
        QuestStateC.Finish => quest.Row.FinishPostion,
        _ => quest.Row.TargetPostion,
    };

    /// <summary>The nearest person or enemy that the quest names, or the nearest source of an item that it counts; null if there is none here.</summary>
    static Vector3? PlaceHere(QuestWorkingInfo quest)
    {
        if (GuideLineBase.Standing(Data.myPlayerUnit) is not { } me) return null;
        IEnumerable<BaseUnit?> named = quest.State switch
        {
            QuestStateC.Acceptable => [GuideLineNpc.Find((int)quest.Row.ReceiveNPC)],
            QuestStateC.Finish => [GuideLineNpc.Find((int)quest.Row.SubmitNPC)],
            _ => [.. quest.Row.TargetNpcId.Select(id => GuideLineNpc.Find((int)id)), .. quest.Row.KillTarget.Select(id => Data.GetEnemyByCfgId((int)id))],
        };
        return named.Select(GuideLineBase.Standing).OfType<BaseUnit>().Select(unit => unit.LocalPosition)
            .Concat(quest is { State: QuestStateC.Working, Row.CounterTarget: [_, ..] wanted } ? Sources(wanted) : [])
            .Select(place => (Vector3?)place).MinBy(place => Vector3.Distance(place!.Value, me.LocalPosition));
    }

    /// <summary>Where the player can gather one of these items. Taking it out of a box doesn't count as gathering.</summary>
    static IEnumerable<Vector3> Sources(uint[] items)
    {
        return GatherMgr.Instance.ResDicValues.Where(res => GuideLineGather.Stands(res) && !res.IsBox && Suits(res.resource.Row?.GatherDrop)).Select(res => res._objTransform!.Position)
            .Concat(CutGrassMgr.Instance.Giving(Suits));

        bool Suits(string? yield) => (yield ?? "").Split(';').Any(line => ItemText.Numbers(line) is [var item, ..] && items.Contains((uint)item));
    }
}
