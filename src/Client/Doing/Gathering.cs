using States = Jq.ConfigGen.UnitStateConfig.TwoDimRow;

namespace Mox.Engine;

/// <summary>
/// The hero goes to a bush, tree or crate and works on it: once for a tap on the Use button, otherwise stroke after stroke until nothing is left.
/// </summary>
/// <param name="untilEmpty">Whether he goes on until nothing is left even if the Use button isn't held, as after a click.</param>
sealed class Gathering(int id, bool untilEmpty) : Activity
{
    readonly OwnLegs legs = new();
    bool hasStruck;

    static GatherMgr Manager => GatherMgr.Instance;

    /// <summary>The resource to which the hero is on his way; 0 once he works on it.</summary>
    public int Goal => hasStruck ? 0 : id;

    public override bool GoesOnBehindWindows => true;

    public override bool Step(PlayerUnit hero)
    {
        if (hasStruck && Manager.GatherCDTime > 0) return true;
        if (hasStruck && !untilEmpty && !Manager.IsPressingGatherBtn) return false;
        if (Manager.GetGatherResByGlobalId(id) is not { } res || res._objTransform.OrNull() is not { Position: var place } || !res.CanSendGatherData(true, true)) return false;
        if (Vector3.Distance(place, hero.LocalPosition) > res.resource.gatherRange) return legs.WalkTo(place);
        // The next stroke has to wait until the hero's last one has ended.
        if (Manager.GatherCDTime > 0) return true;
        res.Gather();
        return hasStruck = true;
    }

    /// <summary>Ends the work. A crate that he was opening stays shut. Whether his last stroke still counts is decided by the server.</summary>
    public override void End(PlayerUnit hero)
    {
        Manager.GatherCDTime = 0;
        if (!Data.IsInPvpRaid) hero.StateMachine.RemoveState(States.SingSkill);
    }
}

/// <summary>The hero digs, or works on somebody, while a bar fills.</summary>
sealed class Digging : Activity
{
    public override bool GoesOnBehindWindows => true;

    public override bool Step(PlayerUnit hero) => SingManager.Instance.isSinging;
    public override void End(PlayerUnit hero)
    {
        // The movement of a hero who has finished his work ends by itself, a moment after the bar.
        if (SingManager.Instance.IsDone) return;
        SingManager.Instance.CancelCasting();
        hero.CancelAndBroadCastActionState(false, false);
    }
}
