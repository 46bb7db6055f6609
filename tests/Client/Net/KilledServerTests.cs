extern alias server;
using System.Diagnostics;
using System.IO;
using System.Text.Json.Nodes;
using System.Threading.Tasks;
using common;
using Mox.Network;
using response;
using server::Nerrin.Server;

namespace Nerrin.Client.Tests.Net;

/// <summary>The real program in a process of its own, in real time, ended without a chance to save.</summary>
public sealed class KilledServerTests : IDisposable
{
    const int Customer = 7, Box = 6211, Price = 15, Gold = 1_000_000;
    static readonly TimeSpan MostLost = TimeSpan.FromSeconds(5);

    readonly string home = Directory.CreateTempSubdirectory("nerrin").FullName;
    Process? program, desktop;

    public void Dispose()
    {
        Kill();
        desktop?.Kill();
        desktop?.Dispose();
        Directory.Delete(home, recursive: true);
    }

    [Fact]
    public async Task A_kill_during_purchases_loses_five_seconds_at_most_and_none_is_half_done_or_doubled()
    {
        Assert.SkipUnless(OperatingSystem.IsLinux() && Environment.GetEnvironmentVariable("DISPLAY") != null, "the program needs an X display");
        var port = OpenAccount();
        var (surely, atMost) = (0, 0);
        foreach (var seconds in new[] { 6.1, 0.3, 0 })
        {
            await Start(port);
            using var customer = await Peer.Connect(port);
            var bought = Boxes(await customer.LogIn(Customer));
            Assert.InRange(bought, surely, atMost);

            var answers = new List<TimeSpan>();
            for (var watch = Stopwatch.StartNew(); watch.Elapsed.TotalSeconds < seconds; answers.Add(watch.Elapsed))
            {
                await Task.Delay(10, TestContext.Current.CancellationToken);
                await Buy(customer);
                await customer.Expect<PayResponse>(ClientRequestId.PAY_DIAMONDS);
            }
            // This purchase is on its way when the server is killed.
            await Buy(customer);
            Kill();
            (surely, atMost) = (bought + answers.Count(at => answers[^1] - at > MostLost), bought + answers.Count + 1);
        }
        Assert.Empty(Directory.GetFiles(home, "*.broken*", SearchOption.AllDirectories));
    }

    /// <summary>The player presses Ctrl+C, shuts the machine down, closes the terminal, or logs out of his desktop.</summary>
    [Fact]
    public async Task Ending_the_program_from_outside_loses_nothing()
    {
        Assert.SkipUnless(OperatingSystem.IsLinux() && Environment.GetEnvironmentVariable("DISPLAY") != null, "the program needs an X display");
        var port = OpenAccount();
        var bought = 0;
        desktop = Process.Start(new ProcessStartInfo("Xvfb", "-displayfd 1 -nolisten tcp") { RedirectStandardOutput = true, RedirectStandardError = true })!;
        var display = $":{await desktop.StandardOutput.ReadLineAsync(TestContext.Current.CancellationToken)}";
        foreach (var (signal, code) in new[] { ("INT", 130), ("TERM", 143), ("HUP", 129), ("", 1) })
        {
            await Start(port, display);
            using var customer = await Peer.Connect(port);
            Assert.Equal(bought++, Boxes(await customer.LogIn(Customer)));
            await Buy(customer);
            await customer.Expect<PayResponse>(ClientRequestId.PAY_DIAMONDS);
            // Sent twice, as by a player who can't wait.
            using (Process.Start("sh", ["-c", signal == "" ? $"kill {desktop.Id}" : $"kill -{signal} {program!.Id}; kill -{signal} {program.Id}"])) { }
            Assert.True(program!.WaitForExit(TimeSpan.FromMinutes(1)));
            Assert.Equal(code, program.ExitCode);
        }
        await Start(port);
        using var last = await Peer.Connect(port);
        Assert.Equal(bought, Boxes(await last.LogIn(Customer)));
    }

    static Task Buy(Peer customer) => customer.Send(ClientRequestId.PAY_DIAMONDS, new IntInfo { value = Box });

    /// <summary>Purse, counter and the shop's books must tell the same story.</summary>
    static int Boxes(LoginResponse login)
    {
        var boxes = login.payInfoList.SelectMany(record => record.items).Sum(item => item.itemCount);
        Assert.Equal((Gold - boxes * Price, boxes), (login.profile!.freeGold, login.exechangeList.Single(offer => offer.id == Box).currentTimes));
        return boxes;
    }

    /// <summary>Creates the customer's account, and returns the port whose save holds it.</summary>
    int OpenAccount()
    {
        var file = Path.Combine(home, "first.db");
        var server = GameServer.Start(new() { Port = 0, Rules = PlayedGame.Rules, StateFile = file, Log = _ => { } });
        server.PatchAccount(Customer, new() { ["Saved"] = new JsonObject { ["Bag"] = new JsonObject { ["FreeGold"] = Gold } } });
        server.Stop();
        // Below the ports that the system hands out: another test may get one of those while the program is down.
        var port = 30000 + Environment.ProcessId % 2000;
        File.Move(file, Path.Combine(Directory.CreateDirectory(Path.Combine(home, "nerrin", "server")).FullName, $"{port}.db"));
        return port;
    }

    async Task Start(int port, string? display = null)
    {
        var listening = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
        // If the tests run in the background they may ignore some signals, and the program would inherit that.
        program = Process.Start(new ProcessStartInfo("env", ["--default-signal", Path.Combine(AppContext.BaseDirectory, "Nerrin"), "--port", $"{port}", "--size", "160x90"])
        {
            Environment = { ["XDG_DATA_HOME"] = home, ["DISPLAY"] = display ?? Environment.GetEnvironmentVariable("DISPLAY") }, RedirectStandardOutput = true,
        })!;
        program.OutputDataReceived += (_, line) =>
        {
            if (line.Data == null) listening.TrySetException(new IOException("the program has ended before its server listened"));
            else if (line.Data.Contains("server: listening", StringComparison.Ordinal)) listening.TrySetResult();
        };
        program.BeginOutputReadLine();
        await listening.Task.WaitAsync(TimeSpan.FromMinutes(2), TestContext.Current.CancellationToken);
    }

    void Kill()
    {
        program?.Kill();
        program?.WaitForExit();
        program?.Dispose();
        program = null;
    }
}
