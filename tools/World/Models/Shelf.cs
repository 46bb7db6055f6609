using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using System.Security.Cryptography;
using System.Text;

namespace Nerrin.World.Models;

/// <summary>What earlier runs have made, beside the packed folder. Drawing all models anew would take most of every build.</summary>
sealed class Shelf(Job job)
{
    readonly string folder = Directory.CreateDirectory(job.Output + ".made").FullName;

    /// <summary>The files that these sources give, made only if this very tool has not made them of the same before. Any thread.</summary>
    public Dictionary<string, byte[]> Take(string name, IEnumerable<string> sources, Func<Dictionary<string, byte[]>> make)
    {
        var all = string.Concat(sources.Select(File.ReadAllText)) + typeof(Shelf).Module.ModuleVersionId;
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
