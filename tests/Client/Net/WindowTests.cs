using System.Diagnostics;
using System.IO;
using System.Threading.Tasks;

namespace Nerrin.Client.Tests.Net;

/// <summary>For tests of the real program, in real time: as many windows as they want, whose data lies in one folder.</summary>
public abstract class WindowTests : IDisposable
{
    protected readonly string home = Directory.CreateTempSubdirectory("nerrin").FullName;
    readonly List<Process> programs = [];

    // Below the ports that the system hands out.
    protected readonly int port = 28000 + Environment.ProcessId % 2000;

    protected WindowTests() =>
        Assert.SkipUnless(OperatingSystem.IsLinux() && Environment.GetEnvironmentVariable("DISPLAY") != null, "the program needs an X display");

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

    protected string Play(string steps)
    {
        var file = Path.Combine(home, "any.play");
        File.WriteAllText(file, steps + "\n");
        return $"--play {file} --shots {home}";
    }

    /// <param name="launcher">A command that starts the program, with different rights.</param>
    protected Process Start(string options, string launcher = "")
    {
        var command = $"exec {launcher} '{Path.Combine(AppContext.BaseDirectory, "Nerrin")}' --port {port} --size 320x180 {options} 2>&1";
        programs.Add(Process.Start(new ProcessStartInfo("sh", ["-c", command]) { Environment = { ["XDG_DATA_HOME"] = home }, RedirectStandardOutput = true })!);
        return programs[^1];
    }

    /// <summary>The next line that contains one of these texts.</summary>
    protected static async Task<string> Until(Process program, params string[] words)
    {
        var patience = TimeSpan.FromMinutes(3);
        while (await program.StandardOutput.ReadLineAsync(TestContext.Current.CancellationToken).AsTask().WaitAsync(patience, TestContext.Current.CancellationToken) is { } line)
            if (Array.Exists(words, word => line.Contains(word, StringComparison.Ordinal))) return line;
        throw new IOException($"the program has ended without a word of {string.Join(" or ", words)}");
    }
}
