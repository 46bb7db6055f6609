using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using System.Security.Cryptography;
using System.Text;

namespace Nerrin.World;

/// <summary>Keeps files made by earlier runs in a folder beside the packed one. Making all models again would take up most of every build.</summary>
/// <param name="maker">The folder of tools/World whose code makes the files. When that code changes, all of them are made again.</param>
sealed class Shelf(Job job, string maker)
{
    readonly string folder = Directory.CreateDirectory(Path.Combine(job.Output + ".made", maker)).FullName;
    readonly string code = CodeOf(Path.Combine(job.Source, "..", "tools", "World", maker));

    static string CodeOf(string folder) => Directory.Exists(folder)
        ? string.Concat(Directory.GetFiles(folder, "*.cs").Order(StringComparer.Ordinal).Select(File.ReadAllText))
        : $"{typeof(Shelf).Module.ModuleVersionId}";

    /// <summary>
    /// The files for these sources. They are made only if the same code hasn't already made them from the same sources. May be called on any thread.
    /// </summary>
    /// <param name="settings">Anything else that affects the files.</param>
    public Dictionary<string, byte[]> Take(string name, IEnumerable<string> sources, Func<Dictionary<string, byte[]>> make, string settings = "")
    {
        var all = string.Concat(sources.Select(File.ReadAllText)) + settings + code;
        var (key, file) = (Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(all))), Path.Combine(folder, name));
        if (File.Exists(file))
        {
            using var kept = new BinaryReader(File.OpenRead(file));
            if (kept.ReadString() == key) return Enumerable.Range(0, kept.ReadInt32()).ToDictionary(_ => kept.ReadString(), _ => kept.ReadBytes(kept.ReadInt32()));
        }
        var made = make();
        using (var to = new BinaryWriter(File.Create(file + ".new")))
        {
            to.Write(key);
            to.Write(made.Count);
            foreach (var (path, bytes) in made)
            {
                to.Write(path);
                to.Write(bytes.Length);
                to.Write(bytes);
            }
        }
        File.Move(file + ".new", file, overwrite: true);
        return made;
    }
}
