using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;

namespace Nerrin.World;

/// <summary>What every step needs: where the sources are, where the packed files go, and a list of the faults.</summary>
public sealed class Job(string source, string schema, string output)
{
    private readonly HashSet<string> written = [];

    public string Source => source;
    public string Schema => schema;
    public string Output => output;

    /// <summary>
    /// If set, the tables are packed as someone else would write them: without anything that the schema marks as our own, and without the rows for
    /// which this returns true, given a table and an id.
    /// </summary>
    public Func<string, uint, bool>? Lacks { get; init; }

    /// <summary>All faults of a run, in the format that the build shows as errors. If there are any, the world doesn't count as packed.</summary>
    public List<string> Faults { get; } = [];

    public void Fault(string file, int line, string text) => Faults.Add($"{file}({line}): error : {text}");

    /// <summary>Things that should be corrected, but don't stop the world from being packed. The build shows them too.</summary>
    public List<string> Warnings { get; } = [];

    public void Warn(string file, int line, string text) => Warnings.Add($"{file}({line}): warning : {text}");

    /// <summary>The texts that the game shows to the player, each with the first place where it is written.</summary>
    public Dictionary<string, (string File, int Line)> Words { get; } = [];

    /// <summary>The mini-map images to draw, as ordered by the table of scenes.</summary>
    internal List<Models.MapOrder> Maps { get; } = [];

    /// <summary>
    /// Where the tables put enemies: the scene's file, the position on its ground, and the row of Event. The step for scenes checks what else is there.
    /// </summary>
    internal List<(string Scene, System.Numerics.Vector2 At, SourceRow Event)> Seats { get; } = [];

    /// <summary>The files of a source folder, always in the same order. A folder's README is left out.</summary>
    public IEnumerable<string> Files(string folder, string pattern)
    {
        var path = Path.Combine(source, folder);
        if (!Directory.Exists(path)) return [];
        return Directory.GetFiles(path, pattern, SearchOption.AllDirectories).Where(file => Path.GetFileName(file) != "README.md").Order(StringComparer.Ordinal);
    }

    public void Write(string name, byte[] data)
    {
        if (Faults.Count > 0) return;
        var path = Path.Combine(output, name);
        written.Add(Path.GetFullPath(path));
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        if (!File.Exists(path) || !File.ReadAllBytes(path).AsSpan().SequenceEqual(data)) File.WriteAllBytes(path, data);
    }

    public bool Has(string name) => written.Contains(Path.GetFullPath(Path.Combine(output, name)));

    public void Write(string name, string text) => Write(name, System.Text.Encoding.UTF8.GetBytes(text));

    public void DeleteOldFiles()
    {
        foreach (var file in Directory.GetFiles(output, "*", SearchOption.AllDirectories))
            if (!written.Contains(Path.GetFullPath(file)) && Path.GetFileName(file) != ".stamp") File.Delete(file);
    }
}
