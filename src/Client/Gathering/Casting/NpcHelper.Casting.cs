namespace Mox.Units.Npc;

// Helps with NPCs on which the hero works, instead of talking to them.
partial class NpcHelper
{
    public static bool IsNpcCanSing(BaseNpc npc) =>
        SingManager.Instance is { isSinging: false } casting && casting.singNpc != npc
        && Data.myPlayerUnit is { IsDead: false } me && !me.State.InSkill();

    /// <summary>Why the hero can't work on it now: he does so already, or is in the middle of a stroke.</summary>
    internal static Refusal? ObjectionToWork(BaseNpc npc, PlayerUnit hero) =>
        SingManager.Instance.singNpc == npc ? Refusal.Plain : MidAttack.Of(hero);

    internal static void Sing(BaseNpc npc, SingManager.SingType type) =>
        SingManager.Instance.StartSinging(new(type, npc.generalCfg?.SingTime ?? 0, npc.generalCfg?.SingLabel, npc, null));

    /// <summary>Whether the own hero may work on something now.</summary>
    internal static bool CheckCanTouch()
    {
        if (Data.myPlayerUnit?.ClientData is not { } me) return false;
        if (!me.IsEventForbidden((uint)UnitState.Touch)) return true;
        me.ShowConflictEventMessage((int)UnitState.Touch);
        return false;
    }

    /// <summary>Shows or hides an object with all that lies below it, and switches its colliders likewise.</summary>
    public static void ChangeRender(Transform node, bool isShow)
    {
        foreach (var renderer in node.Object.GetComponentsInChildren<Renderer>(includeInactive: true)) renderer.Enabled = isShow;
        foreach (var collider in node.Object.GetComponentsInChildren<Collider>(includeInactive: true)) collider.Enabled = isShow;
    }

    /// <summary>Whether the quest needs no more work on this NPC. That is also so when work on the NPC doesn't count for anything.</summary>
    public static bool IsQuestCountMax(TargetNpc npc, uint questId) =>
        npc.cfg is not { AcquireCounter: not 0 and var counter } || QuestUtils.IsQuestCountMax(questId, counter);

    /// <summary>Whether the quest wants work on this NPC. False only when the quest lists what the NPC counts for, and wants none of it.</summary>
    public static bool CheckRequireItem(TargetNpc npc, uint questId)
    {
        if (npc.cfg is not { AcquireCounter: not 0 and var counter } || QuestConfig.GetConfig(questId) is not { } quest) return true;
        var at = Array.IndexOf(quest.CounterTarget, counter);
        return at < 0 || (at < quest.CounterNumber.Length && quest.CounterNumber[at] != 0);
    }
}
