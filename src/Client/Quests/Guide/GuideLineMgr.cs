namespace Mox.Manager;

/// <summary>The line of arrows that leads to the goal of the guide's step. There is only one, and it stays through a change of scene.</summary>
public sealed class GuideLineMgr : Singleton<GuideLineMgr>
{
    const uint guideEffectCfgId = 53300428;

    SceneObject? guideLineParent;
    GuideLineBase? curGuideLine;
    uint curGuideId;

    public void CreateGuideLine(uint guideId)
    {
        if (guideId == curGuideId) return;
        DeleteCurGuideLine();
        if (GuideConfig.GetConfig(guideId) is not { GuideArrowType: not 0 } row) return;
        curGuideId = guideId;
        if (!guideLineParent.Alive()) (guideLineParent = new SceneObject("Guide_Line_Parent")).KeepAcrossScenes();
        var type = (GuideLineType)row.GuideArrowType;
        curGuideLine = type switch
        {
            GuideLineType.GuideToNpc => guideLineParent.AddComponent<GuideLineNpc>(),
            GuideLineType.GuideToFurniture => guideLineParent.AddComponent<GuideLineFurniture>(),
            GuideLineType.GuideToGather => guideLineParent.AddComponent<GuideLineGather>(),
            GuideLineType.GuideToOutMap => guideLineParent.AddComponent<GuideLineOutMap>(),
            GuideLineType.GuideToEnemy => guideLineParent.AddComponent<GuideLineEnemy>(),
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

    /// <summary>Flashes at the hero's feet, in the direction of the line.</summary>
    public void ShowGuideEffect()
    {
        if (curGuideLine.OrNull()?.CanShowGuideEffect() != true || GuideLineBase.Standing(Data.myPlayerUnit) is not { } me) return;
        var turn = new Vector3(0, BaseUnitUtils.GetAngleYByDirection(curGuideLine!.NextTurn - me.LocalPosition), 0) - me.LocalEulerAngles;
        EffectMgr.Instance.PlayEffectsForUnitId(me.Pid, guideEffectCfgId, me.LocalPosition, true, 0, 0, Vector3.Zero, turn);
    }
}
