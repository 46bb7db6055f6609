using System;
using System.Collections;
using System.Collections.Generic;
using System.IO;
using Nerrin.Driving;
using Nerrin.Engine;
using Nerrin.Server;

namespace Nerrin.Play;

/// <summary>Plays a file's steps, one after the other, then quits. The first that fails ends the play.</summary>
sealed partial class Player
{
    sealed class Host : Component;

    /// <summary>A step's fault, in words for who reads the console.</summary>
    

    readonly List<PlayStep> steps;
    readonly string shots, folder;
    readonly ServerHost? host;

    GameServer? Server => host?.Server;
    int passed;
    string? failure;

    public Player(string file, string shots, ServerHost? host)
    {
        (steps, folder, this.shots, this.host) = (PlayFile.Read(file), Path.GetDirectoryName(file)!, shots, host);
        Window.TakesInput = false;
        Log.Written += CountFaults;
        var home = new SceneObject("Player");
        home.KeepAcrossScenes();
        home.AddComponent<Host>().StartRoutine(Play());
    }

    /// <summary>The exit code, after a last line of numbers.</summary>
    public int Report()
    {
        if (failure == null && passed < steps.Count)
        {
            if (steps[passed].Verb == "end") passed++;
            else failure = $"{steps[passed]}: the game ended before";
        }
        if (failure != null) Console.WriteLine($"FAILED {failure}");
        Console.WriteLine($"{passed} passed, {(failure == null ? 0 : 1)} failed");
        return failure == null ? 0 : 1;
    }

    IEnumerator Play()
    {
        foreach (var step in steps)
        {
            var from = Clock.RealNow;
            IEnumerator? run = null;
            while (true)
            {
                bool more;
                try { more = (run ??= Run(step)).MoveNext(); }
                catch (Exception e)
                {
                    Fail(step, e is PlayException ? e.Message : e.ToString());
                    yield break;
                }
                if (!more) break;
                yield return run.Current;
            }
            passed++;
            Log.Info($"play: {step.Text} ({Clock.RealNow - from:F1} s)");
        }
        GameLoop.Quit();
    }

    void Fail(PlayStep step, string why)
    {
        failure = $"{step}: {why}";
        Directory.CreateDirectory(shots);
        Window.SaveScreenshot(Path.Combine(shots, "failure.png"));
        Window.Capture((_, _, _) => GameLoop.Quit());
    }
}
