namespace Mox.Engine;

/// <summary>The hero enters a field. This lasts until his entrance has been played, or until the player wants him to do something else.</summary>
sealed class Entering : Activity
{
    const uint Entrance = 2801;
    const float Fade = 0.1f;

    readonly Func<bool> isHere = Unasked.Here();
    double endsAt;

    public override bool GoesWithWalking => true;
    public override bool GoesOnBehindWindows => true;
    public override bool EndsByEscape => false;

    public override void Begin(PlayerUnit hero)
    {
        endsAt = Clock.Time + hero.AnimationControl.GetAnimationTime(Entrance) - Fade;
        hero.AnimationControl.Play(Entrance, controlSpeed: false, Fade, noCrossFade: false, isAttackTarget: false);
    }

    public override bool Step(PlayerUnit hero) => Clock.Time < endsAt && !Doing.IsSteered;

    public override void End(PlayerUnit hero)
    {
        if (!hero.IsDead) hero.AnimationControl.FadeOut(Entrance, Fade, timeOver: false);
        if (isHere()) FightManager.EnterScenePlayPlayerAction(null);
    }
}
