namespace Mox.Engine;

/// <summary>Stands where a machine with a movie player shows the opening film. Here there is none, so it is over at once.</summary>
public sealed class MoviePlayer
{
    /// <param name="objName">The object whose "MoviePlayerFinishCallback" is to hear of the end.</param>
    public MoviePlayer(string fileName, string objName) => PlayMovie();

    public void PlayMovie() { }
    public float GetMovieDuration() => 0;
    public void DisposeMovie() { }
}
