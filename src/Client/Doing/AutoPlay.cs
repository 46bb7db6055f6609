namespace Mox.Engine;

/// <summary>The hero plays by himself, since "Auto" is on: <see cref="AI.PlayerAutoAI"/> decides what he does.</summary>
/// <param name="goesOn">Whether the hero was on "Auto" a moment ago, so that his health doesn't matter: see <see cref="Step"/>.</param>
sealed class AutoPlay(bool goesOn = false) : Activity
{
    /// <summary>A share of the hero's health.</summary>
    const float BadlyHurt = 0.3f;

    static readonly Refusal TooHurt = Refusal.Of(MessageConfig.StopHangUp);

    public override bool GoesOnBehindWindows => true;

    /// <summary>In some places the game doesn't play by itself, and there it shows no button for that.</summary>
    public override Refusal? Objection(PlayerUnit hero) =>
        RaidConfig.GetConfig(Data.CurrentRaidId) is { Auto: 0 } ? Refusal.Plain : IsBadlyHurt(hero) && !goesOn ? TooHurt : null;

    static bool IsBadlyHurt(PlayerUnit hero) => hero.ClientData.Hp < hero.ClientData.MaxHp * BadlyHurt;

    public override void Begin(PlayerUnit hero)
    {
        CurrentTarget.LetGo();
        EventConstants.MESSAGE_AUTO_STATE_REFRESH.Send(true);
    }

    /// <summary>A hero who is badly hurt goes on until the fight is over, since he would only stand under the blows otherwise.</summary>
    public override bool Step(PlayerUnit hero)
    {
        if (FightManager.IsInFight || !IsBadlyHurt(hero)) return true;
        TooHurt.Tell();
        return false;
    }

    public override void End(PlayerUnit hero) => EventConstants.MESSAGE_AUTO_STATE_REFRESH.Send(false);
}
