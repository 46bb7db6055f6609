namespace Mox.Engine;

/// <summary>The hero casts for as long as the player shows him where, as with the falling fire. Whatever the player wants next breaks it off; no blow does.</summary>
sealed class Conjuring(uint skill) : Activity
{
    /// <summary>Within so many seconds the script that has asked for this begins the cast.</summary>
    const double Start = 0.2;

    internal static readonly Cover Cast = new("the falling fire", static () => Doing.Now is Conjuring ? Way.AnyKey : null, static () => { Doing.Stop(); return Doing.Now is not Conjuring; });

    readonly double startsBy = Clock.Time + Start;

    /// <summary>The cast itself hides the interface.</summary>
    public override bool GoesOnBehindWindows => true;
    public override bool HelpsAuto => true;

    public override bool Step(PlayerUnit hero) => hero.State.ActionStateData?.StateData.Id == skill || Clock.Time < startsBy;

    public override void End(PlayerUnit hero)
    {
        if (hero.State.ActionStateData?.StateData.Id != skill) return;
        hero.CancelActionState(0, false, false, false);
        hero.StateMachine.RemoveState(UnitStateConfig.TwoDimRow.CastSkill);
        // The attack had to wait for the cast, which would have taken longer.
        Data.SyncSkillCd(Data.GetCurrentNormalSkill(), 0);
    }
}
