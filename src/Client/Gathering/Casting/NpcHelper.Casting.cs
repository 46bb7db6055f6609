using JqConfig.TwoDimConfig;

namespace Mox.Units.Npc;

// For the NPCs that are worked on rather than talked to.
partial class NpcHelper
{
    public static bool IsNpcCanSing(BaseNpc npc) =>
        SingManager.Instance is { isSinging: false } casting && casting.singNpc != npc
        && Data.myPlayerUnit is { IsDead: false } me && !me.State.InSkill();

    internal static void Sing(BaseNpc npc, SingManager.SingType type) =>
        SingManager.Instance.StartSinging(new(type, npc.generalCfg?.SingTime ?? 0, npc.generalCfg?.SingLabel, npc, null));

    /// <summary>When a state of the own hero forbids it, he is told so.</summary>
    internal static bool CheckCanTouch()
    {
        if (Data.myPlayerUnit?.ClientData is not { } me) return false;
        if (!me.IsEventForbidden((uint)UnitState.Touch)) return true;
        me.ShowConflictEventMessage((int)UnitState.Touch);
        return false;
    }

    /// <summary>Whether it and all below it can be seen and touched.</summary>
    public static void ChangeRender(Transform node, bool isShow)
    {
        foreach (var renderer in node.Object.GetComponentsInChildren<Renderer>(includeInactive: true)) renderer.Enabled = isShow;
        foreach (var collider in node.Object.GetComponentsInChildren<Collider>(includeInactive: true)) collider.Enabled = isShow;
    }

    /// <summary>The quest has had enough of him. So it is with one that counts nothing.</summary>
    public static bool IsQuestCountMax(TargetNpc npc, uint questId) =>
        npc.cfg is not { AcquireCounter: not 0 and var counter } || QuestUtils.IsQuestCountMax(questId, counter);

    /// <summary>False only when the quest lists his counter and wants none of it.</summary>
    public static bool CheckRequireItem(TargetNpc npc, uint questId)
    {
        if (npc.cfg is not { AcquireCounter: not 0 and var counter } || QuestConfig.GetConfig(questId) is not { } quest) return true;
        var at = Array.IndexOf(quest.CounterTarget, counter);
        return at < 0 || (at < quest.CounterNumber.Length && quest.CounterNumber[at] != 0);
    }
}
