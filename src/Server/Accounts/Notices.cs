namespace Nerrin.Server;

/// <summary>A player logs in; announced before he is sent his account.</summary>
sealed record LoggingIn(Player Player, string Version);

sealed class Versions { public string Newest { get; set; } = ""; }

/// <summary>The disk has begun to fail, or works again; see <see cref="World.IsKept"/>.</summary>
sealed record SavingChanged;

/// <summary>
/// Notices about the server rather than the game: its operator's announcement, a break for maintenance, an outdated client, a full disk, a damaged save.
/// </summary>
sealed class Notices : Feature
{
    const string Title = "News";
    const int KeptAgainText = 5300004;

    sealed class Client { public bool IsTooOld; }

    int? breakAt;

    public string Announcement { get; set; } = "";

    public override void Start()
    {
        Announcement = World.Options.Announcement;
        if (World.Options.BreakAfter is { } wait) breakAt = Seconds + (int)wait.TotalSeconds;
        Listen<LoggingIn>(CompareVersions);
        Listen<SavingChanged>(_ =>
        {
            foreach (var player in World.Players) TellWhetherKept(player);
        });
        // Two empty texts tell the client that there is no announcement.
        On(ClientRequestId.SYSTEM_NOTICE, player => player.Send(ClientRequestId.SYSTEM_NOTICE,
            new TitleAndContent { title = Announcement == "" ? "" : Title, content = Announcement }));
    }

    public override void FillLogin(Player player, LoginResponse reply) =>
        (reply.verLow, reply.downloadUrl) = (player.Note<Client>().IsTooOld, World.Options.Download);

    public override void AfterLogin(Player player)
    {
        TellBreak(player);
        if (World.Store.Damage is { } damage) player.Send(ServerPushId.SAVE_WAS_DAMAGED, new SaveDamage { file = damage.Aside, since = damage.Since });
    }

    /// <summary>Tells the player only now whether the disk is failing: a message sent at the log-in would disappear with the login screen.</summary>
    public override void AfterReady(Player player)
    {
        if (!World.IsKept) TellWhetherKept(player);
    }

    /// <summary>Tells everyone when the break begins. All connections are cut then, but the server itself keeps running.</summary>
    public void PlanBreak(TimeSpan wait)
    {
        breakAt = Seconds + (int)wait.TotalSeconds;
        foreach (var player in World.Players) TellBreak(player);
    }

    public override void Tick()
    {
        // The connections are cut three seconds late, so that players can read the end of the countdown.
        if (breakAt is not { } due || Seconds < due + 3) return;
        breakAt = null;
        foreach (var player in World.Players.ToArray()) player.Session.Close("the server takes its break");
    }

    void TellBreak(Player player)
    {
        if (breakAt is { } due) player.Send(ServerPushId.SHUTDOWN_NOTICE, new IntInfo { value = due });
    }

    void TellWhetherKept(Player player) =>
        player.Send(ServerPushId.SYNC_ONE_MESSAGE_ID, new IntInfo { value = World.IsKept ? KeptAgainText : (int)World.SaveFault });

    static void CompareVersions(LoggingIn login)
    {
        if (!Version.TryParse(login.Version, out var own)) return;
        var known = login.Player.Account.Saved<Versions>();
        if (Version.TryParse(known.Newest, out var newest) && own < newest) login.Player.Note<Client>().IsTooOld = true;
        else known.Newest = own.ToString();
    }
}
