namespace Nerrin.Server;

/// <summary>
/// Tells the other players which draughts work on a hero, such as one that makes him faster. His own client knows that, since it has used up the
/// item.
/// </summary>
sealed class Draughts : Feature
{
    /// <summary>When the effect of each draught ends, by its row in the table Buff.</summary>
    sealed class Working : Dictionary<int, DateTimeOffset>;

    public override void Start() => Listen<ItemUsed>(use =>
    {
        if (ItemConfig.GetConfig((uint)use.Item) is not { LinkId: var buff } || BuffConfig.GetConfig(buff) is not { } row) return;
        use.Player.Note<Working>()[(int)buff] = Now.AddSeconds(row.Duration);
        use.Player.Place.Tell(ServerPushId.BUFF_SINGLE_INFO, BuffsOf(use.Player), except: use.Player);
    });

    public override void Tick()
    {
        foreach (var player in World.Players.Where(player => player.IsReady))
        {
            var working = player.Note<Working>();
            var over = working.Where(buff => buff.Value <= Now || !Fights.Of(player).IsAlive).Select(buff => buff.Key).ToArray();
            foreach (var buff in over) working.Remove(buff);
            if (over.Length > 0) player.Place.Tell(ServerPushId.BUFF_SINGLE_INFO, BuffsOf(player), except: player);
        }
    }

    public override void AfterReady(Player player)
    {
        foreach (var other in player.Place.Witnesses.Where(other => other != player && other.Note<Working>().Count > 0))
            player.Send(ServerPushId.BUFF_SINGLE_INFO, BuffsOf(other));
    }

    public override void Leave(Player player) => player.Forget<Working>();

    /// <summary>How many times faster the hero runs by what he has drunk.</summary>
    public static float Haste(Player player) =>
        player.Note<Working>().Keys.Select(buff => BuffConfig.GetConfig((uint)buff)!.BuffStatFactor).Where(factors => factors is [> 1, ..]).Aggregate(1f, (all, factors) => all * factors[0]);

    static StateSet BuffsOf(Player player)
    {
        var buffs = new StateSet { actorId = player.Uid };
        buffs.state.AddRange(player.Note<Working>().Keys);
        return buffs;
    }
}
