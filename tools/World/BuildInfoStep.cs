using System.IO;

namespace Nerrin.World;

/// <summary>Writes two lines that say which build of the program and of the world this is.</summary>
public static class BuildInfoStep
{
    public static string Run(Job job)
    {
        var path = Path.Combine(job.Source, "info.txt");
        var lines = File.Exists(path) ? File.ReadAllLines(path) : [];
        if (lines.Length < 2) job.Fault(path, 1, "must hold two lines: the number of the build and that of the content");
        else job.Write("info.txt", $"{lines[0]}\n{lines[1]}\n");
        return string.Join(", ", lines);
    }
}
