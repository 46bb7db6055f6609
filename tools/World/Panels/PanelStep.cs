using System;
using System.Collections.Generic;
using System.Globalization;
using System.IO;
using System.Linq;

namespace Nerrin.World.Panels;

/// <summary>
/// Turns the files under world/panels into plain templates: fills in parts of the kit, looks up names in the theme, and puts pieces "into" the panels
/// that they name. For the scripts, it writes a list of the panels that have an "id", and the colours.
/// </summary>
public static class PanelStep
{
    /// <summary>The values in a panel's file that are meant for the scripts, not for the engine.</summary>
    static readonly string[] listed = ["id", "anchor", "cache", "screen", "waitsFor", "yields", "calledAs", "example", "also", "holds"];

    public static string Run(Job job)
    {
        var folder = Path.Combine(job.Source, "panels");
        var sources = new Dictionary<string, Node>();
        foreach (var file in job.Files("panels", "*.json"))
            Guarded(job, () => sources[Path.ChangeExtension(Path.GetRelativePath(folder, file), null).Replace('\\', '/')] = Node.Read(file));
        if (!sources.Remove("theme", out var theme)) return "no theme";
        Guarded(job, () => Pack(job, sources, theme));
        return $"{sources.Count} files";
    }

    static void Pack(Job job, Dictionary<string, Node> sources, Node themeFile)
    {
        var sprites = Sprites.Read(job);
        job.Write(AssetStep.Packed(Sprites.Sheet), sprites.ToJson());
        var theme = new Theme(themeFile, sprites);
        var byKit = sources.ToLookup(s => s.Key.StartsWith("kit/"));
        var kit = new Kit(byKit[true].ToDictionary(s => Path.GetFileName(s.Key), s => s.Value));
        var panels = new Dictionary<string, Node>();
        foreach (var (path, source) in byKit[false])
            Guarded(job, () =>
            {
                var top = listed.Concat(["into", "order"]).Aggregate(source, (node, key) => node.With(key, null));
                if (top["name"] == null) top = top.With("name", top.Say(Path.GetFileName(path)));
                panels[path] = theme.Dress(kit.Expand(top));
                foreach (var part in panels[path].All())
                    if (part["markup"]?.Raw != "false" && (part["text"] ?? part["hint"]) is { Text: { } words } said) job.Words.TryAdd(words, (said.File, said.Line));
            });
        var ids = byKit[false].Select(s => s.Value["id"]?.Word).ToHashSet();
        foreach (var panel in panels.Values) foreach (var part in panel.All()) Guarded(job, () => CheckComponent(job, part, ids));
        if (job.Faults.Count > 0) return;

        var pieces = byKit[false].Where(s => s.Value["into"] != null).OrderBy(s => Order(s.Value["order"])).ToList();
        foreach (var (path, source) in pieces)
            foreach (var into in source["into"]!.Several) Guarded(job, () => Hang(panels, panels[path], into));
        foreach (var (path, panel) in panels.ExceptBy(pieces.Select(p => p.Key), p => p.Key))
        {
            Guarded(job, () => CheckKeys(panel, sources[path].File));
            job.Write(AssetStep.Packed($"Res/Prefab/GUI/{path}.prefab"), panel.ToJson());
        }
        WriteModule(job, "Colors", theme.LuaLines());
        WriteModule(job, "Panels", PanelList(byKit[false], kit, panels));
    }

    static void CheckComponent(Job job, Node component, HashSet<string?> ids)
    {
        if (component["type"]?.Text == "LuaComponent" && component["luaScriptPath"] is { } script
            && !File.Exists(Path.Combine(job.Source, "scripts", script.Word + ".lua"))) throw new Slip(script, $"there is no script '{script.Word}'");
        if (component["type"]?.Text == "OpensPanel" && component["panel"] is { } opened && !ids.Contains(opened.Word))
            throw new Slip(opened, $"no panel has the id {opened.Word}");
    }

    /// <summary>
    /// If two pieces of a panel have the same key, only the one in front would react to it, which is an error. Buttons in the same file may share a
    /// key, since they are shown at different times, and so may a card that belongs to the panel itself and is shown only at times.
    /// </summary>
    static void CheckKeys(Node panel, string file)
    {
        var owners = new Dictionary<string, Node>();
        var passing = panel.All().Where(part => part["active"] is { Raw: "false" } hidden && hidden.File == file).SelectMany(part => part.All()).ToHashSet();
        foreach (var names in panel.All().Where(part => part["type"]?.Text == "KeyTwin" && !passing.Contains(part)).Select(part => part["names"]).OfType<Node>())
            foreach (var key in names.Word.Split(' '))
                if (!owners.TryAdd(key, names) && owners[key].File != names.File)
                    throw new Slip(names, $"the key {key} is taken by {Path.GetFileName(owners[key].File)}");
    }

    static float Order(Node? order) => order == null ? 50
        : float.TryParse(order.Raw, CultureInfo.InvariantCulture, out var number) ? number : throw new Slip(order, "the order must be a number");

    /// <param name="into">Where the piece belongs: the panel's file, a slash, and the name of an object in it.</param>
    static void Hang(Dictionary<string, Node> panels, Node piece, Node into)
    {
        var slash = Math.Max(0, into.Word.LastIndexOf('/'));
        var (file, name) = (into.Word[..slash], into.Word[slash..].TrimStart('/'));
        var region = panels.GetValueOrDefault(file) is { } panel ? Find(panel, name) : null;
        if (region == null) throw new Slip(into, $"there is no '{name}' in a panel '{file}'");
        region.Members["children"] = region.List([.. region["children"]?.Several ?? [], piece]);
    }

    /// <summary>The object with that name. If there are several, the one nearest to the top, which is also what scripts would find.</summary>
    static Node? Find(Node top, string name)
    {
        for (List<Node> level = [top]; level.Count > 0; level = [.. level.SelectMany(o => o["children"]?.Several ?? [])])
            if (level.Find(o => o["name"]?.Text == name) is { } found) return found;
        return null;
    }

    static IEnumerable<string> PanelList(IEnumerable<KeyValuePair<string, Node>> sources, Kit kit, Dictionary<string, Node> panels)
    {
        var owners = new Dictionary<string, string>();
        foreach (var (path, source) in sources)
        {
            if (source["id"] is not { } id) continue;
            if (!owners.TryAdd(id.Word, path)) throw new Slip(id, $"the panel '{owners[id.Word]}' already has the id {id.Word}");
            var entries = listed.Append("script").Where(key => source[key] != null)
                .Select(key => $"{key} = {source[key]!.Raw ?? InLua(source[key]!.Word)}");
            if (kit.IsMadeOf(source, "Window", "Advice")) entries = entries.Append("window = true");
            if (Covers(panels[path], panels)) entries = entries.Append("covers = true");
            yield return $"{{ template = '{path}', {string.Join(", ", entries)} }}";
        }
    }

    /// <summary>Whether the panel, or the one that it is a copy of, keeps touches and keys from the game.</summary>
    static bool Covers(Node panel, Dictionary<string, Node> panels) => panel.All().Any(part => part["name"]?.Text == "Cover"
        || part["template"]?.Text is { } path && panels.TryGetValue(Path.GetFileNameWithoutExtension(path), out var other) && Covers(other, panels));

    static string InLua(string text) => $"'{text.Replace(@"\", @"\\").Replace("'", @"\'").Replace("\n", @"\n")}'";

    static void WriteModule(Job job, string name, IEnumerable<string> lines) =>
        job.Write($"LuaScript/Mox/Generated/{name}.lua", $"-- Made from world/panels.\nreturn {{\n{string.Concat(lines.Select(l => $"  {l},\n"))}}}\n");

    internal static void Guarded(Job job, Action step)
    {
        try { step(); }
        catch (Slip slip) { job.Fault(slip.At.File, slip.At.Line, slip.Message); }
    }
}
