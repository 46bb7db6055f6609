namespace Mox.Engine;

/// <summary>One kind of thing that the own hero does. <see cref="Doing"/> lets it begin, go on and end.</summary>
public abstract class Activity
{
    /// <summary>The last activity has ended.</summary>
    public virtual void Begin(PlayerUnit hero) { }

    /// <summary>In every frame. False once it is done, or can't be done.</summary>
    public abstract bool Step(PlayerUnit hero);

    /// <summary>Once, however it ends. If he walked, he stands afterwards.</summary>
    public virtual void End(PlayerUnit hero) { }

    /// <summary>He can walk by the stick meanwhile. All else ends when the player steers him.</summary>
    public virtual bool GoesWithWalking => false;

    /// <summary>He can do it on the motorbike.</summary>
    public virtual bool GoesWithRiding => false;

    /// <summary>He goes on with it while the player reads in a window, or somebody speaks.</summary>
    public virtual bool GoesOnBehindWindows => false;
}
