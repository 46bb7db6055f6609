namespace Mox.Engine;

/// <summary>The hero plays by himself, since "Auto" is on: <see cref="AI.PlayerAutoAI"/> decides what he does.</summary>
sealed class AutoPlay : Activity
{
    public override bool GoesOnBehindWindows => true;
    public override bool EndsByEscape => false;
    public override Activity Anew => this;

    /// <summary>In some places the game doesn't play by itself, and there it shows no button for that.</summary>
    public override Refusal? Objection(PlayerUnit hero) => RaidConfig.GetConfig(Data.CurrentRaidId) is { Auto: 0 } ? Refusal.Plain : null;

    public override void Begin(PlayerUnit hero) => EventConstants.MESSAGE_AUTO_STATE_REFRESH.Send(true);
    public override bool Step(PlayerUnit hero) => true;
    public override void End(PlayerUnit hero) => EventConstants.MESSAGE_AUTO_STATE_REFRESH.Send(false);
}
