namespace Mox.Manager;

/// <summary>What the player wants by a press, as far as that leads him out of something.</summary>
[Flags]
public enum Way
{
    None = 0,
    /// <summary>To walk, with a key that wasn't down before.</summary>
    Step = 1,
    /// <summary>To see a window of the menu, the map or the home from above.</summary>
    Menu = 2,
    /// <summary>To strike, use a skill, or press any other button of the HUD.</summary>
    Attack = 4,
    /// <summary>To go on by E. What it ends takes the press.</summary>
    GoOn = 8,
    /// <summary>To end something. What Escape ends takes the press.</summary>
    Escape = 16,
    AnyKey = Step | Menu | Attack | GoOn | Escape,
    /// <summary>To use what the player clicks in the world, or to walk there.</summary>
    Click = 32,
}

/// <summary>Something that can lie between the player and what he wants. It stands in the file of what it is about, and in the list of <see cref="Road"/>.</summary>
/// <param name="Name">What the developer reads about it.</param>
/// <param name="LeftBy">The presses that lead out of it now, which may be none; null while it isn't there.</param>
/// <param name="Leave">Ends it. False if it is still there.</param>
sealed record Cover(string Name, Func<Way?> LeftBy, Func<bool> Leave);
