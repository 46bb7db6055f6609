using static Mox.Constants.ItemCategryConstants;

namespace Mox.Game;

// Uses items and throws them away. The server doesn't answer these requests, but sends the new bag, which names what was used.
public partial class PlayerItemManager
{
    const string CannotBeThrownAway = "1000337", TimerPrefix = "ItemCD_";

    /// <summary>The cool-down that all supplies share is kept under this id.</summary>
    const int AllItems = 0;

    const int LastSlots = 3;

    /// <summary>Seconds until an item can be used again, by its id.</summary>
    public Dictionary<int, float> ItemCDMap = [];

    public void UseSupplyItem(int itemID, int heroID, int itemSource, int optType)
    {
        if (TimeManager.Instance is { } time)
        {
            if (time.m_UseBuiltinCD) return;
            time.m_UseBuiltinCD = true;
        }
        Send(ClientRequestId.USE_ITEM, itemID, 1, heroID, itemSource, optType);
        // The cooldown begins with the request, so that the server doesn't have to refuse a second press. The answer restarts it.
        StartPauses(itemID);
        if (ItemConfig.GetConfig((uint)itemID) is not { } item) return;
        if (!string.IsNullOrEmpty(item.UseAudios)) AudioManager.Instance.PlayItemAudio(item.UseAudios);
        if (Data.myPlayerUnit is not { CanUseRes: true, IsDead: false } me || item is not { Categry: ItemCategry_1, Type: SupplyType }) return;
        if (ConsumableConfig.GetConfig(item.RelatedId) is not { } supply) return;
        if (supply.Hp > 0) GuiUtils.ShowBubbleUnitMsg(me, supply.Hp.ToString(CultureInfo.InvariantCulture), true, 0);
        // A draught has its own action, which the hero stops for. Anything else goes to his mouth, unless it's a package: he eats food, and pulls the cork out of a
        // bottled gale.
        if (item.GivesBuff == 0 && !IsPackage(itemID)) me.AnimationControl.PlayAlong(ActionTypes.Eat);
    }

    /// <summary>Whether using the item only unpacks what is in it. Food and drink can leave something behind too, such as an empty bottle.</summary>
    public static bool IsPackage(int itemID) => ItemConfig.GetConfig((uint)itemID) is { GivesBuff: 0 } item
        && ConsumableConfig.GetConfig(item.RelatedId) is { ProductId: not 0, Hp: 0, Hunger: 0, Thirst: 0, Energy: 0 };

    /// <param name="itemID">The item; for equipment and blueprints, the id of the piece.</param>
    public void DeleteItem(int itemID, int itemCount, int categryType, int itemSource, int optType)
    {
        var instance = !ItemText.IsDrawing(itemID) || categryType == ItemCategry_7 ? ItemText.FindInstance(itemID) : null;
        if (ItemConfig.GetConfig((uint)(instance?.Item ?? itemID)) is not { } item) return;
        // This request has no field for the item's category, so it is sent in the field for the hero's id.
        if (item.CanDeleted) Send(ClientRequestId.DELETE_ITEM, itemID, itemCount, categryType, itemSource, optType);
        else GuiMgr.Instance.bubbleMsgPanel?.LuaAddBillBoardMsg(LanguageString.GetLang(CannotBeThrownAway));
    }

    static void Send(ClientRequestId command, int item, int count, int heroId, int itemSource, int optType) => Data.SendData(
        new UseItemReq { item = { new ItemSpec { itemId = item, itemCount = count } }, heroId = heroId, itemSource = itemSource, optType = optType },
        command);

    /// <summary>Whether the bag has only a few free slots left. On "Auto", the hero saves these for things that he has few of.</summary>
    public bool IsNearlyFull => HeroMgr.Instance.MainHero is not { } hero || new BagRoom(hero.getTotalWeight(), packItems).FreeSlots <= LastSlots;

    /// <summary>Whether the bag holds a full stack of any item in a list such as "1001,3;1002,1".</summary>
    public bool HasHeapOf(string? itemPairsStr) => (itemPairsStr ?? "").Split(';')
        .Any(line => ItemText.Numbers(line) is [var id, ..] && GetItem(id) is { } stack && stack.m_ItemCount >= stack.m_StackLimit);

    /// <summary>Whether the bag holds all of these items, given as ids with counts.</summary>
    internal bool Has(Dictionary<int, int>? items) => items?.All(item => GetItem(item.Key)?.m_ItemTotalCount >= item.Value) != false;

    /// <summary>Whether all of a list such as "1001,3;1002,1" would fit into the bag.</summary>
    public bool CheckWeight(string? itemPairsStr)
    {
        if (string.IsNullOrEmpty(itemPairsStr)) return true;
        if (HeroMgr.Instance.MainHero is not { } hero) return false;
        var room = new BagRoom(hero.getTotalWeight(), packItems);
        if (room.FreeSlots < 0) return false;
        foreach (var line in itemPairsStr.Split(';'))
            if (ItemText.Numbers(line) is [var id, var count] && ItemConfig.GetConfig((uint)id) is { } item && !room.Take(item, count)) return false;
        return true;
    }

    /// <summary>Starts the cool-downs of an item that has been used. Does nothing for one that is no supply.</summary>
    public void AddNewCD(int itemID)
    {
        // The item's effect on the hero begins with this event, so it begins only once the server has agreed.
        if (StartPauses(itemID)) EventConstants.MESSAGE_CD_ITEM_START.Send(itemID);
    }

    bool StartPauses(int itemID)
    {
        if (ItemConfig.GetConfig((uint)itemID) is not { } item || ConsumableConfig.GetConfig(item.RelatedId) is not { } supply) return false;
        if (supply.PublicCooldown > 0) RegisterTimeCD(AllItems, ItemCDMap[AllItems] = supply.PublicCooldown);
        if (supply.Cooldown > 0) RegisterTimeCD(itemID, ItemCDMap[itemID] = supply.Cooldown);
        return true;
    }

    public void RegisterTimeCD(int itemID, float stepTime)
    {
        if (TimeManager.Instance is not { } time) return;
        var name = TimerPrefix + itemID.ToString(CultureInfo.InvariantCulture);
        if (time.SearchTimerByName(name) is { } timer) (timer.m_StepTime, timer.m_DeltaTime, timer.m_IsStart) = (stepTime, 0, true);
        else time.RegisterTimer(name, name, stepTime, 0, true, EventConstants.MESSAGE_CD_ITEM_FINISH, EventConstants.MESSAGE_CD_ITEM_IN);
    }

    /// <summary>Every reconnect is also a login, so the old listeners are removed first. Otherwise each event would be handled several times.</summary>
    void ListenToCoolDowns()
    {
        MessageManager.RemoveMessageListener(EventConstants.MESSAGE_CD_ITEM_IN, RefreshTimeCD);
        MessageManager.RemoveMessageListener(EventConstants.MESSAGE_CD_ITEM_FINISH, FinishTimeCD);
        EventConstants.MESSAGE_CD_ITEM_IN.Listen(RefreshTimeCD);
        EventConstants.MESSAGE_CD_ITEM_FINISH.Listen(FinishTimeCD);
    }

    public void RefreshTimeCD(Message message)
    {
        if (CoolDownOf(message) is not var (id, timer)) return;
        ItemCDMap[id] = timer.m_StepTime - timer.m_DeltaTime;
        EventConstants.MESSAGE_CD_ITEM_IN_AFTER.Send(message.Body);
    }

    public void FinishTimeCD(Message message)
    {
        if (CoolDownOf(message) is not var (id, timer)) return;
        (timer.m_DeltaTime, timer.m_IsStart) = (0, false);
        ItemCDMap[id] = 0;
        EventConstants.MESSAGE_CD_ITEM_FINISH_AFTER.Send(message.Body);
    }

    (int Id, Mox.Manager.Timer Timer)? CoolDownOf(Message message)
    {
        var name = message.Body as string ?? "";
        var number = name[(name.IndexOf('_') + 1)..];
        if (int.TryParse(number, CultureInfo.InvariantCulture, out var id) && ItemCDMap.ContainsKey(id))
            return TimeManager.Instance?.SearchTimerByName(name) is { } timer ? (id, timer) : null;
        LogUtils.Error($"there is no cooldown '{name}'");
        return null;
    }
}
