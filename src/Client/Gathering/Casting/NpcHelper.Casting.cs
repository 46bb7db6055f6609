namespace Mox.Units.Npc;

// For NPCs that the hero works on instead of talking to them.
partial class NpcHelper
{
    public static bool IsNpcCanSing(BaseNpc npc) =>
        SingManager.Instance is { isSinging: false } casting && casting.singNpc != npc
        && Data.myPlayerUnit is { IsDead: false } me && !me.State.InSkill();

    /// <summary>Why the hero can't work on the NPC now: he already is, or he is in the middle of an attack.</summary>
    internal static Refusal? ObjectionToWork(BaseNpc npc, PlayerUnit hero) =>
        SingManager.Instance.singNpc == npc ? Refusal.Plain : MidAttack.Of(hero);

    internal static void Sing(BaseNpc npc, SingManager.SingType type) =>
        SingManager.Instance.StartSinging(new(type, npc.generalCfg?.SingTime ?? 0, npc.generalCfg?.SingLabel, npc, null));

    /// <summary>Whether the player's hero may work on something now.</summary>
    internal static bool CheckCanTouch()
    {
        if (Data.myPlayerUnit?.ClientData is not { } me) return false;
        if (!me.IsEventForbidden((uint)UnitState.Touch)) return true;
        me.ShowConflictEventMessage((int)UnitState.Touch);
        return false;
    }

    /// <summary>Shows or hides an object and everything below it, and switches its colliders on or off with it.</summary>
    public static void ChangeRender(Transform node, bool isShow)
    {
        foreach (var renderer in node.Object.GetComponentsInChildren<Renderer>(includeInactive: true)) renderer.Enabled = isShow;
        foreach (var collider in node.Object.GetComponentsInChildren<Collider>(includeInactive: true)) collider.Enabled = isShow;
    }

    /// <summary>Whether the quest needs no more work on this NPC, or never counted it.</summary>
    public static bool IsQuestCountMax(TargetNpc npc, uint questId) =>
        npc.cfg is not { AcquireCounter: not 0 and var counter } || QuestUtils.IsQuestCountMax(questId, counter);

    /// <summary>Whether the quest wants work on this NPC. False only if the quest needs nothing that the NPC counts towards.</summary>
    public static bool CheckRequireItem(TargetNpc npc, uint questId)
    {
        if (npc.cfg is not { AcquireCounter: not 0 and var counter } || QuestConfig.GetConfig(questId) is not { } quest) return true;
        var at = Array.IndexOf(quest.CounterTarget, counter);
        return at < 0 || (at < quest.CounterNumber.Length && quest.CounterNumber[at] != 0);
    }
}
