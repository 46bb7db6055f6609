using System.Diagnostics;
using System.IO;
using System.Threading.Tasks;
using Microsoft.Data.Sqlite;

namespace Nerrin.Client.Tests.Net;

/// <summary>The real program, in real time, with a save that is damaged or can't be written: nobody plays on without being told.</summary>
public sealed class HurtSaveTests : WindowTests
{
    const string NewerVersion = "The saved game is from a newer version", CannotBeWritten = "The game can't write its files";

    string Save => Path.Combine(home, "nerrin", "server", $"{port}.db");

    public HurtSaveTests() => Directory.CreateDirectory(Path.GetDirectoryName(Save)!);

    [Theory]
    [InlineData(NewerVersion, "")]
    [InlineData(NewerVersion, "--developer --quick 23000104")]
    [InlineData(CannotBeWritten, "")]
    [InlineData(CannotBeWritten, "--play")]
    public async Task If_nothing_can_be_saved_the_game_does_not_start(string reason, string options)
    {
        Run($"PRAGMA user_version = {(reason == NewerVersion ? 2 : 0)}; PRAGMA journal_mode = WAL");
        // As in a read-only folder, the log can't be created.
        if (reason == CannotBeWritten) Directory.CreateDirectory(Save + "-wal");
        if (options == "--play") options = Play("login");
        // The second window must not wait for a server from the first, which stays open.
        foreach (var profile in new[] { "first", "second" })
            Assert.Contains(reason, await Until(Start($"--profile {profile} {options}"), reason, "server: listening", "joining it"), StringComparison.Ordinal);
    }

    [Fact]
    public async Task A_start_that_fails_after_its_server_has_begun_leaves_no_server_behind()
    {
        // The server can't write its port file, so no other window could find it.
        var portFile = Path.ChangeExtension(Save, "port");
        Directory.CreateDirectory(portFile);
        await Until(Start("--profile first"), "ERROR");
        Directory.Delete(portFile);
        // On another port there would be a second server with the same save.
        Assert.EndsWith($" {port}", await Until(Start("--profile second"), "server: listening"), StringComparison.Ordinal);
    }

    [Fact]
    public async Task A_window_that_takes_over_the_server_says_that_the_save_was_damaged()
    {
        var first = Start("--profile first");
        await Until(first, "server: listening");
        var second = Start("--profile second " + Play("live\nlogin\nwait label MessageBox The saved game couldn't be read"));
        await Until(second, "play: login");
        // The second window takes over within a tenth of a second, so the save is damaged while the first one still holds the port.
        using (var freeze = Process.Start("sh", ["-c", $"kill -STOP {first.Id}"])) await freeze.WaitForExitAsync(TestContext.Current.CancellationToken);
        File.WriteAllText(Save, "no database");
        // Everything that was written may still be in the log.
        File.Delete(Save + "-wal");
        first.Kill();
        Assert.Contains("2 passed, 0 failed", await Until(second, "passed,"), StringComparison.Ordinal);
    }

    void Run(string sql)
    {
        using var file = new SqliteConnection($"Data Source={Save};Pooling=False");
        file.Open();
        using var command = file.CreateCommand();
        command.CommandText = sql;
        command.ExecuteNonQuery();
    }
}
