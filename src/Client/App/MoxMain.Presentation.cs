namespace Mox;

// Shows what comes before the game: logo, opening film and login screen, one after the other.
partial class MoxMain
{
    /// <summary>How long the logo's picture stays, and how long it takes to fade in or out.</summary>
    const float PictureSeconds = 6, FadeSeconds = 0.5f;
    const string LogoSign = "LogoSkeletonAnimation", LogoPicture = "Logo", Overture = "Movies/Lens.mp4";

    /// <summary>Whether a new player sees the logo and the film. They are skipped when the game starts for a test or goes straight into a scene.</summary>
    public static bool ShowsOpening { get; set; }

    bool openingShows;
    Coroutine? moviePlayCo;
    MoviePlayer? moviePlayer;

    IEnumerator LoadLogin()
    {
        var tasks = CoroutineMgr.Instance;
        if (ShowsOpening && !Prefs.HasKey(PlayerPrefsKeyConstants.OPENING_CINEMATIC_COMPLETE)) yield return tasks.StartCoroutine(Opening());
        yield return tasks.StartCoroutine(LoadingUtils.LoadLogin());
        if (FoundDamage is var (file, since)) Data.TellOfDamage(file, since);
        GUI.TouchPickMgr.Instance.InitTouch();
        Lasting("HardwareCameraMgr").AddComponent<HardwareCameraManager>();
    }

    /// <summary>
    /// Shows the logo and then the film, which loads in the meantime. Any key or button ends the one that is showing, and does nothing else.
    /// </summary>
    IEnumerator Opening()
    {
        var tasks = CoroutineMgr.Instance;
        openingShows = true;
        var film = Platform.Films.Load(Overture);
        var logo = tasks.StartCoroutine(LogoFadeout());
        yield return tasks.StartCoroutine(UntilSkipped(logo));
        // The login screen appears in the same scene, so a logo that was cut short has to be hidden.
        Scenes.Find(LogoSign)?.GetComponent<Widget>()?.Alpha = 0;
        Scenes.Find(LogoPicture)?.GetComponent<Widget>()?.Alpha = 0;
        SetBackground(Color.Black);
        yield return film;

        // This is saved before the film begins, so that a machine that can't show it fails only once.
        Prefs.SetInt(PlayerPrefsKeyConstants.OPENING_CINEMATIC_COMPLETE, 1);
        Prefs.Save();
        yield return tasks.StartCoroutine(Film());
    }

    IEnumerator Film()
    {
        moviePlayCo = CoroutineMgr.Instance.StartCoroutine(PlayOverture());
        yield return CoroutineMgr.Instance.StartCoroutine(UntilSkipped(moviePlayCo));
        MoviePlayerFinishCallback("");
        openingShows = false;
    }

    /// <summary>Shows the film again, and then the login screen. Call this only from that screen: a hero in the world would be left unprotected.</summary>
    public void ShowFilm()
    {
        if (!HasEnterGame && !openingShows) CoroutineMgr.Instance.StartCoroutine(FilmAgain());
    }

    IEnumerator FilmAgain()
    {
        openingShows = true;
        yield return Platform.Films.Load(Overture);
        yield return CoroutineMgr.Instance.StartCoroutine(Film());
        yield return CoroutineMgr.Instance.StartCoroutine(LoadingUtils.LoadLogin());
    }

    static IEnumerator UntilSkipped(Coroutine show)
    {
        var from = Clock.RealNow;
        while (!show.isDone && !Keys.AnyPressed && !Touches.All.Any(touch => touch.StartTime > from)) yield return null;
        CoroutineMgr.Instance.CancelCoroutine(show);
        // The press that ended the film or logo is over in the next frame.
        yield return null;
    }

    /// <summary>Plays the logo: first its animated sign, then the picture, and then both fade out. A first scene without the sign has no logo.</summary>
    static IEnumerator LogoFadeout()
    {
        if (Scenes.Find(LogoSign) is not { } sign || sign.GetComponent<TweenPlayer>() is not { } idle) yield break;
        var picture = Scenes.Find(LogoPicture)?.GetComponent<Widget>();
        picture?.Alpha = 0;
        SetBackground(Color.White);
        // The start-up took one very long frame, in which the whole animation would pass unseen.
        yield return new WaitForFrame(3);
        idle.Play(true);
        while (idle.IsPlaying) yield return null;
        SetBackground(Color.Black);
        for (var time = 0f; time < PictureSeconds;)
        {
            yield return null;
            time += Clock.Delta;
            var fadeIn = Math.Clamp(time / FadeSeconds, 0, 1);
            var fadeOut = Math.Clamp((PictureSeconds - time) / FadeSeconds, 0, 1);
            picture?.Alpha = Math.Min(fadeIn, fadeOut);
            sign.GetComponent<Widget>()?.Alpha = fadeOut;
        }
    }

    static void SetBackground(Color color) => Data.MainCamera?.Background = color;

    IEnumerator PlayOverture()
    {
        moviePlayer = new MoviePlayer(Overture, Object.Name);
        if (moviePlayer.GetMovieDuration() is > 0 and var seconds) yield return new IdleForSeconds(seconds);
    }

    /// <summary><see cref="MoviePlayer"/> calls this method by name when the film has ended or was skipped.</summary>
    public void MoviePlayerFinishCallback(string message)
    {
        moviePlayer?.DisposeMovie();
        CoroutineMgr.Instance.CancelCoroutine(moviePlayCo);
        moviePlayCo = null;
    }
}
