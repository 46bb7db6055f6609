namespace Mox.Engine;

/// <summary>The hero plays by himself, since "Auto" is on: <see cref="AI.PlayerAutoAI"/> decides what he does.</summary>
sealed class AutoPlay : Activity
{
    public override bool GoesOnBehindWindows => true;

    public override void Begin(PlayerUnit hero) => EventConstants.MESSAGE_AUTO_STATE_REFRESH.Send(true);
    public override bool Step(PlayerUnit hero) => true;
    public override void End(PlayerUnit hero) => EventConstants.MESSAGE_AUTO_STATE_REFRESH.Send(false);
}
