namespace Mox.Gather;

// Whether the player's hero may gather the resource, and what the player is told if not.
partial class GatherRes
{
    /// <summary>How many seconds pass before the same tip is shown again.</summary>
    const float tipCD = 1.5f;
    const string NeedText = "1000168", NeedToMakeText = "1001531", GrowsText = "3800003", FellText = "3800005", NeedDogText = "3800018";
    /// <summary>The panel BOX also shows chests at home. This number tells it to show a box in the field.</summary>
    const int KindOfBox = 2;
    const int FirstBoxTutorial = 12800008;

    /// <summary>The most seconds between two blows of a hero who keeps gathering.</summary>
    const float Breath = 1;

    bool canShowTip = true, canShowTypeOneTip = true;
    ulong otherWorker;
    double otherWorksUntil;

    static PlayerItemManager Bag => PlayerItemManager.Instance;

    public void Gather()
    {
        if (!CanSendGatherData(true, false) || resource.Row is not { } row || Data.myPlayerUnit is not { } me) return;
        FightManager.StopAndReport(me);
        Manager.GatherCDTime = row.GatherTime;
        // In places without other players, the client itself keeps the time that it takes to open a box.
        if (IsBox && !Data.IsInPvpRaid)
        {
            Manager.OnStartGatherHandler(me, Id);
            return;
        }
        Manager.SendStartGatherReq(Id);
        if (IsBox) Manager.SendGatherReq(Id);
        else Manager.Strike(Id, row.GatherTime);
    }

    /// <summary>Why the hero can't gather this; null if he can. He can always look into a box that is open.</summary>
    internal Refusal? Objection => IsOpen || CanSendGatherData(false, false) ? null : new Refusal(() => CanSendGatherData(true, true));

    /// <summary>Tells a player who clicks it why his hero can't use it; null if there is nothing to say.</summary>
    internal Action? Remark =>
        !MayBeTaken ? () => GatherMgr.TellOwner(resource.uname)
        : GrowsAgain ? () => GuiUtils.ShowNotice(GrowsText)
        : resource.type == ResourceKind.Sign ? () => GuiUtils.ShowNotice(FellText)
        : null;

    /// <summary>
    /// Whether the hero may start gathering. If the resource is a box that is already open, its contents are shown instead, and the answer is no.
    /// </summary>
    /// <param name="checkGotoBluePrint">Whether a player who lacks the tool, but could make it, is shown how.</param>
    public bool CanSendGatherData(bool showTipBubble, bool checkGotoBluePrint)
    {
        if (!CanOpt()) return false;
        if (IsOpen)
        {
            ShowContents();
            return false;
        }
        return resource.type switch
        {
            ResourceKind.Picked => CheckWeight(showTipBubble),
            ResourceKind.Worked => CheckWeight(showTipBubble) && CheckGatherCondition(showTipBubble, checkGotoBluePrint),
            ResourceKind.Box or ResourceKind.Burnt => CheckGatherCondition(showTipBubble, checkGotoBluePrint),
            _ => true,
        };
    }

    /// <summary>Whether this is an empty box.</summary>
    internal bool IsEmptied => IsOpen && resource.GetItems().Count == 0;

    /// <summary>Says that the box is empty, once the hero stands beside it; null for any other resource.</summary>
    internal Refusal? Emptiness => !IsEmptied ? null : new Refusal(() =>
    {
        Refusal.NothingLeft.Tell();
        Manager.NoteLookInto(Id);
        NoteSearch();
    });

    /// <summary>The first look into a box counts as gathering it, even if another player opened it.</summary>
    void NoteSearch()
    {
        if (isSearched) return;
        isSearched = true;
        Manager.NoteGathered(this);
    }

    /// <summary>Shows what is in the box. If the player has moved on to something else while it was being opened, he can look into it later.</summary>
    internal void ShowContents()
    {
        if (Doing.IsUnwatched) return;
        Unasked.Instance.GiveWay();
        AudioManager.Instance.PlayOtherAudio(CommonAudioConstants.OPEN_BOX);
        if (resource.configId == GatherConfig.Corpse) HeroMgr.RemarkWhenSeen(ChatConfig.PLAYER_BODY);
        else if (!RaidUtils.CheckInHomeRaid(Data.CurrentRaidId)) HeroMgr.RemarkWhenSeen(ChatConfig.FIND_TREASURE);
        GuiUtils.SetUIVisibleMode(GuiUtils.UIVisibleMode.FRONT);
        PanelManager.CheckShow(PanelId.BOX, new object[] { KindOfBox, Id });
        NoteSearch();
        var tutorials = Tutorial.TutorialSystem.Instance;
        if (resource.configId == FirstBoxConfigId && tutorials.CheckCanTutorial(FirstBoxTutorial) && CheckWeight(false)) tutorials.InitTutorial(FirstBoxTutorial);
    }

    /// <summary>Whether the server lets the player take this. He can't take anything from his neighbours, and in a clan's raid only loot.</summary>
    public bool MayBeTaken => !WorldMapMgr.Instance.IsInNeighborHome() && (!WorldMapMgr.Instance.IsInClanRaid() || IsClanLoot);

    /// <summary>Call this when another player's hero starts striking the resource.</summary>
    internal void NoteWorker(ulong other) => (otherWorker, otherWorksUntil) = (other, Clock.Time + resource.Row!.GatherTime + Breath);

    /// <summary>Whether another hero is gathering this. If two come at the same time, only one gives way.</summary>
    internal bool IsLeftToOther(Unit hero) => Clock.Time < otherWorksUntil
        && (otherWorker < hero.Pid || Vector3.Distance(hero.LocalPosition, _objTransform!.Position) > resource.gatherRange);

    public bool CheckWeight(bool showTipBubble)
    {
        if (Rows.Found(resource.Row, resource.configId) is not { } row) return false;
        if (string.IsNullOrEmpty(row.GatherDrop) || Bag.CheckWeight(row.GatherDrop)) return true;
        if (!showTipBubble || !canShowTypeOneTip) return false;
        GuiMgr.Instance.bubbleMsgPanel?.AddBillBoardMsg((uint)ServerErrorCode.WEIGHT_NOT_ENOUGH);
        CoroutineMgr.Instance.StartCoroutine(Rest(may => canShowTypeOneTip = may));
        return false;
    }

    public bool CheckGatherCondition(bool showTipBubble, bool checkGotoBluePrint)
    {
        if (Rows.Found(resource.Row, resource.configId) is not { } row) return false;
        if (GatherCondition.Of(row) is not { } need || Array.Exists(need.Ids, id => Has(need.Kind, id))) return true;
        if (checkGotoBluePrint && need.Kind == GatherCondition.Tool) OfferBlueprint(need.Ids);
        if (!showTipBubble || !canShowTip) return false;
        // "Dog" alone would confuse the player, since a puppy or a friend's dog may be standing beside the hero.
        if (need.Kind == GatherCondition.Pet) GuiUtils.ShowNotice(NeedDogText);
        else if (need is { Kind: GatherCondition.Tool or GatherCondition.Material, Ids: [var id, ..] } && ItemConfig.GetConfig((uint)id) is { Name.Length: > 0 } item)
        {
            var canBeMade = need.Kind == GatherCondition.Tool && item.BluePrintId != 0;
            if (canBeMade) Manager.NoteToolToMake(need);
            GuiUtils.ShowFixedBubbleMsg(LanguageString.GetLang(canBeMade ? NeedToMakeText : NeedText, [LanguageString.GetLang(item.Name)]), true);
        }
        CoroutineMgr.Instance.StartCoroutine(Rest(may => canShowTip = may));
        return false;
    }

    static bool Has(string kind, int id) => kind switch
    {
        GatherCondition.Tool => Manager.CheckHasGatherEquip(id),
        GatherCondition.Material => Bag.GetItem(id) is { m_ItemTotalCount: > 0 },
        GatherCondition.Pet => PetMgr.Instance.IsFollowedByAny([id]),
        _ => false,
    };

    static void OfferBlueprint(int[] tools)
    {
        var tool = (uint)Array.Find(tools, id => GameConfig.ToolsJumpId.Contains((uint)id) && CheckHaveEnoughMaterial((uint)id));
        if (tool == 0) return;
        PanelManager.CheckShow(PanelId.BLUE_PRINT_TIPS_PANEL, tool);
        Manager.IsPressingGatherBtn = false;
    }

    internal static bool CheckHaveEnoughMaterial(uint itemId)
    {
        if (ItemConfig.GetConfig(itemId) is not { } item || BlueprintConfig.GetConfig(item.BluePrintId) is not { } recipe) return false;
        if (recipe is not { Raw: [_, ..] raw, Num: [_, ..] counts }) return true;
        return raw.Length == counts.Length && raw.Zip(counts).All(need => Bag.GetItem((int)need.First)?.m_ItemTotalCount >= need.Second);
    }

    static IEnumerator Rest(Action<bool> allow)
    {
        allow(false);
        yield return new IdleForSeconds(tipCD);
        allow(true);
    }
}
