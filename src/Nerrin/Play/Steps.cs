using System;
using System.Collections.Generic;
using System.Globalization;
using System.Linq;
using System.Reflection;
using System.Text.RegularExpressions;
using Nerrin.Driving;
using Nerrin.Engine;

namespace Nerrin.Play;

/// <summary>
/// Makes a method of <see cref="Player"/> a step that begins with these words. The words after them become its arguments:
/// numbers, keys and texts, in quotes if they have spaces. A text in the last place takes the rest of the line.
/// </summary>
[AttributeUsage(AttributeTargets.Method)]
sealed class StepAttribute(string words) : Attribute
{
    public string[] Words => words.Split(' ');
}

/// <summary>Finds the method for a line: of those whose arguments fit, the one with the most words, then with the most arguments.</summary>
static partial class Steps
{
    const BindingFlags Any = BindingFlags.Instance | BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic;

    static readonly (string[] Words, MethodInfo Method)[] all =
    [
        .. from method in typeof(Player).GetMethods(Any)
           let words = method.GetCustomAttribute<StepAttribute>()?.Words
           where words != null
           orderby words.Length descending, method.GetParameters().Length descending
           select (words, method),
    ];

    public static void Run(Player player, string line)
    {
        var said = Word().Matches(line).ToArray();
        foreach (var (words, method) in all)
        {
            if (!said.Take(words.Length).Select(word => word.Value).SequenceEqual(words)) continue;
            if (Arguments(method.GetParameters(), said[words.Length..], line) is not { } arguments) continue;
            method.Invoke(player, BindingFlags.DoNotWrapExceptions, null, arguments, null);
            return;
        }
        throw new PlayException("there's no such step, or it doesn't take these words");
    }

    static object?[]? Arguments(ParameterInfo[] wanted, Match[] said, string line)
    {
        var texts = new List<string>(said.Select(word => word.Groups["text"].Value));
        if (said.Length > wanted.Length)
        {
            if (wanted.LastOrDefault()?.ParameterType != typeof(string)) return null;
            texts[wanted.Length - 1] = line[said[wanted.Length - 1].Index..];
        }
        var arguments = new object?[wanted.Length];
        for (var i = 0; i < wanted.Length; i++)
        {
            if (i >= texts.Count && wanted[i].HasDefaultValue) arguments[i] = wanted[i].DefaultValue;
            else if (i >= texts.Count || (arguments[i] = Read(texts[i], wanted[i].ParameterType)) == null) return null;
        }
        return arguments;
    }

    static object? Read(string text, Type type)
    {
        if (type == typeof(Key) && text is [>= '0' and <= '9']) return (Key)text[0];
        if (type.IsEnum) return Enum.TryParse(type, text, ignoreCase: true, out var value) ? value : null;
        try { return Convert.ChangeType(text, type, CultureInfo.InvariantCulture); }
        catch (Exception e) when (e is FormatException or OverflowException) { return null; }
    }

    [GeneratedRegex("""
        "(?<text>[^"]*)"(?!\S)|(?<text>\S+)
        """)]
    private static partial Regex Word();
}
