/*
 * Shows texts in copies of the templates and takes the copies back when the texts end. FrameStep
 * starts waiting texts once a line, the place for notices or the marquee is free, and ShowMsg
 * takes a copy from the cache or makes one. What is visible isn't kept in a list: Shown reads it
 * from the active children of the template's parent, so the copies have to stay there. Recycle has
 * to run when a text ends, since it frees the line or the marquee for which the next text waits.
 */
namespace Mox.GUI.BubbleMsg;

// The objects that show the texts: copies of the templates, which are reused.
public partial class BubbleMsgPanel
{
    const int CacheSize = 99;
    const float BillboardGap = 7;

    readonly MoreSameCacheMgr<MsgType, SceneObject> bubbleCache = new(static o => o.Destroy(), CacheSize);
    int fontLayer = 1;

    /// <summary>The texts of a type that are showing now. They have the same parent as their template.</summary>
    IEnumerable<BubbleMsg> Shown(MsgType type) =>
        (GetTemplate(type)?.Transform.Parent?.Children ?? [])
            .Select(child => child.Object.GetComponent<BubbleMsg>())
            .OfType<BubbleMsg>()
            .Where(bubble => bubble.Object.ActiveSelf && bubble.msgType == type);

    BubbleMsg? Shows(MsgType type, string context) => Shown(type).FirstOrDefault(bubble => bubble.label?.Text == context);

    public override void FrameStep()
    {
        // At most one gain or error starts per frame. With one line taken, the next text starts if
        // Lines is 2, but stays in the queue if it is 1.
        if (bubbleFixedMsgQueue.Count > 0 && bubbleFixedMsgPosIndexArr.Count(taken => taken) < Lines)
        {
            var next = bubbleFixedMsgQueue.Dequeue();
            ShowMsg(next.msgType, null, next.context);
        }
        if ((news.Count > 0 || ErrorNotices.AreWaiting) && !NoticeUIMsgQueue.IsNamingPlace && !PanelManager.IsLoadingShown && !Shown(MsgType.BILLBOARD).Any()
            && NextNews() is { } text) LuaAddBillBoardMsg(text);
        // If a text for the marquee wasn't shown, the marquee is still free for the next one.
        if (isLanternIdle && lanternMsgQueue.TryDequeue(out var lantern)) isLanternIdle = !ShowMsg(lantern.msgType, null, lantern.context);
    }

    /// <summary>
    /// Errors go before news. News that is no longer true leaves the queue and gives null, so the
    /// one after it is tried in a later frame.
    /// </summary>
    string? NextNews() => ErrorNotices.Next() ?? (news.TryDequeue(out var next) && next.IsTrue?.Invoke() != false ? next.Text : null);

    /// <summary>How many lines there is room for, for gains and errors: over a window's title only one, and none while there is a notice, too.</summary>
    int Lines =>
        !IsAside(itemAddTemplate) ? maxVisiableFixedMsgCount : Shown(MsgType.BILLBOARD).Any() ? 0 : 1;

    internal static bool IsAside(SceneObject? text) => text?.GetComponentInParent<StepsAside>() is { IsAside: true };

    /// <returns>Whether the text is shown; the player may have switched such texts off.</returns>
    bool ShowMsg(MsgType type, BaseUnit? unit, string context)
    {
        if (!Data.devProfile.isShowBubble || Data.InSimpleChatMode) return false;
        // With four notices visible, the one with the lowest number ends early to make room.
        if (type == MsgType.BILLBOARD && Shown(type).Count() >= maxBillboardMsgCount)
            Shown(type).MinBy(b => b.curBillboardNum)!.ForceFinish();
        if ((bubbleCache.Get(type) ?? Copy(type))?.GetComponent<BubbleMsg>() is not { } bubble) return false;
        if (type == MsgType.BILLBOARD) bubble.curBillboardNum = ++currentPioneerBillboard;
        bubble.Show(unit, type, context, fontLayer);
        // The layers run up to 1000 and then start again at 0, so two texts in a row never share
        // one.
        fontLayer = fontLayer == HighestLayer ? 0 : fontLayer + 1;
        return true;
    }

    /// <summary>
    /// The copy gets the template's parent, where Shown looks for it, but is inactive, so it
    /// doesn't count as visible yet.
    /// </summary>
    SceneObject? Copy(MsgType type)
    {
        if (GetTemplate(type) is not { } template) return null;
        var copy = GuiUtils.Instantiate(template.Transform.Parent, template);
        copy.Transform.LocalPosition = template.Transform.LocalPosition;
        copy.SetActive(false);
        if (copy.GetComponent<BubbleMsg>() == null) LogUtils.Error($"the template of {type} isn't a bubble");
        return copy;
    }

    internal int TakeLine()
    {
        var line = Array.IndexOf(bubbleFixedMsgPosIndexArr, false);
        if (line < 0)
        {
            LogUtils.Error("there is no free line for another text, so it covers the first one");
            line = 0;
        }
        bubbleFixedMsgPosIndexArr[line] = true;
        return line;
    }

    internal void LiftBillboards(BubbleMsg added)
    {
        var earlier = Shown(MsgType.BILLBOARD).Where(bubble => bubble != added).ToArray();
        // Half the room of the new notice and half that of the lowest earlier one, plus the gap:
        // 40 and 60 give a lift of 57.
        var lift = (added.BillboardRoom + earlier.MinBy(bubble => bubble.Transform.LocalPosition.Y)?.BillboardRoom ?? 0) / 2 + BillboardGap;
        foreach (var bubble in earlier)
        {
            bubble.Transform.LocalPosition += new Vector3(0, lift, 0);
            var isCut = bubble.m_MessageBG is { } back && PanelSpace.ToScreen(back.Transform, back.Rectangle.Max).Y > Screen.Height;
            if (isCut || bubble.Object.GetComponentInParent<StepsAside>()?.IsTaken(bubble.Transform.LocalPosition) == true) bubble.ForceFinish();
        }
    }

    public float GetChatBubbleTotalHeight() => Shown(MsgType.CHAT_BUBBLE).Sum(b => b.GetHeight());

    internal void EndChatBubbles()
    {
        foreach (var bubble in Shown(MsgType.CHAT_BUBBLE).ToArray()) bubble.ForceFinish();
    }

    public void OnRevolvingScenicLanternFinished() => isLanternIdle = true;

    internal void Recycle(BubbleMsg bubble)
    {
        // The bubble is hidden first, so that Shown leaves it out below and only the other chat
        // bubbles move down.
        bubble.Object.SetActive(false);
        bubbleCache.Add(bubble.msgType, bubble.Object, false);
        switch (bubble.msgType)
        {
            case MsgType.ITEM_ADD or MsgType.ERROR: bubbleFixedMsgPosIndexArr[bubble.textMsgPosIndex] = false; break;
            case MsgType.REVOLVING_SCENIC_LANTERN: OnRevolvingScenicLanternFinished(); break;
            case MsgType.CHAT_BUBBLE:
                foreach (var other in Shown(MsgType.CHAT_BUBBLE)) other.Transform.LocalPosition -= new Vector3(0, bubble.GetHeight(), 0);
                break;
        }
    }
}
