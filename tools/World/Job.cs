using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;

namespace Nerrin.World;

/// <summary>What every step works with: where the sources lie, where the packed files go, and what was wrong.</summary>
public sealed class Job(string source, string schema, string output)
{
    private readonly HashSet<string> written = [];

    public string Source => source;
    public string Schema => schema;
    public string Output => output;

    /// <summary>All faults of a run, in the form that the build shows as errors. With any of them nothing counts as packed.</summary>
    public List<string> Faults { get; } = [];

    public void Fault(string file, int line, string text) => Faults.Add($"{file}({line}): error : {text}");

    /// <summary>What ought to be mended, but doesn't keep the world from being packed; the build shows these as well.</summary>
    public List<string> Warnings { get; } = [];

    public void Warn(string file, int line, string text) => Warnings.Add($"{file}({line}): warning : {text}");

    /// <summary>What the game says to the player, each with its first place.</summary>
    public Dictionary<string, (string File, int Line)> Words { get; } = [];

    /// <summary>The files of a source folder in a fixed order, whatever the file system says. Each folder's README is for people only.</summary>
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
