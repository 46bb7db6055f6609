using System;
using System.Collections.Generic;
using System.Globalization;
using System.IO;

namespace Nerrin.Play;

/// <summary>One line of a play file: what to do, with its words.</summary>
sealed record PlayStep(int Line, string Text, string Verb, string[] Words);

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
            if (words[0] == "repeat") (rounds, first) = (int.Parse(words[1], CultureInfo.InvariantCulture), steps.Count);
            else if (words[0] == "done") for (var round = steps.GetRange(first, steps.Count - first); rounds > 1; rounds--) steps.AddRange(round);
            else if (words[0] == "play") steps.AddRange(Read(Path.Combine(Path.GetDirectoryName(path)!, words[1])));
            else steps.Add(new PlayStep(i + 1, text, words[0], words[1..]));
        }
        return steps;
    }
}
