using System.Collections.Generic;
using System.Linq;
using Jq.ConfigGen;
using Jq.Game;
using map;
using Mox.Network;
using request;
using response;
using static Mox.Constants.ServerErrorCode;

namespace Nerrin.Server;

sealed class Guide
{
    /// <summary>The step of one who has never had the guide.</summary>
    public const int Spared = int.MaxValue;

    /// <summary>0 before the first. An id without a row is the end.</summary>
    public int Step { get; set; }
    /// <summary>Steps whose reward he has, and those whose reward waits for room in his bag or for the end of their dialogue.</summary>
    public List<int> Paid { get; set; } = [];
    public List<int> Owed { get; set; } = [];

    /// <summary>He is at that step, or has it behind him.</summary>
    public bool HasReached(uint step) => Step != 0 && !(GuideConfig.GetConfig((uint)Step)?.Rank < GuideConfig.GetConfig(step)?.Rank);
}

/// <summary>Keeps the step of the guide. The client sees when a goal is reached; here the steps keep their order, and each reward is paid once.</summary>
sealed class Guides : Feature
{
    /// <summary>The guide in person: her row of NormalNpc.</summary>
    const uint Mara = 14900001;
    const uint LayOutPlan = 8, FinishPlan = 10;

    public override void Start()
    {
        On<IdReq>(ClientRequestId.QUEST_PROGRESS, Progress);
        On<GainGuideRewardsReq>(ClientRequestId.CMD_COMMON_NPC_CHAT_GET_REWARD, Claim);
        // The client lets her walk, and stops her for a talk.
        On(ClientRequestId.CMD_COMMON_NPC_CHAT_LOCK, _ => { });
        Listen<Traded>(trade =>
        {
            if (trade.Price.Items.Count > 0) PayWhatFits(trade.Player);
        });
    }

    public override void Welcome(Account account)
    {
        if (!World.GuidesNewcomers) account.Saved<Guide>().Step = Guide.Spared;
    }

    public override void FillLogin(Player player, LoginResponse reply) => reply.questId = player.Account.Saved<Guide>().Step;

    /// <summary>She is at the home of everybody whom she guides. The client knows from which step on she shows.</summary>
    public override void FillScene(Player player, SceneContents contents)
    {
        if (player.Account.Saved<Guide>().Step == Guide.Spared || !Get<Places>().IsAtHome(player) || NormalNpcConfig.GetConfig(Mara) is not { } row) return;
        contents.Units.Add(new ProtoSceneUnit
        {
            actorId = UnitIds.Guide, type = (int)EntityType.Npc, configId = (int)Mara, hp = 1, x = row.MapX, z = row.MapZ, angle = float.DegreesToRadians(row.Angle),
        });
    }

    /// <summary>He may have left before he could ask.</summary>
    public override void AfterReady(Player player)
    {
        PayWhatFits(player);
        SupplyPlan(player);
    }

    /// <summary>Nothing else in the world gives a plan, so without it the step could never end.</summary>
    static void SupplyPlan(Player player)
    {
        if (GuideConfig.GetConfig((uint)player.Account.Saved<Guide>().Step) is { Type: LayOutPlan or FinishPlan } row && ItemCount.Parse(row.CompCond).ToList() is [var plan, ..])
            Drawings.ReplaceLost(player, plan.Item);
    }

    void Progress(Player player, IdReq request)
    {
        if (QuestConfig.GetConfig((uint)request.id) is { } quest) Get<Quests>().Advance(player, quest);
        else if (TargetNpcConfig.GetConfig((uint)request.id) is { } target) Get<Quests>().Work(player, target);
        else GoOn(player, request);
    }

    static void GoOn(Player player, IdReq request)
    {
        var guide = player.Account.Saved<Guide>();
        if (request.id == guide.Step) return;
        var row = GuideConfig.GetConfig((uint)guide.Step);
        // A new account may bring the step that its device remembers.
        Require(guide.Step == 0 ? request.id > 0 : row?.NextId == request.id, INVALID_STATE);
        Owe(guide, row);
        guide.Step = request.id;
        SupplyPlan(player);
    }

    void Claim(Player player, GainGuideRewardsReq request)
    {
        var guide = player.Account.Saved<Guide>();
        // The client asks before it reports the next step, or after the step's dialogue.
        if (request.guideId == guide.Step) Owe(guide, GuideConfig.GetConfig((uint)guide.Step));
        Require(guide.Owed.Contains(request.guideId) || guide.Paid.Contains(request.guideId), INVALID_STATE);
        PayWhatFits(player);
        Require(!guide.Owed.Contains(request.guideId), WEIGHT_NOT_ENOUGH);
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
            var reward = Goods.Parse(GuideConfig.GetConfig((uint)step)?.Rewards);
            if (!Get<Bags>().Fits(player, reward)) continue;
            guide.Owed.Remove(step);
            guide.Paid.Add(step);
            Get<Bags>().Give(player, reward);
        }
    }
}
