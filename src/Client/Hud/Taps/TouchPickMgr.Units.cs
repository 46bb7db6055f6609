namespace Mox.GUI;

// What happens when the player taps a unit.
public partial class TouchPickMgr
{
    public void OnHit(ColliderSource cc)
    {
        switch (cc.info.type)
        {
            case ColliderType.PLAYER: OnHitPlayer(cc.info); break;
            case ColliderType.ENEMY: OnHitEnemy(cc.info); break;
            case ColliderType.NPC: OnHitNpc(cc.info); break;
            default: return;
        }
        if (Data.myPlayerUnit is { } me && Doing.Now is not Errand) me.State.NoMoveTime = StandStill;
    }

    public void OnHitPlayer(ColliderInfo info)
    {
        if (info.pid == Data.myId) return;
        LuaUtils.clickPid = info.pid;
        Select(info.pid, noSetAim: false);
    }

    public void OnHitEnemy(ColliderInfo info) => Select(info.pid, noSetAim: true);

    static void Select(ulong pid, bool noSetAim)
    {
        if (Data.GetPlayerUnit(pid) is not { } unit) return;
        unit.OnHit();
        if (CurrentTarget.Aim != 0 && Data.myPlayerUnit is { } me)
            FightManager.CheckSkill(Data.GetCurrentNormalSkill(), me.State, unit.LocalPosition, hotkey: 0, noSetAim, cardId: 0);
    }

    public void OnHitNpc(ColliderInfo info) => OnHitNpc(info.pid);

    /// <summary>Selects the NPC. If the hero is too far away to talk to him, he walks there first.</summary>
    public void OnHitNpc(ulong npcPid)
    {
        // While fire is falling, a click only chooses where.
        if (Data.touchCast == TouchCastType.Screen) return;
        // Mara and the player's dog are units sent by the server rather than NPCs, but can be clicked all the same.
        if (GameMgr.Instance.NpcMgr.FindMgr[npcPid] is not { } npc)
        {
            if (Data.GetPlayerUnit(npcPid) is (NpcUnit or PetUnit) and var unit) unit.OnHit();
            return;
        }
        if (!NpcHelper.IsNpcCanChoose(npc))
        {
            if (!NpcHelper.IsEmptyNpc(npc)) npc.Greet();
            return;
        }
        GuiMgr.Instance.ActiveNpc = npc;
        Doing.Wish(DeedWith(npcPid));
    }

    /// <summary>What the hero does with an NPC, such as talking to him.</summary>
    internal static Deed DeedWith(ulong npcPid)
    {
        return new(hero => Npc() is not { } npc ? Refusal.Plain : npc.Objection(hero) ?? TooFar.ToReach(npc.LocalPosition, npc.EffectRadius, hero),
            () =>
            {
                // After a lost connection, the NPC is a different object from the one that was clicked, so it is looked up again.
                (GuiMgr.Instance.ActiveNpc = Npc())!.OnHit();
                GatherMgr.Instance.StayWith(npcPid);
            }, (long)npcPid);

        BaseNpc? Npc() => GameMgr.Instance.NpcMgr.FindMgr[npcPid];
    }
}
