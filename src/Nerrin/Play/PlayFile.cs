using System;
using System.Collections.Generic;
using System.Globalization;
using System.IO;

namespace Nerrin.Play;

/// <summary>One line of a play file: what to do, with its words.</summary>
sealed record PlayStep(string File, int Line, string Text, string Verb, string[] Words)
{
    public override string ToString() => $"{File}:{Line}: {Text}";
}

static class PlayFile
{
    /// <summary>
    /// One step a line; "#" begins a remark. What stands between "repeat 3" and "done" is played three times;
    /// "play other.play" plays that file's steps.
    /// </summary>
    public static List<PlayStep> Read(string path)
    {
        var steps = new List<PlayStep>();
        var (rounds, first) = (1, 0);
        var lines = File.ReadAllLines(path);
        for (var i = 0; i < lines.Length; i++)
        {
            var text = lines[i].Split('#')[0].Trim();
            if (text == "") continue;
            var words = text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
            switch (words)
            {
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
                    steps.Add(new PlayStep(Path.GetFileName(path), i + 1, text, words[0], words[1..]));
                    break;
            }
        }
        return steps;
    }
}
