using System;
using System.Linq;
using System.Numerics;
using Xunit;

namespace Nerrin.Engine.Tests;

/// <summary>Looks at real pixels, where there is a display.</summary>
public sealed class PictureTests : IDisposable
{
    const int Width = 160, Height = 90;

    public void Dispose()
    {
        GameLoop.Reset();
        Window.Close();
    }

    static byte[] Take()
    {
        byte[]? picture = null;
        Window.Capture((_, _, rgba) => picture = rgba);
        GameLoop.RunFrame(0.01f);
        return picture!;
    }

    /// <summary>What shows at a point, in parts of the picture from its lower left.</summary>
    static string At(byte[] picture, float x, float y)
    {
        var i = ((int)((1 - y) * Height) * Width + (int)(x * Width)) * 4;
        var (r, g, b) = (picture[i], picture[i + 1], picture[i + 2]);
        return r > 150 && g > 150 && b > 150 ? "white" : r > g + 40 && r > b + 40 ? "red" : g > r + 40 && g > b + 40 ? "green" : b > r + 40 && b > g + 40 ? "blue" : "dark";
    }

    static MeshRenderer Box(Vector3 at, Color color, float size = 1)
    {
        var box = new SceneObject("box").AddComponent<MeshRenderer>();
        box.Transform.LocalPosition = at;
        box.Mesh = Shapes.Box(new Vector3(size));
        box.SharedMaterials = [new Material("Unlit") { Color = color }];
        return box;
    }

    [Fact]
    public void TheWorldStandsTheRightWayRound()
    {
        Assert.SkipWhen(OperatingSystem.IsMacOS() || OperatingSystem.IsLinux() && Environment.GetEnvironmentVariable("DISPLAY") is null or "", "there is no display for tests");
        Assert.True(Window.Open("test", Width, Height));
        ScreenEffects.Vignette = 0;
        var camera = new SceneObject("camera") { Tag = "MainCamera" }.AddComponent<Camera>();
        (camera.Clear, camera.Background) = (ClearMode.Color, Color.Black);
        camera.Transform.LocalPosition = new Vector3(0, 0, -5);

        // x goes right, y up, z away: the red box hides the white one behind it.
        Box(new Vector3(2, 0, 0), Color.Red);
        Box(new Vector3(3, 0, 3), Color.White, 1.5f);
        Box(new Vector3(0, 2, 0), new Color(0, 1, 0));
        // A skinned mesh stands where its bone is, not its object.
        var bone = new SceneObject("bone").Transform;
        bone.LocalPosition = new Vector3(-2, 0, 0);
        var skin = new SceneObject("skin").AddComponent<SkinnedRenderer>();
        skin.Mesh = Shapes.Box(Vector3.One);
        skin.Mesh.BoneIndices = new byte[skin.Mesh.Positions.Length * 4];
        skin.Mesh.BoneWeights = new float[skin.Mesh.Positions.Length * 4];
        for (var i = 0; i < skin.Mesh.BoneWeights.Length; i += 4) skin.Mesh.BoneWeights[i] = 1;
        (skin.Bones, skin.BindPoses, skin.SharedMaterials) = ([bone], [Matrix4x4.Identity], [new Material("Unlit") { Color = new Color(0, 0, 1) }]);
        Action canvas = () => Canvas.Quad(null, Vector2.Zero, new Vector2(20, 20), Vector2.Zero, Vector2.One, Color.White);
        Canvas.Drawing += canvas;
        try
        {
            Take();
            var picture = Take();
            Assert.Equal(("red", "green", "blue", "dark", "white"),
                (At(picture, 0.69f, 0.5f), At(picture, 0.5f, 0.84f), At(picture, 0.31f, 0.5f), At(picture, 0.5f, 0.5f), At(picture, 0.05f, 0.1f)));
            // Where drawing puts a thing, pointing finds it.
            var at = camera.WorldToScreen(new Vector3(2, 0, 0));
            Assert.Equal("red", At(picture, at.X / Screen.Width, at.Y / Screen.Height));
            Assert.True(Vector3.Distance(camera.ScreenRay(new Vector2(at.X, at.Y)).At(5.385f), new Vector3(2, 0, 0)) < 0.01f);

            ScreenEffects.Gray = 1;
            Assert.Equal("dark", At(Take(), 0.69f, 0.5f));
        }
        finally { Canvas.Drawing -= canvas; }
        // A process has one window, and so one test.
        EffectsBlurOutlineAndGlow(camera);
    }

    static void EffectsBlurOutlineAndGlow(Camera camera)
    {
        ScreenEffects.Gray = 0;
        ScreenEffects.SmoothEdges = false;
        camera.Transform.LocalPosition = new Vector3(0, 50, -5);
        Box(new Vector3(0, 50, 0), Color.White, 2);
        var plain = Lit();

        var focus = camera.Object.AddComponent<DepthOfField>();
        focus.MaxBlurSpread = 10;
        focus.FocalPoint = 30;
        Assert.True(Lit().White < plain.White - 4);
        focus.FocalPoint = 4;
        Assert.Equal(plain.White, Lit().White);
        focus.Enabled = false;

        camera.Object.AddComponent<EdgeDetection>();
        Assert.Equal(plain.White - 2, Lit().White);
        camera.Object.AddComponent<Bloom>().Intensity = 5;
        Assert.True(Lit().Any > plain.Any);

        // Pixels of the middle row.
        static (int White, int Any) Lit()
        {
            var picture = Take();
            var row = Enumerable.Range(Height / 2 * Width, Width).Select(pixel => picture[pixel * 4]).ToArray();
            return (row.Count(red => red > 250), row.Count(red => red > 5));
        }
    }
}
