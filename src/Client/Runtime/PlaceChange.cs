namespace Mox.Manager;

/// <summary>
/// Lets managers forget what belongs to one place when the hero leaves it. A manager registers in its constructor, with
/// <c>PlaceChange.Clears(Forget)</c>. If the order matters, <c>MoxMain.TearDown</c> or <c>GameDataMgr.Clearing</c> has a step for it instead.
/// </summary>
public sealed class PlaceChange : Singleton<PlaceChange>
{
    readonly Clearers clearers = new("place");

    /// <summary>
    /// Registers an action to run when the hero leaves a place, even if only for the login screen. By then the place's units are gone, but its scene
    /// still exists.
    /// </summary>
    public static void Clears(Action forget) => Instance.clearers.Add(forget);

    internal static void Note() => Instance.clearers.Run();
}
