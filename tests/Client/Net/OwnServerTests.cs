extern alias server;
using System.Globalization;
using System.IO;
using System.Net;
using System.Net.Sockets;
using System.Threading.Tasks;
using server::Nerrin.Server;

namespace Nerrin.Client.Tests.Net;

/// <summary>The server that comes with the program, and the player's way to other servers and back.</summary>
public sealed class OwnServerTests : WindowTests
{
    const int Reserved = 80;

    [Theory]
    [InlineData(Reserved, "is reserved by the system: trying another")]
    [InlineData(IPEndPoint.MaxPort, "would join that game")]
    public async Task If_no_port_near_the_wanted_one_is_free_two_windows_still_meet_on_another(int wanted, string why)
    {
        const string FirstFree = "/proc/sys/net/ipv4/ip_unprivileged_port_start";
        Assert.SkipUnless(wanted > Reserved || int.Parse(File.ReadAllText(FirstFree), CultureInfo.InvariantCulture) > 100, "no port is reserved here");
        using var other = wanted > Reserved ? new TcpListener(IPAddress.Loopback, wanted) : null;
        other?.Start();
        // Root can use reserved ports, unless it gives up that right.
        var launcher = Environment.IsPrivilegedProcess ? "setpriv --bounding-set=-net_bind_service --inh-caps=-net_bind_service" : "";

        var first = Start($"--port {wanted} --profile first", launcher);
        Assert.Contains(why, await Until(first, $"port {wanted} "), StringComparison.Ordinal);
        await Until(first, "server: listening");
        var second = Start($"--port {wanted} --profile second " + Play("""
            live
            login
            wait offline
            wait online 60
            wait gone Loading 60
            expect lua Mox.MoxMain.Instance.accountPort == Mox.Engine.GameDataMgr.Instance.loginPort
            """), launcher);
        await Until(second, "play: login");
        first.Kill();
        Assert.Contains("5 passed, 0 failed", await Until(second, "passed,"), StringComparison.Ordinal);
    }

    [Fact]
    public async Task A_player_who_visits_another_server_keeps_his_own_ID_at_home()
    {
        using var other = GameServer.Start(new() { Port = port, Rules = PlayedGame.Rules, Log = _ => { } });
        other.PatchAccount(1, []);
        const string IsNumber = "expect lua Mox.Engine.GameDataMgr.Instance.myId == ";
        await Plays("", "login\n" + IsNumber + 1);
        await Plays($"--server localhost:{port}", "wait Login/Card/NewPlayer\nclick Login/Card/NewPlayer\nclick MessageBox/Yes\nwait hero\n" + IsNumber + 2);
        await Plays("", "wait Login\nexpect lua #require('Mox/Manager/Logins').Players() == 1\nlogin\n" + IsNumber + 1 + "\nexpect lua not Engine.Prefs.SetString('LoginIP', 'localhost')\nexpect lua not Engine.Prefs.Save()");
        // The address may also come from the settings.
        await Plays("", "live\nwait Login\nexpect lua Mox.Engine.GameDataMgr.Instance.LoginUid == 2");

        async Task Plays(string options, string steps) => Assert.Contains(" 0 failed", await Until(Start($"{options} {Play(steps)}"), "FAILED", "passed,"), StringComparison.Ordinal);
    }
}
