using System.Collections.Generic;
using System.Globalization;
using System.IO;
using System.Linq;
using System.Text.Json;

namespace Nerrin.World;

/// <summary>
/// The texts per language: "en.json" and "en.quests.json" both hold English ones, by a number of seven digits. A table may also
/// hold an English text itself; it then gets a number here.
/// </summary>
public sealed class TextSources(Job job)
{
    /// <summary>The table that the texts become.</summary>
    public const string Table = "Language";

    private const uint First = 1_000_000;
    private const uint FirstOwn = 9_000_000;
    private const uint PerLanguage = 10_000_000;

    private static readonly Dictionary<string, uint> languages =
        new() { ["cn"] = 10, ["en"] = 11, ["es"] = 12, ["th"] = 13, ["tr"] = 14, ["ko"] = 15, ["tw"] = 16 };

    private readonly Dictionary<string, uint> own = [];

    /// <summary>All texts by language number and text number, written one after the other.</summary>
    public SortedDictionary<uint, string> Rows { get; } = [];

    public void Read()
    {
        foreach (var file in job.Files("texts", "*.json"))
        {
            if (!languages.TryGetValue(Path.GetFileName(file).Split('.')[0], out var language))
            {
                job.Fault(file, 1, $"the file's name must begin with one of {string.Join(", ", languages.Keys)}");
                continue;
            }
            foreach (var (name, cell) in RowFile.Read(file, job).SelectMany(r => r.Cells))
            {
                if (!uint.TryParse(name, NumberStyles.None, CultureInfo.InvariantCulture, out var id) || id is < First or >= FirstOwn)
                    job.Fault(cell, $"'{name}' is no text number from {First} to {FirstOwn - 1}");
                else if (cell.Value.ValueKind != JsonValueKind.String)
                    job.Fault(cell, $"{name} wants a text");
                else if (!Rows.TryAdd(language * PerLanguage + id, cell.Value.GetString()!))
                    job.Fault(cell, $"the text {name} stands twice");
            }
        }
    }

    public bool Exists(uint id) => Rows.ContainsKey(languages["en"] * PerLanguage + id);

    /// <summary>The number of a text that a table holds itself.</summary>
    public uint Add(string text)
    {
        if (own.TryGetValue(text, out var id)) return id;
        id = own[text] = FirstOwn + (uint)own.Count;
        Rows[languages["en"] * PerLanguage + id] = text;
        return id;
    }
}
