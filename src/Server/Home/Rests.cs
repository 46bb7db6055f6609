using static Mox.Constants.ServerErrorCode;

namespace Nerrin.Server;

/// <summary>When the player may use each kind of furniture again, by its row in the table InteractFurniturePara.</summary>
sealed class RestTimes
{
    public Dictionary<int, int> ReadyAt { get; init; } = [];
    /// <summary>
    /// The furniture that the hero is resting on; 0 for none. It is saved, so that if the server ends during a rest that was paid for, the
    /// rest counts at the next log-in.
    /// </summary>
    public int Item { get; set; }
}

sealed record Rested(Player Player, int Item);

/// <summary>
/// Lets heroes rest. The bed heals, and the shower washes off the dirt of fights. The client shows the hero using them; he gets the reward when the
/// time is up, or when he walks off.
/// </summary>
sealed class Rests : Feature
{
    /// <summary>The "StateType" of a reward.</summary>
    const uint Health = 1, Cleanliness = 2;
    /// <summary>A hero who is this many metres from the furniture has got up.</summary>
    const float Step = 0.5f;
    const int DirtOfAKill = 2, MostDirt = 100;

    sealed class Resting
    {
        public (InteractFurnitureParaConfig Row, int Item, DateTimeOffset Until, Vector2 Place)? Use;
    }

    public override void Start()
    {
        On<FurnitureOptReq>(ClientRequestId.SCENE_FURNITURE_OPT, (player, request) => Begin(player, request.furnitureId));
        On<IdReq>(ClientRequestId.SCENE_SHOWER, (player, request) => Begin(player, (int)request.id));
        Listen<EnemyKilled>(kill => kill.Killer.Hero.dirty = Math.Min(MostDirt, kill.Killer.Hero.dirty + DirtOfAKill));
        Listen<HeroMoved>(step =>
        {
            if (step.Player.Note<Resting>().Use is { } use && Vector2.Distance(use.Place, step.Player.Position) > Step) End(step.Player);
        });
        Listen<HeroDied>(death => BreakOff(death.Player));
    }

    public override void FillScene(Player player, SceneContents contents) => contents.House.optList.AddRange(
        player.Account.Saved<RestTimes>().ReadyAt.Select(kind => new UserFurnitureOpt { interactId = kind.Key, nextStartTime = kind.Value }));

    public override void AfterLogin(Player player)
    {
        var item = player.Account.Saved<RestTimes>().Item;
        if (InteractFurnitureParaConfig.GetConfig(Furnishings.Row(item)?.InteractPara ?? 0) is { } row) player.Note<Resting>().Use = (row, item, Now, player.Position);
    }

    void Begin(Player player, int id)
    {
        var thing = Get<Furnishings>().Usable(player, id, FurnitureKind.Resting);
        var row = InteractFurnitureParaConfig.GetConfig(Furnishings.Row(thing.itemId)!.InteractPara) ?? throw new Refusal(CONFIG_NOT_EXIST);
        var times = player.Account.Saved<RestTimes>();
        var readyAt = times.ReadyAt;
        // The player may ask a second too early, since his client's clock may be ahead.
        Require(Seconds + 1 >= readyAt.GetValueOrDefault((int)row.Id), INVALID_STATE);
        Get<Bags>().Pay(player, Goods.Parse(row.Consume));

        // The hero may have got up early last time, so that use ends now.
        End(player);
        if (row.RewardCoolDown > 0) readyAt[(int)row.Id] = Seconds + (int)row.Time + (int)row.RewardCoolDown;
        player.Note<Resting>().Use = (row, times.Item = thing.itemId, Now.AddSeconds(row.Time), player.Position);
    }

    public override void Tick()
    {
        foreach (var player in World.Players.Where(player => player.Note<Resting>().Use?.Until <= Now).ToArray()) End(player);
    }

    /// <summary>The player gets the reward even if he leaves early, since he has paid for it and has to wait for the next one.</summary>
    public override void Leave(Player player) => End(player);

    /// <summary>Ends a rest during which the hero died. It did him no good, so he is refunded and can use the furniture again at once.</summary>
    void BreakOff(Player player)
    {
        if (player.Note<Resting>().Use is not var (row, _, _, _)) return;
        GetUp(player);
        Bags.Owe(player.Account, Goods.Parse(row.Consume));
        player.Account.Saved<RestTimes>().ReadyAt.Remove((int)row.Id);
        player.Send(ServerPushId.FURNITURE_OPT_INFO, new UserFurnitureOpt { interactId = (int)row.Id });
    }

    static void GetUp(Player player)
    {
        player.Forget<Resting>();
        player.Account.Saved<RestTimes>().Item = 0;
    }

    void End(Player player)
    {
        if (player.Note<Resting>().Use is not var (row, item, _, _)) return;
        GetUp(player);
        var rewards = (row.StateType ?? []).Zip(row.StateValue ?? []).ToLookup(reward => reward.First, reward => reward.Second);
        player.Hero.dirty = Math.Max(0, player.Hero.dirty - rewards[Cleanliness].Sum());
        Get<Fights>().Heal(player, rewards[Health].Sum());
        if (player.Account.Saved<RestTimes>().ReadyAt.TryGetValue((int)row.Id, out var readyAt))
            player.Send(ServerPushId.FURNITURE_OPT_INFO, new UserFurnitureOpt { interactId = (int)row.Id, nextStartTime = readyAt });
        Announce(new Rested(player, item));
    }
}
