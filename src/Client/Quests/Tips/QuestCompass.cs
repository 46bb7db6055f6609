namespace Mox.Units;

/// <summary>
/// Leads the player with an arrow at the hero's feet and another that runs ahead. They point to the place that a level names, or else to the nearest thing that
/// a quest asks for.
/// </summary>
sealed class QuestCompass
{
    const float RunEvery = 4, LookEvery = 0.2f;

    PlayerRouteTips? tips;
    TargetNpc? target;
    bool leads;
    double nextRun, nextLook;

    public void OnUpdate()
    {
        if (GuideLineBase.Standing(Data.myPlayerUnit) is not { } me) return;
        if (Clock.Time >= nextLook) Look(me);
        tips?.OnUpdate();
        if ((WayPoint ?? GuideLineBase.Standing(target)?.LocalPosition) is not { } goal) return;
        var yaw = BaseUnitUtils.GetAngleYByDirection(goal - me.LocalPosition) - me.LocalEulerAngles.Y;
        me.NormalGuideDirection?.LocalEuler = new Vector3(0, yaw, 0);
        if (Clock.Time >= nextRun) Run(me.LocalPosition, goal);
    }

    static Vector3? WayPoint => GuideLineMgr.Instance.WayPoint;

    void Look(PlayerUnit me)
    {
        nextLook = Clock.Time + LookEvery;
        target = null;
        foreach (var npc in GameMgr.Instance.NpcMgr.FindMgr)
            if (npc is TargetNpc { isWorking: true } wanted && (target == null || Distance(wanted) < Distance(target))) target = wanted;
        var led = leads;
        leads = WayPoint != null || target != null;
        if (!led && !leads) return;
        me.NormalGuideDirection?.ShowEffect(WayPoint != null || target != null && !NpcHelper.CheckEffectDistance(target));
        if (!leads) tips?.OnRaidComplete(new Message(EventConstants.BC_NONE, null));

        float Distance(BaseNpc npc) => Vector3.Distance(npc.LocalPosition, me.LocalPosition);
    }

    void Run(Vector3 from, Vector3 to)
    {
        nextRun = Clock.Time + RunEvery;
        if (tips is not { IsInUse: true }) (tips = new PlayerRouteTips()).Initialize();
        if (tips.CameraContainEnemy()) return;
        tips.OnWayPointPos(new Message(EventConstants.BC_NONE, to));
        tips.CheckShowTips();
        tips.TipsHandler([from, to]);
    }
}
