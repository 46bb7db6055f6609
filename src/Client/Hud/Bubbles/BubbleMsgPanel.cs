namespace Mox.GUI.BubbleMsg;

/// <summary>All texts that are only shown for a short time: gains and errors, numbers over units, notices, remarks, and a marquee.</summary>
public sealed partial class BubbleMsgPanel : Component
{
    public enum MsgType
    {
        NONE, ITEM_ADD, ERROR, MY_UNIT_HP_ADD, MY_UNIT_HP_REDUCE, ENEMY_UNIT_HP_REDUCE, MY_UNIT_HP_ADD_CRI, MY_UNIT_HP_REDUCE_CRI,
        ENEMY_UNIT_HP_REDUCE_CRI, BILLBOARD, CHAT_BUBBLE, REVOLVING_SCENIC_LANTERN,
    }

    const int maxVisiableFixedMsgCount = 2, maxBillboardMsgCount = 4, HighestLayer = 1000;

    /// <summary>The number of the newest notice.</summary>
    public static int currentPioneerBillboard = 1;

    public SceneObject? itemAddTemplate, errorTemplate, myUnitHpAddTemplate, myUnitHpReduceTemplate, enemyUnitHpReduceTemplate,
        myUnitHpAddCritialTemplate, myUnitHpReduceCritialTemplate, enemyUnitHpReduceCritialTemplate, billboardTemplate, chatBubbleTemplate,
        revolvingScenicLanternTemplate;

    readonly record struct BubbleFixedMsgStruct(MsgType msgType, string context);

    readonly Queue<BubbleFixedMsgStruct> bubbleFixedMsgQueue = [], lanternMsgQueue = [];
    readonly Queue<(string Text, Func<bool>? IsTrue)> news = [];
    readonly bool[] bubbleFixedMsgPosIndexArr = new bool[maxVisiableFixedMsgCount];
    bool isLanternIdle = true;

    public override void Awake()
    {
        GuiMgr.Instance.bubbleMsgPanel = this;
        HideTemplates();
        EventConstants.TIME_SHUTDOWN_NOTICE_PERFORMANCE.Listen(OnShutdownNoticePerformance);
        EventConstants.TIME_SHUTDOWN_NOTICE_CALLBACK.Listen(OnShutdownNoticeCallback);
        if (MoxMain.Instance is { canEnterGame: true }) RegisterShutdownNotice(Data.targetShutdownNoticeTime, true);
    }

    /// <summary>
    /// Hides all templates, which are only there to be copied. A child with a panel of its own is a group of templates, so its children are hidden instead.
    /// </summary>
    void HideTemplates()
    {
        foreach (var child in Transform.Children)
        {
            var group = child.Object.GetComponent<Panel>() != null;
            child.Object.SetActive(group);
            if (group) foreach (var template in child.Children) template.Object.SetActive(false);
        }
    }

    public override void OnDestroy() => bubbleCache.Clear();

    public SceneObject? GetTemplate(MsgType type) => type switch
    {
        MsgType.ERROR => errorTemplate,
        MsgType.MY_UNIT_HP_ADD => myUnitHpAddTemplate,
        MsgType.MY_UNIT_HP_REDUCE => myUnitHpReduceTemplate,
        MsgType.ENEMY_UNIT_HP_REDUCE => enemyUnitHpReduceTemplate,
        MsgType.MY_UNIT_HP_ADD_CRI => myUnitHpAddCritialTemplate,
        MsgType.MY_UNIT_HP_REDUCE_CRI => myUnitHpReduceCritialTemplate,
        MsgType.ENEMY_UNIT_HP_REDUCE_CRI => enemyUnitHpReduceCritialTemplate,
        MsgType.BILLBOARD => billboardTemplate,
        MsgType.CHAT_BUBBLE => chatBubbleTemplate,
        MsgType.REVOLVING_SCENIC_LANTERN => revolvingScenicLanternTemplate,
        _ => itemAddTemplate,
    };

    /// <summary>
    /// Shows the text, or keeps it until a line or the marquee is free. The unit only matters for numbers over it. An error or notice that is still visible or
    /// waiting isn't shown twice, but two equal gains are.
    /// </summary>
    public void AddBubbleMsg(MsgType type, BaseUnit? unit, string context)
    {
        switch (type)
        {
            case MsgType.ERROR when bubbleFixedMsgQueue.Contains(new(type, context)): break;
            case MsgType.ERROR or MsgType.BILLBOARD when Shows(type, context) is { } same: same.Renew(); break;
            case MsgType.ITEM_ADD or MsgType.ERROR: bubbleFixedMsgQueue.Enqueue(new(type, context)); break;
            case MsgType.REVOLVING_SCENIC_LANTERN: lanternMsgQueue.Enqueue(new(type, context)); break;
            case >= MsgType.MY_UNIT_HP_ADD and <= MsgType.ENEMY_UNIT_HP_REDUCE_CRI: ShowMsg(type, unit, context); break;
            default: ShowMsg(type, null, context); break;
        }
    }

    /// <summary>The text for an error code of the server; null if the code has none.</summary>
    internal static string? Say(uint errorCode, object?[]? parameters = null) =>
        ErrorCodeConfig.GetConfig(errorCode) is { LanguageId: not 0 and var text } ? Language.LanguageString.GetLang($"{text}", parameters) : null;

    public void AddBillBoardMsg(uint errorCode, object?[]? parameters = null)
    {
        if (errorCode == (uint)ServerErrorCode.WEIGHT_NOT_ENOUGH)
        {
            AudioManager.Instance.PlayUIAudio(CommonAudioConstants.FULL_BAG_AND_PUTIN_ITEM);
            AudioManager.Instance.PlayPlayerAudio(CommonAudioConstants.PLAYER_FULL_BAG_AND_PUTIN_ITEM);
            HeroMgr.RemarkWhenSeen(ChatConfig.BAG_FULL);
        }
        if (Say(errorCode, parameters) is { } text) LuaAddBillBoardMsg(text);
        else LogUtils.Error($"the table ErrorCode has no text for {errorCode}");
    }

    public void LuaAddBillBoardMsg(string content) => AddBubbleMsg(MsgType.BILLBOARD, null, content);

    /// <summary>
    /// Shows a text about something that the player hasn't just asked for. Several may be due when he arrives in a place, so they appear one after the other,
    /// once he has read the name of the place.
    /// </summary>
    /// <param name="isTrue">Checked when the text is due, which is dropped if it is no longer true.</param>
    public void AddNews(string content, Func<bool>? isTrue = null)
    {
        if (!news.Any(waiting => waiting.Text == content)) news.Enqueue((content, isTrue));
    }

    /// <summary>
    /// Call this when a notice is repeated too soon to appear again. If it is still on the screen, it swells, so that the player sees that it has been
    /// repeated.
    /// </summary>
    public void Repeat(string content) => Shows(MsgType.BILLBOARD, content)?.Renew();
    public void AddChatBubbleMsg(string content) => AddBubbleMsg(MsgType.CHAT_BUBBLE, null, content);
    public void AddLanternBubbleMsg(string content) => AddBubbleMsg(MsgType.REVOLVING_SCENIC_LANTERN, null, content);
}
