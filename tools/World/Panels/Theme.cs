using System.Collections.Generic;
using System.Globalization;
using System.Linq;

namespace Nerrin.World.Panels;

/// <summary>Turns the names in a panel's components into what the engine reads: colours, type styles, size rules.</summary>
sealed class Theme(Node theme, Node sprites)
{
    static readonly string[] colorKeys = ["color", "colors", "hover", "pressed", "disabled"];

    public Node Dress(Node o)
    {
        if (o["components"] is { } components) o = o.With("components", components.List(components.Several.Select(Component)));
        return o["children"] is { } children ? o.With("children", children.List(children.Several.Select(Dress))) : o;
    }

    Node Component(Node c)
    {
        var type = c["type"]?.Text;
        if (type == "Label") c = Label(c);
        if (c["spriteName"] is { IsSet: true } sprite && c["atlas"] == null && sprites[sprite.Word] == null)
            throw new Slip(sprite, $"there is no sprite '{sprite.Word}' in assets/Res/UI/Common*.sprites");
        foreach (var (key, value) in c.Members)
            if (colorKeys.Contains(key) || key.EndsWith("Color") || type == "TweenColor" && key is "from" or "to")
                c = c.With(key, Colors(value));
            else if (key is "width" or "height" && value.Text != null)
                c = value.Text is "fill" or "hug"
                    ? c.With(key, null).With(key + "Rule", value)
                    : throw new Slip(value, $"a {key} must be a number, \"fill\" or \"hug\"");
            else if (key == "padding" && type == "Stack") c = c.With(key, Sides(value));
        return c;
    }

    /// <summary>Completes the numbers for the four sides: one is for all sides, two are for the horizontal and the vertical ones.</summary>
    static Node Sides(Node given) => given.List(Enumerable.Range(0, 4).Select(i => given.Several[i % given.Several.Count]));

    Node Label(Node label)
    {
        if ((label["fontSize"] ?? label["weight"]) is { } own) throw new Slip(own, $"type comes from the theme: set a \"style\" ({Names("styles")})");
        var name = label["style"] ?? label.Say("body");
        var style = theme["styles"]![name.Word] ?? throw new Slip(name, $"the theme has no style '{name.Word}'; it has {Names("styles")}");
        foreach (var (key, value) in style.Members) if (label[key] == null) label = label.With(key, value);
        // A text with a given width wraps. If it has a given height too, it shrinks to fit.
        if (label["overflow"] == null && label["width"] != null)
            label = label.With("overflow", label.Say(label["height"] == null ? "Height" : "Shrink"));
        if (label["plain"] is { IsSet: true }) label = label.With("markup", label.Plain("false"));
        return label.With("style", null).With("plain", null);
    }

    /// <summary>Reads colours: "accent", "accent/40" for the same at 40 percent opacity, or "#rrggbb" in paintings. Plain numbers stay as they are.</summary>
    Node Colors(Node value)
    {
        if (value.Items != null) return value.List(value.Items.Select(Colors));
        if (value.Text is null or ['#', ..]) return value;
        var words = value.Text.Split('/');
        var hex = theme["colors"]![words[0]]?.Word ?? throw new Slip(value, $"the theme has no colour '{words[0]}'; it has {Names("colors")}");
        if (words.Length == 1) return value.Say(hex);
        return int.TryParse(words[1], CultureInfo.InvariantCulture, out var share) && share is >= 0 and <= 100
            ? value.Say($"{hex[..6]}{share * 255 / 100:x2}")
            : throw new Slip(value, "the number after the slash says how opaque the colour is, from 0 to 100");
    }

    string Names(string group) => string.Join(", ", theme[group]!.Members.Keys);

    public IEnumerable<string> LuaLines() => theme["colors"]!.Members.Select(color => $"{color.Key} = '{color.Value.Word}'");
}
