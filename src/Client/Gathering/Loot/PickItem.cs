using Mox.AI;

namespace Mox.Loot;

/// <summary>On the model of a dropped item: notices that the own hero wants it.</summary>
public class PickItem : Component
{
    [NotData] public DroppedItem? droppedItem;
    /// <summary>Where the item lands.</summary>
    [NotData] public Vector3 targetPosition;
}

/// <summary>By a tap on the model's collider, from near enough.</summary>
public sealed class ClickPick : PickItem
{
    public float distance = GameConfig.MaxPickLootDistance;

    public override void OnEnable() => Touches.Started += OnTouch;
    public override void OnDisable() => Touches.Started -= OnTouch;

    void OnTouch(Touch touch)
    {
        if (touch.OverUI || GameDataMgr.Instance.MainCamera is not { } camera) return;
        if (Object.GetComponentInChildren<Collider>()?.Raycast(camera.ScreenRay(touch.Position), camera.Far, out _) == true) OnPress();
    }

    internal void OnPress()
    {
        if (GameDataMgr.Instance.myPlayerUnit is not { } me || BaseUnitUtils.GetXZDistance(targetPosition, me.LocalPosition) > distance) return;
        LogUtils.Debug("ClickPick", droppedItem?.Id);
        droppedItem?.BeginAskPick();
    }
}

/// <summary>By coming near.</summary>
public sealed class PickUse : PickItem
{
    /// <summary>Seconds between two attempts.</summary>
    const float Rest = 5;

    public float sqrRange = 1;
    /// <summary>Seconds until it looks for the hero again.</summary>
    public float timeout;
    /// <summary>At once, not after a moment that lets several things come one after another.</summary>
    public bool pickupNow;

    ulong currentEvent;

    public override void FrameStep()
    {
        if (GameDataMgr.Instance.myPlayerUnit is not { CanUseRes: true } me) return;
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
        if (this.Alive()) droppedItem?.BeginAskPick();
    }

    public override void OnDestroy()
    {
        if (currentEvent != 0) TimerMgr.Instance.Cancel(currentEvent);
    }
}
