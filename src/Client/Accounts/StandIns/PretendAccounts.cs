namespace Mox.Manager;

/// <summary>Installs the stand-ins for outside accounts and notifications, which a desktop doesn't have.</summary>
static class AccountStandIns
{
    public static void Install()
    {
        var before = (Platform.SocialNetwork, Platform.GamesService, Platform.Notifications);
        Singletons.OnReset(() => (Platform.SocialNetwork, Platform.GamesService, Platform.Notifications) = before);
        (Platform.SocialNetwork, Platform.GamesService, Platform.Notifications) = (new PretendNetwork(), new PretendGames(), NotificationTray.Instance);
    }
}

/// <summary>A sign-in that offers two made-up people. It ends as soon as the game has read the result, so that the player can choose again next time.</summary>
abstract class PretendSignIn(string title)
{
    const string Explanation = "7200010";

    static readonly (string Id, string Name)[] People = [("pretend-1", "Robin Example"), ("pretend-2", "Sam Sample")];

    (string Id, string Name)? person;

    public string? UserId => person?.Id;
    public string? UserName => person?.Name;

    /// <summary>Lets the player choose a person. The game counts as being in the background during that time, as on a phone.</summary>
    protected void Choose(Action answered) => MainThread.Post(() =>
    {
        GameLoop.TellPause(true);
        Ask(Explanation, Array.ConvertAll(People, one => one.Name), choice =>
        {
            GameLoop.TellPause(false);
            person = choice < 0 ? null : People[choice];
            try { answered(); }
            finally { person = null; }
        });
    });

    protected virtual void Ask(string text, string[] choices, Action<int> answered) => new OutsideScreen(title, text, choices).Ask(answered);
}

sealed class PretendGames() : PretendSignIn("7200012"), Platform.IGamesService
{
    public bool IsSignedIn => UserId != null;

    public void Activate(bool debugLog) { }
    public void SignIn(Action<bool> succeeded) => Choose(() => succeeded(IsSignedIn));
}

/// <summary>A pretend social network. Nothing leaves this machine: events are written to the log, and photos are saved in the profile's folder.</summary>
sealed class PretendNetwork() : PretendSignIn("7200011"), Platform.ISocialNetwork
{
    const string ShareText = "7200013", ShareButton = "7200014", PhotoFolder = "Posted";

    Action<bool>? gameShown;

    public bool IsInitialized => gameShown != null;
    public bool IsLoggedIn => UserId != null;

    public void Init(Action done, Action<bool> gameShown)
    {
        this.gameShown = gameShown;
        MainThread.Post(done);
    }

    public void ActivateApp() { }
    public void LogIn(string[] permissions, Action answered) => Choose(answered);
    public void LogEvent(string name, IReadOnlyDictionary<string, string> parameters) => Log.Debug($"pretend network: event {name}");

    public void Get(string path, IReadOnlyDictionary<string, string> form, Action<SocialAnswer> answered)
    {
        var answer = IsLoggedIn && path == "/me"
            ? new SocialAnswer(Values: new Dictionary<string, object?> { ["id"] = UserId, ["name"] = UserName })
            : new SocialAnswer($"the pretend network has no '{path}' to give");
        MainThread.Post(() => answered(answer));
    }

    public void PostFile(string path, string field, string fileName, byte[] content) =>
        Storage.WriteSoon(Storage.Within(Storage.Folder, $"{PhotoFolder}/{fileName}"), content);

    public void ShareLink(string link, string title, string description, Action<SocialAnswer> answered) =>
        MainThread.Post(() => Ask(ShareText, [ShareButton], choice => answered(new SocialAnswer(Cancelled: choice < 0))));

    protected override void Ask(string text, string[] choices, Action<int> answered)
    {
        gameShown?.Invoke(false);
        base.Ask(text, choices, choice =>
        {
            gameShown?.Invoke(true);
            answered(choice);
        });
    }
}
