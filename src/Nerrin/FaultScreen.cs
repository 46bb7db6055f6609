/*
 * Turns an exception into a small scene of its own: a UI root, a camera, a dark cover and a few
 * centred lines of text. Show builds all of it once, after LearnLanguage has tried to load the
 * texts that Write needs for translating each line. From then on FrameStep waits for Escape and
 * fits the scale to the window.
 */
using System;
using System.Numerics;
using Mox;
using Mox.Engine;
using Mox.Language;
using Mox.Manager;
using Nerrin.Engine;

namespace Nerrin;

/// <summary>Says in the window why the game can't start or go on. It needs no assets, since they may be the reason; without them it is in English.</summary>
sealed class FaultScreen : Component
{
    const int MostShown = 300, Width = 800;

    public static void Show(Exception fault)
    {
        var hasBegun = MoxMain.Instance is { HasEnterGame: true };
        LearnLanguage();
        var root = new SceneObject("Fault") { Layer = Layers.Number("UI") };
        root.AddComponent<UIRoot>();
        root.AddComponent<FaultScreen>();
        var panel = new SceneObject("Panel", AddCamera(root).Transform);
        panel.AddComponent<Panel>().Depth = 2000;

        var cover = new SceneObject("Cover", panel.Transform).AddComponent<PlainBox>();
        cover.Width = cover.Height = 8000;
        cover.Color = new Color(0.09f, 0.07f, 0.06f);
        cover.Depth = -1;

        // A message of 310 characters keeps its first 300, followed by the ellipsis.
        var message = fault.Message.Length > MostShown ? fault.Message[..MostShown] + " …" : fault.Message;
        Write(panel, hasBegun ? "The game can't continue" : "The game can't start", size: 30, y: 110, Color.White);
        Write(panel, message, size: 20, y: 30, new Color(0.9f, 0.75f, 0.6f));
        if (fault is NotKeptException { Place: var place }) Write(panel, place, size: 20, y: -40, Color.White);
        Write(panel, SystemBox.HasConsole ? "See the console for details. Escape closes this window." : "Escape closes this window.", size: 18, y: -120, new Color(0.65f, 0.6f, 0.55f));
    }

    /// <summary>
    /// A failure here is only logged, since broken texts may be the very fault to be shown.
    /// </summary>
    internal static void LearnLanguage()
    {
        try
        {
            ConfigMgr.Instance.LoadConfigData();
            LanguageMgr.Instance.Init();
        }
        catch (Exception e) { Log.Debug($"no texts: {e.Message}"); }
    }

    public override void FrameStep()
    {
        if (Keys.Pressed(Key.Escape)) GameLoop.Quit();
        // In a narrow window everything is made smaller, since the lines would be cut off.
        var root = Object.GetComponent<UIRoot>()!;
        // Keeps at least 800 units across: a window of 600 by 900 gets a height of 800 * 900 / 600
        // = 1200, while one of 1600 by 900 would get 450 and so stays at 750.
        root.DesignHeight = Math.Max(750, Width * Screen.Height / Screen.Width);
        root.Rescale();
    }

    static Camera AddCamera(SceneObject root)
    {
        var camera = new SceneObject("Camera", root.Transform).AddComponent<Camera>();
        camera.Depth = 100;
        camera.Orthographic = true;
        camera.Clear = ClearMode.Nothing;
        camera.CullingMask = 0;
        camera.Near = -100;
        camera.Far = 100;
        return camera;
    }

    static void Write(SceneObject panel, string text, float size, float y, Color color)
    {
        var label = new SceneObject("Text", panel.Transform).AddComponent<Label>();
        label.Transform.LocalPosition = new Vector3(0, y, 0);
        label.Overflow = Overflow.Height;
        // Leaves 20 units free on either side of the width that FrameStep keeps visible.
        label.Width = Width - 40;
        label.Align = TextAlign.Center;
        label.FontSize = size;
        // An exception's message may contain characters that would otherwise be read as markup.
        label.Markup = false;
        label.Color = color;
        label.Text = LanguageString.Say(text);
    }
}
