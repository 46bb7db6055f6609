using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using System.Text;
using System.Text.Json;

namespace Nerrin.World.Panels;

/// <summary>A mistake in a source, with the value at which it was made.</summary>
sealed class Slip(Node at, string text) : Exception(text)
{
    public Node At => at;
}

/// <summary>A JSON value that knows where it was written, so that a fault found after templates were filled in can still be reported with its line.</summary>
sealed record Node(string File, int Line)
{
    public string? Text { get; init; }
    /// <summary>A number, true, false or null, as written.</summary>
    public string? Raw { get; init; }
    public List<Node>? Items { get; init; }
    public OrderedDictionary<string, Node>? Entries { get; init; }

    public Node? this[string key] => Entries?.GetValueOrDefault(key);

    public bool IsSet => Raw is not ("null" or "false") && Text != "";
    public string Word => Text ?? Raw ?? throw new Slip(this, "there must be a name or a number here");
    /// <summary>The items of a list; any other value is a list of one.</summary>
    public List<Node> Several => Items ?? [this];
    public OrderedDictionary<string, Node> Members => Entries ?? throw new Slip(this, "there must be an object here: { … }");

    /// <summary>New values whose faults are reported at the position of this one.</summary>
    public Node Say(string text) => new(File, Line) { Text = text };
    public Node Plain(string raw) => new(File, Line) { Raw = raw };
    public Node List(IEnumerable<Node> items) => new(File, Line) { Items = [.. items] };
    public Node Object(params IEnumerable<(string Key, Node? Value)> entries)
    {
        var made = new Node(File, Line) { Entries = [] };
        foreach (var (key, value) in entries) if (value != null) made.Entries[key] = value;
        return made;
    }

    /// <summary>A copy in which the entry has a different value; null leaves the entry out.</summary>
    public Node With(string key, Node? value) =>
        Object(Members.Where(e => value != null || e.Key != key).Select(e => (e.Key, (Node?)e.Value)).Append((key, value)));

    /// <summary>This value and all values within it.</summary>
    public IEnumerable<Node> All() => (Items ?? Entries?.Values.ToList() ?? []).SelectMany(inner => inner.All()).Prepend(this);

    public static Node Read(string file)
    {
        var bytes = Encoding.UTF8.GetBytes(System.IO.File.ReadAllText(file));
        var reader = new Utf8JsonReader(bytes, new() { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true });
        var (line, counted) = (1, 0);
        try
        {
            reader.Read();
            var top = Value(ref reader);
            reader.Read();
            return top;
        }
        catch (JsonException e) { throw new Slip(new Node(file, (int)(e.LineNumber ?? 0) + 1), e.Message); }

        Node Value(ref Utf8JsonReader r)
        {
            line += bytes.AsSpan(counted..(int)r.TokenStartIndex).Count((byte)'\n');
            counted = (int)r.TokenStartIndex;
            var node = new Node(file, line);
            switch (r.TokenType)
            {
                case JsonTokenType.StartObject:
                    node = node with { Entries = [] };
                    while (r.Read() && r.TokenType != JsonTokenType.EndObject)
                    {
                        var key = r.GetString()!;
                        r.Read();
                        node.Entries[key] = Value(ref r);
                    }
                    return node;
                case JsonTokenType.StartArray:
                    node = node with { Items = [] };
                    while (r.Read() && r.TokenType != JsonTokenType.EndArray) node.Items.Add(Value(ref r));
                    return node;
                case JsonTokenType.String: return node.Say(r.GetString()!);
                default: return node.Plain(Encoding.UTF8.GetString(r.ValueSpan));
            }
        }
    }

    public byte[] ToJson()
    {
        using var bytes = new MemoryStream();
        using (var writer = new Utf8JsonWriter(bytes)) Write(writer);
        return bytes.ToArray();
    }

    void Write(Utf8JsonWriter to)
    {
        if (Entries != null)
        {
            to.WriteStartObject();
            foreach (var (key, value) in Entries)
            {
                to.WritePropertyName(key);
                value.Write(to);
            }
            to.WriteEndObject();
        }
        else if (Items != null)
        {
            to.WriteStartArray();
            foreach (var item in Items) item.Write(to);
            to.WriteEndArray();
        }
        else if (Text != null) to.WriteStringValue(Text);
        else to.WriteRawValue(Raw!);
    }
}
