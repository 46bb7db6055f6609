using Mox.GUI.HUD;

namespace Mox.GUI.BubbleMsg;

/// <summary>One short-lived text. It is used again when its slowest tween has ended.</summary>
public sealed partial class BubbleMsg : Component
{
    /// <summary>Carries the moving part.</summary>
    public SceneObject? diff;
    public Label? label;
    public Sprite? sprite, m_MessageBG;
    /// <summary>Thousands of depth: bubbles of a higher one always lie above.</summary>
    public int sortLayer;
    /// <summary>The way of an upper fixed line; the second one runs below it.</summary>
    public Vector3 fixedMsgBaseStartPos = new(300, 0, 0), fixedMsgBaseEndPos = new(200, 0, 0);
    /// <summary>Numbers over a unit are strewn a little, so that they can be told apart.</summary>
    public float randomOffsetMinX = -20, randomOffsetMaxX = 20, randomOffsetMinY = -45, randomOffsetMaxY = 15;
    /// <summary>UI units a second.</summary>
    public float lanternMoveSpeed = 45;

    [NotData] public BubbleMsgPanel.MsgType msgType;
    [NotData] public int textMsgPosIndex, curBillboardNum, nowLayer;
    TweenSet? tweens;

    static BubbleMsgPanel? Owner => GuiMgr.Instance.bubbleMsgPanel;

    public void Show(BaseUnit? unit, BubbleMsgPanel.MsgType type, string msg, int layer)
    {
        msgType = type;
        if (label != null) label.Text = msg;
        var depth = layer + sortLayer * 1000;
        GuiUtils.OffsetDepthRecursively(Object, depth - nowLayer);
        nowLayer = depth;
        Place(unit);
        Object.SetActive(true);
        Play();
    }

    void Play()
    {
        if (tweens == null)
        {
            tweens = new TweenSet(Object);
            tweens.Slowest?.AddOnFinished(OnFinish);
        }
        tweens.Restart();
        if (tweens.Slowest is not { } last) LogUtils.Error($"{this}: without a tween it would never go");
        else if (isLanternMove) last.Enabled = false;
    }

    /// <summary>Said again, it stays as long as if it had only just come.</summary>
    public void Renew()
    {
        if (tweens?.Slowest is { } last) GuiUtils.PlayTweenForward(last, true);
    }

    public void ForceFinish()
    {
        tweens?.Stop();
        OnFinish();
    }

    public void OnFinish()
    {
        // The number waits for its next use longer than the unit lives.
        if (GetComponent<TargetPosition>() is { } follower) follower.unit = null;
        if (GuiMgr.Instance.uiTrans.Alive()) Owner?.Recycle(this);
    }

    /// <summary>The room it takes in the stack of chat bubbles.</summary>
    public float GetHeight()
    {
        if (msgType != BubbleMsgPanel.MsgType.CHAT_BUBBLE || m_MessageBG == null) return 0;
        m_MessageBG.ResetAnchors();
        return m_MessageBG.Height;
    }
}
