using System;
using System.Collections.Generic;
using System.IO;
using Mox.Lua;
using Nerrin.Driving;
using Nerrin.Engine;

namespace Nerrin.Play;

// Steps that wait and look.
partial class Player
{
    /// <summary>How many seconds "expect" waits: the news may still be on its way from the server.</summary>
    const double Moment = 0.5;

    readonly List<string> faults = [];

    [Step("sleep")]
    void Sleep(double seconds) => Play(seconds);

    [Step("wait")]
    void Wait(string name, double seconds = Patience) => Find(name, seconds);

    [Step("wait gone")]
    void WaitGone(string name, double seconds = Patience) => Until(() => Scenes.Find(name) == null, () => "it is still there", seconds);

    [Step("wait scene")]
    void WaitScene(string name, double seconds = Patience) => Until(() => Scenes.Current == name, () => $"the scene is '{Scenes.Current}'", seconds);

    [Step("wait hero")]
    void WaitHero(double seconds = Patience) => Until("hero with a model", () => Data.myPlayerUnit is { CanUseRes: true }, seconds);

    [Step("wait text")]
    void WaitText(string words) => UntilText(words);

    [Step("wait label")]
    void WaitLabel(string name, string words) => UntilText(words, name);

    [Step("wait lua")]
    void WaitLua(string expression) => Until(() => Lua(expression) is not (null or false), () => "it is not so");

    /// <summary>Checks any condition that "wait" can wait for, but with little patience.</summary>
    [Step("expect")]
    void Expect(string condition) => DoWithin(limit ?? Moment, "wait " + condition);

    [Step("script")]
    static void Script(string lua) => ScriptState.Current!.RunText(lua);

    [Step("shot")]
    void Shot(string name)
    {
        Directory.CreateDirectory(options.Shots);
        Window.SaveScreenshot(Path.Combine(options.Shots, name + ".png"));
        Frame();
    }

    /// <summary>Runs a frame that is drawn. Only then does the window report events, and the graphics card free memory.</summary>
    void DrawnFrame()
    {
        Window.Capture((_, _, _) => { });
        Frame();
    }

    [Step("resize")]
    void Resize(int width, int height)
    {
        Window.Size = (width, height);
        Until(() =>
        {
            DrawnFrame();
            return Window.Size == (width, height);
        }, () => $"the window has {Screen.Width} by {Screen.Height} pixels");
    }

    [Step("end")]
    void WaitEnd() => Until(() => Window.IsOver, () => "the game still runs");

    /// <summary>Waits for an error with these words, and removes it from those that "expect no-errors" counts.</summary>
    [Step("wait error")]
    void WaitError(string words) => Until("such error", () => TakeFaults(fault => fault.Contains(words, StringComparison.Ordinal)).Count > 0);

    [Step("expect no-errors")]
    void ExpectNoErrors()
    {
        if (TakeFaults(_ => true) is [var first, ..] all) throw new PlayException($"{all.Count} errors in the log, first: {first}");
    }

    List<string> TakeFaults(Predicate<string> which)
    {
        lock (faults)
        {
            var taken = faults.FindAll(which);
            faults.RemoveAll(which);
            return taken;
        }
    }

    void CountFaults(LogLevel level, string text, Exception? e)
    {
        if (!IsFault(level, text)) return;
        lock (faults) faults.Add(text);
    }
}
