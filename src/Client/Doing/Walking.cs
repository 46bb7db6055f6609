namespace Mox.Engine;

/// <summary>By the stick, or its keys. <see cref="GUI.ScreenJoystick"/> takes the steps.</summary>
sealed class Walking : Activity
{
    public override bool GoesWithWalking => true;
    public override bool GoesWithRiding => true;

    public override bool Step(PlayerUnit hero) => Doing.IsSteered;
}
