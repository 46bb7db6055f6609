using Mox.GUI.HUD;
using MsgType = Mox.GUI.BubbleMsg.BubbleMsgPanel.MsgType;

namespace Mox.GUI.BubbleMsg;

// Where each kind of text appears.
public partial class BubbleMsg
{
    const float OffWidth = 10, HalfWidthWithoutPanel = 753.24f / 2;

    bool isLanternMove;
    Panel? lanternPanel;

    void Place(BaseUnit? unit)
    {
        switch (msgType)
        {
            case MsgType.ITEM_ADD or MsgType.ERROR: PlaceLine(); break;
            case >= MsgType.MY_UNIT_HP_ADD and <= MsgType.ENEMY_UNIT_HP_REDUCE_CRI: PlaceOver(unit); break;
            case MsgType.BILLBOARD:
                Owner?.LiftBillboards();
                Transform.LocalPosition = Vector3.Zero;
                if (m_MessageBG != null && label != null) m_MessageBG.Width = label.Width + 40;
                break;
            case MsgType.CHAT_BUBBLE: Transform.LocalPosition = Transform.LocalPosition with { Y = Owner?.GetChatBubbleTotalHeight() ?? 0 }; break;
            case MsgType.REVOLVING_SCENIC_LANTERN: PlaceLantern(); break;
        }
    }

    void PlaceLine()
    {
        textMsgPosIndex = Owner?.TakeLine() ?? 0;
        if (diff?.GetComponent<TweenPosition>() is not { } way) return;
        var below = new Vector3(0, textMsgPosIndex * (label?.Height ?? 0) * 2, 0);
        (way.From, way.To) = (fixedMsgBaseStartPos - below, fixedMsgBaseEndPos - below);
    }

    void PlaceOver(BaseUnit? unit)
    {
        if (diff != null) diff.Transform.LocalPosition = new Vector3(Between(randomOffsetMinX, randomOffsetMaxX), Between(randomOffsetMinY, randomOffsetMaxY), 0);
        if (unit == null || GetComponent<TargetPosition>() is not { } follower) return;
        follower.unit = unit;
        follower.targetHeight = (unit.ModelSlot?.headSlot.OrNull()?.Position.Y - unit.LocalPosition.Y ?? 0) + (GeneralModelConfig.GetConfig(unit.GeneralModelId)?.DamageTextHeightOffset ?? 0);
        follower.OnUIScreenResize();
        follower.ForceUpdate();

        static float Between(float min, float max) => min + (max - min) * Random.Shared.NextSingle();
    }

    float LanternEdge => (lanternPanel?.ViewSize.X / 2 ?? HalfWidthWithoutPanel) + OffWidth;

    void PlaceLantern()
    {
        lanternPanel ??= Object.GetComponentInChildren<Panel>(includeInactive: true) ?? Object.GetComponentInParent<Panel>();
        MoveLantern(LanternEdge);
        isLanternMove = true;
    }

    void MoveLantern(float x) { if (label != null) label.Transform.LocalPosition = label.Transform.LocalPosition with { X = x }; }

    /// <summary>The marquee runs from the right edge until its end has left on the left.</summary>
    public override void FrameStep()
    {
        if (!isLanternMove || label == null) return;
        var x = label.Transform.LocalPosition.X - lanternMoveSpeed * Clock.Delta;
        MoveLantern(x);
        if (x > -LanternEdge - label.Width) return;
        isLanternMove = false;
        if (tweens?.Slowest is { } last) last.Enabled = true;
    }
}
