using Mox.Tutorial;
using Mox.Units;
using static Mox.Constants.ItemCategryConstants;

namespace Mox.Controller;

/// <summary>One condition of a step: an item and how many of it the player needs, read from a text "item,count".</summary>
public sealed class GuideCondition
{
    public int ItemId, NeedCnt, OwnCnt;

    public GuideCondition(string strs) =>
        (ItemId, NeedCnt) = ItemText.Numbers(strs) is [var item, var count, ..] ? (item, count) : throw new FormatException($"'{strs}' isn't an ID and a count");
}

/// <summary>A step of the guide, and the player's progress with it.</summary>
public sealed partial class GuideData
{
    /// <summary>If "Instruct" has this value, "InstructParameter" names a quest.</summary>
    const int RewardOfQuest = 5;

    public GuideConfig? guideConfig;
    public uint guideConfigId;
    public int guideType, configId, configNum, owneNum;
    /// <summary>The materials of the thing that the player has to make, with three numbers for each: the item, how many he needs, and how many he has.</summary>
    public List<int> bluePrintList = [], instructParameter = [];
    public string? MutilOrCondition;
    public List<GuideCondition>? Conditions;
    /// <summary>For scripts of other worlds.</summary>
    public bool IsFinishedMapGuide;
    /// <summary>How often the player has done what the step asks for. Our own server may have counted some of that before he reached the step.</summary>
    int deeds;
    /// <summary>The last place that was counted as a visit.</summary>
    uint place;
    /// <summary>The kinds of pets that can do the step; empty if it doesn't need one.</summary>
    int[] pets = [];
    /// <summary>The step in which the player beats an enemy that drops a card for this one; null if this one needs no card, or nothing drops it.</summary>
    readonly GuideConfig? wayToCard;

    public GuideData(GuideConfig? _guideConfig)
    {
        if (_guideConfig == null)
        {
            LogUtils.Error("a step of the guide needs a row of the table Guide");
            return;
        }
        (guideConfig, guideConfigId) = (_guideConfig, _guideConfig.Id);
        ParseConfig();
        ParseInstructPatam();
        if (guideType == GoalKind.Talk && LingConfig.GetConfig((uint)configId) != null) wayToCard = GuideConfig.All.FirstOrDefault(BringsCard);
    }

    /// <summary>The step with that id in the table Guide; null if there is none, or if its goal is faulty.</summary>
    internal static GuideData? Of(uint id)
    {
        try { return GuideConfig.GetConfig(id) is { } row ? new GuideData(row) : null; }
        catch (FormatException e)
        {
            LogUtils.Error($"the table Guide, row {id}: 'CompCond' can't be read: {e.Message}");
            return null;
        }
    }

    public bool ChceckIsComplete() => owneNum >= configNum || FavourState == QuestStateC.Commited;

    /// <summary>Whether the step needs something that only our own server provides, while the client is connected to a different one.</summary>
    internal bool IsBeyondServer => !Data.ServerKnowsAdditions && guideType switch
    {
        GoalKind.SendPet or GoalKind.Defend => true,
        GoalKind.Gather => GatherNpcConfig.GetConfig((uint)configId) != null,
        GoalKind.Talk => guideConfig!.Instruct == RewardOfQuest && instructParameter is [var quest, ..] && QuestConfig.GetConfig((uint)quest) != null,
        _ => false,
    };

    public bool IsMutiOrConditionGuide() => guideType is GoalKind.Own or GoalKind.Make or GoalKind.Place or GoalKind.Visit or GoalKind.Gather;
    public bool IsSceneGuide() => guideType == GoalKind.Visit;

    /// <summary>The step whose arrows show the way: this one or, if the player lacks a card for it, the one that brings him a card.</summary>
    public uint LeadingStep => LacksCard ? wayToCard!.Id : guideConfigId;

    /// <summary>
    /// The raid in which the step is to be done. If it is a visit, that is the place to visit. Otherwise, it is the current raid if what the step is about can
    /// be found here, or else the raid in the step's row. 0 if any raid will do.
    /// </summary>
    internal uint RaidId => LacksCard ? wayToCard!.TriggerRaidId
        : IsSceneGuide() && configId > 0 ? (uint)configId
        : guideConfig is { TriggerRaidId: not 0 and var raid } ? raid != Data.CurrentRaidId && StandsHere ? Data.CurrentRaidId : raid : 0;

    /// <summary>The kind and id of what the step is about, or else of what the arrows lead to.</summary>
    (GuideLineType Kind, int Id) Target => guideType switch
    {
        // Herbs are units, just like people.
        GoalKind.Gather => (GatherNpcConfig.GetConfig((uint)configId) == null ? GuideLineType.GuideToGather : GuideLineType.GuideToNpc, configId),
        GoalKind.Talk => (GuideLineType.GuideToNpc, configId),
        GoalKind.Beat => (GuideLineType.GuideToEnemy, configId),
        // Only enemies that have come to the home count. Others of their kind live elsewhere.
        GoalKind.Defend => default,
        _ => ((GuideLineType)guideConfig!.GuideArrowType, (int)guideConfig.GuideArrowPara),
    };

    bool StandsHere => Target switch
    {
        (GuideLineType.GuideToGather, var id) => GatherMgr.Instance.ResDicValues.Any(res => res.resource.configId == id && GuideLineGather.Stands(res)),
        (GuideLineType.GuideToNpc, var id) => GuideLineNpc.Find(id) != null,
        (GuideLineType.GuideToFurniture, var id) => GuideLineFurniture.Find(id) != null,
        (GuideLineType.GuideToEnemy, var id) => GuideLineBase.Standing(Data.GetEnemyByCfgId(id)) != null,
        _ => false,
    };

    /// <summary>Whether the step needs a pet, and no suitable one is following the player.</summary>
    internal bool LacksPet => pets.Length > 0 && !PetMgr.Instance.IsFollowedByAny(pets);
    /// <summary>If the player is to fetch a quest's reward in this step, the state of that quest.</summary>
    internal QuestStateC FavourState =>
        guideConfig?.Instruct == RewardOfQuest && instructParameter is [var quest, ..] ? PlayerQuestDataMgr.Instance.StateOf((uint)quest) : QuestStateC.None;

    /// <summary>
    /// Whether the player has to fetch a card first: the step is about the spirits of his cards, which don't appear because he has none of these cards.
    /// </summary>
    internal bool LacksCard => wayToCard != null && !Cards.Any(static card => InBag(card) > 0);

    /// <summary>If the step is about the spirits of cards, these cards. A card and its spirit have the same number.</summary>
    IEnumerable<int> Cards => instructParameter.Prepend(configId);

    bool BringsCard(GuideConfig step) => step.Type == GoalKind.Beat && ItemText.Numbers(step.CompCond ?? "") is [var enemy, ..]
        && ItemCounts.Parse(LootConfig.GetConfig((uint)enemy)?.LootGround).Any(drop => Cards.Contains(drop.Key));

    /// <summary>Whether the player has to set up a dog house first: for his dog to return to, or to get a dog at all.</summary>
    bool LacksDogHouse => (guideType == GoalKind.SendPet || LacksPet && Array.TrueForAll(pets, static kind => PetMgr.Instance.GetMyPet(kind) == null))
        && !FurnitureMgr.Instance.IsSetUp(PetMgr.House);

    /// <summary>The tool or piece of furniture that the player has to make or set up before he can do what the step asks; 0 if he lacks none.</summary>
    internal int Missing => guideType switch
    {
        GoalKind.Place when owneNum < configNum && InBag(configId) == 0 && ItemConfig.GetConfig((uint)configId) is { BluePrintId: not 0 } => configId,
        GoalKind.Sleep when !FurnitureMgr.Instance.IsSetUp(configId) => configId,
        _ when LacksDogHouse => PetMgr.House,
        _ when Target is (GuideLineType.GuideToGather, var id) && GatherConfig.GetConfig((uint)id) is { } thing =>
            GatherMgr.Instance.MissingTool(GatherCondition.Of(thing)),
        _ => 0,
    };

    /// <summary>The item that the player has to make for the step; 0 if there is none, or if he already has it.</summary>
    internal int ToMake => Missing switch
    {
        not 0 and var missing => InBag(missing) > 0 || FurnitureMgr.Instance.HasAll(missing) ? 0 : missing,
        _ when guideType == GoalKind.Make || guideType == GoalKind.Own && owneNum < configNum && InBag(configId) == 0 => configId,
        _ => 0,
    };

    /// <summary>Whether the player still has what the step has brought him in his bag. Also true if it has brought him nothing.</summary>
    internal bool HasGain => guideType switch
    {
        GoalKind.Own or GoalKind.Make => InBag(configId) > 0,
        GoalKind.Gather when ItemText.Numbers(GatherConfig.GetConfig((uint)configId)?.GatherDrop ?? "") is [var item, ..] => InBag(item) > 0,
        _ => true,
    };

    public bool IsMutiAndConditionGuide() => false;
    public bool IsTaskRelatedItem(int type, int itemId) => type > 0 && guideConfig?.Instruct == type && instructParameter.Contains(itemId);

    internal void ParseConfig()
    {
        var goal = guideConfig!.CompCond ?? "";
        guideType = (int)guideConfig.Type;
        if (IsMutiOrConditionGuide())
        {
            MutilOrCondition = goal;
            Conditions = [.. goal.Split(';', StringSplitOptions.RemoveEmptyEntries).Select(entry => new GuideCondition(entry))];
        }
        if ((Conditions == null ? new GuideCondition(goal) : Conditions.FirstOrDefault()) is { } first) (configId, configNum) = (first.ItemId, first.NeedCnt);
        if (guideType == GoalKind.Gather && GatherConfig.GetConfig((uint)configId) is { } thing && GatherCondition.Of(thing) is { Kind: GatherCondition.Pet } need) pets = need.Ids;
        Update();
    }

    internal void ParseInstructPatam()
    {
        foreach (var entry in (guideConfig!.InstructParameter ?? "").Split(';', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries))
        {
            if (int.TryParse(entry, CultureInfo.InvariantCulture, out var id)) instructParameter.Add(id);
            else LogUtils.Error($"Guide {guideConfigId}, InstructParameter: '{entry}' isn't a number");
        }
    }

    /// <summary>Updates the player's progress, and starts the step's tutorial if it is due.</summary>
    public void Update()
    {
        // These can only be counted when they happen.
        if (guideType is >= GoalKind.Talk and <= GoalKind.Sleep) return;
        if (guideType == GoalKind.Visit && place != Data.CurrentRaidId)
        {
            place = Data.CurrentRaidId;
            Add((int)place);
        }
        if (guideType == GoalKind.Gather && GatherMgr.Instance.CurrentGatherConfigId is > 0 and var gathered)
        {
            GatherMgr.Instance.CurrentGatherConfigId = 0;
            Count(GoalKind.Gather, gathered);
        }
        owneNum = Math.Max(deeds, Reached());
        bluePrintList.Clear();
        if (MoxMain.Instance.canEnterGame && isInitTutorial && DueTutorial() is { } tutorial && owneNum < configNum && TutorialSystem.Instance.TryTutorial(tutorial)) isInitTutorial = false;
    }

    /// <summary>Counts something that the player has done, if the step asks for it. Our own server counts that itself, and only rewards what it has seen.</summary>
    internal void Count(int type, int thing)
    {
        if (type == guideType && !Data.ServerKnowsAdditions) Add(thing);
    }

    void Add(int thing) => Take(deeds + (Conditions?.Count(condition => condition.ItemId == thing) ?? (thing == configId || IsElite(thing) ? 1 : 0)));

    /// <summary>Whether that is an elite version of the enemy that the step asks for. Heroes of a higher level meet it instead of the usual one.</summary>
    bool IsElite(int enemy) => guideType == GoalKind.Beat && EnemyConfig.GetConfig((uint)configId)?.WithElites().Any(rank => rank.Id == enemy) == true;

    internal void Take(int counted)
    {
        deeds = counted;
        owneNum = Math.Max(owneNum, deeds);
    }

    /// <summary>
    /// The progress that can be read from the player's possessions and achievements. Deeds, such as killing an enemy, leave no trace, so they are counted.
    /// </summary>
    int Reached()
    {
        var goals = Conditions?.ConvertAll(condition => condition.ItemId) ?? [];
        return guideType switch
        {
            GoalKind.Own or GoalKind.Make => goals.Sum(item => InBag(item) + InUse(item, withDrawings: false)),
            GoalKind.Place => goals.Sum(item => InUse(item, withDrawings: true)),
            GoalKind.LayOut => BuildingBlueprintMgr.Instance.GetBuildingDrawCntByItemId(0, configId),
            GoalKind.FinishPlan => BuildingBlueprintMgr.Instance.IsHasFinishBuildByItemId(configId) ? 1 : 0,
            GoalKind.Visit => goals.Count(raid => RaidManager.Instance.IsRaidPassed((uint)raid)),
            GoalKind.Grow => HeroMgr.Instance.MainHero?.level ?? 0,
            GoalKind.Belong => ClanMgr.Instance.MyClanInfo == null ? 0 : 1,
            _ => owneNum,
        };
    }

    static int InBag(int item) => PlayerItemManager.Instance.GetItem(item)?.m_ItemTotalCount ?? 0;

    /// <summary>How many of an item the hero is wearing, or has placed at his home.</summary>
    static int InUse(int item, bool withDrawings) => ItemConfig.GetConfig((uint)item)?.Categry switch
    {
        ItemCategry_2 => HeroMgr.Instance.MainHero?.HasEquip(item) == true ? 1 : 0,
        ItemCategry_3 or ItemCategry_4 => FurnitureAndBuildingMgr.Instance.CountStanding(item),
        ItemCategry_7 when withDrawings => BuildingBlueprintMgr.Instance.GetBuildingDrawCntByItemId(0, item),
        _ => 0,
    };
}
