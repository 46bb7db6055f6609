/*
 * Fills a scene with animated units and props and prints how the engine's whole frame compares
 * with BareScene drawing the same meshes, how much a steady frame allocates, and whether the cost
 * of a unit grows with their number. The steps share one window and one scene, so their order
 * matters: the comparison and the allocation count need the full scene, which is then cleared down
 * to the camera for the last measurement.
 */
using System;
using System.Diagnostics;
using System.IO;
using System.Linq;
using System.Numerics;
using Nerrin.Engine;

namespace Nerrin.Bench;

/// <summary>A full scene, stepped and drawn, compared with the same meshes sent to the card one after another. Needs a display.</summary>
static class DrawBench
{
    const int Units = 60, Props = 500, Clips = 40;

    public static void Run()
    {
        // The window is tiny, so that the work before the pixels is what counts.
        if (!Window.Open("bench", 64, 64)) { Console.WriteLine("  no display: skipped"); return; }
        Window.FrameRate = 0;
        AssetStore.Root = Path.Combine(TableBench.Root, "artifacts/world");
        SceneObject hero = Load("res/models/hero.glb"), crate = Load("res/models/crate.glb"), rock = Load("res/models/rock.glb");

        var camera = new SceneObject("camera") { Tag = "MainCamera" }.AddComponent<Camera>();
        camera.Transform.LocalPosition = new Vector3(0, 30, -45);
        camera.Transform.LocalEulerAngles = new Vector3(35, 0, 0);
        for (var i = 0; i < Props; i++) Place(i % 2 == 0 ? crate : rock, i, 25);
        for (var i = 0; i < Units; i++) Animate(Place(hero, i, 10));

        Console.WriteLine($"  {Units} animated units and {Props} props compared with the bare meshes (aim: 1.5 or less)");
        CompareWithBareMeshes();

        // By now the comparisons have run many frames, so first-time work is over. Only this
        // thread's allocations are counted, and the division drops fractions: less than 100 bytes
        // over the 100 frames prints as 0.
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < 100; i++) Frame();
        Console.WriteLine($"  bytes allocated in a steady frame: {(GC.GetAllocatedBytesForCurrentThread() - before) / 100} (aim: 0)");

        // Works on a copy of the list, since destroying a root changes the list itself. The camera
        // stays for the frames that follow.
        foreach (var root in Scenes.Roots.ToArray()) if (root != camera.Object) root.DestroyNow();
        var empty = FrameWith(hero, 0);
        // Takes away the cost of an empty frame before dividing by the number of units. With 1 ms
        // for an empty frame, 2 ms for 10 units and 21 ms for 200, both sides come to 0.1 ms per
        // unit and the ratio is 1.
        var ratio = (FrameWith(hero, 200) - empty) / 200 / ((FrameWith(hero, 10) - empty) / 10);
        Console.WriteLine($"  one drawn unit among 200 compared with one among 10: {ratio:F2} (aim: about 1)");
        GameLoop.Reset();
        Window.Close();
    }

    static void CompareWithBareMeshes()
    {
        // The shadow matrix and the shadow map are read from the shader values next, so a frame of
        // the full scene has to run first.
        Frame();
        ShaderValues.TryGet(Material.Property("uShadowMatrix"), out Matrix4x4 sunView);
        var size = ShaderValues.GetTexture(Material.Property("uShadowMap"))!.Width;
        using var bare = new BareScene(Scenes.FindAll<Renderer>(), sunView, size);

        Lighting.WithShadows = false;
        Show("no shadows on either side", bare.Draw);
        Lighting.WithShadows = true;
        Show($"with shadows, as the game is played; both sides draw a second pass into {size} x {size} pixels", bare.DrawWithShadowPass);
        Show("with shadows, compared with bare meshes that cast none", bare.Draw);

        static void Show(string what, Action reference) => Console.WriteLine($"    {what}: {Best.Ratio(Frame, reference):F2}");
    }

    /// <summary>The shortest frame with that many units.</summary>
    static double FrameWith(SceneObject hero, int units)
    {
        var placed = Enumerable.Range(0, units).Select(i => Place(hero, i, 20)).ToList();
        placed.ForEach(Animate);
        // Taking the minimum also discards the slow first frames after the units are placed.
        var best = double.MaxValue;
        for (var i = 0; i < 200; i++)
        {
            var from = Stopwatch.GetTimestamp();
            Frame();
            best = Math.Min(best, Stopwatch.GetElapsedTime(from).TotalMilliseconds);
        }
        // Leaves the scene as it was, so that the next count doesn't include these units.
        placed.ForEach(o => o.DestroyNow());
        return best;
    }

    internal static void Frame() => GameLoop.RunFrame(1 / 60f);

    internal static SceneObject Load(string path)
    {
        // Runs frames while it waits, so that the game loop can carry the load forward.
        var load = AssetStore.Load<SceneObject>(path);
        while (!load.IsDone) Frame();
        return (SceneObject)load.Resource!;
    }

    static SceneObject Place(SceneObject template, int i, int columns)
    {
        var o = template.Clone();
        // The division i / columns is between integers and gives the row. With 25 columns, number
        // 27 stands in column 2 of row 1, at x = (2 - 12.5) * 1.8 = -18.9 and z = (1 - 10) * 1.8 =
        // -16.2.
        o.Transform.LocalPosition = new Vector3(i % columns - columns / 2f, 0, i / columns - 10) * 1.8f;
        return o;
    }

    static void Animate(SceneObject unit)
    {
        var player = unit.GetComponentInChildren<AnimationPlayer>()!;
        var clip = player.Clips.First(c => c.Name == "walk");
        // Adds the same clip under new names until the player has 40 states. Only "walk" is
        // played, so the rest show what idle states cost.
        for (var i = player.States.Count; i < Clips; i++) player.AddClip(clip, "walk" + i);
        player.Play("walk");
    }
}
