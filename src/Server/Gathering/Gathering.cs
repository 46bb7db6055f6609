using Mox.Gather;
using static Mox.Constants.ServerErrorCode;

namespace Nerrin.Server;

/// <summary>
/// Lets heroes work on resources. The client asks to begin, everyone sees the hero swing, and the client says when the swing has landed. Each swing
/// counts once, and no sooner than the tables allow.
/// </summary>
sealed class Gathering : Feature
{
    /// <summary>The hero may be this many metres farther from the resource than the table says.</summary>
    const float Leeway = 1;
    /// <summary>A swing may land once this share of its time has passed by the server's clock.</summary>
    const double Earliest = 0.7;
    /// <summary>How many seconds late the client may report that a swing has landed. After that, the swing no longer counts.</summary>
    const double Patience = 5;

    sealed class Work
    {
        public Deposit? On;
        public DateTimeOffset Since;
        public bool IsClaimed, HasLanded;
    }

    /// <summary>When the hero can swing again after a swing that landed. It is noted on his account, so that changing places doesn't shorten the wait.</summary>
    sealed class Arms
    {
        public DateTimeOffset FreeAt;
    }

    Resources Resources => Get<Resources>();

    public override void Start()
    {
        On<CollectResourceReq>(ClientRequestId.SCENE_START_COLLECT, Begin);
        On<CollectResourceReq>(ClientRequestId.SCENE_RES_COLLECT, Claim);
        On<IntArrayInfo>(ClientRequestId.GATHER_INFO2, RobotStruck);
        Listen<HeroDied>(death => Stop(death.Player));
    }

    public override void Leave(Player player) => player.Forget<Work>();

    public override void Tick()
    {
        foreach (var player in World.Players) Advance(player);
    }

    /// <summary>The resource with that id. Refuses the request unless it is there, within the hero's reach.</summary>
    public Deposit Reach(Player player, int id, Vector2 from)
    {
        Require(Spots.MayGather(player), GATHER_STATE_INVALID);
        var deposit = Resources.Find(player.Place, id);
        Require(deposit is { Stands: true }, GATHER_RES_NOT_EXISTS);
        Require(IsNear(deposit, from), GATHER_DISTANCE_ERROR);
        return deposit;
    }

    static bool IsNear(Deposit deposit, Vector2 from) => Vector2.Distance(from, deposit.Spot.At) <= deposit.Row.GatherRange + Leeway;

    /// <summary>Refuses the request unless the player has what the resource requires. Returns the tool's item, or 0 if none is needed.</summary>
    public int CheckCondition(Player player, GatherConfig row)
    {
        if (GatherCondition.Of(row) is not { } need) return 0;
        var had = Array.Find(need.Ids, id => need.Kind switch
        {
            GatherCondition.Tool => Get<Equipment>().Has(player, id),
            GatherCondition.Material => Get<Bags>().Count(player, id) > 0,
            GatherCondition.Pet => Pets.Of(player) is { state: Pets.Following } pet && pet.petId == id,
            _ => false,
        });
        Require(had != 0, need.Kind == GatherCondition.Tool ? GATHER_CONDITION_BAG_ITEM_NOT_FOUND : GATHER_CONDITION_ERROR);
        return need.Kind == GatherCondition.Tool ? had : 0;
    }

    void Begin(Player player, CollectResourceReq request)
    {
        var work = player.Note<Work>();
        // Ignores a request that was sent twice, or that asks for a swing before the hero can make it.
        if (Now < player.Account.Note<Arms>().FreeAt) return;
        if (work.On is { } running && Elapsed(work) < running.Row.GatherTime * Earliest && running.Id == request.globalId) return;
        var deposit = Reach(player, request.globalId, Spots.Stance(player, request.x, request.z));
        CheckCondition(player, deposit.Row);
        if (!deposit.IsBox) Get<Bags>().Check(player, Goods.None, Goods.Parse(deposit.Row.GatherDrop));

        Stop(player);
        (work.On, work.Since, work.IsClaimed, work.HasLanded) = (deposit, Now, false, false);
        Tell(player, deposit, action: true);
    }

    /// <summary>
    /// Handles the client's report that the hero's swing has landed. Clients send it even if the gathering has ended in the meantime, so that is no error.
    /// </summary>
    void Claim(Player player, CollectResourceReq request)
    {
        var work = player.Note<Work>();
        if (work.On is not { } deposit || deposit.Id != request.globalId || work.IsClaimed) return;
        work.IsClaimed = true;
        if (IsNear(deposit, Spots.Stance(player, request.x, request.z))) Advance(player);
        else Stop(player);
    }

    void Advance(Player player)
    {
        if (player.Note<Work>() is not { On: { Row: var row } deposit } work) return;
        var lands = deposit.IsBox ? row.GatherTime : row.DisappearTime * Earliest;
        // The hero has walked off while the box was opening, so it stays shut.
        if (deposit.IsBox && !IsNear(deposit, player.Position)) Stop(player);
        // Where the player is alone, only a stranger controlled by his own client can have taken the resource, so the client needs no refusal.
        else if (!work.HasLanded && !deposit.Stands && !player.FightsOnServer) Stop(player);
        else if (work is { IsClaimed: true, HasLanded: false } && Elapsed(work) >= lands)
        {
            work.HasLanded = true;
            player.Account.Note<Arms>().FreeAt = work.Since.AddSeconds(row.GatherTime * Earliest);
            try { Land(player, deposit); }
            catch (Refusal refusal)
            {
                player.Session.SendEmpty(ClientRequestId.SCENE_RES_COLLECT, (short)refusal.Code);
                Stop(player);
            }
        }
        if (Elapsed(work) >= row.GatherTime + (work.HasLanded ? 0 : Patience)) Stop(player);
    }

    void Land(Player player, Deposit deposit)
    {
        // Someone else has taken the resource. Where the player is alone, his own client has already shown him that.
        if (!deposit.Stands && !player.FightsOnServer) return;
        Require(deposit.Stands, GATHER_RES_NOT_EXISTS);
        var tool = CheckCondition(player, deposit.Row);
        if (deposit.IsBox)
        {
            Get<Boxes>().Open(player, deposit);
            return;
        }
        var reward = Goods.Parse(deposit.Row.GatherDrop) with { Exp = (int)deposit.Row.Exp };
        Get<Bags>().Give(player, reward);
        var strength = EquipConfig.GetConfig(ItemConfig.GetConfig((uint)tool)?.RelatedId ?? 0)?.GatherAttack ?? 1;
        Resources.Strike(player.Place, deposit, Math.Max(1, (int)strength));
        if (deposit is { Burns: true, Stands: false }) Get<Loots>().Drop(player, Loots.Yield(deposit.Row.LootId), deposit.Spot.At);
        if (tool != 0) Get<Equipment>().Wear(player, tool);
        ShowGain(player, reward);
        Announce(new ResourceGathered(player, deposit.Record.configId, reward.Items));
    }

    /// <summary>Shows the player what he has gained, for example "+3 Wood".</summary>
    public static void ShowGain(Player player, Goods gain)
    {
        var items = new UserItems();
        items.items.AddRange(gain.Specs());
        player.Send(ServerPushId.GATHER_DROP_ITEM_LIST, items);
    }

    void Stop(Player player)
    {
        var work = player.Note<Work>();
        if (work.On is not { } deposit) return;
        work.On = null;
        Tell(player, deposit, action: false);
    }

    /// <summary>
    /// A stranger has struck a resource. He looks like another player's hero, but this player's client controls him, and has already shown the swing.
    /// </summary>
    void RobotStruck(Player player, IntArrayInfo stroke)
    {
        if (stroke.array is not [var id, > 0 and var damage] || player.FightsOnServer || !Spots.MayGather(player)) return;
        if (Resources.Find(player.Place, id) is { IsBox: false, Stands: true } deposit) Resources.Strike(player.Place, deposit, damage, except: player);
    }

    double Elapsed(Work work) => (Now - work.Since).TotalSeconds;

    static void Tell(Player player, Deposit deposit, bool action) =>
        player.Place.Tell(ServerPushId.SYNC_GATHER_ACTION, new GatherAction { action = action, actorId = player.Uid, globalId = deposit.Id });
}
