namespace Mox.Engine;

/// <summary>One kind of thing that the own hero does. <see cref="Doing"/> lets it begin, go on and end.</summary>
public abstract class Activity
{
    /// <summary>Called once, when the last activity has ended and this one begins.</summary>
    public virtual void Begin(PlayerUnit hero) { }

    /// <summary>Called in every frame. False once the activity is done, or can't be done.</summary>
    public abstract bool Step(PlayerUnit hero);

    /// <summary>Called once, however the activity ends. If the hero was walking, he stands afterwards.</summary>
    public virtual void End(PlayerUnit hero) { }

    /// <summary>Whether the player can walk the hero by the stick during this activity. Any other activity ends when he does.</summary>
    public virtual bool GoesWithWalking => false;

    public virtual bool GoesWithRiding => false;

    /// <summary>Whether the hero goes on with this activity while the player reads in a window, or somebody speaks.</summary>
    public virtual bool GoesOnBehindWindows => false;
}
