/*
 * Loads each file under scripts into one Lua interpreter as text. Nothing is run, so no libraries
 * are opened, and a syntax error becomes a fault of the job. The bytes are then written unchanged,
 * even after a fault, so one run can report the errors of several scripts.
 */
using System;
using System.IO;
using System.Linq;
using System.Text;
using System.Text.RegularExpressions;
using KeraLua;

namespace Nerrin.World;

/// <summary>Copies the scripts as they are, after the interpreter has checked their syntax.</summary>
public static partial class ScriptStep
{
    public static string Run(Job job)
    {
        var count = 0;
        using var interpreter = new Lua(openLibs: false);
        foreach (var file in job.Files("scripts", "*"))
        {
            var (name, text) = (Path.GetRelativePath(Path.Combine(job.Source, "scripts"), file).Replace('\\', '/'), File.ReadAllBytes(file));
            if (interpreter.LoadBuffer(text, "@script", "t") != LuaStatus.OK)
            {
                var fault = Place().Match(interpreter.ToString(-1, false));
                job.Fault(file, int.Parse(fault.Groups[1].Value), fault.Groups[2].Value);
            }
            // LoadBuffer leaves a compiled chunk or an error message on the stack, which would
            // otherwise grow with each file.
            interpreter.SetTop(0);
            Collect(job, file, Encoding.UTF8.GetString(text));
            job.Write($"LuaScript/{name}", text);
            count++;
        }
        return $"{count} files";
    }

    /// <summary>Collects the sentences that a script marks as T'…' or T('…', …), for the translators.</summary>
    private static void Collect(Job job, string file, string script)
    {
        foreach (var mark in Sentence().Matches(script).Cast<Match>())
            job.Words.TryAdd(Regex.Unescape(mark.Groups[2].Value), (file, script.AsSpan(0, mark.Index).Count('\n') + 1));
    }

    [GeneratedRegex("""(?<!\w)T\s*\(?\s*(['"])((?:\\.|(?!\1).)*)\1""")]
    private static partial Regex Sentence();

    [GeneratedRegex("^script:([0-9]+): (.*)$", RegexOptions.Singleline)]
    private static partial Regex Place();
}
