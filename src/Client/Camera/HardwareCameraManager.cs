using System.IO;

namespace Mox.Manager;

/// <summary>Takes photos of the screen, and saves them in the profile's folder. The newest always has the same name; older ones are numbered.</summary>
public sealed class HardwareCameraManager : Component
{
    const string FileName = "ScreenShot.png";

    Texture? _captureScreen;
    /// <summary>The pixels of the last photo, since those of a texture can't be read back from the graphics card.</summary>
    byte[] capturePixels = [];

    public override void Awake() => Init();
    public void Init() => Data.hardwareCameraManager = this;

    public Texture? GetCaptureScreen() => _captureScreen;

    internal byte[]? EncodeCapture() => GetCaptureScreen() is { } photo ? Pictures.EncodePng(photo.Width, photo.Height, capturePixels) : null;

    /// <summary>
    /// Takes a photo of a part of the screen, given in pixels from the lower left. The texture is filled at the end of this frame. Null if that part is
    /// completely off the screen.
    /// </summary>
    public Texture? CaptureScreen(float x, float y, float width, float height)
    {
        var before = _captureScreen;
        StartRoutine(CaptureScreenCo(x, y, width, height));
        return _captureScreen == before ? null : _captureScreen;
    }

    public IEnumerator CaptureScreenCo(float x, float y, float width, float height)
    {
        var (left, across) = OnScreen(x, width, Screen.Width);
        var (bottom, up) = OnScreen(y, height, Screen.Height);
        if (across <= 0 || up <= 0) yield break;
        var pixels = capturePixels = new byte[across * up * 4];
        var photo = _captureScreen = new Texture(across, up, [.. pixels], FileName);
        Window.Capture((frameWidth, frameHeight, frame) =>
        {
            // The window may have shrunk since the photo was requested.
            if (left + across > frameWidth || bottom + up > frameHeight) return;
            for (var row = 0; row < up; row++)
                frame.AsSpan(((frameHeight - bottom - up + row) * frameWidth + left) * 4, across * 4).CopyTo(pixels.AsSpan(row * across * 4));
            photo.Update(0, 0, across, up, pixels);
            Save(across, up, pixels);
        });
        yield return new WaitEndOfFrame();
    }

    static (int From, int Length) OnScreen(float from, float length, int screen)
    {
        var (first, end) = (Math.Clamp((int)from, 0, screen), (int)Math.Clamp((long)(int)from + (int)length, 0, screen));
        return (first, end - first);
    }

    static void Save(int width, int height, byte[] pixels)
    {
        try
        {
            var file = FileUtils.getFilePath(FileName);
            if (File.Exists(file)) File.Move(file, Enumerable.Range(1, int.MaxValue).Select(number => FileUtils.getFilePath($"ScreenShot {number}.png")).First(older => !File.Exists(older)));
            Pictures.SavePng(file, width, height, pixels);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException) { LogUtils.Error(e.Message); }
    }
}
