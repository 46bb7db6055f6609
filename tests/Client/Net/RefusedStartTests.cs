using System.Diagnostics;
using System.IO;
using System.Threading.Tasks;
using Microsoft.Data.Sqlite;

namespace Nerrin.Client.Tests.Net;

/// <summary>The real program, where nothing that the player does could be saved: it says so instead of letting him play.</summary>
public sealed class RefusedStartTests : IDisposable
{
    const string NewerVersion = "The saved game is of a newer version", CannotBeWritten = "The game can't write its files";

    // Below those that the system hands out.
    static readonly int port = 28000 + Environment.ProcessId % 2000;

    readonly string home = Directory.CreateTempSubdirectory("nerrin").FullName;

    public void Dispose() => Directory.Delete(home, recursive: true);

    [Theory]
    [InlineData(NewerVersion, "")]
    [InlineData(NewerVersion, "--developer --quick 23000104")]
    [InlineData(CannotBeWritten, "")]
    [InlineData(CannotBeWritten, "--play")]
    public async Task Nobody_plays_for_nothing(string reason, string options)
    {
        Assert.SkipUnless(OperatingSystem.IsLinux() && Environment.GetEnvironmentVariable("DISPLAY") != null, "the program needs an X display");
        var save = Path.Combine(Directory.CreateDirectory(Path.Combine(home, "nerrin", "server")).FullName, $"{port}.db");
        using (var file = new SqliteConnection($"Data Source={save};Pooling=False"))
        {
            file.Open();
            using var change = file.CreateCommand();
            change.CommandText = $"PRAGMA user_version = {(reason == NewerVersion ? 2 : 0)}; PRAGMA journal_mode = WAL";
            change.ExecuteNonQuery();
        }
        // As in a folder that can only be read: the log has no place.
        if (reason == CannotBeWritten) Directory.CreateDirectory(save + "-wal");
        var play = Path.Combine(home, "any.play");
        File.WriteAllText(play, "login\n");

        var command = $"exec '{Path.Combine(AppContext.BaseDirectory, "Nerrin")}' --port {port} --size 160x90 {options.Replace("--play", $"--play {play}", StringComparison.Ordinal)} 2>&1";
        using var program = Process.Start(new ProcessStartInfo("sh", ["-c", command])
        {
            Environment = { ["XDG_DATA_HOME"] = home }, RedirectStandardOutput = true,
        })!;
        try
        {
            string? line;
            do line = await program.StandardOutput.ReadLineAsync(TestContext.Current.CancellationToken).AsTask().WaitAsync(TimeSpan.FromMinutes(2), TestContext.Current.CancellationToken);
            while (line != null && !line.Contains(reason, StringComparison.Ordinal) && !line.Contains("server: listening", StringComparison.Ordinal));
            Assert.Contains(reason, line, StringComparison.Ordinal);
        }
        finally
        {
            program.Kill();
            await program.WaitForExitAsync(TestContext.Current.CancellationToken);
        }
    }
}
