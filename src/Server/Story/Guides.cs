using Jq.Game;
using static Jq.ConfigGen.GoalKind;
using static Mox.Constants.ServerErrorCode;

namespace Nerrin.Server;

sealed class Guide
{
    /// <summary>The step of players who don't get the guide.</summary>
    public const int Spared = int.MaxValue;

    /// <summary>The goal of letting one's dog dig, and the number that it has in older accounts.</summary>
    const int Dig = 12700003, DigOnce = 12700112;

    /// <summary>The id of the current step: 0 before the first step, and an id without a row after the last.</summary>
    public int Step { get; set => field = value == DigOnce ? Dig : value; }
    /// <summary>
    /// The steps that the player has been rewarded for, and those whose reward is waiting until he has room in his bag and has really reached the goal.
    /// </summary>
    public List<int> Paid { get; set; } = [];
    public List<int> Owed { get; set; } = [];
    /// <summary>The steps whose goal the server has seen the player reach.</summary>
    public HashSet<int> Seen { get; set; } = [];
    /// <summary>For steps whose goal has been reached only in part: how often the player has done what it asks.</summary>
    public Dictionary<int, int> Done { get; set; } = [];
    /// <summary>False in accounts saved before <see cref="Seen"/> existed. Those players have earned every reward that they are still owed.</summary>
    public bool NotesDeeds { get; set; }

    /// <summary>Whether the player is at that step, or past it.</summary>
    public bool HasReached(uint step) => Step != 0 && !(GuideConfig.GetConfig((uint)Step)?.Rank < GuideConfig.GetConfig(step)?.Rank);

    /// <summary>Whether the player is at that step and still has to do what it asks. His client may never say that it is done.</summary>
    public bool AsksFor(uint step) => Step == step && !Seen.Contains((int)step);

    /// <summary>Counts progress towards a step. Returns false if its goal had already been reached.</summary>
    public bool Count(GuideConfig row, int deeds)
    {
        var step = (int)row.Id;
        if (Seen.Contains(step)) return false;
        Done[step] = Done.GetValueOrDefault(step) + deeds;
        if (Done[step] < Guides.Wanted(row)) return true;
        Done.Remove(step);
        return Seen.Add(step);
    }
}

/// <summary>
/// Keeps the player's step in the guide, and counts his progress in it. The client is told the count, and says when a goal is reached. The server
/// keeps the steps in order, and pays each reward once, after it has seen for itself that the goal was reached.
/// </summary>
sealed class Guides : Feature
{
    /// <summary>The guide in person, Mara: her rows in the table NormalNpc as the player's visitor, and as his neighbour.</summary>
    const uint Visitor = 14900001, Neighbor = 14900002;

    public override void Start()
    {
        On<IdReq>(ClientRequestId.QUEST_PROGRESS, TakeNextStep);
        On<GainGuideRewardsReq>(ClientRequestId.CMD_COMMON_NPC_CHAT_GET_REWARD, Claim);
        // The client asks the server to stop Mara from walking off while she talks. It moves her itself, so there is nothing to do.
        On(ClientRequestId.CMD_COMMON_NPC_CHAT_LOCK, _ => { });
        Listen<EnemyKilled>(kill => NoteDone(kill.Killer, Beat, kill.Kind));
        Listen<EnemyFell>(fall => NoteDone(fall.Player, Beat, fall.Kind));
        Listen<PieceBuilt>(built => NoteDone(built.Player, Build, built.Item));
        Listen<FurniturePlaced>(placed => NoteDone(placed.Player, GoalKind.Place, placed.Item));
        Listen<Rested>(rest => NoteDone(rest.Player, Sleep, rest.Item));
        Listen<DrawingLaidOut>(plan => NoteDone(plan.Player, LayOut, plan.Item));
        Listen<DrawingFinished>(plan => NoteDone(plan.Player, FinishPlan, plan.Item));
        Listen<ResourceGathered>(gain => NoteDone(gain.Player, Gather, gain.Kind));
        Listen<PetSetOut>(trip => NoteDone(trip.Player, SendPet, 0));
        Listen<HomeDefended>(raid =>
        {
            // A player who has beaten waves with a friend before still has to fight the one that the guide warns him about.
            if (raid.Player.Account.Saved<Guide>().HasReached(Sieges.FirstDefence)) NoteDone(raid.Player, Defend, 0);
        });
        Listen<ItemMade>(made => NoteDone(made.Player, Make, made.Item, made.Count));
    }

    public override void Welcome(Account account)
    {
        if (!World.GuidesNewcomers) account.Saved<Guide>().Step = Guide.Spared;
    }

    public override void FillLogin(Player player, LoginResponse reply) => reply.questId = player.Account.Saved<Guide>().Step;

    /// <summary>Puts Mara into her own home, and into that of everyone that she guides. The client knows from which step on she appears there.</summary>
    public override void FillScene(Player player, SceneContents contents)
    {
        var places = Get<Places>();
        var mara = places.Householder(player.Place)?.Uid == Neighbors.Mara ? Neighbor
            : places.IsAtHome(player) && player.Account.Saved<Guide>().Step != Guide.Spared ? Visitor : 0;
        if (NormalNpcConfig.GetConfig(mara) is not { } row) return;
        contents.Units.Add(new ProtoSceneUnit
        {
            actorId = UnitIds.Guide, type = (int)EntityType.Npc, configId = (int)mara, hp = 1, x = row.MapX, z = row.MapZ, angle = float.DegreesToRadians(row.Angle),
        });
    }

    /// <summary>Gives the player the blueprint for his step, since he may have left last time before his client could ask for it.</summary>
    public override void AfterReady(Player player)
    {
        var guide = player.Account.Saved<Guide>();
        if (!guide.NotesDeeds) guide.Seen.UnionWith(guide.Owed);
        guide.NotesDeeds = true;
        SupplyPlan(player);
    }

    /// <summary>Pays owed rewards as soon as the player has earned them and has room. While he has a box open, that room is left for what is in it.</summary>
    public override void Tick()
    {
        foreach (var player in World.Players)
            if (player.HasArrived && player.Account.Saved<Guide>().Owed.Count > 0 && !Get<Boxes>().IsAtOne(player)) PayWhatFits(player);
    }

    /// <summary>
    /// Counts something that the player has done. It counts even for a later step, but only for the next one that asks for it: a player who has
    /// beaten the first prowler still has to fight the horde.
    /// </summary>
    void NoteDone(Player player, uint type, int thing, int deeds = 1)
    {
        var guide = player.Account.Saved<Guide>();
        if (guide.Step == Guide.Spared) return;
        var reached = guide.Step == 0 ? 0 : GuideConfig.GetConfig((uint)guide.Step)?.Rank ?? uint.MaxValue;
        var rows = GuideConfig.All.Where(row => row.Type == type && Goals(row).Contains(thing)).ToList();
        var next = rows.Where(row => row.Rank >= reached).MinBy(row => row.Rank);
        foreach (var row in rows.Where(row => row == next || guide.Owed.Contains((int)row.Id)))
            if (guide.Count(row, deeds) && row.Id == guide.Step) Get<Quests>().Tell(player);
    }

    /// <summary>How far the player has got with his current step, in the form that the client expects; null if he hasn't started.</summary>
    public static UserQuest? Progress(Player player)
    {
        var guide = player.Account.Saved<Guide>();
        if (GuideConfig.GetConfig((uint)guide.Step) is not { } row) return null;
        var done = guide.Seen.Contains(guide.Step) ? Wanted(row) : guide.Done.GetValueOrDefault(guide.Step);
        return done == 0 ? null : new UserQuest { questId = guide.Step, amount = done };
    }

    /// <summary>How often the player has to do what the goal asks, or how many of its things he needs. If there are several goals, any of them will do.</summary>
    public static int Wanted(GuideConfig row) => ItemCount.Parse(row.CompCond) is [var first, ..] ? first.Count : 0;

    static IEnumerable<int> Goals(GuideConfig row) => ItemCount.Parse(row.CompCond).Select(goal => goal.Item);

    /// <summary>Whether the player has reached the goal. The server can't see whom he talks to, nor what only a script counts, so there it trusts the client.</summary>
    bool IsReached(Player player, GuideConfig row) => player.Account.Saved<Guide>().Seen.Contains((int)row.Id) || row.Type switch
    {
        Own or Make => Goals(row).Sum(item => InBag(player, item) + InUse(player, item)) >= Wanted(row),
        GoalKind.Place or LayOut => Goals(row).Sum(item => InUse(player, item)) >= Wanted(row),
        FinishPlan => Goals(row).Any(player.Account.Saved<Plans>().EverFinished.Contains),
        Visit => Goals(row).Any(raid => raid == Rules.MapId || player.Account.Saved<Journey>().Entered.Contains(raid)),
        Grow => ItemCount.Parse(row.CompCond).All(goal => player.Hero.level >= goal.Count),
        Belong => Get<Clans>().Of(player.Uid) != null,
        Beat or Build or Sleep or Gather or SendPet or Defend => false,
        _ => true,
    };

    int InBag(Player player, int item) => Get<Bags>().Count(player, item) + player.Account.Saved<Plans>().Owned.Count(plan => plan.itemId == item);

    /// <summary>How many of an item the hero is wearing, or has at home: set up, built or laid out.</summary>
    static int InUse(Player player, int item)
    {
        var house = player.Account.Saved<House>();
        return Equipment.Worn(player).Count(piece => piece.itemId == item) + house.Furniture.Count(thing => thing.itemId == item)
            + house.Pieces.Count(piece => piece.itemId == item) + player.Account.Saved<Plans>().LaidOut.Count(plan => plan.itemId == item);
    }

    /// <summary>Gives the player the blueprint that his step is about if he has lost it. He can't get it anywhere else, so he could never finish the step.</summary>
    static void SupplyPlan(Player player)
    {
        if (GuideConfig.GetConfig((uint)player.Account.Saved<Guide>().Step) is { Type: LayOut or FinishPlan } row && ItemCount.Parse(row.CompCond).ToList() is [var plan, ..])
            Drawings.ReplaceLost(player, plan.Item);
    }

    void TakeNextStep(Player player, IdReq request)
    {
        var guide = player.Account.Saved<Guide>();
        if (request.id == guide.Step) return;
        var row = GuideConfig.GetConfig((uint)guide.Step);
        // A new account may start at the step that the player's device remembers. That may even be the end, which has no row.
        Require(guide.Step == 0 ? GuideConfig.All.Any(known => known.Id == request.id || known.NextId == request.id) : row?.NextId == request.id, INVALID_STATE);
        Owe(guide, row);
        guide.Step = request.id;
        Announce(new GuideStepTaken(player, (uint)request.id));
        SupplyPlan(player);
        if (Progress(player) != null) Get<Quests>().Tell(player);
    }

    void Claim(Player player, GainGuideRewardsReq request)
    {
        var guide = player.Account.Saved<Guide>();
        // The client may ask for a step's reward before it reports the next step, or after the step's dialogue.
        if (request.guideId == guide.Step) Owe(guide, GuideConfig.GetConfig((uint)guide.Step));
        Require(guide.Owed.Contains(request.guideId) || guide.Paid.Contains(request.guideId), INVALID_STATE);
        PayWhatFits(player);
        if (guide.Owed.Contains(request.guideId)) throw new Refusal(guide.Seen.Contains(request.guideId) ? WEIGHT_NOT_ENOUGH : INVALID_STATE);
    }

    static void Owe(Guide guide, GuideConfig? row)
    {
        if (row is { Rewards.Length: > 0 } && !guide.Paid.Concat(guide.Owed).Contains((int)row.Id)) guide.Owed.Add((int)row.Id);
    }

    void PayWhatFits(Player player)
    {
        var guide = player.Account.Saved<Guide>();
        foreach (var step in guide.Owed.ToArray())
        {
            var row = GuideConfig.GetConfig((uint)step);
            if (row != null && !IsReached(player, row)) continue;
            // From now on he has earned it, even if he makes room by giving away what the goal was about.
            guide.Seen.Add(step);
            var reward = Goods.Parse(row?.Rewards);
            if (!Get<Bags>().Fits(player, reward)) continue;
            guide.Owed.Remove(step);
            guide.Paid.Add(step);
            Get<Bags>().Give(player, reward);
            player.Send(ClientRequestId.CMD_COMMON_NPC_CHAT_GET_REWARD, new IntInfo { value = step });
        }
    }
}
