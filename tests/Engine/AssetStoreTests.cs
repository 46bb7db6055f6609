/*
 * Runs AssetStore on real files in a temporary folder that belongs to one test. The constructor
 * points the store's static root at that folder and starts collecting error messages from the log;
 * Dispose takes both back and deletes the folder. A test writes a few small assets with Write,
 * starts a load and hands the handle to Finish, which runs game frames until the handle reports
 * that it is done. What was loaded is then compared with the files, and what went wrong with the
 * collected errors.
 */
using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using System.Numerics;
using System.Threading;
using Xunit;

namespace Nerrin.Engine.Tests;

public sealed class AssetStoreTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("assets").FullName;
    readonly List<string> errors = [];

    public AssetStoreTests()
    {
        // The root and the log event are static and outlive this object, so whatever is set here
        // has to be undone in Dispose, or the next test would inherit it.
        AssetStore.Root = folder;
        Log.Written += Note;
    }

    public void Dispose()
    {
        // Unsubscribing comes first, so errors logged during the reset no longer reach this test's
        // list.
        Log.Written -= Note;
        GameLoop.Reset();
        AssetStore.Root = "";
        Directory.Delete(folder, true);
    }

    void Note(LogLevel level, string text, Exception? e) { if (level == LogLevel.Error) errors.Add(text); }

    void Write(string path, string text)
    {
        // WriteAllText creates a file but not its folder, and the paths here have a "res" folder
        // in front.
        Directory.CreateDirectory(Path.GetDirectoryName(Path.Combine(folder, path))!);
        File.WriteAllText(Path.Combine(folder, path), text);
    }

    /// <summary>
    /// Runs a frame on every turn of the wait, so work that the game loop has to complete gets its
    /// chance while other threads read. After a minute the assertion fails and names the path,
    /// instead of the test hanging.
    /// </summary>
    static LoadHandle Finish(LoadHandle handle)
    {
        // Not on a simulated clock: this tests the threads that read the files.
        SpinWait.SpinUntil(() => { GameLoop.RunFrame(0.01f); return handle.IsDone; }, TimeSpan.FromMinutes(1));
        Assert.True(handle.IsDone, $"{handle.Path} never finished");
        return handle;
    }

    [Fact]
    public void A_template_loads_the_assets_that_it_names()
    {
        Write("res/a.mat", """{ "shader": "Unlit", "_Color": "ff0000", "_RimPower": 2.5 }""");
        // The names inside the files differ in case from the files on disk ("Res/A.mat" for
        // res/a.mat), so the test also covers how the store matches paths.
        Write("res/Box.prefab", """{ "name": "Box", "components": [{ "type": "MeshRenderer", "sharedMaterials": ["Res/A.mat"] }] }""");
        Write("res/pair.prefab", """
            { "name": "Pair", "children": [
              { "template": "Res/Box.prefab", "position": [1, 0, 0] }, { "template": "Res/Gone.prefab", "name": "lost" } ] }
            """);

        // The request has another case and an extra ".bundle" at its end, yet it must lead to
        // res/pair.prefab. The plain path further down has to give the very same object.
        var load = Finish(AssetStore.Load<SceneObject>("RES/Pair.prefab.bundle"));
        var pair = Assert.IsType<SceneObject>(load.Resource);
        var material = pair.GetComponentInChildren<MeshRenderer>(true)!.SharedMaterials[0];
        Assert.Equal((Color.Red, 2.5f), (material.Color, material.GetFloat("_RimPower")));
        // A missing child is logged under its lower-case path, but the template that names it
        // still loads.
        Assert.Contains(errors, e => e.Contains("res/gone.prefab"));
        Assert.Same(pair, AssetStore.Load("res/pair.prefab").Resource);
        // A loaded template is not part of the running scene until something puts it there.
        Assert.Empty(Scenes.Roots);
    }

    [Fact]
    public void The_next_game_knows_which_files_have_been_added_renamed_or_removed()
    {
        Write("res/old.mat", "{}");
        Write("res/gone.mat", "{}");
        // Asking before the files change gives the store a chance to remember the old folder. The
        // last assertion would fail if such a memory survived the reset.
        Assert.True(AssetStore.Has("res/old.mat"));
        File.Move(Path.Combine(folder, "res/old.mat"), Path.Combine(folder, "res/new.mat"));
        File.Delete(Path.Combine(folder, "res/gone.mat"));
        GameLoop.Reset();
        Assert.Equal([false, true, false], new[] { "res/old.mat", "res/new.mat", "res/gone.mat" }.Select(AssetStore.Has));
    }

    [Fact]
    public void A_panel_loads_its_own_sprite_sheet()
    {
        Write("res/icons.sprites", """{ "Axe": { "size": 8, "layers": [] } }""");
        Write("res/a.panel", """{ "components": [{ "type": "Sprite", "atlas": "Res/Icons.sprites", "spriteName": "Axe" }] }""");
        var panel = (SceneObject)Finish(AssetStore.Load("res/a.panel")).Resource!;
        // A null Shape gives a null name, so a sheet that was not loaded fails the comparison
        // instead of throwing.
        Assert.Equal("Axe", panel.GetComponent<Sprite>()!.Shape?.Name);
    }

    [Fact]
    public void Assets_that_name_each_other_still_finish_loading()
    {
        // A needs B and B needs A, so a loader that waited for every dependency would wait
        // forever. The load must still give a resource, and the circle is logged as an error.
        Write("res/a.prefab", """{ "name": "A", "children": [{ "template": "Res/b.prefab" }] }""");
        Write("res/b.prefab", """{ "name": "B", "children": [{ "template": "Res/a.prefab" }] }""");
        Assert.NotNull(Finish(AssetStore.Load("res/a.prefab")).Resource);
        Assert.Contains(errors, e => e.Contains("name each other"));
    }

    /// <summary>
    /// Three ways to fail: no file at all (null writes nothing), JSON that breaks off after a name,
    /// and bytes that are not a picture.
    /// </summary>
    [Theory]
    [InlineData("res/none.tex", null)]
    [InlineData("res/bad.prefab", "{ \"name\": ")]
    [InlineData("res/bad.tex", "no picture")]
    public void A_failed_load_is_reported_and_tried_again(string path, string? content)
    {
        if (content != null) Write(path, content);
        var load = Finish(AssetStore.Load(path));
        Assert.Null(load.Resource);
        Assert.NotNull(load.Error);
        Assert.Contains(errors, e => e.Contains(path));
        // A failed handle is not handed out again: the second request gets a new one and so a new
        // attempt.
        Assert.NotSame(load, Finish(AssetStore.Load(path)));
    }

    [Fact]
    public void One_failing_callback_does_not_keep_the_others_waiting()
    {
        Write("res/a.prefab", """{ "name": "A" }""");
        var load = AssetStore.Load("res/a.prefab");
        var told = 0;
        // The first callback throws, the second must still be told once, and the exception must
        // show up as exactly one logged error.
        load.Then(_ => throw new InvalidOperationException("on purpose"));
        load.Then(_ => told++);
        Finish(load);
        Assert.Equal((1, 1), (told, errors.Count));
    }

    [Fact]
    public void A_new_scene_replaces_the_old_one_but_spares_survivors()
    {
        var old = new SceneObject("old");
        var root = new SceneObject("keeper");
        root.KeepAcrossScenes();
        Write("res/home.scene",
            """{ "name": "home", "children": [{ "name": "Ground", "position": [0, 1, 0] }, { "name": "Off", "active": false }] }""");
        var template = (SceneObject)Finish(AssetStore.Load("res/home.scene")).Resource!;
        var opened = Scenes.Open(template, "home_Main");
        // Open changes nothing at once. The old scene lives until the next frame, so code that
        // runs after the call in the same frame can still use it.
        Assert.False(opened.IsDone || old.IsDestroyed);
        GameLoop.RunFrame(0.01f);
        Assert.True(opened.IsDone && old.IsDestroyed);
        Assert.Equal("home_Main", Scenes.Current);
        // The template's own root "home" does not appear: its children become roots, behind the
        // survivor. "Off" is listed although it is inactive.
        Assert.Equal(["keeper", "Ground", "Off"], Scenes.Roots.Select(r => r.Name));
        Assert.Equal((Vector3.UnitY, true, false),
            (Scenes.Find("Ground")!.Transform.Position, Scenes.Find("Ground")!.ActiveInHierarchy, Scenes.Find("Off", true)!.ActiveSelf));
    }
}
