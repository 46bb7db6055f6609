namespace Mox.Engine;

/// <summary>The player steers the hero with the stick or the walking keys. <see cref="GUI.ScreenJoystick"/> moves him.</summary>
sealed class Walking : Activity
{
    public override bool GoesWithWalking => true;
    public override bool GoesWithRiding => true;
    public override bool EndsByEscape => false;

    /// <summary>For how long the hero has been moving.</summary>
    public float Seconds { get; private set; }

    public override bool Step(PlayerUnit hero)
    {
        if (hero.State.IsMove) Seconds += Clock.Delta;
        return Doing.IsSteered;
    }
}
