namespace Mox.Engine;

/// <summary>The hero comes into a field, for as long as the action for it lasts, or until the player wants anything else of him.</summary>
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
