namespace Nerrin.Server;

/// <summary>How many waves of the dead the player and his friends have beaten at his home on that day.</summary>
sealed class FriendsDay
{
    public int Last { get; set; }
    public int Beaten { get; set; }
}

/// <summary>
/// When friends are together in the home of one of them, the dead come, in waves: as many in a day as the friends' quest counts. Every third one has a leader.
/// A wave is announced only while that quest is unfinished, or not yet begun, for somebody there.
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
        // A friend who comes later is warned, too.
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

    /// <summary>The friends' quest counts the waves that the home has stood, also for a friend who has come late, or whose line was cut.</summary>
    void Reckon(Player host)
    {
        host.Place.Players.ForEach(friend => Get<Quests>().Reach(friend, Wave, Day(host).Beaten));
    }

    public override void Tick()
    {
        foreach (var host in World.Players.Where(player => player.IsReady && Get<Places>().IsAtHome(player) && player.Place.Present.Count() > 1)) Go(host);
    }

    void Go(Player host)
    {
        if (Waves == 0) return;
        var (onslaught, beaten) = (host.Place.Note<Onslaught>(), Day(host).Beaten);
        var isOver = beaten >= Waves;
        // No wave comes while one of the friends is dead.
        if (Seconds < onslaught.At || host.Account.Saved<Siege>().IsOn || host.Place.Present.Any(hero => hero.Hero.hp <= 0)) return;
        if (onslaught.IsAnnounced)
        {
            if (isOver) return;
            onslaught.IsAnnounced = false;
            Get<Sieges>().Send(host, more: 1 + beaten / Rhythm, withLeader: (beaten + 1) % Rhythm == 0);
        }
        // Those who have beaten the last wave here are told so, also when they meet again.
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
