namespace Nerrin.Server;

/// <summary>
/// Keeps track of the draughts that are working on a hero, such as one that makes him faster, and of effects that quests have given him. Each lasts
/// for its full time, wherever he goes and even if he is disconnected, unless he dies. His own client sees him drink, and is told of everything else;
/// other players' clients are told of every change.
/// </summary>
sealed class Draughts : Feature
{
    /// <summary>When the effect of each draught ends, by its row in the table Buff.</summary>
    sealed class Drunk
    {
        public Dictionary<int, DateTimeOffset> Until { get; init; } = [];
    }

    static Dictionary<int, DateTimeOffset> Of(Player player) => player.Account.Saved<Drunk>().Until;

    public override void Start() => Listen<ItemUsed>(use =>
    {
        if (BuffConfig.GetConfig(ItemConfig.GetConfig((uint)use.Item)?.GivesBuff ?? 0) is not { } row) return;
        Begin(use.Player, row, row.Duration);
        Tell(use.Player);
    });

    /// <summary>Starts a buff. A buff that is already working isn't cut short by a shorter one of the same kind.</summary>
    void Begin(Player player, BuffConfig row, float seconds)
    {
        var (working, end) = (Of(player), Now.AddSeconds(seconds));
        if (working.GetValueOrDefault((int)row.Id) < end) working[(int)row.Id] = end;
    }

    public static bool Works(Player player, uint buff) => Of(player).ContainsKey((int)buff);

    public override void FillLogin(Player player, LoginResponse reply) => reply.buffList.AddRange(Of(player).Keys.Select(buff => Describe(player, buff)));

    /// <summary>When a buff ends, in seconds since 1970; 0 if it is no longer working on the player.</summary>
    static BuffInfo Describe(Player player, int buff) =>
        new() { buffId = buff, value = Of(player).TryGetValue(buff, out var end) ? end.ToUnixTimeSeconds() : 0 };

    /// <summary>Starts a buff that doesn't come from a drink, and ends another one; 0 for none.</summary>
    /// <param name="seconds">How long it lasts; 0 for as long as its row says.</param>
    public void Change(Player player, uint begins = 0, float seconds = 0, uint ends = 0)
    {
        var news = new BuffList();
        if (Of(player).Remove((int)ends)) news.buffs.Add(Describe(player, (int)ends));
        if (BuffConfig.GetConfig(begins) is { } row)
        {
            Begin(player, row, seconds > 0 ? seconds : row.Duration);
            news.buffs.Add(Describe(player, (int)begins));
        }
        if (news.buffs.Count == 0) return;
        player.Send(ServerPushId.SYNC_OWN_BUFFS, news);
        Tell(player);
    }

    public override void Tick()
    {
        foreach (var player in World.Players.Where(player => player.HasArrived))
        {
            var working = Of(player);
            var over = working.Where(buff => buff.Value <= Now || !Fights.Of(player).IsAlive).Select(buff => buff.Key).ToArray();
            foreach (var buff in over) working.Remove(buff);
            if (over.Length > 0) Tell(player);
        }
    }

    public override void AfterReady(Player player)
    {
        foreach (var other in player.Place.Present.Where(other => other != player && Of(other).Count > 0)) player.Send(ServerPushId.BUFF_SINGLE_INFO, BuffsOf(other));
        if (Of(player).Count > 0) Tell(player);
    }

    /// <summary>How many times faster the hero runs thanks to his draughts.</summary>
    public static float Haste(Player player) =>
        Of(player).Keys.Select(buff => BuffConfig.GetConfig((uint)buff)!.Pace).Where(pace => pace > 1).Aggregate(1f, (all, pace) => all * pace);

    static void Tell(Player player) => player.Place.Tell(ServerPushId.BUFF_SINGLE_INFO, BuffsOf(player), except: player);

    static StateSet BuffsOf(Player player)
    {
        var buffs = new StateSet { actorId = player.Uid };
        buffs.state.AddRange(Of(player).Keys);
        return buffs;
    }
}
