using System.Globalization;
using System.IO;
using System.Text.Json;

namespace Nerrin.Engine;

/// <summary>Small settings by key, stored in the profile's folder. Main thread only. Changes are written soon, or at once by <see cref="Save"/>.</summary>
public static class Prefs
{
    static readonly SortedDictionary<string, string> values = new(StringComparer.Ordinal);
    const float Patience = 1;

    static bool changed, isFailing;
    static float unsaved;
    static readonly JsonSerializerOptions pretty = new() { WriteIndented = true };

    // The settings are forgotten when the game is reset. Otherwise the next profile in this process would start with them.
    static Prefs() => GameLoop.Resetting += Forget;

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

    /// <summary>Writes the settings to their file. If the disk is full, they stay in memory, and saving is retried every second.</summary>
    public static void Save()
    {
        if (!changed) return;
        try
        {
            Storage.Write(FilePath, JsonSerializer.Serialize(values, pretty));
            changed = isFailing = false;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            if (!isFailing) Log.Error("the settings can't be saved", e);
            isFailing = true;
        }
    }

    /// <summary>Called in every frame. Saves changes after a second, so that a crash loses no more than the last second's settings.</summary>
    internal static void Step()
    {
        unsaved = changed ? unsaved + Clock.UnscaledDelta : 0;
        if (unsaved < Patience) return;
        unsaved = 0;
        Save();
    }

    static void Forget()
    {
        changed = isFailing = false;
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
