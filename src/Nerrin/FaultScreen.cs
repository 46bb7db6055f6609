using System.Numerics;
using Nerrin.Engine;

namespace Nerrin;

/// <summary>Says in the window why the game can't start.</summary>
static class FaultScreen
{
    const int MostShown = 300;

    public static void Show(string message)
    {
        var root = new SceneObject("Fault") { Layer = Layers.Number("UI") };
        root.AddComponent<UIRoot>();
        var camera = new SceneObject("Camera", root.Transform).AddComponent<Camera>();
        (camera.Depth, camera.Orthographic, camera.Clear, camera.CullingMask, camera.Near, camera.Far) = (100, true, ClearMode.Nothing, 0, -100, 100);
        var panel = new SceneObject("Panel", camera.Transform);
        panel.AddComponent<Panel>().Depth = 2000;
        var cover = new SceneObject("Cover", panel.Transform).AddComponent<PlainBox>();
        (cover.Width, cover.Height, cover.Color, cover.Depth) = (4000, 2000, new Color(0.09f, 0.07f, 0.06f), -1);
        Write(panel, "The game can't start", 30, 100, Color.White);
        if (message.Length > MostShown) message = message[..MostShown] + " …";
        Write(panel, message + "\n\nThe console tells more.", 20, 30, new Color(0.9f, 0.75f, 0.6f));
    }

    static void Write(SceneObject panel, string text, float size, float y, Color color)
    {
        var label = new SceneObject("Text", panel.Transform).AddComponent<Label>();
        label.Pivot = Side.Top;
        label.Transform.LocalPosition = new Vector3(0, y, 0);
        (label.Overflow, label.Width, label.Align, label.FontSize, label.Markup) = (Overflow.Height, 1000, TextAlign.Center, size, false);
        (label.Color, label.Text) = (color, text);
    }
}
