using System;
using System.Collections.Generic;
using System.IO;

namespace Nerrin.Play;

/// <summary>One line of a play file: what to do, with its words.</summary>
sealed record PlayStep(int Line, string Text, string Verb, string[] Words);

static class PlayFile
{
    /// <summary>One step a line; "#" begins a remark.</summary>
    public static List<PlayStep> Read(string path)
    {
        var steps = new List<PlayStep>();
        var lines = File.ReadAllLines(path);
        for (var i = 0; i < lines.Length; i++)
        {
            var text = lines[i].Split('#')[0].Trim();
            if (text == "") continue;
            var words = text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
            steps.Add(new PlayStep(i + 1, text, words[0], words[1..]));
        }
        return steps;
    }
}
