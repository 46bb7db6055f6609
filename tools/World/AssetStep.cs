using System;
using System.IO;

namespace Nerrin.World;

/// <summary>Copies behaviour trees and other files that need no changes. The game finds each by its lower-case path.</summary>
public static class AssetStep
{
    public static string Run(Job job)
    {
        var count = 0;
        foreach (var (folder, into) in (ReadOnlySpan<(string, string)>)[("assets", ""), ("trees", "Res/Trees/")])
            foreach (var file in job.Files(folder, "*"))
            {
                var name = Path.GetRelativePath(Path.Combine(job.Source, folder), file).Replace('\\', '/');
                if (Panels.Sprites.IsCommon(name)) continue;
                if (Path.GetExtension(name) is ".prefab" or ".mat" or ".scene" or ".anim" or ".tex") JsonCheck.Run(job, file);
                if (Path.GetExtension(name) == ".xml") XmlCheck.Run(job, file);
                job.Write(Packed(into + name), File.ReadAllBytes(file));
                count++;
            }
        return $"{count} files";
    }

    /// <summary>The packaged file of an asset path.</summary>
    public static string Packed(string path) => path.ToLowerInvariant() + ".bundle";
}
