using System;
using System.Collections.Generic;
using System.Globalization;
using System.IO;
using System.Linq;
using System.Text.Json;

namespace Nerrin.World;

/// <summary>
/// The game's texts. English ones stand where they are used: in tables, panels and scripts, which give them numbers here, or in "en.json"
/// and "en.quests.json" by a number of seven digits. Any other language is a file, or several, that names English texts and says
/// them in its own words.
/// </summary>
public sealed class TextSources(Job job)
{
    /// <summary>The table that the texts become.</summary>
    public const string Table = "Language";

    private const uint First = 1_000_000;
    private const uint FirstOwn = 9_000_000;
    private const uint PerLanguage = 10_000_000;
    private const uint English = 11;

    private static readonly Dictionary<string, uint> languages =
        new() { ["cn"] = 10, ["en"] = English, ["es"] = 12, ["th"] = 13, ["tr"] = 14, ["ko"] = 15, ["tw"] = 16 };

    private readonly Dictionary<string, uint> own = [];
    private readonly Dictionary<uint, Dictionary<string, Cell>> translations = [];

    /// <summary>All texts by language number and text number, written one after the other.</summary>
    public SortedDictionary<uint, string> Rows { get; } = [];

    /// <summary>What each language that has a file lacks.</summary>
    public List<(string Language, string Text)> Missing { get; } = [];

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
                if (cell.Value.ValueKind != JsonValueKind.String) job.Fault(cell, $"{name} wants a text");
                else if (language != English) AddTranslation(language, name, cell);
                else if (!uint.TryParse(name, NumberStyles.None, CultureInfo.InvariantCulture, out var id) || id is < First or >= FirstOwn)
                    job.Fault(cell, $"'{name}' is no text number from {First} to {FirstOwn - 1}");
                else if (!Rows.TryAdd(language * PerLanguage + id, cell.Value.GetString()!))
                    job.Fault(cell, $"the text {name} stands twice");
            }
        }
    }

    private void AddTranslation(uint language, string english, Cell cell)
    {
        if (!translations.TryGetValue(language, out var texts)) translations[language] = texts = [];
        if (!texts.TryAdd(english, cell)) job.Fault(cell, $"'{english}' stands twice");
    }

    public bool Exists(uint id) => Rows.ContainsKey(English * PerLanguage + id);

    /// <summary>The number of a text that stands where it is used.</summary>
    public uint Add(string text)
    {
        if (own.TryGetValue(text, out var id)) return id;
        id = own[text] = FirstOwn + (uint)own.Count;
        Rows[English * PerLanguage + id] = text;
        return id;
    }

    /// <summary>Once all English texts are known: says them in the other languages, and names what these lack or no longer need.</summary>
    public void Translate()
    {
        foreach (var text in job.Words.Keys.Where(HasWords)) Add(text);
        var english = Rows.Select(row => (Id: row.Key % PerLanguage, Text: row.Value)).ToList();
        foreach (var (language, texts) in translations)
        {
            var unused = texts.Keys.ToHashSet();
            var name = languages.First(l => l.Value == language).Key;
            foreach (var (id, text) in english)
            {
                unused.Remove(text);
                if (texts.TryGetValue(text, out var cell)) Rows[language * PerLanguage + id] = Checked(text, cell);
                else if (HasWords(text)) Missing.Add((name, text));
            }
            foreach (var text in unused) Console.WriteLine($"{texts[text].File}({texts[text].Line}): warning : nothing says '{text}' any more");
        }
        foreach (var (language, text) in Missing.Distinct())
        {
            var (file, line) = job.Words.GetValueOrDefault(text, (Path.Combine(job.Source, "texts"), 1));
            Console.WriteLine($"{file}({line}): warning : there is no '{language}' for '{text}'");
        }
    }

    private static bool HasWords(string text) => text.Count(char.IsLetter) > 1;

    /// <summary>What is filled in must be there, in the same order where the places have no numbers.</summary>
    private string Checked(string english, Cell cell)
    {
        var text = cell.Value.GetString()!;
        if (!Places(text).SequenceEqual(Places(english))) job.Fault(cell, $"the places to fill differ from those of '{english}'");
        return text;
    }

    private static IEnumerable<string> Places(string text) =>
        System.Text.RegularExpressions.Regex.Matches(text, @"%[+]?[sd%0]|\{\d\}").Select(m => m.Value).OrderBy(place => place.StartsWith('{') ? place : "");
}
