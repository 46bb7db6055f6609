/*
 * Turns each step of a play into a coroutine: Run matches the verb and words and returns an
 * enumerator that has to be advanced frame by frame. Waits go through Until, which polls a
 * condition against a limit in real time, and immediate actions go through Do. Clicks, taps and
 * drags are fed as touch 0. Some steps leave something for later ones: "note place" for "expect
 * moved", "note counts" for "expect steady", "drag" for "drop". A step fails by throwing
 * PlayException.
 */
using System;
using System.Collections;
using System.Collections.Generic;
using System.Globalization;
using System.IO;
using System.Numerics;
using Mox.Engine;
using Mox.Lua;
using Mox.Manager;
using Nerrin.Driving;
using Nerrin.Engine;

namespace Nerrin.Play;

// What a play file can say; tests/play/README.md explains it.
partial class Player
{
    /// <summary>
    /// Kept in the order of logging, so the first entry is the one that "expect no-errors" quotes.
    /// </summary>
    readonly List<string> faults = [];

    void CountFaults(LogLevel level, string text, Exception? e) { if (level == LogLevel.Error) faults.Add(text); }

    /// <summary>
    /// The order of the cases matters: "scene", "gone", "hero" and the like must stand before the
    /// general "wait", which would take them for names of objects. Only the first word of a limit
    /// is read. "click" joins its words, so a name may contain spaces. "script" takes the raw text
    /// from the 7th character on, past "script" and one space. "end" waits for something that never
    /// holds, so it fails after 10 s unless the run ends first.
    /// </summary>
    IEnumerator Run(PlayStep step) => (step.Verb, step.Words) switch
    {
        ("sleep", [var seconds]) => Sleep(Number(seconds)),
        ("wait", ["scene", var name, .. var limit]) => Until(() => Scenes.Current == name, limit, () => $"the scene is '{Scenes.Current}'"),
        ("wait", ["gone", var name, .. var limit]) => Until(() => Scenes.Find(name) == null, limit, () => "it is still there"),
        ("wait", ["hero", .. var limit]) => Until(() => Hero is { CanUseRes: true }, limit, () => "there is no hero with a model"),
        ("wait", ["online", .. var limit]) => Until(() => GameDataMgr.Instance.tcpClient.Connected, limit, () => "there is no connection"),
        ("wait", ["offline", .. var limit]) => Until(() => !GameDataMgr.Instance.tcpClient.Connected, limit, () => "the connection still stands"),
        ("wait", ["company", .. var limit]) => Until(() => Other != null, limit, () => "there is nobody else"),
        ("wait", [var name, .. var limit]) => Until(() => Scenes.Find(name) != null, limit, () => "it does not show"),
        ("click", var name) => Click(string.Join(" ", name)),
        ("enter", [var raid]) => Do(() => RaidManager.Instance.TryEnterRaid(uint.Parse(raid, CultureInfo.InvariantCulture))),
        ("drag", [var name, var right, var up]) => Drag(name, new Vector2(Number(right), Number(up))),
        ("drop", []) => Do(() => Touches.Feed(0, TouchPhase.End, finger)),
        ("tap", [var x, var y]) => Tap(new Vector2(Number(x), Number(y))),
        ("key", [var key]) => Hold(key, 0.05f),
        ("hold", [var key, var seconds]) => Hold(key, Number(seconds)),
        ("script", _) => Do(() => ScriptState.Current!.RunText(step.Text[7..])),
        ("shot", [var name]) => Shot(name),
        ("resize", [var width, var height]) => Resize((int)Number(width), (int)Number(height)),
        ("server", [var what]) => Do(() => ChangeServer(what)),
        ("note", ["scene"]) => Do(NoteScene),
        ("note", ["counts"]) => Do(() => counted = Count()),
        ("start", [var file]) => Do(() => StartCompanion(file)),
        ("note", ["place"]) => Do(() => noted = Hero?.LocalPosition ?? throw new PlayException("there is no hero")),
        ("expect", ["moved", var distance]) => Do(() => ExpectMoved(Number(distance))),
        ("expect", ["agreement", .. var limit]) => Until(ServerAgrees, limit, Disagreement),
        ("expect", ["steady"]) => Do(ExpectSteady),
        ("expect", ["forgotten"]) => Do(ExpectForgotten),
        ("expect", ["company", "walks"]) => ExpectCompanyWalks(),
        ("expect", ["alone"]) => Do(() => { if (Other != null) throw new PlayException("somebody is still there"); }),
        ("expect", ["companion"]) => ExpectCompanion(),
        ("expect", ["no-errors"]) => Do(ExpectNoErrors),
        ("end", []) => Until(() => false, ["10"], () => "the game still runs"),
        _ => throw new PlayException("no such step"),
    };

    static Mox.Units.PlayerUnit? Hero => GameDataMgr.Instance.myPlayerUnit;
    /// <summary>
    /// Set by "note place"; "expect moved" measures from here.
    /// </summary>
    Vector3 noted;

    /// <summary>
    /// Reads numbers the same way under every system language: "2.5" is accepted, "2,5" is refused.
    /// </summary>
    static float Number(string text) =>
        float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out var n) ? n : throw new PlayException($"'{text}' is no number");

    /// <summary>
    /// The action runs only when the enumerator is first advanced, not when Run builds it, so its
    /// exceptions come out while the step runs.
    /// </summary>
    static IEnumerator Do(Action action)
    {
        action();
        yield break;
    }

    static IEnumerator Sleep(float seconds) { yield return new WaitRealSeconds(seconds); }

    /// <summary>
    /// Checks the condition before the clock, so one that already holds costs no frame, and one
    /// that comes true in a late frame still counts. Without a limit it waits 20 s.
    /// </summary>
    static IEnumerator Until(Func<bool> holds, string[] limit, Func<string> otherwise)
    {
        var seconds = limit.Length > 0 ? Number(limit[0]) : 20;
        for (var end = Clock.RealNow + seconds; !holds();)
        {
            if (Clock.RealNow > end) throw new PlayException($"{otherwise()} after {seconds} s");
            yield return null;
        }
    }

    /// <summary>
    /// Gives the pixel to touch. For a widget this is the middle of its rectangle: corners (0, 0)
    /// and (100, 40) give (50, 20), which is then converted to pixels. An object in the UI without
    /// a Widget is touched at its own origin. Nothing here waits, so an object that is missing
    /// fails at once.
    /// </summary>
    static Vector2 PlaceOf(string name)
    {
        var target = Scenes.Find(name) ?? throw new PlayException("there is no such object");
        if (target.GetComponentInParent<UIRoot>() is { } root)
        {
            // It may have appeared in this very frame.
            Layouts.Settle(root.Object);
            var (min, max) = target.GetComponent<Widget>()?.Rectangle ?? default;
            return root.ToPixels(target.Transform.ToWorld(new Vector3((min + max) / 2, 0)));
        }
        // A thing in the world: where the main camera sees it.
        var place = target.GetComponentsInChildren<Collider>() is [var body, ..] ? body.Bounds.Center : target.Transform.Position;
        return Camera.Main?.WorldToScreen(place) is { } at ? new Vector2(at.X, at.Y) : throw new PlayException("there is no camera");
    }

    static IEnumerator Resize(int width, int height)
    {
        Window.Size = (width, height);
        // The size is only requested above; this waits up to 5 s until the screen reports it.
        yield return Until(() => (Screen.Width, Screen.Height) == (width, height), ["5"], () => $"the window has {Screen.Width} by {Screen.Height} pixels");
        yield return null;
    }

    /// <summary>
    /// The place is worked out as soon as Run is called, before the first frame of the tap, and
    /// isn't corrected if the object moves.
    /// </summary>
    static IEnumerator Click(string name) => Tap(PlaceOf(name));

    /// <summary>A short touch of a point, in pixels from the lower left.</summary>
    static IEnumerator Tap(Vector2 at)
    {
        Touches.Feed(0, TouchPhase.Start, at);
        yield return null;
        Touches.Feed(0, TouchPhase.Held, at);
        Log.Debug($"the touch at {at} meets '{Touches.Current?.Pressed?.Path}'");
        yield return null;
        Touches.Feed(0, TouchPhase.End, at);
        yield return null;
    }

    /// <summary>
    /// Where the last drag left the finger; "drop" ends the touch there.
    /// </summary>
    Vector2 finger;

    /// <summary>Pulls a widget so many pixels to the right and up; the finger stays on it until "drop".</summary>
    IEnumerator Drag(string name, Vector2 by)
    {
        // One step per frame, so a pull of 120 pixels moves 20 in each of 6 frames.
        const int Steps = 6;
        finger = PlaceOf(name);
        Touches.Feed(0, TouchPhase.Start, finger);
        for (var i = 0; i < Steps; i++)
        {
            yield return null;
            Touches.Feed(0, TouchPhase.Held, finger += by / Steps);
        }
        yield return null;
    }

    static IEnumerator Hold(string name, float seconds)
    {
        if (!Enum.TryParse<Key>(name, ignoreCase: true, out var key)) throw new PlayException($"there is no key '{name}'");
        // At the start of a frame, so that the whole frame sees it go down.
        MainThread.Post(() => Keys.Feed(key, true));
        // A frame longer than LongestStep counts only as LongestStep, so a hold may last longer in
        // real time than asked. Even a very short one lasts a frame.
        yield return null;
        // Counted as units count it, so that a slow machine does not shorten the way.
        for (var held = 0f; held < seconds; held += Math.Min(Clock.UnscaledDelta, Mox.MoxMain.LongestStep)) yield return null;
        Keys.Feed(key, false);
    }

    IEnumerator Shot(string name)
    {
        // Set by the capture's callback; the step ends only after that, so later steps can't run
        // before the picture has been captured.
        var done = false;
        Directory.CreateDirectory(shots);
        Window.SaveScreenshot(Path.Combine(shots, name + ".png"));
        Window.Capture((_, _, _) => done = true);
        while (!done) yield return null;
    }

    void ChangeServer(string what)
    {
        // Every change needs a server that this player holds, so this is checked before the word
        // itself.
        if (Server == null) throw new PlayException("the server is not ours");
        switch (what)
        {
            case "stop": Server.Stop(); break;
            case "start": Server.Restart(); break;
            case "drop": Server.Drop((long)GameDataMgr.Instance.myId); break;
            case "hurry": Server.MarchPace = double.PositiveInfinity; break;
            default: throw new PlayException("a server can stop, start, drop the player, or hurry the marches");
        }
    }

    /// <summary>
    /// Reads the list without emptying it, so an error that has been reported once is counted again
    /// by the next check.
    /// </summary>
    void ExpectNoErrors()
    {
        if (faults.Count > 0) throw new PlayException($"{faults.Count} errors in the log, first: {faults[0]}");
    }

    void ExpectMoved(float distance)
    {
        // Without a hero the distance is 0, so any positive demand fails. It is the straight
        // distance from the noted place, not the length of the way.
        var went = Vector3.Distance(noted, Hero?.LocalPosition ?? noted);
        if (went < distance) throw new PlayException(FormattableString.Invariant($"the hero went only {went:F2}"));
    }

    /// <summary>The server knows the hero's place to within half a step.</summary>
    bool ServerAgrees() => Hero is { } hero && Server?.Where((long)GameDataMgr.Instance.myId) is { } there
        && Vector2.Distance(new Vector2(there.X, there.Z), new Vector2(hero.LocalPosition.X, hero.LocalPosition.Z)) < 0.5f;

    /// <summary>
    /// Asks both sides again when the wait has failed, so the message shows the places at that
    /// moment.
    /// </summary>
    string Disagreement() => FormattableString.Invariant(
        $"the server has the hero at {Server?.Where((long)GameDataMgr.Instance.myId)}, the client at {Hero?.LocalPosition}");
}
