using System;
using System.Collections.Generic;
using System.Linq;
using Mox.GUI;
using Mox.Lua;
using Mox.Manager;
using Nerrin.Driving;
using Nerrin.Engine;

namespace Nerrin.Play;

// Every panel of the game, in windows of every shape.
partial class Player
{
    /// <summary>Wide, as most laptops, old, very wide, half a screen, upright.</summary>
    static readonly (int Width, int Height)[] shapes = [(1280, 720), (1280, 800), (1024, 768), (1680, 720), (960, 1080), (720, 1280)];

    /// <summary>For each panel that has not been seen yet, why.</summary>
    readonly SortedDictionary<string, string> unseen = [];
    readonly HashSet<string> seen = [];
    int shape;

    [Step("next shape")]
    void NextShape()
    {
        shape = (shape + 1) % shapes.Length;
        Resize(shapes[shape].Width, shapes[shape].Height);
    }

    /// <summary>Turns what is open through all shapes. It ends in the one in which it began.</summary>
    [Step("expect clear")]
    void ExpectClear(string panel)
    {
        if (Look(Find(panel), pictures: true) is [var first, ..] all) throw new PlayException($"{all.Count} faults, first: {first}");
        seen.Add(panel);
    }

    List<string> Look(SceneObject panel, bool pictures)
    {
        var found = new List<string>();
        foreach (var _ in shapes)
        {
            NextShape();
            Play(0.1);
            if (!panel.Alive() || !panel.ActiveInHierarchy) return [.. found, $"{Screen.Width}x{Screen.Height} has closed it"];
            var faults = PanelSight.Faults(panel).ToList();
            found.AddRange(faults.Select(fault => $"{Screen.Width}x{Screen.Height} {fault}"));
            if (pictures || faults.Count > 0) Shot($"{panel.Name}-{Screen.Width}x{Screen.Height}");
        }
        return found;
    }

    /// <summary>
    /// Opens one panel after the other, with the "example" that its file gives, and turns each through all shapes.
    /// What can't open here is left for another place; with parts, each play takes its share.
    /// </summary>
    [Step("open every panel")]
    void OpenEveryPanel(int part = 0, int parts = 1, string pictures = "")
    {
        var found = new List<string>();
        var panels = (ScriptTable)ScriptState.Current!.Require("Mox/Generated/Panels")!;
        for (var i = 1; panels[i] is ScriptTable panel; i++)
        {
            var name = (string)panel["template"]!;
            if (i % parts != part || seen.Contains(name)) continue;
            var id = Enum.Parse<PanelId>(panel["id"]!.ToString()!);
            var wasOpen = PanelManager.IsPanelOpened(id);
            if (!wasOpen && !Opens(id, panel["example"] as string, out var hindrance)) unseen[name] = hindrance;
            else
            {
                seen.Add(name);
                unseen.Remove(name);
                found.AddRange(Look(GuiMgr.panelCache[(int)id]!, pictures != ""));
            }
            if (!wasOpen) PanelManager.Close(id);
            Play(0.3);
        }
        foreach (var fault in found) Log.Warning("play: " + fault);
        if (found.Count > 0) throw new PlayException($"{found.Count} faults, first: {found[0]}");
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

    [Step("expect every panel seen")]
    void ExpectEveryPanelSeen()
    {
        if (unseen.Keys.Except(seen).ToList() is [var first, ..] all)
            throw new PlayException($"{string.Join(", ", all)} did not open. {first}: {unseen[first]}. Does its file need another \"example\"?");
    }
}
