using System.IO;

namespace Nerrin.World.Panels;

/// <summary>The common sheet of sprites consists of Common.sprites and every Common.NAME.sprites beside it, so that features can add signs of their own.</summary>
static class Sprites
{
    public const string Sheet = "Res/UI/Common.sprites";

    public static bool IsCommon(string asset) => asset.StartsWith("Res/UI/Common.") && asset.EndsWith(".sprites");

    public static Node Read(Job job)
    {
        var all = new Node(Sheet, 1).Object();
        foreach (var file in job.Files(Path.Combine("assets", "Res", "UI"), "Common*.sprites"))
            foreach (var (name, sprite) in Node.Read(file).Members)
                if (!all.Members.TryAdd(name, sprite)) throw new Slip(sprite, $"the sprite '{name}' is already in {all[name]!.File}");
        return all;
    }
}
