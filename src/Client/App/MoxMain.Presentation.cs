using System.Collections;
using Mox.Manager;

namespace Mox;

// What comes before the play: logo, opening film, login screen. Each waits for the one before.
partial class MoxMain
{
    const float FadeSpeed = 0.5f, FadeLength = 4;

    /// <summary>Set by the program when somebody watches.</summary>
    public static bool ShowsLogo { get; set; }

    bool logoShows;
    Coroutine? moviePlayCo;
    MoviePlayer? moviePlayer;

    IEnumerator LoadLogin()
    {
        if (ShowsLogo)
        {
            logoShows = true;
            var logo = CoroutineMgr.Instance.StartCoroutine(LogoFadeout());
            while (!logo.isDone && !Keys.AnyPressed && Touches.All.Count == 0) yield return null;
            CoroutineMgr.Instance.CancelCoroutine(logo);
            // The key that ends it means nothing else.
            yield return null;
            logoShows = false;
        }
        yield return moviePlayCo = CoroutineMgr.Instance.StartCoroutine(PlayOverture());
        yield return CoroutineMgr.Instance.StartCoroutine(LoadingUtils.LoadLogin());
        GUI.TouchPickMgr.Instance.InitTouch();
        var camera = new SceneObject("HardwareCameraMgr");
        camera.KeepAcrossScenes();
        camera.AddComponent<HardwareCameraManager>();
    }

    /// <summary>The animated sign first, then the picture comes, stays, and both go. A first scene without the sign has no logo.</summary>
    IEnumerator LogoFadeout()
    {
        if (Scenes.Find("LogoSkeletonAnimation") is not { } sign || sign.GetComponent<TweenPlayer>() is not { } idle) yield break;
        var picture = Scenes.Find("Logo")?.GetComponent<Widget>();
        if (picture != null) picture.Alpha = 0;
        SetBackground(Color.White);
        // The start-up was one long frame, which would swallow the animation.
        yield return new WaitForFrame(3);
        idle.Play(true);
        while (idle.IsPlaying) yield return null;
        SetBackground(Color.Black);
        for (var time = 0f; time < 3 * FadeLength;)
        {
            yield return null;
            time += Clock.Delta / FadeSpeed;
            var alpha = Math.Clamp(Math.Min(time, 3 * FadeLength - time), 0, 1);
            if (picture != null) picture.Alpha = alpha;
            if (time > FadeLength && sign.GetComponent<Widget>() is { } widget) widget.Alpha = alpha;
        }
    }

    static void SetBackground(Color color) { if (Data.MainCamera is { } camera) camera.Background = color; }

    IEnumerator PlayOverture()
    {
        moviePlayer = new MoviePlayer("Movies/Lens.mp4", Object.Name);
        if (moviePlayer.GetMovieDuration() is > 0 and var seconds) yield return new IdleForSeconds(seconds);
    }

    /// <summary>Called by name when the film has ended, or was ended.</summary>
    public void MoviePlayerFinishCallback(string message)
    {
        moviePlayer?.DisposeMovie();
        CoroutineMgr.Instance.CancelCoroutine(moviePlayCo);
        moviePlayCo = null;
    }
}
