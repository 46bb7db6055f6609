using System.Diagnostics;
using System.IO;
using System.Threading.Tasks;
using Microsoft.Data.Sqlite;

namespace Nerrin.Client.Tests.Net;

/// <summary>The real program, in real time, with a save that is damaged or can't be written: nobody plays on without having read so.</summary>
public sealed class HurtSaveTests : IDisposable
{
    const string NewerVersion = "The saved game is of a newer version", CannotBeWritten = "The game can't write its files";

    readonly string home = Directory.CreateTempSubdirectory("nerrin").FullName;
    readonly List<Process> programs = [];

    // Below those that the system hands out.
    readonly int port = 28000 + Environment.ProcessId % 2000;

    string Save => Path.Combine(home, "nerrin", "server", $"{port}.db");

    public HurtSaveTests()
    {
        Assert.SkipUnless(OperatingSystem.IsLinux() && Environment.GetEnvironmentVariable("DISPLAY") != null, "the program needs an X display");
        Directory.CreateDirectory(Path.GetDirectoryName(Save)!);
    }

    public void Dispose()
    {
        foreach (var program in programs)
        {
            program.Kill();
            program.WaitForExit();
            program.Dispose();
        }
        Directory.Delete(home, recursive: true);
    }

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
        var program = Start(options == "--play" ? Play("login") : options);
        Assert.Contains(reason, await Until(program, reason, "server: listening"), StringComparison.Ordinal);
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

    string Play(string steps)
    {
        var file = Path.Combine(home, "any.play");
        File.WriteAllText(file, steps + "\n");
        return $"--play {file} --shots {home}";
    }

    Process Start(string options)
    {
        var command = $"exec '{Path.Combine(AppContext.BaseDirectory, "Nerrin")}' --port {port} --size 320x180 {options} 2>&1";
        programs.Add(Process.Start(new ProcessStartInfo("sh", ["-c", command]) { Environment = { ["XDG_DATA_HOME"] = home }, RedirectStandardOutput = true })!);
        return programs[^1];
    }

    /// <summary>The next line that has one of these words.</summary>
    static async Task<string> Until(Process program, params string[] words)
    {
        var patience = TimeSpan.FromMinutes(3);
        while (await program.StandardOutput.ReadLineAsync(TestContext.Current.CancellationToken).AsTask().WaitAsync(patience, TestContext.Current.CancellationToken) is { } line)
            if (Array.Exists(words, word => line.Contains(word, StringComparison.Ordinal))) return line;
        throw new IOException($"the program has ended without a word of {string.Join(" or ", words)}");
    }
}
