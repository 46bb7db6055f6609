using System;
using System.Collections.Generic;
using System.Linq;
using Mox.GUI;
using Mox.Lua;
using Mox.Manager;
using Nerrin.Driving;
using Nerrin.Engine;

namespace Nerrin.Play;

// Steps that check the game's panels in windows of every shape.
partial class Player
{
    /// <summary>The sizes of the window: an ordinary wide one, a laptop's, an old screen's, a very wide one, half a screen, and a portrait one.</summary>
    static readonly (int Width, int Height)[] shapes = [(1280, 720), (1280, 800), (1024, 768), (1680, 720), (960, 1080), (720, 1280)];

    /// <summary>The reason for each panel that hasn't been seen yet.</summary>
    readonly SortedDictionary<string, string> unseen = [];
    readonly HashSet<string> seen = [];
    int shape;
    /// <summary>Whether the game is told a different screen size from the window's, and nothing is drawn. That is much quicker than resizing the window.</summary>
    bool isImagined;
    bool keepsPictures;

    /// <param name="language">The language, by its name in the settings.</param>
    [Step("speak")]
    static void Speak(string language) => Mox.Manager.LanguageMgr.Instance.SetLanguage(language);

    [Step("keep pictures")]
    void KeepPictures() => keepsPictures = true;

    [Step("next shape")]
    void NextShape()
    {
        shape = (shape + 1) % shapes.Length;
        Resize(shapes[shape].Width, shapes[shape].Height);
    }

    /// <summary>Checks an open panel in windows of all shapes.</summary>
    [Step("expect clear")]
    void ExpectClear(string panel)
    {
        Judge(Look(Find(panel)));
        seen.Add(panel);
    }

    List<string> Look(SceneObject panel)
    {
        var (found, window) = (new List<string>(), Window.Size);
        isImagined = true;
        foreach (var (width, height) in shapes)
        {
            Screen.Resize(width, height);
            // Names above people and things take a moment to move aside for the HUD.
            Play(0.3);
            if (!panel.Alive() || !panel.ActiveInHierarchy)
            {
                found.Add($"{width}x{height} has closed a panel");
                break;
            }
            List<string> faults = [.. PanelSight.Faults(panel), .. PanelSight.StrayMarks()];
            found.AddRange(faults.Select(fault => $"{width}x{height} {fault}"));
            if (!keepsPictures && faults.Count == 0) continue;
            isImagined = false;
            Resize(width, height);
            Shot($"{panel.Name}-{width}x{height}");
            isImagined = true;
        }
        isImagined = false;
        Resize(window.Width, window.Height);
        return found;
    }

    /// <summary>
    /// Opens one panel after another, with the "example" that its file gives, and checks each in windows of all shapes. A panel that can't open here
    /// may be seen later, in another place.
    /// </summary>
    [Step("open every panel")]
    void OpenEveryPanel()
    {
        var found = new List<string>();
        var panels = (ScriptTable)ScriptState.Current!.Require("Mox/Generated/Panels")!;
        for (var i = 1; panels[i] is ScriptTable panel; i++)
        {
            var name = (string)panel["template"]!;
            if (seen.Contains(name)) continue;
            var id = Enum.Parse<PanelId>(panel["id"]!.ToString()!);
            var wasOpen = PanelManager.IsPanelOpened(id);
            if (!wasOpen && !Opens(id, panel["example"] as string, out var hindrance)) unseen[name] = hindrance;
            else
            {
                seen.Add(name);
                unseen.Remove(name);
                found.AddRange(Look(GuiMgr.panelCache[(int)id]!));
            }
            if (!wasOpen) PanelManager.Close(id);
            Play(0.3);
        }
        Judge(found);
    }

    static void Judge(List<string> faults)
    {
        foreach (var fault in faults) Log.Warning("play: " + fault);
        if (faults.Count > 0) throw new PlayException($"{faults.Count} faults, first: {faults[0]}");
    }

    bool Opens(PanelId id, string? example, out string hindrance)
    {
        hindrance = "it closes at once";
        try
        {
            var data = example == null ? null : ScriptState.Current!.RunText("return " + example);
            PanelManager.CheckShow(id, data is [var only] ? only : data);
        }
        catch (ScriptException e)
        {
            hindrance = e.Message;
            return false;
        }
        Play(0.5);
        if (TakeFaults(_ => true) is [var fault, ..]) hindrance = fault;
        else if (PanelManager.IsPanelOpened(id)) return true;
        return false;
    }

    /// <summary>Checks that names, numbers and signs are above the things that they belong to.</summary>
    [Step("expect marks in place")]
    void ExpectMarksInPlace()
    {
        Play(0.1);
        if (PanelSight.StrayMarks().FirstOrDefault() is { } stray) throw new PlayException(stray);
    }

    [Step("expect every panel seen")]
    void ExpectEveryPanelSeen()
    {
        if (unseen.Keys.Except(seen).ToList() is [var first, ..] all)
            throw new PlayException($"{string.Join(", ", all)} did not open. {first}: {unseen[first]}. Does its file need another \"example\"?");
    }
}
