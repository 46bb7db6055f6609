using System;
using System.Collections.Generic;
using System.IO;
using System.Numerics;
using Mox.Units;
using Nerrin.Engine;

namespace Nerrin.Play;

/// <summary>
/// A contact sheet of one body's movements, with a small picture for every few frames, row by row. Each shows what the player sees, only closer: the
/// camera stays where it is, but turns towards the body and zooms in until all of it fills the picture.
/// </summary>
sealed class Film(string path, Func<BaseUnit?> star, double seconds, int every)
{
    /// <summary>In pixels. The part of the screen that goes into a picture is twice as wide and high.</summary>
    const int Side = 220, Part = 2 * Side, Gap = 2;
    /// <summary>How much of the world is in the picture, as a multiple of the body's height, and for the smallest bodies in metres.</summary>
    const float Room = 1.5f, LeastRoom = 2;
    /// <summary>How fast the view follows the body. If it stuck to the body, a jump of the whole body wouldn't show.</summary>
    const float Following = 10;

    readonly List<byte[]> pictures = [];
    readonly Lens lens = new SceneObject("Lens").AddComponent<Lens>();
    double left = seconds;
    long frames;
    Vector3? middle;
    float room;

    public bool IsOver => left <= 1e-4;

    /// <summary>Runs one frame with the camera on that body, and then turns the camera back, so that the game goes on as if nothing were being filmed.</summary>
    public void Shoot(Action runFrame)
    {
        if (frames++ % every == 0) Window.Capture((width, height, rgba) => pictures.Add(Cut(width, height, rgba)));
        (Quaternion Turn, float FieldOfView)? before = null;
        lens.Placed = () =>
        {
            if (Camera.Main is not { } camera) return;
            before = (camera.Transform.Rotation, camera.FieldOfView);
            Aim(camera);
        };
        runFrame();
        if (before is var (turn, fieldOfView) && Camera.Main is { } camera) (camera.Transform.Rotation, camera.FieldOfView) = (turn, fieldOfView);
        left -= Clock.UnscaledDelta;
    }

    void Aim(Camera camera)
    {
        if (star() is { CanUseRes: true } body)
        {
            var height = body.modelHeight * (body.ModelCfg is { ZoomRate: > 0 and var zoom } ? zoom : 1);
            var now = body.LocalPosition + Vector3.UnitY * (height / 2);
            middle = Vector3.Lerp(middle ?? now, now, MathF.Min(1, Following * Clock.Delta));
            room = MathF.Max(LeastRoom, height * Room);
        }
        // Once the body has gone, the film goes on with an empty place.
        if (middle is not { } at) return;
        var way = at - camera.Transform.Position;
        camera.Transform.Forward = way;
        camera.FieldOfView = 2 * MathF.Atan(room / 2 * Screen.Height / Part / way.Length()) / Angles.ToRadians;
        Mox.Engine.GameDataMgr.Instance.cameraManager?.HudWorld2Camera = camera.ViewMatrix;
    }

    /// <summary>The middle of the screen, at half its size.</summary>
    static byte[] Cut(int width, int height, byte[] rgba)
    {
        var picture = new byte[Side * Side * 4];
        for (var i = 0; i < picture.Length; i++)
        {
            var (x, y) = (width / 2 - Side + i / 4 % Side * 2, height / 2 - Side + i / 4 / Side * 2);
            picture[i] = (byte)((At(x, y) + At(x + 1, y) + At(x, y + 1) + At(x + 1, y + 1)) / 4);
            int At(int x, int y) => rgba[(Math.Clamp(y, 0, height - 1) * width + Math.Clamp(x, 0, width - 1)) * 4 + i % 4];
        }
        return picture;
    }

    /// <summary>Ends the film, and saves what there is of it.</summary>
    public void Save()
    {
        // Its object lasts for one more frame.
        lens.Placed = null;
        lens.Object.Destroy();
        if (pictures.Count == 0) return;
        var columns = (int)Math.Ceiling(Math.Sqrt(pictures.Count));
        var rows = (pictures.Count + columns - 1) / columns;
        var (width, height) = (columns * (Side + Gap) - Gap, rows * (Side + Gap) - Gap);
        var sheet = new byte[width * height * 4];
        for (var i = 3; i < sheet.Length; i += 4) sheet[i] = 255;
        for (var i = 0; i < pictures.Count; i++)
            for (var y = 0; y < Side; y++)
                pictures[i].AsSpan(y * Side * 4, Side * 4).CopyTo(sheet.AsSpan(((i / columns * (Side + Gap) + y) * width + i % columns * (Side + Gap)) * 4));
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        Pictures.SavePng(path, width, height, sheet);
        Log.Info($"saved the film {path}, {pictures.Count} pictures");
    }
}

/// <summary>Calls back in every frame, after the game has positioned its camera, and before anything is positioned according to what the camera sees.</summary>
sealed class Lens : Component
{
    [NotData] public Action? Placed;

    public override int StepOrder => 920;

    public override void Awake() => Object.KeepAcrossScenes();

    public override void FrameStep() => Placed?.Invoke();
}
