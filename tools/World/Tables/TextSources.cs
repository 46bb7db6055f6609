using System;
using System.Collections.Generic;
using System.Globalization;
using System.IO;
using System.Linq;
using System.Text.Json;

namespace Nerrin.World;

/// <summary>
/// The game's texts. English ones are written in the place where they are used: in tables, panels, scripts and scenes, and get their numbers here. Others are
/// in "en.json" and similar files, under a number of seven digits. Every other language has one or more files that list English texts with their translations.
/// </summary>
public sealed class TextSources(Job job)
{
    /// <summary>The table in which the game finds the texts.</summary>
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
                if (cell.Value.ValueKind != JsonValueKind.String) job.Fault(cell, $"{name} must be a text");
                else if (language != English) AddTranslation(language, name, cell);
                else if (!uint.TryParse(name, NumberStyles.None, CultureInfo.InvariantCulture, out var id) || id is < First or >= FirstOwn)
                    job.Fault(cell, $"'{name}' isn't a text number from {First} to {FirstOwn - 1}");
                else if (!Rows.TryAdd(language * PerLanguage + id, cell.Value.GetString()!))
                    job.Fault(cell, $"the text {name} is there twice");
                else NotePlace(cell);
            }
        }
    }

    private void AddTranslation(uint language, string english, Cell cell)
    {
        if (!translations.TryGetValue(language, out var texts)) translations[language] = texts = [];
        if (!texts.TryAdd(english, cell)) job.Fault(cell, $"'{english}' is there twice");
    }

    /// <summary>Remembers where a text, or a list of texts, is written. If a language lacks the text, the message names that place.</summary>
    public void NotePlace(Cell cell)
    {
        if (cell.Value.ValueKind == JsonValueKind.Array)
            foreach (var item in cell.Value.EnumerateArray()) NotePlace(cell with { Value = item });
        else if (cell.Value.ValueKind == JsonValueKind.String) job.Words.TryAdd(cell.Value.GetString()!, (cell.File, cell.Line));
    }

    public bool Exists(uint id) => Rows.ContainsKey(English * PerLanguage + id);

    /// <summary>Numbers a text that is written in the place where it is used.</summary>
    public uint Add(string text)
    {
        if (own.TryGetValue(text, out var id)) return id;
        id = own[text] = FirstOwn + (uint)own.Count;
        Rows[English * PerLanguage + id] = text;
        return id;
    }

    /// <summary>Translates the texts once all English ones are known, and names those that other languages lack or no longer need.</summary>
    public void Translate()
    {
        foreach (var text in job.Words.Keys.Where(HasWords)) Add(text);
        var english = Rows.Select(row => (Id: row.Key % PerLanguage, Text: row.Value)).ToList();
        foreach (var (language, texts) in translations)
        {
            var name = languages.First(l => l.Value == language).Key;
            var (unused, missing) = (texts.Keys.ToHashSet(), new HashSet<string>());
            foreach (var (id, text) in english)
            {
                unused.Remove(text);
                if (texts.TryGetValue(text, out var cell)) Rows[language * PerLanguage + id] = Checked(text, cell);
                else if (HasWords(text)) missing.Add(text);
            }
            foreach (var text in unused) job.Warn(texts[text].File, texts[text].Line, $"'{text}' isn't used any more");
            foreach (var text in missing)
            {
                var (file, line) = job.Words[text];
                job.Warn(file, line, $"'{text}' has no translation: add it to a file in world/texts that begins with '{name}.'");
            }
        }
    }

    private static bool HasWords(string text) => text.Count(char.IsLetter) > 1;

    /// <summary>Checks that a translation has the same placeholders as the English text, and in the same order if they aren't numbered.</summary>
    private string Checked(string english, Cell cell)
    {
        var text = cell.Value.GetString()!;
        if (!Places(text).SequenceEqual(Places(english))) job.Fault(cell, $"its placeholders differ from those of '{english}'");
        return text;
    }

    private static IEnumerable<string> Places(string text) =>
        System.Text.RegularExpressions.Regex.Matches(text, @"%[+]?[sd%0]|\{\d\}").Select(m => m.Value).OrderBy(place => place.StartsWith('{') ? place : "");
}
