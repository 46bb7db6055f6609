namespace Mox.Share;

/// <summary>A zone in a level that notices when the player's hero enters or leaves. It shows an effect while it is active.</summary>
public sealed class BatteryController : Component, ITriggerListener
{
    /// <summary>How many metres the zone grows while the hero is inside, so that he doesn't enter and leave it again and again at its edge.</summary>
    const float RADIUS_DELTA = 2;
    const int Entered = 0, Left = 2;

    public int Id;
    public float ActiveCD, DurationTime;
    public uint effectID;
    public bool isCameraFollowRootBone;
    [NotData] public EffectData? effectRoot;
    public bool canActive = true;
    public float initRadius = 2;
    public BatteryType batteryType = BatteryType.Common;
    public Transform? targetTrans;

    BatteryData? batteryData;

    static IZrTool Tool => RoomMgr.Instance.uxtool;

    public void Initialize()
    {
        if (canActive) Shine();
        if (GetComponent<CapsuleCollider>() is { } zone) initRadius = zone.Radius;
        targetTrans.OrNull()?.Object.SetActive(false);
        LoadBatteryData();
    }

    void Shine() => effectRoot = effectID == 0 ? null : Tool.PlayEffect(effectID, Transform.Position);

    public void LoadBatteryData() => batteryData = GetBatteryData();
    public BatteryData GetBatteryData() => batteryData ?? new(Entered, batteryType, targetTrans, effectRoot, isCameraFollowRootBone);

    public void SetState(bool canActive)
    {
        if (this.canActive == canActive) return;
        this.canActive = canActive;
        if (canActive) Shine();
        else if (effectRoot != null) Tool.StopEffect(effectRoot);
    }

    public void SetColliderRadius(float deltaRadius) => GetComponent<CapsuleCollider>()?.Radius = initRadius + deltaRadius;

    public void OnTriggerEnter(Collider other) => Notice(other, enters: true);
    public void OnTriggerLeave(Collider other) => Notice(other, enters: false);

    void Notice(Collider other, bool enters)
    {
        if (!canActive || !other.IsOwnHero()) return;
        SetColliderRadius(enters ? RADIUS_DELTA : 0);
        if (batteryType != BatteryType.Common)
            Tool.ProcessRegionWithBatteryDate((batteryData = GetBatteryData() with { isEnter = enters ? Entered : Left }).Value);
        else if (enters) Tool.EnterRegion(Id);
        else Tool.LeaveRegion(Id);
    }
}

/// <param name="isEnter">0 when the hero has entered, 2 when he has left.</param>
public readonly record struct BatteryData(int isEnter, BatteryType batteryType, Transform? transform, EffectData? effectRoot, bool isCameraFollowRootBone);

static class HeroColliders
{
    public static bool IsOwnHero(this Collider other) =>
        other.Alive() && other.Object.Tag == TagConstants.PLAYER
        && other.GetComponent<ColliderSource>() is { } source && RoomMgr.Instance.uxtool.IsMe(source.info.pid);
}
