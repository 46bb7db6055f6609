using System.IO;
using System.Net;
using System.Net.Sockets;
using System.Text;
using System.Text.RegularExpressions;
using System.Threading.Tasks;
using Jq.ConfigGen;
using Mox.Language;

namespace Nerrin.Client.Tests.Runtime;

/// <summary>Everything that depends on where the player lives.</summary>
public sealed partial class LanguageTests : IDisposable
{
    const string Setting = PlayerPrefsKeyConstants.KEY_PREFERRED_LANGUAGE;

    sealed record Machine(string Language, string Country = "", string Model = "", string System = "") : Platform.IMachine;

    public LanguageTests() => Mox.Boot.TakeDown();

    public void Dispose()
    {
        LanguageString.languageType = LANGUAGE_TYPE.EN;
        Mox.Boot.TakeDown();
    }

    [Theory]
    [InlineData("es-ES", 12, "es")]
    [InlineData("zh-Hans-CN", 10, "zh-Hans")]
    [InlineData("zh_TW", 16, "zh-Hant")]
    [InlineData("pt-BR", 11, "en")]
    public void The_first_start_uses_and_stores_the_systems_language(string tag, int number, string chatCode)
    {
        var machine = Platform.Machine;
        Platform.Machine = new Machine(tag);
        try { Assert.Equal((chatCode, number), (LanguageMgr.Instance.GetLanguageForChat(), Prefs.GetInt(Setting))); }
        finally { Platform.Machine = machine; }
    }

    [Fact]
    public void The_language_list_in_the_settings_shows_the_stored_choice_and_changes_it()
    {
        Prefs.SetInt(Setting, 11);
        GameConfig.Language = "11,12";
        GameConfig.Languagelist = "English,Español";
        var list = LanguageMgr.Instance.m_LanguagePopupList = new SceneObject("list").AddComponent<PopupList>();
        Assert.Equal("English", list.Value);

        list.Value = "Español";
        Assert.Equal((LANGUAGE_TYPE.ES, 12), (LanguageString.languageType, Prefs.GetInt(Setting)));
        LanguageMgr.Instance.SetLanguage("Klingon");
        Assert.Equal(LANGUAGE_TYPE.ES, LanguageString.languageType);
    }

    [Fact]
    public void Every_text_requested_by_number_exists_even_without_the_table_of_texts()
    {
        var asked = Numbers("src/Client", "*.cs").Concat(Numbers("world/scripts", "*.lua")).Distinct().ToList();
        Assert.Contains("1009010", asked);
        var texts = ConfigLoader.LanguageConfigTable;
        (ConfigLoader.LanguageConfigTable, ConfigLoader.LanguageConfigCache) = (null, []);
        try { Assert.DoesNotContain(asked, number => LanguageString.GetLang(number) == ""); }
        finally { ConfigLoader.LanguageConfigTable = texts; }

        static IEnumerable<string> Numbers(string folder, string files) => Directory.GetFiles(Repo.File(folder), files, SearchOption.AllDirectories)
            .SelectMany(file => TextNumber.Matches(File.ReadAllText(file))).Select(number => number.Value);
    }

    /// <summary>The log is in English, and what players read is in the world's texts.</summary>
    [Fact]
    public void The_client_and_the_engine_contain_nothing_in_Chinese()
    {
        var lines = new[] { "src/Client", "src/Engine", "src/Nerrin" }
            .SelectMany(folder => Directory.GetFiles(Repo.File(folder), "*.cs", SearchOption.AllDirectories))
            .SelectMany(file => File.ReadLines(file).Select(line => $"{Path.GetFileName(file)}: {line.Trim()}"));
        Assert.DoesNotContain(lines, line => Chinese.IsMatch(line));
    }

    [GeneratedRegex(@"\p{IsCJKUnifiedIdeographs}")]
    private static partial Regex Chinese { get; }

    [GeneratedRegex("""(?<=")[1-8]\d{6}(?=")|(?<=[ '])[1-8]\d{6}(?=[,'\r\n])""")]
    private static partial Regex TextNumber { get; }

    [Theory]
    [InlineData("""{ "status": "success", "countryCode": "DE" }""", true)]
    [InlineData("""{ "status": "success", "countryCode": "gb" }""", false)]
    [InlineData("""{ "status": "fail", "countryCode": "DE" }""", false)]
    [InlineData("<html>", false)]
    public async Task Consent_is_requested_only_if_the_service_names_a_listed_country(string answer, bool expected)
    {
        using var service = new TcpListener(IPAddress.Loopback, 0);
        service.Start();
        var serving = Task.Run(() =>
        {
            using var caller = service.AcceptSocket();
            caller.Receive(new byte[4096]);
            caller.Send(Encoding.ASCII.GetBytes($"HTTP/1.1 200 OK\r\nContent-Length: {answer.Length}\r\n\r\n{answer}"));
        }, TestContext.Current.CancellationToken);
        GeoIp.Patience = TimeSpan.FromMinutes(1); // a busy machine may be slow to answer itself
        Prefs.SetString(GeoIp.EndpointKey, $"http://{service.LocalEndpoint}/");
        Assert.Equal(expected, GDPRUtils.CheckEuropeCountry());
        await serving.WaitAsync(GeoIp.Patience, TestContext.Current.CancellationToken);
    }
}
