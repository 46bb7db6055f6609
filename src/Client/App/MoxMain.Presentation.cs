using System.Collections;
using Mox.Manager;

namespace Mox;

// What comes before the play: logo, opening film, login screen. Each waits for the one before.
partial class MoxMain
{
    const float FadeSpeed = 0.5f, FadeLength = 4;

    Coroutine? moviePlayCo;
    MoviePlayer? moviePlayer;

    IEnumerator LoadLogin()
    {
        yield return CoroutineMgr.Instance.StartCoroutine(LogoFadeout());
        yield return moviePlayCo = CoroutineMgr.Instance.StartCoroutine(PlayOverture());
        yield return CoroutineMgr.Instance.StartCoroutine(LoadingUtils.LoadLogin());
        GUI.TouchPickMgr.Instance.InitTouch();
        var camera = new SceneObject("HardwareCameraMgr");
        camera.KeepAcrossScenes();
        camera.AddComponent<HardwareCameraManager>();
    }

    /// <summary>The animated sign first, then the picture comes and goes. A first scene without the sign has no logo.</summary>
    IEnumerator LogoFadeout()
    {
        if (Scenes.Find("LogoSkeletonAnimation")?.GetComponent<AnimationPlayer>() is not { } sign) yield break;
        var picture = Scenes.Find("Logo")?.GetComponent<Widget>();
        if (picture != null) picture.Alpha = 0;
        SetBackground(Color.White);
        sign.Play("idle");
        while (sign.IsPlaying("idle")) yield return null;
        SetBackground(Color.Black);
        yield return CoroutineMgr.Instance.StartCoroutine(Countdown(left => Show(FadeLength - left)));
        yield return CoroutineMgr.Instance.StartCoroutine(Countdown(_ => { }));
        yield return CoroutineMgr.Instance.StartCoroutine(Countdown(Show));

        void Show(float alpha) { if (picture != null) picture.Alpha = Math.Clamp(alpha, 0, 1); }
    }

    static IEnumerator Countdown(Action<float> show)
    {
        for (var left = FadeLength; left > 0;)
        {
            yield return null;
            show(left -= Clock.Delta / FadeSpeed);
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
