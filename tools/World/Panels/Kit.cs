using System.Collections.Generic;
using System.Linq;

namespace Nerrin.World.Panels;

/// <summary>
/// Replaces each <c>{ "kit": "Button", "text": "Buy" }</c> with the part of that name in panels/kit. Under "$takes" a part lists the entries that it
/// accepts, with their defaults, and it writes "$text" where the value of "text" goes. An entry whose value is null is left out. In a list, an item with
/// "$if": "key" stays only if "key" is set, and one with "$each": "tabs" is repeated for each of the tabs, as "$item". The children of the replaced
/// object go where the part has "$children", or else at the end. A part made from another part passes on to it any entries that it doesn't accept itself.
/// </summary>
sealed class Kit(Dictionary<string, Node> parts)
{
    const int MostDepth = 40;

    /// <summary>Entries that every part accepts: for its object, and for its widget, which is its first component.</summary>
    static readonly string[] ofObject = ["name", "active", "position", "rotation", "scale", "layer"];
    static readonly string[] ofWidget = ["width", "height", "pivot", "margins", "stretch", "alpha", "depth", "color"];

    public Node Expand(Node o, int depth = 0)
    {
        if (depth > MostDepth) throw new Slip(o, "a part of the kit contains itself");
        if (o.Members.ContainsKey("kit")) return Expand(Use(o), depth + 1);
        if (o["script"] is { } script)
            o = WithComponents(o.With("script", null),
                [script.Object(("type", script.Say("LuaComponent")), ("luaScriptPath", script), ("callFuncWithLuaTable", script.Plain("true")))]);
        return o["children"] is { } children ? o.With("children", children.List(children.Several.Select(c => Expand(c, depth + 1)))) : o;
    }

    /// <summary>Whether the object is made of one of these parts, directly or through other parts.</summary>
    public bool IsMadeOf(Node o, params string[] names) =>
        o["kit"]?.Word is { } name && (names.Contains(name) || parts.TryGetValue(name, out var part) && IsMadeOf(part, names));

    Node Use(Node use)
    {
        var name = use["kit"]!.Word;
        if (!parts.TryGetValue(name, out var part))
            throw new Slip(use["kit"]!, $"the kit has no '{name}'; it has {string.Join(", ", parts.Keys)}");
        var takes = part["$takes"]?.Members ?? [];
        var values = takes.ToDictionary(t => t.Key, t => use[t.Key] ?? t.Value);
        values["children"] = use["children"] ?? use.List([]);
        var hasPlace = part.All().Any(n => n.Text == "$children");
        var made = Fill(part.With("$takes", null), values);
        foreach (var (key, value) in use.Members)
        {
            if (key == "kit" || takes.ContainsKey(key) || key == "children" && hasPlace) continue;
            if (key == "children") made = made.With(key, value.List([.. made[key]?.Several ?? [], .. value.Several]));
            else if (key == "components") made = WithComponents(made, value.Several);
            else if (made["kit"] != null || key == "script" || ofObject.Contains(key)) made = made.With(key, value);
            else if (key == "dock") made = OnWidget(OnWidget(made, "pivot", value), "docked", value.Plain("true"));
            else if (ofWidget.Contains(key)) made = OnWidget(made, key, value);
            else throw new Slip(value, $"{name} takes no '{key}'; it takes {string.Join(", ", [.. takes.Keys, "dock", .. ofWidget])}");
        }
        return made;
    }

    static Node OnWidget(Node o, string key, Node value)
    {
        var all = o["components"]?.Several ?? throw new Slip(value, $"this part has no widget for '{key}'");
        return o.With("components", o.List([all[0].With(key, value), .. all.Skip(1)]));
    }

    /// <summary>
    /// Adds components to an object. If it already has a component of that type, the new one only changes its values, unless the new one says "own".
    /// </summary>
    static Node WithComponents(Node o, List<Node> added)
    {
        List<Node> all = [.. o["components"]?.Several ?? []];
        var had = all.Count;
        foreach (var component in added)
        {
            var at = component["own"] != null ? -1 : all.FindIndex(0, had, c => c["type"]?.Text == component["type"]?.Text);
            if (at < 0) all.Add(component);
            else foreach (var (key, value) in component.Members) all[at] = all[at].With(key, value);
        }
        return o.With("components", o.List(all));
    }

    static Node Fill(Node node, Dictionary<string, Node> values)
    {
        if (node.Text is ['$', .. var name]) return Value(node, name, values);
        if (node.Items != null) return node.List(node.Items.SelectMany(item => FillItem(item, values)));
        if (node.Entries == null) return node;
        return node.Object(node.Entries.Select(e => (e.Key, Fill(e.Value, values) is { Raw: not "null" } value ? value : null)));
    }

    static IEnumerable<Node> FillItem(Node item, Dictionary<string, Node> values)
    {
        if (item.Text == "$children") return values["children"].Several;
        if (item["$if"] is { } wanted) return Value(wanted, wanted.Word, values).IsSet ? FillItem(item.With("$if", null), values) : [];
        if (item["$each"] is not { } list) return [Fill(item, values)];
        return Value(list, list.Word, values).Several.Select(one => Fill(item.With("$each", null), new(values) { ["item"] = one }));
    }

    static Node Value(Node at, string name, Dictionary<string, Node> values) =>
        values.GetValueOrDefault(name) ?? throw new Slip(at, $"'{name}' isn't something this part takes");
}
