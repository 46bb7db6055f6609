namespace Mox.Manager;

/// <summary>What a press is meant to do. This decides which covers it closes.</summary>
[Flags]
public enum Way
{
    None = 0,
    /// <summary>Walking, with a key that has only just been pressed.</summary>
    Step = 1,
    /// <summary>Opening a window from the menu, the map or build mode.</summary>
    Menu = 2,
    /// <summary>Attacking, using a skill, or pressing any other button of the HUD.</summary>
    Attack = 4,
    /// <summary>Continuing with E. If this closes something, the press does nothing else.</summary>
    GoOn = 8,
    /// <summary>Ending something. If Escape closes something, the press does nothing else.</summary>
    Escape = 16,
    AnyKey = Step | Menu | Attack | GoOn | Escape,
    /// <summary>Using what the player clicks in the world, or walking there.</summary>
    Click = 32,
}

/// <summary>Something that can cover the game, such as a window. Each one is defined in the file of its subject, and listed in <see
/// cref="Road"/>.</summary>
/// <param name="Name">Its name in the developer's log.</param>
/// <param name="LeftBy">The presses that close it now, which may be none; null while it isn't there.</param>
/// <param name="Leave">Closes it. False if it is still there.</param>
sealed record Cover(string Name, Func<Way?> LeftBy, Func<bool> Leave);
