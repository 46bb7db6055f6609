using System.Globalization;
using System.Linq;
using Mox.Language;

namespace Mox.Manager;

/// <summary>Which language the game shows: the player's choice, or at a first start the system's.</summary>
public sealed partial class LanguageMgr : Singleton<LanguageMgr>
{
    /// <summary>Display names and numbers of the languages on offer, side by side.</summary>
    public List<string> m_LanguageString = [], m_LanguageInt = [];

    public LanguageMgr() => Init();

    public void Init()
    {
        var language = Prefs.GetInt(PlayerPrefsKeyConstants.KEY_PREFERRED_LANGUAGE);
        if (language == 0)
        {
            language = GetLanguageBasedOnUserSystem();
            LogUtils.Debug($"mox system lang:{language}");
            Prefs.SetInt(PlayerPrefsKeyConstants.KEY_PREFERRED_LANGUAGE, language);
        }
        Current = GameDataMgr.Instance.IsReviewPkg ? (int)LANGUAGE_TYPE.CN : language;
    }

    static int Current { get => (int)LanguageString.languageType; set => LanguageString.languageType = (LANGUAGE_TYPE)value; }

    PopupList? languagePopupList;

    /// <summary>The list of the settings panel. The first one after a panel was made shows the stored choice and tells of changes.</summary>
    public PopupList? m_LanguagePopupList
    {
        get => languagePopupList;
        set
        {
            var known = languagePopupList.Alive();
            languagePopupList = value;
            if (known || value == null) return;
            FillLists();
            value.Value = ConvertIntToString(Prefs.GetInt(PlayerPrefsKeyConstants.KEY_PREFERRED_LANGUAGE));
            value.onChange.Add(OnLanguageListChange);
        }
    }

    public void OnLanguageListChange()
    {
        if (languagePopupList.Alive()) SetLanguage(languagePopupList.Value);
        else LogUtils.Warn("[Language] Init First");
    }

    static readonly (string Part, LANGUAGE_TYPE Language)[] tags =
    [
        ("es", LANGUAGE_TYPE.ES), ("th", LANGUAGE_TYPE.TH), ("tr", LANGUAGE_TYPE.TR), ("ko", LANGUAGE_TYPE.KO),
        ("zh-TW", LANGUAGE_TYPE.TW), ("zh-HK", LANGUAGE_TYPE.TW), ("zh-Hant", LANGUAGE_TYPE.TW), ("zh_TW", LANGUAGE_TYPE.TW),
        ("zh-Hans", LANGUAGE_TYPE.CN), ("zh_CN", LANGUAGE_TYPE.CN), ("zh-CN", LANGUAGE_TYPE.CN),
    ];

    public int GetLanguageBasedOnUserSystem()
    {
        var tag = Device.Instance.GetLang();
        LogUtils.Debug($"mox user get local lang:{tag}");
        if (GameDataMgr.Instance.IsReviewPkg) return (int)LANGUAGE_TYPE.CN;
        foreach (var (part, language) in tags) if (tag.Contains(part, StringComparison.Ordinal)) return (int)language;
        return (int)LANGUAGE_TYPE.EN;
    }

    void FillLists()
    {
        if (m_LanguageString.Count > 0) return;
        m_LanguageString = GameConfig.Languagelist.Split(',').ToList();
        m_LanguageInt = GameConfig.Language.Split(',').ToList();
    }

    /// <summary>-1 for a name that is not in the list.</summary>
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
        if (langValue < 1 || langValue == Current) return;
        LogUtils.Debug($"mox user set lang:{langValue}");
        Current = langValue;
        Prefs.SetInt(PlayerPrefsKeyConstants.KEY_PREFERRED_LANGUAGE, langValue);
        Prefs.Save();
    }

    /// <summary>The code under which a translation is asked for.</summary>
    public string GetLanguage() => (LANGUAGE_TYPE)Current switch { LANGUAGE_TYPE.CN => "zh_CN", LANGUAGE_TYPE.TW => "zh_TW", _ => Plain };

    /// <summary>The code under which chat messages carry their translation.</summary>
    public string GetLanguageForChat() => (LANGUAGE_TYPE)Current switch { LANGUAGE_TYPE.CN => "zh-Hans", LANGUAGE_TYPE.TW => "zh-Hant", _ => Plain };

    static string Plain => (LANGUAGE_TYPE)Current switch
    {
        LANGUAGE_TYPE.ES => "es", LANGUAGE_TYPE.TH => "th", LANGUAGE_TYPE.TR => "tr", LANGUAGE_TYPE.KO => "ko", _ => "en",
    };
}
