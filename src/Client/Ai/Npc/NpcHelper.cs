namespace Mox.Units.Npc;

public static partial class NpcHelper
{
    static NpcMgr Npcs => GameMgr.Instance.NpcMgr;

    public static bool IsEmptyNpc(BaseNpc npc) => npc.NpcId == 0;

    public static bool IsNpcCanChoose(BaseNpc? npc) =>
        npc != null && !IsEmptyNpc(npc) && Data.myPlayerUnit is { IsDestroy: false } && npc.generalCfg is { CanChoose: true };

    public static bool CheckEffectDistance(BaseNpc npc) =>
        Data.myPlayerUnit is { } me && BaseUnitUtils.GetXZDistance(me.LocalPosition, npc.LocalPosition) < npc.EffectRadius;

    public static void CheckAssistButtonDistance(BaseNpc npc)
    {
        var near = CheckEffectDistance(npc);
        if (near != npc.IsShowAssistIcon) npc.IsShowAssistIcon = near;
    }

    public static void LookAtMe(BaseNpc npc)
    {
        if (Data.myPlayerUnit is { } me && me.LocalPosition != npc.LocalPosition)
            npc.Motor.FacingDirection = Vector3.Normalize(me.LocalPosition - npc.LocalPosition);
    }

    /// <summary>Moves the hero a little away from the NPC he is talking to. Heroes can walk through NPCs, so he may be standing inside him.</summary>
    static void MakeRoom(BaseNpc npc)
    {
        const float Apart = 0.9f;
        if (Data.myPlayerUnit is not { } me) return;
        var way = (me.LocalPosition - npc.LocalPosition) with { Y = 0 };
        if (way.Length() >= Apart) return;
        var place = npc.LocalPosition + (way.Length() < 0.1f ? -Vector3.UnitZ : Vector3.Normalize(way)) * Apart;
        if (Vector3.Distance(CollisionManager.Instance.CheckPlayerCollision(me, place, me.LocalPosition), place) > 0.1f) return;
        me.LocalPosition = place;
        FightManager.StopAndReport(me);
    }

    /// <summary>Opens a dialogue with the NPC. Quests come first; if there are several, the player chooses.</summary>
    public static void ShowNormalNpcDialog(uint npcId)
    {
        foreach (var npc in Npcs.FindMgr.OfKind(npcId)) MakeRoom(npc);
        List<string> names = [];
        var ofQuests = QuestUtils.GetNpcQuestDialogs(npcId, names);
        if (NormalNpcConfig.GetConfig(npcId) is not { } row) return;
        if (row.Dialog.Length == 0) LogUtils.Warn($"the table NormalNpc, row {npcId}: this NPC needs a 'Dialog' before players can talk to it, even about a quest");
        else if (ofQuests == null) GuiUtils.ShowDialog(Chance.OneOf(row.Dialog));
        else if (ofQuests is [var only]) GuiUtils.ShowDialog(only);
        else GuiUtils.ShowDialog(Chance.OneOf(row.Dialog), ofQuests, names.ConvertAll(name => Language.LanguageString.GetLang(name)));
    }

    public static void RefreshNpcAction(uint npcId)
    {
        foreach (var npc in Npcs.FindMgr.OfKind(npcId)) npc.RefreshActionGroup();
    }

    public static void RefreshNpcAction()
    {
        foreach (var npc in Npcs.FindMgr) npc.RefreshActionGroup();
    }

    public static void AddWayPoints(ulong pid, uint waypointsId)
    {
        if (Npcs.FindMgr[pid] is not { } npc) return;
        npc.npcPatroller?.DestroyNow();
        npc.npcPatroller = null;
        if (WayPointsConfig.GetConfig(waypointsId) is not { } route)
        {
            LogUtils.Error("WayPointsConfig not found, ID =", waypointsId);
            return;
        }
        npc.npcPatroller = npc.PlayerObj.Object.AddComponent<NpcPatroller>();
        npc.npcPatroller.Init(npc, route);
        npc.npcPatroller.StartPatrol();
    }

    public static void AddChat(ulong pid)
    {
        if (Npcs.FindMgr[pid] is not { } npc) return;
        npc.npcChat?.DestroyNow();
        npc.npcChat = npc.PlayerObj.Object.AddComponent<NpcChat>();
        npc.npcChat.Init(npc);
    }
}
