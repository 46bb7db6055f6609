namespace Nerrin.Engine;

/// <summary>A social network's answer. <paramref name="Error"/> is null if there was none.</summary>
public sealed record SocialAnswer(string? Error = null, bool Cancelled = false, IReadOnlyDictionary<string, object?>? Values = null, string? PostId = null);

// Accounts that a player has elsewhere. Answers always arrive on the main thread, in a later frame than the call.
public static partial class Platform
{
    public static ISocialNetwork SocialNetwork { get; set; } = new NoAccounts();
    public static IGamesService GamesService { get; set; } = new NoAccounts();

    public interface ISocialNetwork
    {
        bool IsInitialized { get; }
        bool IsLoggedIn { get; }
        /// <summary>The id of the user who is logged in there.</summary>
        string? UserId { get; }

        /// <param name="gameShown">Called with false when a screen of the network covers the game, and with true when it has gone.</param>
        void Init(Action done, Action<bool> gameShown);
        void ActivateApp();
        /// <summary>Asks the player to log in. After the answer, <see cref="IsLoggedIn"/> says how it went.</summary>
        void LogIn(string[] permissions, Action answered);
        void Get(string path, IReadOnlyDictionary<string, string> form, Action<SocialAnswer> answered);
        void PostFile(string path, string field, string fileName, byte[] content);
        void ShareLink(string link, string title, string description, Action<SocialAnswer> answered);
        void LogEvent(string name, IReadOnlyDictionary<string, string> parameters);
    }

    public interface IGamesService
    {
        bool IsSignedIn { get; }
        string? UserId { get; }
        string? UserName { get; }

        void Activate(bool debugLog);
        void SignIn(Action<bool> succeeded);
    }

    sealed class NoAccounts : ISocialNetwork, IGamesService
    {
        static readonly SocialAnswer None = new("there is no such service here");

        public bool IsInitialized => false;
        public bool IsLoggedIn => false;
        public bool IsSignedIn => false;
        public string? UserId => null;
        public string? UserName => null;

        public void Init(Action done, Action<bool> gameShown) => MainThread.Post(done);
        public void ActivateApp() { }
        public void LogIn(string[] permissions, Action answered) => MainThread.Post(answered);
        public void Get(string path, IReadOnlyDictionary<string, string> form, Action<SocialAnswer> answered) => MainThread.Post(() => answered(None));
        public void PostFile(string path, string field, string fileName, byte[] content) { }
        public void ShareLink(string link, string title, string description, Action<SocialAnswer> answered) => MainThread.Post(() => answered(None));
        public void LogEvent(string name, IReadOnlyDictionary<string, string> parameters) { }
        public void Activate(bool debugLog) { }
        public void SignIn(Action<bool> succeeded) => MainThread.Post(() => succeeded(false));
    }
}
