namespace Nerrin.Server;

/// <summary>How many more times the dead come upon the player and a friend at his home on that day.</summary>
sealed class FriendsDay
{
    public int Last { get; set; }
    public int Left { get; set; }
}

/// <summary>
/// When friends are together in the home of one of them, the dead come, in waves: as many in a day as the friends' quest counts. Every third one has a leader.
/// </summary>
sealed class Onslaughts : Feature
{
    /// <summary>The friends' quest, and the number under which it counts the waves that they have beaten.</summary>
    const uint Together = 60005120, Wave = 5200010;

    /// <summary>Seconds that a guest has to look around, and those between the warning and the wave.</summary>
    const int Greeting = 12, Warning = 40;

    const int Rhythm = 3;

    const int FirstText = 5300009, NextText = 5300010, OverText = 5300011;

    /// <summary>When the dead are next announced at that home, or come.</summary>
    sealed class Onslaught
    {
        public int At;
        public bool IsAnnounced;
    }

    static int Waves => (int)(QuestConfig.GetConfig(Together)?.CounterNumber.FirstOrDefault() ?? 0);

    public override void Start()
    {
        // Whoever comes gets his warning, even if the others have had theirs.
        Listen<HeroArrived>(arrival =>
        {
            var onslaught = arrival.Player.Place.Note<Onslaught>();
            (onslaught.IsAnnounced, onslaught.At) = (false, Seconds + Greeting);
        });
        Listen<HomeDefended>(defence =>
        {
            var host = defence.Player;
            if (!host.Place.IsShared) return;
            foreach (var friend in host.Place.Players) Get<Quests>().Count(friend, QuestNeedType.Counter, Wave, 1);
            if (host.Account.Saved<FriendsDay>().Left == 0) Tell(host, OverText);
        });
    }

    public override void Tick()
    {
        foreach (var host in World.Players.Where(player => player.IsReady && Get<Places>().IsAtHome(player) && player.Place.IsShared)) Go(host);
    }

    void Go(Player host)
    {
        var (onslaught, day) = (host.Place.Note<Onslaught>(), host.Account.Saved<FriendsDay>());
        if (day.Last != Today) (day.Last, day.Left) = (Today, Waves);
        // Nobody comes upon friends of whom one has fallen.
        if (day.Left == 0 || Seconds < onslaught.At || host.Account.Saved<Siege>().IsOn || host.Place.Present.Any(hero => hero.Hero.hp <= 0)) return;
        if (!onslaught.IsAnnounced)
        {
            (onslaught.IsAnnounced, onslaught.At) = (true, Seconds + Warning);
            foreach (var friend in host.Place.Players) Get<Quests>().Begin(friend, Together);
            Tell(host, day.Left == Waves ? FirstText : NextText);
        }
        else
        {
            onslaught.IsAnnounced = false;
            var wave = Waves - --day.Left;
            Get<Sieges>().Send(host, more: (wave + Rhythm - 1) / Rhythm, withLeader: wave % Rhythm == 0);
        }
    }

    static void Tell(Player host, int text) => host.Place.Tell(ServerPushId.SYNC_ONE_MESSAGE_ID, new IntInfo { value = text });
}
