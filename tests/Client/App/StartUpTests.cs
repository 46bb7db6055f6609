/*
 * Checks what the client settles before anybody logs in: the server, the asset folders, the
 * graphics quality, the fault screen, the error count and the clock. xUnit builds a new instance
 * for each test case, so each has its own PlayedGame, which Dispose takes down again. Much of what
 * is set here is static, such as MoxMain, Prefs and GameMgr, and would otherwise outlast the test.
 * Some tests call the managers directly, while others first let the game run with Until, WalkIn or
 * Play.
 */
using System.IO;
using Jq.ConfigGen;
using Mox;
using Mox.Engine;
using static Nerrin.Client.Tests.PlayedGame;

namespace Nerrin.Client.Tests.App;

/// <summary>What the client settles before the login.</summary>
public sealed class StartUpTests : IDisposable
{
    readonly PlayedGame game = new();

    public void Dispose()
    {
        MoxMain.DevelopmentServer = "";
        game.Dispose();
    }

    /// <summary>
    /// The rows give what is stored, what is given, what is used and what is stored afterwards. A
    /// given server wins for this run but leaves the stored one alone. In the last row the stored
    /// address equals DevelopmentServer, so it counts as nothing stored and the default replaces
    /// it.
    /// </summary>
    [Theory]
    [InlineData("s2.example", null, "s2.example", "s2.example")]
    [InlineData("s2.example", "given", "given", "s2.example")]
    [InlineData("", null, "default", "default")]
    [InlineData("10.0.0.1", null, "default", "default")]
    public void The_client_uses_the_given_server_or_the_stored_one_or_the_default(string stored, string? given, string used, string storedAfter)
    {
        static string Host(string name) => name == "default" ? "s1." + GameConfig.ServerDomain : name;
        MoxMain.DevelopmentServer = "10.0.0.1";
        MoxMain.GivenServer = new(given, 4000, "");
        Prefs.SetString(PlayerPrefsKeyConstants.LoginIP, stored);
        MoxMain.Instance.InitIPAndPort();
        Assert.Equal((Host(used), 4000), (Data.loginIP, Data.loginPort));
        Assert.Equal(Host(used), Data.luaDataMgr!["accountIp"]);
        Assert.Equal(Host(storedAfter), Prefs.GetString(PlayerPrefsKeyConstants.LoginIP));
    }

    [Fact]
    public void A_game_does_not_pass_its_folders_on_to_the_next_one()
    {
        Boot.Prepare(Storage.Folder, world: Path.GetTempPath());
        Boot.TakeDown();
        Assert.Equal(Shipped, AssetStore.Root);
    }

    [Fact]
    public void An_unknown_quality_counts_as_the_lowest_and_fog_waits_for_the_login()
    {
        game.Until("the stored quality", () => GameMgr.graphicQuality == GraphicQuality.High);
        GameMgr.graphicQuality = (GraphicQuality)7;
        // The number 7 is kept as it is; only its effects are those of the lowest quality.
        Assert.Equal((7, false, false), ((int)GameMgr.graphicQuality, Lighting.WithShadows, Lighting.WithFog));
        GameMgr.graphicQuality = GraphicQuality.Medium;
        Assert.Equal((true, false), (Lighting.WithShadows, Lighting.WithFog));
        game.WalkIn();
        Assert.True(Lighting.WithFog);
    }

    [Fact]
    public void The_reason_why_the_game_cannot_start_fits_in_a_narrow_window()
    {
        Screen.Resize(720, 1280);
        FaultScreen.Show(new NotKeptException(string.Join(' ', Enumerable.Repeat("words", 40)), "/here", new System.IO.IOException()));
        game.Play(0.1);
        var root = Scenes.Find("Fault")!.GetComponent<UIRoot>()!;
        var lines = Scenes.Find("Fault")!.GetComponentsInChildren<Label>(includeInactive: false);
        Assert.NotEmpty(lines);
        // The right edge, position plus half the width, must lie in the right half of the 720
        // pixels.
        Assert.All(lines, line => Assert.InRange(root.ToPixels(line.Transform.Position + Vector3.UnitX * line.Width / 2).X, 360, 720));
    }

    [Fact]
    public void Errors_count_once_whether_the_engine_or_the_game_reports_them()
    {
        var before = LogUtils.errorCount;
        Log.Warning("of the engine");
        Log.Error("of the engine");
        LogUtils.Error("of the game");
        // The warning doesn't count, so three reports add two.
        Assert.Equal(before + 2, LogUtils.errorCount);
        Assert.Equal(2, game.TakeFaults().Length);
    }

    [Fact]
    public void Server_time_runs_on_from_what_the_server_said()
    {
        const int Said = 1_700_000_000;
        Data.SyncTime(Said);
        Assert.InRange(Data.GetClientSeconds(), Said - 0.01, Said + 60);
        Assert.InRange(Data.GetServerDateTime().ToUniversalTime() - DateTime.UnixEpoch.AddSeconds(Said), TimeSpan.FromSeconds(-1), TimeSpan.FromMinutes(1));
    }
}
