using System.Diagnostics;
using System.IO;
using System.Threading.Tasks;
using Microsoft.Data.Sqlite;

namespace Nerrin.Client.Tests.Net;

/// <summary>The real program, in real time, with a save that is damaged or can't be written: nobody plays on without having read so.</summary>
public sealed class HurtSaveTests : WindowTests
{
    const string NewerVersion = "The saved game is of a newer version", CannotBeWritten = "The game can't write its files";

    string Save => Path.Combine(home, "nerrin", "server", $"{port}.db");

    public HurtSaveTests() => Directory.CreateDirectory(Path.GetDirectoryName(Save)!);

    [Theory]
    [InlineData(NewerVersion, "")]
    [InlineData(NewerVersion, "--developer --quick 23000104")]
    [InlineData(CannotBeWritten, "")]
    [InlineData(CannotBeWritten, "--play")]
    public async Task Where_nothing_could_be_saved_the_game_does_not_start(string reason, string options)
    {
        Run($"PRAGMA user_version = {(reason == NewerVersion ? 2 : 0)}; PRAGMA journal_mode = WAL");
        // As in a folder that can only be read: the log has no place.
        if (reason == CannotBeWritten) Directory.CreateDirectory(Save + "-wal");
        if (options == "--play") options = Play("login");
        // The second window must not wait for a server of the first one, which stays open.
        foreach (var profile in new[] { "first", "second" })
            Assert.Contains(reason, await Until(Start($"--profile {profile} {options}"), reason, "server: listening", "joining it"), StringComparison.Ordinal);
    }

    [Fact]
    public async Task A_start_that_fails_after_its_server_began_leaves_none_behind()
    {
        // No other window could find the server.
        var portFile = Path.ChangeExtension(Save, "port");
        Directory.CreateDirectory(portFile);
        await Until(Start("--profile first"), "ERROR");
        Directory.Delete(portFile);
        // On another port it would be a second server with the same save.
        Assert.EndsWith($" {port}", await Until(Start("--profile second"), "server: listening"), StringComparison.Ordinal);
    }

    [Fact]
    public async Task Who_takes_the_server_over_reads_that_the_save_was_damaged()
    {
        var first = Start("--profile first");
        await Until(first, "server: listening");
        var second = Start("--profile second " + Play("live\nlogin\nwait label MessageBox The saved game was damaged"));
        await Until(second, "play: login");
        // The second one takes over within a tenth of a second, so the save is damaged while the first one still holds the port.
        using (var freeze = Process.Start("sh", ["-c", $"kill -STOP {first.Id}"])) await freeze.WaitForExitAsync(TestContext.Current.CancellationToken);
        File.WriteAllText(Save, "no database");
        // All that was written may still be in the log.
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
