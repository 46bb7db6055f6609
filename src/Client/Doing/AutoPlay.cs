namespace Mox.Engine;

/// <summary>"Auto" is on, so the hero plays by himself: <see cref="AI.PlayerAutoAI"/> decides what he does.</summary>
/// <param name="goesOn">Whether "Auto" was already on a moment ago. If so, it may start even if the hero is badly hurt: see <see
/// cref="Step"/>.</param>
sealed class AutoPlay(bool goesOn = false) : Activity
{
    /// <summary>Below this share of his health, the hero is badly hurt.</summary>
    const float BadlyHurt = 0.3f;

    static readonly Refusal TooHurt = Refusal.Of(MessageConfig.StopHangUp);

    public override bool GoesOnBehindWindows => true;

    /// <summary>Some places don't allow "Auto", and don't show its button.</summary>
    public override Refusal? Objection(PlayerUnit hero) =>
        RaidConfig.GetConfig(Data.CurrentRaidId) is { Auto: 0 } ? Refusal.Plain : IsBadlyHurt(hero) && !goesOn ? TooHurt : null;

    static bool IsBadlyHurt(PlayerUnit hero) => hero.ClientData.Hp < hero.ClientData.MaxHp * BadlyHurt;

    public override void Begin(PlayerUnit hero)
    {
        CurrentTarget.LetGo();
        EventConstants.MESSAGE_AUTO_STATE_REFRESH.Send(true);
    }

    /// <summary>A badly hurt hero fights on until the fight is over. Otherwise he would just stand there and be hit.</summary>
    public override bool Step(PlayerUnit hero)
    {
        if (FightManager.IsInFight || !IsBadlyHurt(hero)) return true;
        TooHurt.Tell();
        return false;
    }

    public override void End(PlayerUnit hero) => EventConstants.MESSAGE_AUTO_STATE_REFRESH.Send(false);
}
