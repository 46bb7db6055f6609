using States = Jq.ConfigGen.UnitStateConfig.TwoDimRow;

namespace Mox.Engine;

/// <summary>
/// The hero works on a bush, tree or crate: once if the player taps the Use button, otherwise swing after swing until nothing is left. If a crate is
/// already open, he looks into it.
/// </summary>
/// <param name="untilEmpty">Whether he continues until nothing is left even if the Use button isn't held, as after a click.</param>
sealed class Gathering(int id, bool untilEmpty) : Activity
{
    bool hasStruck;

    static GatherMgr Manager => GatherMgr.Instance;

    public override long Target => id;
    public bool IsUntilEmpty => untilEmpty;

    public override bool GoesOnBehindWindows => true;
    /// <summary>If the player was holding the button, the hero doesn't continue by himself after an interruption: the button decides.</summary>
    public override Activity? Anew => untilEmpty || !hasStruck ? new Gathering(id, untilEmpty) : null;

    /// <summary>
    /// Whether the hero is already opening that crate. If every further press made him start again, an impatient player would never see it open.
    /// </summary>
    bool IsUnderWay => Doing.Now is Gathering { hasStruck: true } now && now != this && now.Target == id && Manager.IsOpening;

    public override Refusal? Objection(PlayerUnit hero)
    {
        if (IsUnderWay) return Refusal.Plain;
        var res = Manager.GetGatherResByGlobalId(id);
        // Another player has emptied it while the hero was on his way.
        if (Doing.Now is Errand { Purpose: var wish } && wish == this && res?.CanOpt() != true) return Refusal.NothingLeft;
        if (res?._objTransform.OrNull() is not { Position: var place }) return Refusal.Plain;
        return res.Objection ?? TooFar.ToReach(place, res.resource.gatherRange, hero) ?? res.Emptiness;
    }

    public override void Begin(PlayerUnit hero) => CurrentTarget.LetGo();

    public override bool Step(PlayerUnit hero)
    {
        if (hasStruck && Manager.GatherCDTime > 0) return true;
        if (hasStruck && FightManager.IsInFight && Manager.GetGatherResByGlobalId(id) is { IsBox: true, IsOpen: false }) Refusal.StoppedByBlow.Tell();
        if (hasStruck && !untilEmpty && !Manager.IsPressingGatherBtn) return false;
        if (Objection(hero) is { } why)
        {
            // Something has pushed the hero out of reach, so he walks back.
            if (why is TooFar) Doing.Wish(new Gathering(id, untilEmpty));
            else why.Tell();
            return false;
        }
        // The next swing has to wait until the last one is over.
        if (Manager.GatherCDTime > 0 || !FightManager.IsFreeFor(UnitState.Gather)) return true;
        var res = Manager.GetGatherResByGlobalId(id)!;
        if (res.IsOpen) res.ShowContents();
        else res.Gather();
        return hasStruck = !res.IsOpen;
    }

    /// <summary>Ends the work. A crate that the hero was opening stays shut. The server decides whether his last swing still counts.</summary>
    public override void End(PlayerUnit hero)
    {
        Manager.GatherCDTime = 0;
        if (!Data.IsInPvpRaid) hero.StateMachine.RemoveState(States.SingSkill);
    }
}
