/// <summary>Battery, clock and network in one strip.</summary>
public sealed class DeviceStatusPanel : Component
{
    const float defaultUpdateInterval = 0.5f;
    static readonly Color green = new(0, 1, 0), red = new(1, 0, 0);

    public Sprite? batteryBar, charging, inetSprite;
    public Label? timeLabel;
    public float updateInterval = defaultUpdateInterval;

    /// <summary>Seconds until the strip is refreshed.</summary>
    float elapsed = defaultUpdateInterval;

    public override void Awake()
    {
        // With an interval of zero or less, the countdown would run out in every frame, and the
        // strip would be refreshed each time.
        if (updateInterval <= 0) updateInterval = defaultUpdateInterval;
    }

    public override void FrameStep()
    {
        // Counts down by the time of each frame. The first refresh comes after the default half
        // second, whatever updateInterval is.
        if ((elapsed -= Clock.Delta) > 0) return;
        elapsed = updateInterval;
        charging?.Object.SetActive(BatteryUtils.IsBatteryCharge);
        batteryBar?.Color = BatteryUtils.IsBatteryCharge ? green : Color.White;
        batteryBar?.FillAmount = BatteryUtils.BatteryLevel;
        // The invariant culture keeps the colon, which other cultures may replace with their own
        // separator.
        timeLabel?.Text = Clock.Wall.GetLocalNow().ToString("HH:mm", CultureInfo.InvariantCulture);
        ShowNetwork(Platform.Machine.Network);
    }

    void ShowNetwork(Reachability network)
    {
        // An unknown state is logged at each refresh and gets the sign for no signal, but in
        // white, since only None is red.
        if (!Enum.IsDefined(network)) LogUtils.Warn($"there is no sign for the network state {network}");
        inetSprite?.SpriteName = network switch { Reachability.Carrier => "carrier", Reachability.Local => "wifi", _ => "no_signal" };
        inetSprite?.Color = network == Reachability.None ? red : Color.White;
    }
}
