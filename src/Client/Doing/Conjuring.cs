namespace Mox.Engine;

/// <summary>
/// The hero casts a skill while the player keeps aiming it, such as the falling fire. Anything else that the player does interrupts the cast, but a
/// hit doesn't.
/// </summary>
sealed class Conjuring(uint skill) : Activity
{
    /// <summary>How many seconds the script that requested the cast has to begin it.</summary>
    const double Start = 0.2;

    internal static readonly Cover Cast = new("the falling fire", static () => Doing.Now is Conjuring ? Way.AnyKey : null, static () => { Doing.Stop(); return Doing.Now is not Conjuring; });

    readonly double startsBy = Clock.Time + Start;

    /// <summary>Windows can't interrupt the cast, since the cast itself hides the interface.</summary>
    public override bool GoesOnBehindWindows => true;
    public override bool HelpsAuto => true;

    public override bool Step(PlayerUnit hero) => hero.State.ActionStateData?.StateData.Id == skill || Clock.Time < startsBy;

    public override void End(PlayerUnit hero)
    {
        if (hero.State.ActionStateData?.StateData.Id != skill) return;
        hero.CancelActionState(0, false, false, false);
        hero.StateMachine.RemoveState(UnitStateConfig.TwoDimRow.CastSkill);
        // The next attack would have had to wait for the whole cast, which is now shorter.
        Data.SyncSkillCd(Data.GetCurrentNormalSkill(), 0);
    }
}
