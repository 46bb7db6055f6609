using MsgType = Mox.GUI.BubbleMsg.BubbleMsgPanel.MsgType;
using Mox.GUI.HUD;

namespace Mox.GUI.BubbleMsg;

/// <summary>A text that is shown for a short time. When its slowest tween has ended, the object is kept for the next text.</summary>
public sealed partial class BubbleMsg : Component
{
    /// <summary>The part of the object that moves.</summary>
    public SceneObject? diff;
    public Label? label;
    public Sprite? sprite, m_MessageBG;
    /// <summary>The layer of the text. Texts on higher layers are always drawn on top.</summary>
    public int sortLayer;
    /// <summary>The start and end positions of the upper line for gains and errors. The second line moves below it.</summary>
    public Vector3 fixedMsgBaseStartPos = new(300, 0, 0), fixedMsgBaseEndPos = new(200, 0, 0);
    /// <summary>The limits of the random offset that numbers over a unit get, so that they can be told apart.</summary>
    public float randomOffsetMinX = -20, randomOffsetMaxX = 20, randomOffsetMinY = -45, randomOffsetMaxY = 15;
    /// <summary>How fast a marquee runs, in units of the interface per second.</summary>
    public float lanternMoveSpeed = 45;

    [NotData] public BubbleMsgPanel.MsgType msgType;
    [NotData] public int textMsgPosIndex, curBillboardNum, nowLayer;
    const float LettersASecond = 15;
    TweenSet? tweens;
    /// <summary>How many seconds the template allows for reading. A long text gets more.</summary>
    float leastTime;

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
            leastTime = tweens.Slowest?.Delay ?? 0;
        }
        if (msgType is MsgType.ITEM_ADD or MsgType.ERROR or MsgType.BILLBOARD or MsgType.CHAT_BUBBLE && label != null)
            tweens.Slowest?.Delay = Math.Max(leastTime, label.ShownText.Length / LettersASecond);
        tweens.Restart();
        if (tweens.Slowest is not { } last) LogUtils.Error($"{this}: it needs a tween, or it would never disappear");
        else if (isLanternMove) last.Enabled = false;
    }

    public override void OnDisable()
    {
        Tweens.Stop(Object);
        label?.Transform.Parent?.LocalScale = Vector3.One;
    }

    /// <summary>Called when the same text is due again. It swells for a moment, so that the player notices, and then stays for its full time once more.</summary>
    public void Renew()
    {
        const float Seconds = 0.3f, Growth = 0.16f;
        if (tweens?.Slowest is { } last) GuiUtils.PlayTweenForward(last, true);
        if (label?.Transform.Parent is not { } line || line.LocalScale != Vector3.One) return;
        Tweens.Run(Object, Seconds, share => line.LocalScale = new Vector3(1 + Growth * MathF.Sin(share * MathF.PI)), Ease.Linear, onComplete: () => line.LocalScale = Vector3.One);
    }

    public void ForceFinish()
    {
        tweens?.Stop();
        isLanternMove = false;
        OnFinish();
    }

    public void OnFinish()
    {
        // This object is kept for later texts, and must not keep a unit in memory after it has gone.
        if (GetComponent<TargetPosition>() is { } follower) follower.unit = null;
        if (GuiMgr.Instance.uiTrans.Alive()) Owner?.Recycle(this);
    }

    /// <summary>The height of a chat bubble in the stack; 0 for other kinds of texts.</summary>
    public float GetHeight()
    {
        if (msgType != BubbleMsgPanel.MsgType.CHAT_BUBBLE || m_MessageBG == null) return 0;
        m_MessageBG.ResetAnchors();
        return m_MessageBG.Height;
    }
}
