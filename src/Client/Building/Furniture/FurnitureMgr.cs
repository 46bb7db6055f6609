namespace Mox.Manager;

/// <summary>The furniture of the home that is shown, which may be a neighbour's.</summary>
public sealed partial class FurnitureMgr : Singleton<FurnitureMgr>
{
    const int ChatReceiver = 10030013, BetterChatReceiver = 10030014, ChatSender = 10030015, AllianceFurniture = 10030049;

    /// <summary>For scripts of other worlds.</summary>
    public Dictionary<int, BoxCollider> furnitureBoxColliderDic = [];

    readonly Dictionary<int, Furniture> _MapFurnitureDic = [];
    readonly Queue<Furniture> waiting = [];
    readonly Dictionary<int, UserFurnitureOpt> _dicFurnitureOpt = [];
    /// <summary>The furniture item that lets the player chat from afar; 0 for none.</summary>
    int chatFurniture;
    /// <summary>Whether the loading screen is waiting for the furniture's models.</summary>
    bool isLoading;
    /// <summary>
    /// Whether the home that is shown is the player's own, and the items that stood there when he left or logged in. Nobody builds there without him.
    /// </summary>
    bool isOwn;
    int[] leftAtHome = [];

    public FurnitureMgr()
    {
        EventConstants.MESSAGE_WORKBENCH_FINISH_PRODUCT.Listen(WorkbenchFinishCallback);
        EventConstants.MESSAGE_WORKBENCH_FUEL_FINISH.Listen(WorkbenchFuelFinishCallback);
        EventConstants.AFTER_MINI_MAP_INITED.Listen(AfterMiniMapInited);
        PlayerChange.Clears(() =>
        {
            chatFurniture = 0;
            CanUseAlliance = isOwn = false;
            leftAtHome = [];
        });
    }

    public void LoginReceive(LoginResponse account)
    {
        if (Data.ServerKnowsAdditions) leftAtHome = [.. account.furnitures.Select(record => record.itemId)];
    }

    IEnumerable<Furniture> All => _MapFurnitureDic.Values.Concat(waiting);
    IEnumerable<int> Items => All.Select(furniture => furniture.GetItemId());

    /// <summary>
    /// Takes over the scene's furniture. What is already there stays and is updated. New furniture appears with <see cref="ShowAllFurniture"/>.
    /// </summary>
    public void SyncFurnitureList(List<UserFurniture> list)
    {
        isOwn = Data.CurrentRaidId == RaidConfig.Home;
        foreach (var id in _MapFurnitureDic.Keys.Except(list.Select(record => record.furnitureId)).ToArray()) HandleTakeCmd(id);
        foreach (var record in list)
            if (GetFurnitureById(record.furnitureId) is { } furniture) Update(furniture, record);
            else CreateFurniture(record);
        ResetFurniturePosIdDic();
    }

    void CreateFurniture(UserFurniture record)
    {
        if (record.furnitureId > 0 && Furniture.Of(record) is { Row: not null } furniture)
        {
            AddNewFurniture(furniture);
            TellDrawings(BUILD_OPTION.PLACE, furniture, showEffect: false);
        }
        else LogUtils.Error($"furniture {record.furnitureId}: there is no furniture of item {record.itemId}");
    }

    public void AddNewFurniture(Furniture furniture)
    {
        if (furniture.Row == null) return;
        if (furniture.IsNewFurniture())
        {
            waiting.Enqueue(furniture);
            ResetFurniturePosIdDic();
            return;
        }
        _MapFurnitureDic[furniture.GetBuildingId()] = furniture;
        furniture.RefreshShape();
        FurnitureAndBuildingMgr.Instance.Add(furniture);
    }

    public void ShowAllFurniture()
    {
        foreach (var furniture in _MapFurnitureDic.Values)
        {
            furniture.CreateBuildingObj();
            WorkbenchInitState(furniture.userFurniture);
        }
        isLoading = true;
        CheckLoadCompleted();
    }

    public void LoadComplete(int resGlobalId) => CheckLoadCompleted();

    /// <summary>
    /// Tells the loading screen when all furniture has its models. Each piece is asked, because a count of loads would go wrong if one left or changed its model
    /// in the meantime.
    /// </summary>
    void CheckLoadCompleted()
    {
        if (_MapFurnitureDic.Values.Any(furniture => furniture.IsLoading)) return;
        if (isLoading)
        {
            isLoading = false;
            MoxMain.Instance.furnitureResLoadCompleted = true;
            MoxMain.AddProgress(MoxMain.ShareOfAKind);
        }
        CheckOptObj();
    }

    public void CheckOptObj() => BuildingBlueprintMgr.Instance.CheckOptObj();

    public void RemoveFromMap()
    {
        if (isOwn) leftAtHome = [.. Items];
        isLoading = isOwn = false;
        foreach (var furniture in All.ToArray()) furniture.RemoveFromMap();
        _MapFurnitureDic.Clear();
        _furniturePosIdDic.Clear();
        waiting.Clear();
        asked.Clear();
    }

    public Furniture? GetFurnitureById(int furnitureId) => _MapFurnitureDic.GetValueOrDefault(furnitureId);
    /// <summary>The furniture's record; 0 stands for the newest furniture that the server hasn't numbered yet.</summary>
    public UserFurniture? GetUserFurnitureByID(int userFurnitureID) => (userFurnitureID == 0 ? waiting.LastOrDefault() : GetFurnitureById(userFurnitureID))?.userFurniture;
    public Furniture? GetFurnitureByItemId(int itemId) => All.FirstOrDefault(furniture => furniture.GetItemId() == itemId);
    public int GetFurnitureCount(int itemId) => All.Count(furniture => furniture.GetItemId() == itemId);

    IEnumerable<int> AtHome => isOwn ? Items : leftAtHome;

    /// <summary>Whether such an item stands at the player's home, even if he is elsewhere.</summary>
    internal bool IsSetUp(int itemId) => AtHome.Contains(itemId);

    /// <summary>Whether the player already has as many of that item as he may place, at home or in his bag.</summary>
    public bool HasAll(int itemId) =>
        FurnitureLimit.IsReached(itemId, AtHome, PlayerItemManager.Instance.GetItem(itemId)?.m_ItemTotalCount ?? 0);

    public void DoFunction(int furnitureId) => GetFurnitureById(furnitureId)?.DoFunction();

    public void switchXRayMatForFurnitures(bool useXRayMat)
    {
        foreach (var furniture in All) furniture.SwitchXRayMat(useXRayMat);
    }

    public void UpdateCollisionPosition()
    {
        foreach (var (id, furniture) in _MapFurnitureDic) CollisionManager.Instance.UpdateStaticElement((uint)id, furniture);
    }

    public void AfterMiniMapInited(Message msg)
    {
        foreach (var furniture in _MapFurnitureDic.Values) EventConstants.ADD_FURNITURE.Send(furniture);
    }

    public bool sendOneFurniture()
    {
        if (All.FirstOrDefault(furniture => furniture.GetBuildingGO() != null) is not { } seen) return false;
        EventConstants.SHOW_NEXT_HOME.Send(seen);
        return true;
    }

    // The cooldowns of furniture. All furniture of one kind shares them.

    public void SyncFurnitureOpt(List<UserFurnitureOpt> list)
    {
        _dicFurnitureOpt.Clear();
        foreach (var opt in list) UpdateFurnitureOpt(opt, notify: false);
    }

    public void UpdateFurnitureOpt(UserFurnitureOpt opt, bool notify)
    {
        _dicFurnitureOpt[opt.interactId] = opt;
        if (notify) EventConstants.MESSAGE_FURNITURE_OPT_REFRESH.Send(new object[] { opt.interactId });
    }

    public UserFurnitureOpt? GetFurnitureOptById(int id) => _dicFurnitureOpt.GetValueOrDefault(id);
    public void RemoveFurnitureOptById(int id) => _dicFurnitureOpt.Remove(id);

    public UserFurnitureOpt? GetFurnitureOpt(int itemId) =>
        FurnitureUse.RowOf(ItemConfig.GetConfig((uint)itemId)) is { } use ? GetFurnitureOptById((int)use.Id) : null;

    // What certain furniture allows the player to do.

    public bool CanUseAlliance { get; private set; }
    public bool JudgeCanSendMessage() => chatFurniture == ChatSender;
    public bool JudgeShowChatMain() => chatFurniture != 0;
    public void InitCanAllianceData(int alliancdFurnitureId) => CanUseAlliance |= alliancdFurnitureId == AllianceFurniture;

    public void InitCanChatData(int chatFurnitureId)
    {
        if (IsForChat(chatFurnitureId)) chatFurniture = chatFurnitureId;
    }

    /// <summary>Call this when that item was placed at home, changed or picked up. If the player has several for the chat, the best one counts.</summary>
    void CheckChat(int itemId)
    {
        if (isOwn && IsForChat(itemId)) ReceiveChatFurniture(_MapFurnitureDic.Values.Select(furniture => furniture.GetItemId()).Where(IsForChat).DefaultIfEmpty().Max());
    }

    /// <summary>
    /// Takes over which chat furniture the player has at home; 0 if he has none. Our own server also reports a change while he is elsewhere, such as a finished
    /// upgrade.
    /// </summary>
    internal void ReceiveChatFurniture(int itemId)
    {
        if (itemId == chatFurniture) return;
        chatFurniture = itemId;
        EventConstants.MESSAGE_CHAT_FURNITURE_UPDATE.Send();
    }

    static bool IsForChat(int itemId) => itemId is ChatReceiver or BetterChatReceiver or ChatSender;
}
