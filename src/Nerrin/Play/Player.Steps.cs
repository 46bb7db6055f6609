using System;
using System.Collections;
using System.Collections.Generic;
using System.Globalization;
using System.IO;
using System.Numerics;
using Mox.Engine;
using Mox.Manager;
using Nerrin.Engine;

namespace Nerrin.Play;

// What a play file can say.
partial class Player
{
    readonly List<string> faults = [];

    void CountFaults(LogLevel level, string text, Exception? e) { if (level == LogLevel.Error) faults.Add(text); }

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
        ("click", [var name]) => Click(name),
        ("enter", [var raid]) => Do(() => RaidManager.Instance.TryEnterRaid(uint.Parse(raid, CultureInfo.InvariantCulture))),
        ("key", [var key]) => Hold(key, 0.05f),
        ("hold", [var key, var seconds]) => Hold(key, Number(seconds)),
        ("shot", [var name]) => Shot(name),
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
        ("expect", ["no-errors"]) => Do(() => { if (faults.Count > 0) throw new PlayException($"{faults.Count} errors in the log, first: {faults[0]}"); }),
        _ => throw new PlayException("no such step"),
    };

    static Mox.Units.PlayerUnit? Hero => GameDataMgr.Instance.myPlayerUnit;
    Vector3 noted;

    static float Number(string text) =>
        float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out var n) ? n : throw new PlayException($"'{text}' is no number");

    static IEnumerator Do(Action action)
    {
        action();
        yield break;
    }

    static IEnumerator Sleep(float seconds) { yield return new WaitRealSeconds(seconds); }

    static IEnumerator Until(Func<bool> holds, string[] limit, Func<string> otherwise)
    {
        var seconds = limit.Length > 0 ? Number(limit[0]) : 20;
        for (var end = Clock.RealNow + seconds; !holds();)
        {
            if (Clock.RealNow > end) throw new PlayException($"{otherwise()} after {seconds} s");
            yield return null;
        }
    }

    static IEnumerator Click(string name)
    {
        var target = Scenes.Find(name) ?? throw new PlayException("there is no such object");
        var at = PlaceOf(target);
        Touches.Feed(0, TouchPhase.Start, at);
        yield return null;
        Touches.Feed(0, TouchPhase.Held, at);
        Log.Debug($"the touch at {at} meets '{Touches.Current?.Pressed?.Path}'");
        yield return null;
        Touches.Feed(0, TouchPhase.End, at);
        yield return null;
    }

    /// <summary>The middle of a widget, or of a thing that the main camera sees.</summary>
    static Vector2 PlaceOf(SceneObject target)
    {
        if (target.GetComponentInParent<UIRoot>() is { } root)
        {
            var (min, max) = target.GetComponent<Widget>()?.Rectangle ?? default;
            return root.ToPixels(target.Transform.ToWorld(new Vector3((min + max) / 2, 0)));
        }
        var place = target.GetComponentsInChildren<Collider>() is [var body, ..] ? body.Bounds.Center : target.Transform.Position;
        var at = Camera.Main?.WorldToScreen(place) ?? throw new PlayException("there is no camera");
        return new Vector2(at.X, at.Y);
    }

    static IEnumerator Hold(string name, float seconds)
    {
        if (!Enum.TryParse<Key>(name, ignoreCase: true, out var key)) throw new PlayException($"there is no key '{name}'");
        // At the start of a frame, so that the whole frame sees it go down.
        MainThread.Post(() => Keys.Feed(key, true));
        yield return new WaitRealSeconds(seconds);
        Keys.Feed(key, false);
    }

    IEnumerator Shot(string name)
    {
        var done = false;
        Directory.CreateDirectory(shots);
        Window.SaveScreenshot(Path.Combine(shots, name + ".png"));
        Window.Capture((_, _, _) => done = true);
        while (!done) yield return null;
    }

    void ChangeServer(string what)
    {
        if (server == null) throw new PlayException("the server is not ours");
        switch (what)
        {
            case "stop": server.Stop(); break;
            case "start": server.Restart(); break;
            case "drop": server.Drop((long)GameDataMgr.Instance.myId); break;
            case "hurry": server.MarchPace = 1000; break;
            default: throw new PlayException("a server can stop, start, drop the player, or hurry the marches");
        }
    }

    void ExpectMoved(float distance)
    {
        var went = Vector3.Distance(noted, Hero?.LocalPosition ?? noted);
        if (went < distance) throw new PlayException(FormattableString.Invariant($"the hero went only {went:F2}"));
    }

    /// <summary>The server knows the hero's place to within half a step.</summary>
    bool ServerAgrees() => Hero is { } hero && server?.Where((long)GameDataMgr.Instance.myId) is { } there
        && Vector2.Distance(new Vector2(there.X, there.Z), new Vector2(hero.LocalPosition.X, hero.LocalPosition.Z)) < 0.5f;

    string Disagreement() => FormattableString.Invariant(
        $"the server has the hero at {server?.Where((long)GameDataMgr.Instance.myId)}, the client at {Hero?.LocalPosition}");
}
