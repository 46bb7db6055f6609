using Mox.AI;
using Mox.Build;

namespace Mox.GUI;

/// <summary>The way to somebody or something that the player has clicked, and what he does at its end. Whatever else he does ends it.</summary>
public sealed class Errand : Singleton<Errand>
{
    const float LongestWay = 12;
    /// <summary>People stroll on while he comes.</summary>
    const float Nearer = 0.3f;

    readonly OwnLegs legs = new();
    /// <summary>Where it is now; null once it is gone.</summary>
    Func<Vector3?>? aim;
    Action? act;
    float reach;
    double ends;

    public bool IsUnderWay => aim != null;

    public void GoTo(BaseUnit unit, float reach, Action talk) => GoTo(() => unit.CanUseRes ? unit.LocalPosition : null, reach - Nearer, talk);

    /// <summary>Who steers meanwhile has to come nearer himself.</summary>
    internal void GoTo(Func<Vector3?> aim, float reach, Action act)
    {
        if (GuiMgr.Instance.isOnJoystickMove)
        {
            GuiUtils.ShowMessage(MessageConfig.NoCastSkillAim);
            return;
        }
        FightManager.StopGoingUp();
        GatherMgr.Instance.ClearGatherLock();
        (this.aim, this.reach, this.act, ends) = (aim, reach, act, Clock.Time + LongestWay);
    }

    /// <summary>In every frame.</summary>
    internal void Step()
    {
        if (aim == null) return;
        var data = GameDataMgr.Instance;
        if (data.myPlayerUnit is not { IsDead: false, IsDestroy: false } me || GuiMgr.Instance.isOnJoystickMove) aim = null;
        else if (aim() is not { } place || data.isInAuto || IsBusy(me)) End(me);
        else if (BaseUnitUtils.GetXZDistance(me.LocalPosition, place) < reach)
        {
            End(me);
            act!();
        }
        else if (Clock.Time > ends || !legs.StepTowards(place) && !legs.IsSearching)
        {
            End(me);
            GuiUtils.ShowMessage(MessageConfig.NoCastSkillAim);
        }
    }

    static bool IsBusy(BaseUnit me) =>
        me.State.InSkill() || me.State.OpenNormalAttack || GatherMgr.Instance.IsPressingGatherBtn || BuildModeMgr.Instance.InBuildMode || WindowCover.Shows;

    void End(BaseUnit me)
    {
        aim = null;
        if (me.State.IsMove) me.State.OnMoveEnd();
    }
}
