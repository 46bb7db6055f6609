namespace Mox.Manager;

/// <summary>
/// The line of arrows that leads the hero to the goal of the guide's step, or to things that he has lost in this place. Only one line is visible at a time, and
/// it survives a change of scene.
/// </summary>
public sealed class GuideLineMgr : Singleton<GuideLineMgr>
{
    const uint guideEffectCfgId = 53300428;

    SceneObject? guideLineParent;
    GuideLineBase? curGuideLine;
    GuideLineLostThings? lineToLostThings;
    uint curGuideId;

    /// <summary>Whether the hero has lost things in this place that he can fetch now.</summary>
    public bool LeadsToLostThings => lineToLostThings.OrNull()?.Leads == true;

    /// <summary>The position of the goal of the guide's step; null if it isn't in this place.</summary>
    internal Vector3? GoalPlace => curGuideLine.OrNull()?.KnownEnd;

    /// <summary>A place that a level wants the hero to go to. An arrow at his feet points there.</summary>
    public Vector3? WayPoint { get; set; }

    public GuideLineMgr() => PlaceChange.Clears(() => WayPoint = null);

    SceneObject Parent
    {
        get
        {
            if (!guideLineParent.Alive()) (guideLineParent = new SceneObject("Guide_Line_Parent")).KeepAcrossScenes();
            return guideLineParent;
        }
    }

    internal void LeadToLostThings(Gather.GatherRes things)
    {
        if (!lineToLostThings.Alive()) (lineToLostThings = Parent.AddComponent<GuideLineLostThings>()).OnInit(GuideLineType.GuideToGather, []);
        lineToLostThings.Things = things;
    }

    public void CreateGuideLine(uint guideId)
    {
        if (guideId == curGuideId) return;
        DeleteCurGuideLine();
        if (GuideConfig.GetConfig(guideId) is not { GuideArrowType: not 0 } row) return;
        curGuideId = guideId;
        var type = (GuideLineType)row.GuideArrowType;
        curGuideLine = type switch
        {
            GuideLineType.GuideToNpc => Parent.AddComponent<GuideLineNpc>(),
            GuideLineType.GuideToFurniture => Parent.AddComponent<GuideLineFurniture>(),
            GuideLineType.GuideToGather => Parent.AddComponent<GuideLineGather>(),
            GuideLineType.GuideToOutMap => Parent.AddComponent<GuideLineOutMap>(),
            GuideLineType.GuideToEnemy => Parent.AddComponent<GuideLineEnemy>(),
            _ => null,
        };
        curGuideLine?.OnInit(type, [true, row.GuideArrowPara]);
    }

    public void DeleteCurGuideLine()
    {
        curGuideLine.OrNull()?.DestroySelf();
        curGuideLine.OrNull()?.DestroyNow();
        (curGuideLine, curGuideId) = (null, 0);
    }

    /// <summary>Shows a flash at the hero's feet that points along the line.</summary>
    public void ShowGuideEffect()
    {
        var line = LeadsToLostThings ? lineToLostThings : curGuideLine;
        if (line.OrNull()?.CanShowGuideEffect() == true) FlashTowards(line!.NextTurn);
    }

    internal static void FlashTowards(Vector3 place)
    {
        if (GuideLineBase.Standing(Data.myPlayerUnit) is not { } me) return;
        var turn = new Vector3(0, BaseUnitUtils.GetAngleYByDirection(place - me.LocalPosition), 0) - me.LocalEulerAngles;
        EffectMgr.Instance.PlayEffectsForUnitId(me.Pid, guideEffectCfgId, me.LocalPosition, true, 0, 0, Vector3.Zero, turn);
    }
}
