using System.Globalization;

namespace Nerrin.Server;

/// <summary>The times are in seconds since 1970.</summary>
sealed record Round(int Start, int End);

/// <summary>The rounds that have begun, by raid id. They are saved, since players have already seen on the map when they end.</summary>
sealed class Rounds
{
    public Dictionary<int, Round> Begun { get; init; } = [];
}

/// <summary>
/// Where players meet, a round begins when the first of them enters. The map shows how many spots are taken and how long the round lasts. At the end
/// everyone is sent out, and the next player to enter begins a new round.
/// </summary>
sealed class RaidTimers : Feature
{
    const int LastMinute = 60, EndsSoonText = 5300001, HasEndedText = 5300002, NoRoomText = 5300019;

    /// <summary>What the player has been told in this scene.</summary>
    sealed class Told
    {
        public string Timers = "";
        public bool OfTheEnd;
    }

    /// <summary>The text that explains to the player why he is on the map and no longer in his place.</summary>
    sealed class Sent
    {
        public int Why;
    }

    Dictionary<int, Round> Begun => World.Saved<Rounds>().Begun;

    public override void Start() => Listen<FoundNoRoom>(late => late.Player.Note<Sent>().Why = NoRoomText);

    public override void AfterScene(Player player)
    {
        // The client has forgotten the timers with the old scene.
        player.Forget<Told>();
        if (player.Raid is { RoundTime: > 0 } raid) Begun.TryAdd(raid.Id, new Round(Seconds, Seconds + raid.RoundTime));
    }

    public override void AfterReady(Player player)
    {
        if (player.Note<Sent>().Why is not 0 and var why) Say(player, why);
        player.Forget<Sent>();
    }

    public override void Tick()
    {
        foreach (var (raid, round) in Begun.ToArray())
            if (Seconds >= round.End) End(raid);
            else if (Seconds >= round.End - LastMinute) Warn(raid, round);
        foreach (var player in World.Players.Where(Get<Marches>().IsOnMap)) Show(player);
    }

    IEnumerable<Player> In(int raid) => World.Players.Where(player => player.Place?.Raid.Id == raid);

    /// <summary>Tells everyone there when they have to leave, so that their clients count down.</summary>
    void Warn(int raid, Round round)
    {
        foreach (var player in In(raid).Where(player => player.IsReady && !player.Note<Told>().OfTheEnd))
        {
            player.Note<Told>().OfTheEnd = true;
            Say(player, EndsSoonText);
            player.Send(ServerPushId.SYNC_RAID_TIME, new TimerList { timer = { Describe(player, raid, round) } });
        }
    }

    /// <summary>Sends everybody to the map. The dead stay, since they wake at home.</summary>
    void End(int raid)
    {
        Begun.Remove(raid);
        foreach (var player in In(raid).Where(player => player.Hero.hp > 0).ToArray())
            if (Get<Places>().SendToMap(player)) player.Note<Sent>().Why = HasEndedText;
        Get<Places>().Close(raid);
    }

    Timer Describe(Player player, int raid, Round round)
    {
        var crowd = Rules.FindRaid(raid) is { } place ? Get<Places>().Crowd(player, place) : 0;
        return new() { id = raid, start = round.Start, end = round.End, para1 = crowd.ToString(CultureInfo.InvariantCulture) };
    }

    static void Say(Player player, int text) => player.Send(ServerPushId.SYNC_ONE_MESSAGE_ID, new IntInfo { value = text });

    /// <summary>Sends the rounds to a player who is looking at the map, if they have changed. The client removes finished ones by itself.</summary>
    void Show(Player player)
    {
        var timers = new TimerList();
        timers.timer.AddRange(Begun.Select(round => Describe(player, round.Key, round.Value)));
        var state = string.Join(';', timers.timer.Select(timer => (timer.id, timer.end, timer.para1)));
        if (player.Note<Told>().Timers == state) return;
        player.Note<Told>().Timers = state;
        player.Send(ServerPushId.SYNC_RAID_TIME, timers);
    }
}
