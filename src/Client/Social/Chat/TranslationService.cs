using System.Text.Json;

namespace Mox.Chat;

/// <summary>Sends texts to the outside translation service, and reads its answers.</summary>
static class TranslationService
{
    /// <summary>The settings for the service's address and for the game's id there. Without an address, nothing is translated.</summary>
    public const string HostKey = "TranslateHost", AppIdKey = "TranslateAppId";

    const string Translated = "2000", TokenStale = "4011", PlatformCode = "40";

    static readonly DateTimeOffset _1970_DateTime = DateTimeOffset.UnixEpoch;

    public static float Patience { get; set; } = 10;
    public static bool IsSet => Host != "";

    static string Host => Prefs.GetString(HostKey).Trim().TrimEnd('/');
    static string APPID => Prefs.GetString(AppIdKey);
    static string m_TranslateUrl => (Host.Contains("://", StringComparison.Ordinal) ? "" : "https://") + Host + "/api/v3";

    /// <summary>Sends a text to be translated. Null if no service is set.</summary>
    public static HttpAnswer? Post(string text, string token)
    {
        if (!IsSet) return null;
        var time = Convert.ToInt64((Clock.Wall.GetUtcNow() - _1970_DateTime).TotalMilliseconds).ToString(CultureInfo.InvariantCulture);
        var language = LanguageMgr.Instance.GetLanguage();
        return Http.Post(m_TranslateUrl,
        [
            new("appid", APPID), new("sc", text), new("tf", language), new("t", time), new("token", token), new("pf", PlatformCode),
            new("sign", EncryptUtil.StringToMD5(time + token + language + text)),
        ], Patience);
    }

    /// <summary>Reads the translation. Returns no text if the answer can't be understood.</summary>
    public static (string? Text, bool IsTokenStale) Read(HttpAnswer answer)
    {
        Log.Info($"translate result:{answer.Text}");
        try
        {
            var reply = JsonElement.Parse(answer.Text);
            var code = reply.GetProperty("code").ToString();
            if (code != Translated) return (null, code == TokenStale);
            var content = JsonElement.Parse(TextOf(reply, "result")).GetProperty("content");
            var text = TextOf(content.ValueKind == JsonValueKind.Array ? content[0] : content, "translateMsg").TrimStart();
            Log.Info(text);
            return (text, false);
        }
        catch (Exception e) when (e is JsonException or KeyNotFoundException or InvalidOperationException or IndexOutOfRangeException)
        {
            Log.Warning($"a chat line couldn't be translated: {answer.Error ?? "the service's answer makes no sense"}");
            return (null, false);
        }
    }

    static string TextOf(JsonElement element, string key) => element.GetProperty(key).GetString() ?? throw new KeyNotFoundException(key);
}
