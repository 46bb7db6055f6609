using System.Globalization;
using System.IO;
using System.Text.Json;

namespace Nerrin.Engine;

/// <summary>
/// Small settings by key, stored in the profile's folder. Main thread only. Changes are written soon, without holding up the game. <see cref="Save"/> is only
/// for what must be on the disk before the game goes on.
/// </summary>
public static class Prefs
{
    static readonly SortedDictionary<string, string> values = new(StringComparer.Ordinal);
    static bool changed;
    static readonly JsonSerializerOptions pretty = new() { WriteIndented = true };

    static string FilePath => Path.Combine(Storage.Folder, "settings.json");

    public static bool HasKey(string key) => values.ContainsKey(key);
    public static string GetString(string key, string missing = "") => values.GetValueOrDefault(key, missing);

    public static int GetInt(string key, int missing = 0) =>
        int.TryParse(values.GetValueOrDefault(key), NumberStyles.Integer, CultureInfo.InvariantCulture, out var n) ? n : missing;

    public static float GetFloat(string key, float missing = 0) =>
        float.TryParse(values.GetValueOrDefault(key), NumberStyles.Float, CultureInfo.InvariantCulture, out var n) ? n : missing;

    public static void SetInt(string key, int value) => SetString(key, value.ToString(CultureInfo.InvariantCulture));
    public static void SetFloat(string key, float value) => SetString(key, value.ToString(CultureInfo.InvariantCulture));

    public static void SetString(string key, string value)
    {
        if (values.TryGetValue(key, out var old) && old == value) return;
        values[key] = value;
        changed = true;
    }

    public static void DeleteKey(string key) => changed |= values.Remove(key);

    /// <summary>Returns once the disk has the settings, or has refused them. The picture stands still until then.</summary>
    public static void Save()
    {
        Step();
        Storage.Finish();
    }

    /// <summary>Called at the end of every frame.</summary>
    internal static void Step()
    {
        if (!changed) return;
        changed = false;
        Storage.WriteSoon(FilePath, JsonSerializer.Serialize(values, pretty));
    }

    internal static void Forget()
    {
        changed = false;
        values.Clear();
    }

    internal static void Load()
    {
        Forget();
        if (!File.Exists(FilePath)) return;
        try
        {
            var stored = JsonSerializer.Deserialize<Dictionary<string, string>>(File.ReadAllText(FilePath)) ?? [];
            foreach (var (key, value) in stored) values[key] = value;
        }
        catch (Exception e) when (e is JsonException or IOException or UnauthorizedAccessException)
        {
            Log.Error($"the settings in '{FilePath}' can't be read: starting afresh, and keeping the old ones next to it", e);
            KeepDamaged();
        }
    }

    static void KeepDamaged()
    {
        try { File.Copy(FilePath, FilePath + ".damaged", overwrite: true); }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException) { Log.Error("the old settings can't be kept either", e); }
    }
}
