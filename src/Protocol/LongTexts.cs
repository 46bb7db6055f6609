using System;
using System.Collections.Concurrent;
using System.Collections.Generic;
using System.Linq;
using System.Reflection;
using ProtoBuf;

namespace Mox.Network;

/// <summary>Shortens the texts of a message. To draw a name of millions of letters, or to keep it among the settings, would take all memory.</summary>
static class LongTexts
{
    /// <summary>The most letters of a text. It can't be much less, since lists of items are texts, too.</summary>
    public const int MostLetters = 30_000;

    /// <summary>What may hold texts in each type of record. To find it anew for each of a place's thousands of records would hold the game for some frames.</summary>
    static readonly ConcurrentDictionary<Type, PropertyInfo[]> members = [];

    public static void Cut(object message)
    {
        foreach (var member in members.GetOrAdd(message.GetType(), Find))
            switch (member.GetValue(message))
            {
                case string { Length: > MostLetters } text: member.SetValue(message, Shorten(text)); break;
                case List<string> texts: for (var i = 0; i < texts.Count; i++) texts[i] = Shorten(texts[i]); break;
                case Extensible record: Cut(record); break;
                case IEnumerable<Extensible> records: foreach (var record in records) Cut(record); break;
            }
    }

    static PropertyInfo[] Find(Type type) =>
        [.. type.GetProperties().Where(member => !member.PropertyType.IsValueType && member.IsDefined(typeof(ProtoMemberAttribute)))];

    /// <summary>No half of a letter that takes two characters is left at the end.</summary>
    static string Shorten(string text) =>
        text.Length <= MostLetters ? text : text[..(char.IsHighSurrogate(text[MostLetters - 1]) ? MostLetters - 1 : MostLetters)];
}
