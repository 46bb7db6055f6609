using System;
using System.Collections.Concurrent;
using System.Collections.Generic;
using System.Linq;
using System.Reflection;
using ProtoBuf;

namespace Mox.Network;

/// <summary>Shortens the texts of a message. Drawing a name of millions of letters, or saving it with the settings, would use up all memory.</summary>
static class LongTexts
{
    /// <summary>The most letters that a text may have. It can't be much less, since lists of items are texts too.</summary>
    public const int MostLetters = 30_000;

    /// <summary>
    /// The members that may hold texts in each type of record. Looking them up for each of a place's thousands of records would freeze the game for a few frames.
    /// </summary>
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

    /// <summary>Shortens a text without leaving half of a two-character letter at the end.</summary>
    static string Shorten(string text) =>
        text.Length <= MostLetters ? text : text[..(char.IsHighSurrogate(text[MostLetters - 1]) ? MostLetters - 1 : MostLetters)];
}
