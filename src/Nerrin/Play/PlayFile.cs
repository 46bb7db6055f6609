using System;
using System.Collections.Generic;
using System.Globalization;
using System.IO;
using System.Text.RegularExpressions;
using Nerrin.Driving;

namespace Nerrin.Play;

/// <summary>One line of a play file.</summary>
sealed record PlayStep(string File, int Line, string Text)
{
    public override string ToString() => $"{File}:{Line}: {Text}";
}

static partial class PlayFile
{
    /// <summary>
    /// Reads the steps of a file, one per line. Anything between "repeat 3" and "done" is played three times; "play other.play" plays that file's steps.
    /// </summary>
    public static List<PlayStep> Read(string path)
    {
        var steps = new List<PlayStep>();
        var (rounds, first) = (1, 0);
        if (!File.Exists(path)) throw new PlayException($"there is no play {path}");
        var lines = File.ReadAllLines(path);
        for (var i = 0; i < lines.Length; i++)
        {
            var text = Remark().Replace(lines[i], "").Trim();
            switch (text.Split(' ', StringSplitOptions.RemoveEmptyEntries))
            {
                case []:
                    break;
                case ["repeat", var times] when int.TryParse(times, CultureInfo.InvariantCulture, out rounds):
                    first = steps.Count;
                    break;
                case ["done"]:
                    for (var round = steps[first..]; rounds > 1; rounds--) steps.AddRange(round);
                    break;
                case ["play", var other]:
                    steps.AddRange(Read(Path.Combine(Path.GetDirectoryName(path)!, other)));
                    break;
                default:
                    steps.Add(new PlayStep(Path.GetFileName(path), i + 1, text));
                    break;
            }
        }
        return steps;
    }

    /// <summary>A comment within a line needs a space on both sides of its "#", since that is also Lua's length operator.</summary>
    [GeneratedRegex(@"^\s*#.*|\s#\s.*")]
    private static partial Regex Remark();
}
