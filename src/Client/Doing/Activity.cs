namespace Mox.Engine;

/// <summary>Something that the player's hero can do, such as walking or gathering. <see cref="Doing"/> begins, steps and ends it.</summary>
public abstract class Activity
{
    /// <summary>
    /// Why the hero can't begin this now, from where he is and with this target; null if he can. This must not change anything, since he may carry on
    /// with something else. <see cref="Doing.Wish(Activity)"/> checks the conditions that apply to every activity.
    /// </summary>
    public virtual Refusal? Objection(PlayerUnit hero) => null;

    /// <summary>The id of the object that the hero does this to; 0 if there is none. If he can't do it, the player is told why once per object.</summary>
    public virtual long Target => 0;

    /// <summary>Called once when this activity begins. The last one has ended by then.</summary>
    public virtual void Begin(PlayerUnit hero) { }

    /// <summary>Called in every frame. False once the activity is finished or can't continue.</summary>
    public abstract bool Step(PlayerUnit hero);

    /// <summary>Called once, however the activity ends. If the hero was walking, he stops.</summary>
    public virtual void End(PlayerUnit hero) { }

    /// <summary>
    /// What the hero begins after an <see cref="Interruption"/>, such as a look at the map or a lost connection, in order to continue this activity.
    /// Everything in the place may have been recreated by then. Null if he just stands there.
    /// </summary>
    public virtual Activity? Anew => null;

    /// <summary>Whether this only interrupts "Auto" for a moment, so that "Auto" continues afterwards.</summary>
    public virtual bool HelpsAuto => false;

    /// <summary>Whether this takes no time, so that the hero's current activity continues.</summary>
    public virtual bool IsInPassing => false;

    /// <summary>Whether the player can steer the hero with the stick during this activity. Otherwise steering ends it.</summary>
    public virtual bool GoesWithWalking => false;

    public virtual bool GoesWithRiding => false;

    /// <summary>Whether Escape ends this activity. It doesn't end what the player controls directly, by holding a button for example.</summary>
    public virtual bool EndsByEscape => true;

    /// <summary>Whether the hero continues this activity while the player reads something in a window or listens to an NPC.</summary>
    public virtual bool GoesOnBehindWindows => false;

    /// <summary>Whether the hero stops if an NPC speaks to him, and continues this activity afterwards.</summary>
    public virtual bool WaitsForTalks => false;
}
