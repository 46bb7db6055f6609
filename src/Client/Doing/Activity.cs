namespace Mox.Engine;

/// <summary>One kind of thing that the own hero does. <see cref="Doing"/> lets it begin, go on and end.</summary>
public abstract class Activity
{
    /// <summary>
    /// Why the hero can't begin this now, from where he stands, with this target; null if he can. Changes nothing, since he may go on with something
    /// else. What holds for all activities is asked by <see cref="Doing.Wish(Activity)"/>.
    /// </summary>
    public virtual Refusal? Objection(PlayerUnit hero) => null;

    /// <summary>The number of the thing to which the hero does it; 0 if that doesn't matter. The player is told once for each why he can't.</summary>
    public virtual long Target => 0;

    /// <summary>Called once, when the last activity has ended and this one begins.</summary>
    public virtual void Begin(PlayerUnit hero) { }

    /// <summary>Called in every frame. False once the activity is done, or can't go on.</summary>
    public abstract bool Step(PlayerUnit hero);

    /// <summary>Called once, however the activity ends. If the hero was walking, he stands afterwards.</summary>
    public virtual void End(PlayerUnit hero) { }

    /// <summary>
    /// What the hero begins when he is back after a lost line, so that he goes on with this. Everything in the place has been made anew by then. Null if he
    /// just stands there.
    /// </summary>
    public virtual Activity? Anew => null;

    /// <summary>Whether a hero who is on "Auto" only helps it by this, so that he goes on with it afterwards.</summary>
    public virtual bool HelpsAuto => false;

    /// <summary>Whether it takes no time, so that the hero goes on with what he does.</summary>
    public virtual bool IsInPassing => false;

    /// <summary>Whether the player can walk the hero by the stick during this activity. Any other activity ends when he does.</summary>
    public virtual bool GoesWithWalking => false;

    public virtual bool GoesWithRiding => false;

    /// <summary>Whether Escape ends it. What the player does with his own hands goes on as long as he wants it to.</summary>
    public virtual bool EndsByEscape => true;

    /// <summary>Whether the hero goes on with this activity while the player reads in a window, or somebody speaks.</summary>
    public virtual bool GoesOnBehindWindows => false;

    /// <summary>Whether the hero stops for a dialogue that somebody begins with him, and goes on with this activity afterwards.</summary>
    public virtual bool WaitsForTalks => false;
}
