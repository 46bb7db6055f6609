namespace Mox.Loot;

/// <summary>Part of a dropped item's model. It notices when the player's hero wants the item.</summary>
public class PickItem : Component
{
    [NotData] public DroppedItem? droppedItem;
    /// <summary>Where the item lands.</summary>
    [NotData] public Vector3 targetPosition;
}

/// <summary>Makes the item wait until the player clicks it. If necessary, the hero goes there first: see <see cref="GatherMgr.MeantAt"/>.</summary>
public sealed class ClickPick : PickItem
{
    public float distance = GameConfig.MaxPickLootDistance;

    internal void OnPress()
    {
        if (Data.myPlayerUnit is not { } me || BaseUnitUtils.GetXZDistance(targetPosition, me.LocalPosition) > distance) return;
        LogUtils.Debug("ClickPick", droppedItem?.Id);
        droppedItem?.BeginAskPick();
    }
}

public sealed class PickUse : PickItem
{
    /// <summary>Seconds between two attempts to pick up the item.</summary>
    const float Rest = 5;

    public float sqrRange = 1;
    /// <summary>Seconds until the item checks again whether the hero is near.</summary>
    public float timeout;
    /// <summary>Whether the item is picked up at once. Otherwise it waits for a moment, so that several items come one after another.</summary>
    public bool pickupNow;

    ulong currentEvent;

    public override void FrameStep()
    {
        if (Data.myPlayerUnit is not { CanUseRes: true } me) return;
        if (timeout > 0) timeout -= Clock.Delta;
        else if (Vector3.DistanceSquared(Transform.Position, me.LocalPosition) < sqrRange)
        {
            timeout = Rest;
            if (pickupNow) delayPick(null);
            else currentEvent = TimerMgr.Instance.Delay(Chance.Between(GameConfig.LootOnFloorMinTime, GameConfig.LootOnFloorMaxTime), delayPick);
        }
    }

    void delayPick(object? data)
    {
        currentEvent = 0;
        if (this.Alive()) droppedItem?.AskUnbidden();
    }

    public override void OnDestroy()
    {
        if (currentEvent != 0) TimerMgr.Instance.Cancel(currentEvent);
    }
}
