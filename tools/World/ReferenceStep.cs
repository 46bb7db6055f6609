using System.IO;
using System.Linq;
using Nerrin.World.Panels;

namespace Nerrin.World;

/// <summary>Runs last, when everything is packed: checks that every file that a scene, template or panel names by its path exists.</summary>
public static class ReferenceStep
{
    static readonly string[] trees = [".prefab", ".mat", ".scene", ".anim"];

    public static string Run(Job job)
    {
        // After a fault little has been packed, so nearly every reference would seem wrong.
        if (job.Faults.Count > 0) return "";
        var count = 0;
        var files = job.Files("assets", "*").Where(file => trees.Contains(Path.GetExtension(file)));
        foreach (var file in files.Concat(job.Files("scenes", "*.json")).Concat(job.Files("panels", "*.json")))
            PanelStep.Guarded(job, () =>
            {
                foreach (var node in Node.Read(file).All())
                {
                    count++;
                    if (node.Text is { } path && path.StartsWith("Res/") && Path.HasExtension(path)) Expect(job, node, path);
                    foreach (var entry in node["scatter"]?.Several ?? [])
                        foreach (var model in entry["of"]!.Several.Append(entry["leaves"]).OfType<Node>())
                            Expect(job, model, model.Word.Contains('/') ? model.Word : $"Res/Models/{model.Word}.glb");
                }
            });
        return $"{count} values";
    }

    /// <summary>Reports a path without a file. A model's file also contains its mesh and its clips, and an image can be used as a texture.</summary>
    static void Expect(Job job, Node at, string path)
    {
        string[] files = [path, .. ((string[])[".glb", ".png", ".jpg"]).Select(kind => Path.ChangeExtension(path, kind))];
        if (!files.Any(file => job.Has(AssetStep.Packed(file)))) job.Fault(at.File, at.Line, $"there is no {path}");
    }
}
