using System.IO;

namespace Nerrin.World;

/// <summary>Copies the scripts as they are.</summary>
public static class ScriptStep
{
    public static string Run(Job job)
    {
        var count = 0;
        foreach (var file in job.Files("scripts", "*"))
        {
            var name = Path.GetRelativePath(Path.Combine(job.Source, "scripts"), file).Replace('\\', '/');
            job.Write($"LuaScript/{name}", File.ReadAllBytes(file));
            count++;
        }
        return $"{count} files";
    }
}
