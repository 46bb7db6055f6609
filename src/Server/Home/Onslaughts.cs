namespace Nerrin.Server;

/// <summary>The day on which the dead last came upon the player and a friend at his home.</summary>
sealed class FriendsDay
{
    public int Last { get; set; }
}

/// <summary>When friends are together in the home of one of them, the dead come: once a day, in a few waves.</summary>
sealed class Onslaughts : Feature
{
    const int Waves = 5;

    /// <summary>Seconds that a guest has to look around, and those between the warning and the wave.</summary>
    const int Greeting = 12, Warning = 45;

    const int FirstText = 5300009, NextText = 5300010, OverText = 5300011;

    /// <summary>What is to happen next at that home: a warning, the wave itself, or the end.</summary>
    sealed class Onslaught
    {
        public int Come, At;
        public bool IsAnnounced;
    }

    public override void Start() => Listen<HeroArrived>(arrival =>
    {
        // Whoever comes gets his warning, even if the others have had theirs.
        var onslaught = arrival.Player.Place.Note<Onslaught>();
        (onslaught.IsAnnounced, onslaught.At) = (false, Seconds + Greeting);
        if (onslaught.Come == Waves) onslaught.Come = 0;
    });

    public override void Tick()
    {
        foreach (var host in World.Players.Where(player => player.IsReady && Get<Places>().IsAtHome(player) && player.Place.IsShared)) Go(host);
    }

    void Go(Player host)
    {
        var (onslaught, day) = (host.Place.Note<Onslaught>(), host.Account.Saved<FriendsDay>());
        // Nobody comes upon friends of whom one has fallen.
        if (host.Place.Present.Any(hero => hero.Hero.hp <= 0)) return;
        if (Seconds < onslaught.At || host.Account.Saved<Siege>().IsOn || onslaught.Come == 0 && day.Last == Today) return;
        if (onslaught.Come == Waves)
        {
            onslaught.Come = 0;
            Tell(host, OverText);
        }
        else if (!onslaught.IsAnnounced)
        {
            (onslaught.IsAnnounced, onslaught.At) = (true, Seconds + Warning);
            Tell(host, onslaught.Come == 0 ? FirstText : NextText);
        }
        else
        {
            (onslaught.IsAnnounced, day.Last) = (false, Today);
            Get<Sieges>().Send(host, more: (++onslaught.Come + 1) / 2);
        }
    }

    static void Tell(Player host, int text) => host.Place.Tell(ServerPushId.SYNC_ONE_MESSAGE_ID, new IntInfo { value = text });
}
