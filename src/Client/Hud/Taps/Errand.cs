using Mox.AI;
using Mox.Build;

namespace Mox.GUI;

/// <summary>The way to somebody whom the player has clicked, and the talk at its end. Whatever else he does ends it.</summary>
public sealed class Errand : Singleton<Errand>
{
    const float LongestWay = 12;
    /// <summary>People stroll on while he comes.</summary>
    const float Nearer = 0.3f;

    readonly OwnLegs legs = new();
    BaseUnit? aim;
    Action? talk;
    float reach;
    double ends;

    public bool IsUnderWay => aim != null;

    /// <summary>Who steers meanwhile has to come nearer himself.</summary>
    public void GoTo(BaseUnit unit, float reach, Action talk)
    {
        if (GuiMgr.Instance.isOnJoystickMove)
        {
            GuiUtils.ShowMessage(MessageConfig.NoCastSkillAim);
            return;
        }
        FightManager.StopGoingUp();
        (aim, this.reach, this.talk, ends) = (unit, reach - Nearer, talk, Clock.Time + LongestWay);
    }

    /// <summary>In every frame.</summary>
    internal void Step()
    {
        if (aim is not { } unit) return;
        var data = GameDataMgr.Instance;
        if (data.myPlayerUnit is not { IsDead: false, IsDestroy: false } me || GuiMgr.Instance.isOnJoystickMove) aim = null;
        else if (!unit.CanUseRes || data.isInAuto || IsBusy(me)) End(me);
        else if (BaseUnitUtils.GetXZDistance(me.LocalPosition, unit.LocalPosition) < reach)
        {
            End(me);
            talk!();
        }
        else if (Clock.Time > ends || !legs.StepTowards(unit.LocalPosition) && !legs.IsSearching)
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
