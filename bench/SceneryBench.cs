extern alias client;
using System;
using System.IO;
using System.Numerics;
using client::Mox.Effect;
using Nerrin.Engine;

namespace Nerrin.Bench;

/// <summary>A yard with a mirror, with lights and with batching, each compared with the same frame without it. Needs a display.</summary>
static class SceneryBench
{
    const int Props = 40, Unseen = 31;
    static readonly string[] kinds = ["crate", "barrel", "rock", "log", "stump", "signpost", "well", "tent", "bones", "woodpile"];

    public static void Run()
    {
        if (!Window.Open("bench", 640, 360)) { Console.WriteLine("  no display: skipped"); return; }
        Window.FrameRate = 0;
        AssetStore.Root = Path.Combine(TableBench.Root, "artifacts/world");
        var camera = new SceneObject("camera") { Tag = "MainCamera" }.AddComponent<Camera>();
        camera.Transform.LocalPosition = new Vector3(0, 12, -16);
        camera.Transform.LocalEulerAngles = new Vector3(35, 0, 0);
        camera.CullingMask = ~(1 << Unseen);
        var shade = Flat(side: 60, height: -0.05f, "Lit").AddComponent<SoftShade>();
        (shade.Map, shade.Side) = (Texture.White, 60);
        SceneObject loose = Yard(), batched = Yard();
        client::CombineMeshAndRender.Init(batched);
        batched.SetActive(false);

        // Switching the component off and on would create its texture again each time.
        var pond = Flat(side: 7, height: 0, "LitAlpha");
        pond.AddComponent<client::Mirror2>();
        Compare("a mirror", on => pond.Layer = on ? 4 : Unseen);
        pond.Transform.LocalPosition = new Vector3(0, 0, -100);
        Compare("a mirror out of sight", on => pond.Layer = on ? 4 : Unseen);
        pond.DestroyNow();

        Lighting.WithShadows = false;
        Compare("soft shade on the ground", on => shade.Enabled = on);
        Lighting.WithShadows = true;

        var lamps = new SceneObject("lamps");
        for (var i = 0; i < 4; i++) lamps.AddComponent<JqPointLight>();
        Compare("four lights", lamps.SetActive);
        lamps.DestroyNow();

        Compare($"{Props} props batched", on => { batched.SetActive(on); loose.SetActive(!on); });
        client::Mox.Boot.TakeDown();
        Window.Close();
    }

    static void Compare(string what, Action<bool> turn)
    {
        var ratio = Best.Ratio(() => Frame(true), () => Frame(false));
        Console.WriteLine($"  {what} compared with none: {ratio:F2}, in {Frame(true)} draw calls for {Frame(false)}");

        int Frame(bool on)
        {
            turn(on);
            DrawBench.Frame();
            return Pass.Cost.Calls;
        }
    }

    static SceneObject Yard()
    {
        var yard = new SceneObject("yard");
        for (var i = 0; i < Props; i++)
            DrawBench.Load($"res/models/{kinds[i % kinds.Length]}.glb").Clone(yard.Transform).Transform.LocalPosition = new Vector3(i % 8 - 3.5f, 0, i / 8 - 2) * 3;
        return yard;
    }

    static SceneObject Flat(float side, float height, string shader)
    {
        var renderer = new SceneObject("flat").AddComponent<MeshRenderer>();
        renderer.Mesh = Shapes.Plane(side, side);
        renderer.SharedMaterials = [new Material(shader)];
        renderer.Transform.LocalPosition = new Vector3(0, height, 0);
        return renderer.Object;
    }
}
