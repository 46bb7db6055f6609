namespace Mox.Engine;

/// <summary>Shows the opening film, if the machine can play films.</summary>
public sealed class MoviePlayer
{
    readonly string file, receiver;
    float duration;

    /// <param name="objName">The object whose "MoviePlayerFinishCallback" is called when the film ends.</param>
    public MoviePlayer(string fileName, string objName)
    {
        file = fileName;
        receiver = objName;
        PlayMovie();
    }

    public void PlayMovie() => duration = Platform.Films.Play(file, () => Scenes.Find(receiver)?.SendMessage("MoviePlayerFinishCallback", ""));
    public float GetMovieDuration() => duration;
    public void DisposeMovie() => Platform.Films.Stop();
}
