using Mox.GUI.HUD;
using MsgType = Mox.GUI.BubbleMsg.BubbleMsgPanel.MsgType;

namespace Mox.GUI.BubbleMsg;

// Where each kind of text appears.
public partial class BubbleMsg
{
    /// <summary>The width of the strip for a marquee without a panel, and how far beyond the edges of the strip its texts start and end.</summary>
    const float LANTERN_DISP_AREA_WIDTH = 753.24f, LANTERN_DISP_AREA_OFF_WIDTH = 10;
    const int BillboardMargin = 40, BillboardHeight = 50, EdgeMargin = 20;

    /// <summary>Whether the notice's lines have been fitted to the room over a window.</summary>
    bool isFittedAside;
    bool isLanternMove;
    Panel? lanternPanel;

    void Place(BaseUnit? unit)
    {
        switch (msgType)
        {
            case MsgType.ITEM_ADD or MsgType.ERROR: PlaceLine(); break;
            case >= MsgType.MY_UNIT_HP_ADD and <= MsgType.ENEMY_UNIT_HP_REDUCE_CRI: PlaceOver(unit); break;
            case MsgType.BILLBOARD:
                FitBillboard();
                Owner?.LiftBillboards(this);
                Transform.LocalPosition = Vector3.Zero;
                break;
            case MsgType.CHAT_BUBBLE:
                Transform.LocalPosition = Transform.LocalPosition with { Y = Owner?.GetChatBubbleTotalHeight() ?? 0 };
                break;
            case MsgType.REVOLVING_SCENIC_LANTERN: PlaceLantern(); break;
        }
        StayOnScreen();
    }

    /// <summary>How far a notice, a gain or an error extends to the left and right of its position; null for all other texts.</summary>
    (float Left, float Right)? Reach => msgType switch
    {
        MsgType.BILLBOARD when m_MessageBG is { } back => (-back.Width / 2f, back.Width / 2f),
        MsgType.ITEM_ADD or MsgType.ERROR when label != null => (fixedMsgBaseEndPos.X, fixedMsgBaseEndPos.X + label.Width),
        _ => null,
    };

    /// <summary>Moves a long text inwards if it would reach beyond the edge of the screen, as it may over a window at the side.</summary>
    void StayOnScreen()
    {
        if (Reach is not var (left, right) || Transform.Parent is not { } space) return;
        var first = PanelSpace.OfScreen(space, Vector2.Zero).X + EdgeMargin - left;
        var last = PanelSpace.OfScreen(space, new(Screen.Width, 0)).X - EdgeMargin - right;
        Transform.LocalPosition = Transform.LocalPosition with { X = Math.Min(Math.Max(0, first), last) };
    }

    /// <summary>
    /// Breaks a notice into several lines if it would be wider than the screen or cover the goals at the side. Over a window, which covers the goals anyway, a
    /// line may reach as far as the menu on the other side.
    /// </summary>
    void FitBillboard()
    {
        isFittedAside = BubbleMsgPanel.IsAside(Object);
        if (m_MessageBG is not { } back || label == null) return;
        const int BesideGoals = 590, OverWindow = 860, LineMargin = 20, Word = 70;
        var screen = (PanelSpace.OfScreen(label.Transform, new(Screen.Width, 0)) - PanelSpace.OfScreen(label.Transform, Vector2.Zero)).X;
        var room = Math.Min(isFittedAside ? OverWindow : BesideGoals, (int)screen - 2 * BillboardMargin);
        label.Overflow = Overflow.Free;
        // All lines are about equally long, so that none consists of a single word.
        if (label.Width > room) (label.Overflow, label.Width) = (Overflow.Height, Math.Min(room, label.Width / (label.Width / room + 1) + Word));
        (back.Width, back.Height) = (label.Width + BillboardMargin, Math.Max(BillboardHeight, label.Height + LineMargin));
    }

    internal int BillboardRoom => m_MessageBG?.Height ?? BillboardHeight;

    /// <summary>How far the second line for gains and errors is below the first.</summary>
    internal float BelowFirstLine => textMsgPosIndex * (label?.Height ?? 0) * 2;

    void PlaceLine()
    {
        textMsgPosIndex = Owner?.TakeLine() ?? 0;
        if (diff?.GetComponent<TweenPosition>() is not { } way) return;
        var below = new Vector3(0, BelowFirstLine, 0);
        way.From = fixedMsgBaseStartPos - below;
        way.To = fixedMsgBaseEndPos - below;
    }

    void PlaceOver(BaseUnit? unit)
    {
        diff?.Transform.LocalPosition =
            new Vector3(Between(randomOffsetMinX, randomOffsetMaxX), Between(randomOffsetMinY, randomOffsetMaxY), 0);
        if (unit == null || GetComponent<TargetPosition>() is not { } follower) return;
        follower.unit = unit;
        var headHeight = unit.ModelSlot?.headSlot.OrNull()?.Position.Y - unit.LocalPosition.Y ?? 0;
        follower.targetHeight = headHeight + (GeneralModelConfig.GetConfig(unit.GeneralModelId)?.DamageTextHeightOffset ?? 0);
        follower.OnUIScreenResize();
        follower.ForceUpdate();

        static float Between(float min, float max) => min + (max - min) * Dice.Shared.NextSingle();
    }

    float LanternEdge => (lanternPanel?.ViewSize.X ?? LANTERN_DISP_AREA_WIDTH) / 2 + LANTERN_DISP_AREA_OFF_WIDTH;

    void PlaceLantern()
    {
        lanternPanel ??= Object.GetComponentInChildren<Panel>(includeInactive: true) ?? Object.GetComponentInParent<Panel>();
        MoveLantern(LanternEdge);
        isLanternMove = true;
    }

    void MoveLantern(float x) => label?.Transform.LocalPosition = label.Transform.LocalPosition with { X = x };

    public override void FrameStep()
    {
        // A window has opened or closed since the notice appeared.
        if (msgType == MsgType.BILLBOARD && isFittedAside != BubbleMsgPanel.IsAside(Object)) FitBillboard();
        StayOnScreen();
        RunLantern();
        if (msgType == MsgType.CHAT_BUBBLE && (Controller.ChatBubbleController.IsSilenced || IsCovered)) ForceFinish();
    }

    /// <summary>Whether a tall window leaves the text no room above or below it.</summary>
    bool IsCovered => Object.GetComponentInParent<StepsAside>()?.IsTaken(Transform.LocalPosition) == true;

    /// <summary>Moves a marquee in from the right edge until the end of its text has disappeared on the left.</summary>
    void RunLantern()
    {
        if (!isLanternMove || label == null) return;
        var x = label.Transform.LocalPosition.X - lanternMoveSpeed * Clock.Delta;
        MoveLantern(x);
        if (x > -LanternEdge - label.Width) return;
        isLanternMove = false;
        if (tweens?.Slowest is { } last) last.Enabled = true;
    }
}
