using System.Collections.Concurrent;
using System.Collections.Specialized;
using System.IO;
using System.Net;
using System.Net.Sockets;
using System.Security.Cryptography;
using System.Text;
using System.Threading;
using System.Threading.Tasks;
using System.Web;
using common;
using Mox.Chat;

namespace Nerrin.Client.Tests.Social;

/// <summary>Translations from a service on loopback.</summary>
public sealed class TranslationTests : SocialGame
{
    const string Good = """{ "code": 2000, "result": "{ \"content\": [ { \"translateMsg\": \"  good day\" } ] }" }""";

    readonly TcpListener service = new(IPAddress.Loopback, 0);
    readonly ConcurrentQueue<(string Head, NameValueCollection Form)> posts = [];
    /// <summary>Null keeps the client waiting.</summary>
    volatile string? answer = Good;

    public TranslationTests()
    {
        service.Start();
        _ = Task.Run(Serve);
        Prefs.SetString(TranslationService.HostKey, $"http://{service.LocalEndpoint}");
        Prefs.SetString(TranslationService.AppIdKey, "42");
        Chat.ReceiveOwerCountryData(new ChatMessage { uid = 9, name = "Stranger", content = "buen día & más ", ts = 1 });
    }

    public override void Dispose()
    {
        service.Dispose();
        TranslationService.Patience = 10;
        base.Dispose();
    }

    async Task Serve()
    {
        while (true)
        {
            using var client = await service.AcceptTcpClientAsync();
            var reader = new StreamReader(client.GetStream());
            var (head, length) = (await reader.ReadLineAsync(), 0);
            while (await reader.ReadLineAsync() is { Length: > 0 } header)
                if (header.Split(": ") is ["Content-Length", var digits]) length = int.Parse(digits, null);
            var form = new char[length];
            await reader.ReadBlockAsync(form);
            posts.Enqueue((head ?? "", HttpUtility.ParseQueryString(new string(form))));
            if (answer is { } text) await client.GetStream().WriteAsync(Encoding.UTF8.GetBytes($"HTTP/1.1 200 OK\r\nConnection: close\r\n\r\n{text}"));
            else await reader.ReadToEndAsync();
        }
    }

    /// <summary>The service runs in real time, whatever the game's clock says.</summary>
    void UntilReally(Func<bool> condition) => Assert.True(SpinWait.SpinUntil(() =>
    {
        game.Frame(0.001f);
        return condition();
    }, TimeSpan.FromMinutes(1)));

    void Order()
    {
        Chat.TranslateMessage("order", Chat.All_Country_ChatData[0].Message);
        Assert.Single(Chat.m_translateOrders);
        UntilReally(() => Chat.m_translateOrders.Count == 0);
    }

    [Fact]
    public void The_button_posts_a_signed_form_and_the_answer_shows_under_the_message()
    {
        TranslationService.Patience = 60;
        game.Click("ChatButton");
        game.Play(0.2);
        game.Click("Content/Line1/1");
        UntilReally(() => Chat.All_Country_ChatData[0].TranslateMessage == "good day");
        game.UntilText("good day", "Line1/Translation");

        var (head, form) = Assert.Single(posts);
        Assert.StartsWith("POST /api/v3 ", head, StringComparison.Ordinal);
        Assert.Equal("appid sc tf t token pf sign", string.Join(' ', form.AllKeys));
        Assert.Equal(("42", "buen día & más ", "en", "40"), (form["appid"], form["sc"], form["tf"], form["pf"]));
        Assert.NotEqual("", form["token"]);
        Assert.Equal(Convert.ToHexStringLower(MD5.HashData(Encoding.UTF8.GetBytes($"{form["t"]}{form["token"]}enbuen día & más"))), form["sign"]);
    }

    [Fact]
    public void A_translation_service_that_fails_or_dawdles_affects_only_that_request()
    {
        string[] rubbish =
        [
            "", "<html>", "[]", """{ "code": 500 }""", """{ "code": "2000" }""", """{ "code": 2000, "result": 5 }""",
            """{ "code": 2000, "result": "{ \"content\": [] }" }""", """{ "code": 2000, "result": "{ \"content\": { \"translateMsg\": 1 } }" }""",
        ];
        foreach (var text in rubbish)
        {
            answer = text;
            Order();
        }
        (answer, TranslationService.Patience) = (null, 0.3f);
        Order();
        service.Stop();
        Order();
        Prefs.DeleteKey(TranslationService.HostKey);
        Chat.TranslateMessage("nobody to ask", "hm");
        Assert.Empty(Chat.m_translateOrders);
        Assert.Equal("", Chat.All_Country_ChatData[0].TranslateMessage);
    }

    [Fact]
    public void A_stale_token_is_renewed_once_per_request()
    {
        answer = """{ "code": "4011" }""";
        var results = 0;
        void Count(LogLevel level, string text, Exception? e) => results += text.StartsWith("translate result:", StringComparison.Ordinal) ? 1 : 0;
        Log.Written += Count;
        Order();
        UntilReally(() => results == 2);
        game.Play(1);
        answer = Good;
        Order();
        Log.Written -= Count;
        Assert.Equal("good day", Chat.All_Country_ChatData[0].TranslateMessage);
        var tokens = posts.Select(post => post.Form["token"]).ToArray();
        Assert.Equal((3, 2), (tokens.Length, tokens.Distinct().Count()));
    }
}
