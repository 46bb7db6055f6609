using System.Text.RegularExpressions;

namespace Mox.Manager;

/// <summary>Which language the game uses: the player's choice or, at the first start, the system's.</summary>
public sealed partial class LanguageMgr : Singleton<LanguageMgr>
{
    const string Setting = PlayerPrefsKeyConstants.KEY_PREFERRED_LANGUAGE;

    // The first of these parts that occurs in the system's language tag, such as "es-MX", chooses the language.
    static readonly (string Part, LANGUAGE_TYPE Language)[] tags =
    [
        ("es", LANGUAGE_TYPE.ES), ("th", LANGUAGE_TYPE.TH), ("tr", LANGUAGE_TYPE.TR), ("ko", LANGUAGE_TYPE.KO),
        ("zh-TW", LANGUAGE_TYPE.TW), ("zh-HK", LANGUAGE_TYPE.TW), ("zh-Hant", LANGUAGE_TYPE.TW), ("zh_TW", LANGUAGE_TYPE.TW),
        ("zh-Hans", LANGUAGE_TYPE.CN), ("zh_CN", LANGUAGE_TYPE.CN), ("zh-CN", LANGUAGE_TYPE.CN),
    ];

    PopupList? languagePopupList;

    /// <summary>The names of the languages that the player can choose, and their numbers in the same order.</summary>
    public List<string> m_LanguageString = [], m_LanguageInt = [];

    public LanguageMgr() => Init();

    public void Init()
    {
        var language = Prefs.GetInt(Setting);
        if (language == 0)
        {
            language = GetLanguageBasedOnUserSystem();
            LogUtils.Debug($"mox system lang:{language}");
            Prefs.SetInt(Setting, language);
        }
        LanguageString.languageType = Data.IsReviewPkg ? LANGUAGE_TYPE.CN : (LANGUAGE_TYPE)language;
        // The interface's texts are written in English, so only other languages need a translation.
        if (LanguageString.languageType != LANGUAGE_TYPE.EN) TranslateLabels();
    }

    static void TranslateLabels() => (Label.NameTranslator, Label.Translator) = (SayGivenNames, LanguageString.Say);

    /// <summary>Translates a player's name only if the server made it up, such as "Survivor 12". Names that players have chosen stay as they are.</summary>
    static string SayGivenNames(string text) => GivenName().Replace(text, name => LanguageString.Say(name.Value));

    [GeneratedRegex(@"\bSurvivor(?= \d)")]
    private static partial Regex GivenName();

    /// <summary>The list of languages in the settings panel. It shows the current language, and changes it when the player picks another.</summary>
    public PopupList? m_LanguagePopupList
    {
        get => languagePopupList;
        set
        {
            var known = languagePopupList.Alive();
            languagePopupList = value;
            if (known || value == null) return;
            FillLists();
            value.Items = [.. m_LanguageString];
            value.Value = ConvertIntToString(Prefs.GetInt(Setting));
            value.onChange.Add(OnLanguageListChange);
        }
    }

    public void OnLanguageListChange()
    {
        if (languagePopupList.Alive()) SetLanguage(languagePopupList.Value);
        else LogUtils.Warn("there is no list to choose a language from");
    }

    public int GetLanguageBasedOnUserSystem()
    {
        var tag = Device.Instance.GetLang();
        LogUtils.Debug($"mox user get local lang:{tag}");
        if (Data.IsReviewPkg) return (int)LANGUAGE_TYPE.CN;
        foreach (var (part, language) in tags)
            if (tag.Contains(part, StringComparison.Ordinal)) return (int)language;
        return (int)LANGUAGE_TYPE.EN;
    }

    void FillLists()
    {
        if (m_LanguageString.Count > 0) return;
        m_LanguageString = GameConfig.Languagelist.Split(',').ToList();
        m_LanguageInt = GameConfig.Language.Split(',').ToList();
    }

    /// <summary>The number of a language, by its name; -1 when it isn't in the list.</summary>
    public int ConvertStringToInt(string languageString)
    {
        var at = m_LanguageString.IndexOf(languageString);
        return at < 0 ? -1 : int.Parse(m_LanguageInt[at], CultureInfo.InvariantCulture);
    }

    public string ConvertIntToString(int languageInt)
    {
        var at = m_LanguageInt.FindIndex(n => int.Parse(n, CultureInfo.InvariantCulture) == languageInt);
        return at < 0 ? "" : m_LanguageString[at];
    }

    public void SetLanguage(string langString)
    {
        FillLists();
        SetLanguage(ConvertStringToInt(langString));
        AIhelpService.Instance?.SetSDKLanguage(langString);
    }

    public void SetLanguage(int langValue)
    {
        if (langValue < 1 || langValue == (int)LanguageString.languageType) return;
        LogUtils.Debug($"mox user set lang:{langValue}");
        LanguageString.languageType = (LANGUAGE_TYPE)langValue;
        TranslateLabels();
        Prefs.SetInt(Setting, langValue);
        Data.playerUnits.TranslateNames();
        EventConstants.MESSAGE_LANGUAGE_CHANGED.Send();
    }

    /// <summary>The code of the player's language in requests to the translation service.</summary>
    public string GetLanguage() => Codes.Request;

    /// <summary>The code of the player's language in the translations that come with chat messages.</summary>
    public string GetLanguageForChat() => Codes.Chat;

    static (string Request, string Chat) Codes => LanguageString.languageType switch
    {
        LANGUAGE_TYPE.CN => ("zh_CN", "zh-Hans"),
        LANGUAGE_TYPE.TW => ("zh_TW", "zh-Hant"),
        LANGUAGE_TYPE.ES => ("es", "es"),
        LANGUAGE_TYPE.TH => ("th", "th"),
        LANGUAGE_TYPE.TR => ("tr", "tr"),
        LANGUAGE_TYPE.KO => ("ko", "ko"),
        _ => ("en", "en"),
    };
}
