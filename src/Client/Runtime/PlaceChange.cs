namespace Mox.Manager;

/// <summary>
/// For what belongs to one place. A manager signs in from its constructor, with <c>PlaceChange.Clears(Forget)</c>.
/// Only what must go in a certain order is a step of <c>MoxMain.TearDown</c> or <c>GameDataMgr.Clearing</c>.
/// </summary>
public sealed class PlaceChange : Singleton<PlaceChange>
{
    readonly Clearers clearers = new("place");

    /// <summary>Called when the hero leaves a place, also for the login screen: its units have gone, its scene still stands.</summary>
    public static void Clears(Action forget) => Instance.clearers.Add(forget);

    internal static void Note() => Instance.clearers.Run();
}
