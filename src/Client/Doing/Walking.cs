namespace Mox.Engine;

/// <summary>The player walks the hero by the stick or its keys. <see cref="GUI.ScreenJoystick"/> moves him.</summary>
sealed class Walking : Activity
{
    public override bool GoesWithWalking => true;
    public override bool GoesWithRiding => true;
    public override bool EndsByEscape => false;

    public override bool Step(PlayerUnit hero) => Doing.IsSteered;
}
