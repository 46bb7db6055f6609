namespace Nerrin.Server;

/// <summary>How many waves of the dead the player and his friends have beaten at his home on a given day.</summary>
sealed class FriendsDay
{
    public int Last { get; set; }
    public int Beaten { get; set; }
}

/// <summary>
/// Sends the dead in waves when friends are together in one's home. There are as many waves in a day as the friends' quest counts, and every third
/// one has a leader. A wave is announced only if someone there hasn't finished that quest.
/// </summary>
sealed class Onslaughts : Feature
{
    /// <summary>The friends' quest, and the counter that it uses for beaten waves.</summary>
    const uint Together = 60005120, Wave = 5200010;

    /// <summary>Seconds that a guest has to look around, and seconds between the warning and the wave.</summary>
    const int Greeting = 12, Warning = 40;

    const int Rhythm = 3;

    const int FirstText = 5300009, NextText = 5300010, OverText = 5300011;

    /// <summary>When the next wave at that home is announced, or arrives.</summary>
    sealed class Onslaught
    {
        public int At;
        public bool IsAnnounced;
    }

    static int Waves => (int)(QuestConfig.GetConfig(Together)?.CounterNumber.FirstOrDefault() ?? 0);

    public override void Start()
    {
        // Friends who arrive later are warned too.
        Listen<HeroArrived>(arrival =>
        {
            var onslaught = arrival.Player.Place.Note<Onslaught>();
            (onslaught.IsAnnounced, onslaught.At) = (false, Seconds + Greeting);
            if (Get<Places>().Host(arrival.Player.Place) is { } host) Reckon(host);
        });
        Listen<HomeDefended>(defence =>
        {
            if (!defence.IsWave) return;
            Day(defence.Player).Beaten++;
            Reckon(defence.Player);
        });
    }

    FriendsDay Day(Player host)
    {
        var day = host.Account.Saved<FriendsDay>();
        if (day.Last != Today) (day.Last, day.Beaten, host.Place.Note<Onslaught>().IsAnnounced) = (Today, 0, false);
        return day;
    }

    /// <summary>Counts the waves beaten at this home towards everyone's quest, even for friends who came late or were disconnected.</summary>
    void Reckon(Player host)
    {
        host.Place.Players.ForEach(friend => Get<Quests>().Reach(friend, Wave, Day(host).Beaten));
    }

    public override void Tick()
    {
        foreach (var host in World.Players.Where(player => player.HasArrived && Get<Places>().IsAtHome(player) && player.Place.Present.Count() > 1)) Go(host);
    }

    void Go(Player host)
    {
        if (Waves == 0) return;
        var (onslaught, beaten) = (host.Place.Note<Onslaught>(), Day(host).Beaten);
        var isOver = beaten >= Waves;
        // No wave comes while one of the friends is dead.
        if (Seconds < onslaught.At || host.Account.Saved<Siege>().IsOn || host.Place.Present.Any(hero => hero.Hero.hp <= 0)) return;
        // The host's client controls the dead, so if he is looking at the map, a wave that has been announced first brings him back.
        if (host.IsLooking && onslaught.IsAnnounced && !isOver) Get<Places>().Look(host, atMap: false);
        if (!host.IsReady) return;
        if (onslaught.IsAnnounced)
        {
            if (isOver) return;
            onslaught.IsAnnounced = false;
            Get<Sieges>().Send(host, more: 1 + beaten / Rhythm, withLeader: (beaten + 1) % Rhythm == 0);
        }
        // Friends who have beaten the last wave of the day are told so, and told again if they meet later.
        else if (isOver || host.Place.Present.Any(friend => !Get<Quests>().HasFinished(friend, Together)))
        {
            (onslaught.IsAnnounced, onslaught.At) = (true, Seconds + Warning);
            if (!isOver) host.Place.Players.ForEach(friend => Get<Quests>().Begin(friend, Together));
            Reckon(host);
            Tell(host, isOver ? OverText : beaten == 0 ? FirstText : NextText);
        }
    }

    static void Tell(Player host, int text) => host.Place.Tell(ServerPushId.SYNC_ONE_MESSAGE_ID, new IntInfo { value = text });
}
