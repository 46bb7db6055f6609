namespace Mox.Engine;

public sealed class Device : Singleton<Device>
{
    const string IdKey = "DeviceId";

    /// <summary>A random id, made at the first start of a profile.</summary>
    public string GetDeviceId()
    {
        if (!Prefs.HasKey(IdKey))
        {
            Prefs.SetString(IdKey, Guid.NewGuid().ToString("N"));
            Prefs.Save();
        }
        return Prefs.GetString(IdKey);
    }

    public string GetAppVersion() => typeof(Device).Assembly.GetName().Version?.ToString(3) ?? "1.0.0";
    public string GetPhoneMode() => Platform.Machine.Model;
    public string GetPhoneVersion() => Platform.Machine.System;
    public int GetPhoneWidth() => Screen.Width;
    public int GetPhoneHeight() => Screen.Height;
    public string GetPackageName() => "nerrin";

    /// <summary>The system's language tag, such as en-US.</summary>
    public string GetLang() => Platform.Machine.Language;

    public string GetCountry() => Platform.Machine.Country;

    /// <summary>Ends the program after this frame.</summary>
    public void QuitGame() => GameLoop.Quit();
}

public static class BatteryUtils
{
    public static void Init() { }
    public static float BatteryLevel => 1;
    public static bool IsBatteryCharge => true;
    public static int BatteryState => 0;
}
