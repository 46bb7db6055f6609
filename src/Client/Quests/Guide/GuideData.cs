using Mox.Tutorial;
using static Mox.Constants.ItemCategryConstants;

namespace Mox.Controller;

/// <summary>One condition of a step: an item and how many of it the player needs, read from a text "item,count".</summary>
public sealed class GuideCondition
{
    public int ItemId, NeedCnt, OwnCnt;

    public GuideCondition(string strs) =>
        (ItemId, NeedCnt) = ItemText.Numbers(strs) is [var item, var count, ..] ? (item, count) : throw new FormatException($"'{strs}' is no id and count");
}

/// <summary>A step of the guide, and how much of it the player has done.</summary>
public sealed partial class GuideData
{
    public GuideConfig? guideConfig;
    public uint guideConfigId;
    public int guideType, configId, configNum, owneNum;
    /// <summary>
    /// The materials of the thing that the player has to make. Each has three numbers: the item, the needed count, and the count that he has.
    /// </summary>
    public List<int> bluePrintList = [], instructParameter = [];
    public string? MutilOrCondition;
    public List<GuideCondition>? Conditions;
    /// <summary>Used by scripts only.</summary>
    public bool IsFinishedMapGuide;
    /// <summary>Whether the player had done what this step asks for before he reached it, as the server says.</summary>
    internal bool WasDoneBefore;

    public GuideData(GuideConfig? _guideConfig)
    {
        if (_guideConfig == null)
        {
            LogUtils.Error("_guideConfig == null");
            return;
        }
        (guideConfig, guideConfigId) = (_guideConfig, _guideConfig.Id);
        ParseConfig();
        ParseInstructPatam();
    }

    /// <summary>The step with that id in the table Guide; null when there is none, or when its goal is faulty.</summary>
    internal static GuideData? Of(uint id)
    {
        try { return GuideConfig.GetConfig(id) is { } row ? new GuideData(row) : null; }
        catch (FormatException e)
        {
            LogUtils.Error($"Guide {id}, CompCond:", e.Message);
            return null;
        }
    }

    public bool ChceckIsComplete() => WasDoneBefore || owneNum >= configNum;
    public bool IsMutiOrConditionGuide() => guideType is GoalKind.Own or GoalKind.Make or GoalKind.Place or GoalKind.Visit or GoalKind.Gather;
    public bool IsSceneGuide() => guideType == GoalKind.Visit;
    /// <summary>The raid in which the step is to be done; 0 when any raid will do.</summary>
    internal uint RaidId => guideConfig is { TriggerRaidId: not 0 and var raid } ? raid : IsSceneGuide() ? (uint)configId : 0;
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
        Update();
    }

    internal void ParseInstructPatam()
    {
        foreach (var entry in (guideConfig!.InstructParameter ?? "").Split(';', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries))
        {
            if (int.TryParse(entry, CultureInfo.InvariantCulture, out var id)) instructParameter.Add(id);
            else LogUtils.Error($"Guide {guideConfigId}, InstructParameter: '{entry}' is no number");
        }
    }

    /// <summary>Counts again how much is done, and starts the step's tutorial when the time for it has come.</summary>
    public void Update()
    {
        // The scripts count the progress of these types of steps.
        if (guideType is >= GoalKind.Talk and <= GoalKind.LayOut) return;
        var items = Conditions?.ConvertAll(condition => condition.ItemId) ?? [];
        var gathering = GatherMgr.Instance;
        switch (guideType)
        {
            case GoalKind.Own or GoalKind.Make: owneNum = items.Sum(item => InBag(item) + InUse(item, withDrawings: false)); break;
            case GoalKind.Place: owneNum = items.Sum(item => InUse(item, withDrawings: true)); break;
            case GoalKind.FinishPlan when BuildingBlueprintMgr.Instance.IsHasFinishBuildByItemId(configId): owneNum = 1; break;
            case GoalKind.Visit: owneNum += items.Count(raid => raid == Data.CurrentRaidId); break;
            case GoalKind.Gather when gathering.CurrentGatherConfigId > 0:
                owneNum += items.Count(kind => kind == gathering.CurrentGatherConfigId);
                gathering.CurrentGatherConfigId = 0;
                break;
        }
        bluePrintList.Clear();
        if (MoxMain.Instance.canEnterGame && isInitTutorial && DueTutorial() is { } tutorial && TutorialSystem.Instance.TryTutorial(tutorial)) isInitTutorial = false;
    }

    static int InBag(int item) => PlayerItemManager.Instance.GetItem(item)?.m_ItemTotalCount ?? 0;

    /// <summary>How many of an item the hero wears, or has set up at home.</summary>
    static int InUse(int item, bool withDrawings) => ItemConfig.GetConfig((uint)item)?.Categry switch
    {
        ItemCategry_2 => HeroMgr.Instance.MainHero?.HasEquip(item) == true ? 1 : 0,
        ItemCategry_3 or ItemCategry_4 => FurnitureAndBuildingMgr.Instance.CountStanding(item),
        ItemCategry_7 when withDrawings => BuildingBlueprintMgr.Instance.GetBuildingDrawCntByItemId(0, item),
        _ => 0,
    };
}
