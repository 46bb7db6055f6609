using System.Diagnostics;
using System.IO;
using Raylib_cs;

namespace Nerrin.Engine;

/// <summary>
/// The program's only window. Without one the game runs in the same way, but draws nothing: tests call <see cref="GameLoop.RunFrame"/> themselves.
/// </summary>
public static partial class Window
{
    /// <summary>The highest frame rate of a window that nobody is looking at while the game goes on.</summary>
    const int UnseenFrameRate = 10;

    /// <summary>In seconds; shorter than the shortest time after which a screen can be set to go dark.</summary>
    const double BetweenSignsOfLife = 20;

    /// <summary>How much of the screen's height is left beside the window's title bar and the system's own bar.</summary>
    const float ShareBesideBars = 0.9f;

    static (Vector2 Place, (int Width, int Height) Size) beforeTurn;
    static long? lastFrame;
    static long lastSignOfLife;
    static double lastShown;

    public static bool IsOpen { get; private set; }

    /// <summary>Whether the window is minimized. The game then goes on, but its world isn't drawn.</summary>
    public static bool IsMinimized { get; private set; }

    /// <summary>Whether keys go to this window, and not to another program's. Scripted play always counts as being in front.</summary>
    public static bool IsInFront { get; internal set; } = true;

    /// <summary>
    /// How many pixels make up a point, which is what macOS measures windows, screens and mouse movements in: 2 on a Retina screen. On
    /// other systems a point is a pixel.
    /// </summary>
    internal static float PixelsPerPoint { get; set; } = 1;

    /// <summary>Whether the window passes on keys and touches. Scripted play switches that off, and makes its own.</summary>
    public static bool TakesInput { get; set; } = true;

    /// <summary>
    /// Whether the player has left the game open and gone away. The game then does no more than in a minimised window: its world isn't drawn, and the
    /// screen may go dark. Otherwise the screen stays on while the window is visible, even if he touches nothing.
    /// </summary>
    public static bool Rests { get; set; }

    /// <summary>Whether the player can see the world.</summary>
    internal static bool IsSeen => !IsMinimized && !Rests;

    /// <summary>Whether frames run without being drawn, except those that are being captured.</summary>
    internal static bool SkipsDrawing { get; set; }

    internal static bool DrawsFrame => Gpu.Ready && (!SkipsDrawing || captures.Count > 0);

    /// <summary>Whether the game has quit, or the window was closed.</summary>
    public static bool IsOver => GameLoop.QuitAsked || Raylib.WindowShouldClose();

    /// <summary>How many frames there are in a second: 30 or 60, as the game chooses. With 0 each frame follows at once, without waiting for the screen.</summary>
    public static int FrameRate
    {
        get;
        set
        {
            field = value;
            if (IsOpen) WaitForScreen();
        }
    } = 60;

    /// <summary>
    /// Opens a resizable window of that size in points. Can be called only once in a program. Returns false if there is no display; the log then has the reason.
    /// </summary>
    public static bool Open(string title, int width, int height)
    {
        if (IsOpen) return true;
        if (!Display.TryOpenWindow(title, width, height)) return false;
        IsOpen = true;
        HeedSignals();
        Raylib.SetExitKey(KeyboardKey.Null);
        LimitSize(width, height);
        WaitForScreen();
        FollowSize();
        Gpu.Open();
        return true;
    }

    /// <summary>Sets the window's icon from a PNG file; macOS takes it from the program's bundle instead.</summary>
    public static void SetIcon(string file)
    {
        if (!IsOpen || OperatingSystem.IsMacOS() || !File.Exists(file)) return;
        var image = Raylib.LoadImageFromMemory(".png", File.ReadAllBytes(file));
        if (Raylib.IsImageValid(image)) Raylib.SetWindowIcon(image);
        Raylib.UnloadImage(image);
    }

    public static string Title { set { if (IsOpen) Raylib.SetWindowTitle(value); } }

    public static bool FullScreen
    {
        get => IsOpen && Raylib.IsWindowState(ConfigFlags.BorderlessWindowMode);
        set { if (IsOpen && value != FullScreen) Raylib.ToggleBorderlessWindowed(); }
    }

    /// <summary>The window's size in pixels. In full screen, setting it changes nothing.</summary>
    public static (int Width, int Height) Size
    {
        get => (Screen.Width, Screen.Height);
        set
        {
            if (!IsOpen || FullScreen) return;
            var (width, height) = ((int)(value.Width / PixelsPerPoint), (int)(value.Height / PixelsPerPoint));
            LimitSize(width, height);
            Raylib.SetWindowSize(width, height);
            // The X server answers in order, so by the time it answers this, the size has changed, and the next frame knows it. Otherwise the number
            // of frames in a play would vary.
            Raylib.GetWindowPosition();
        }
    }

    /// <summary>Swaps the window's width and height, and makes it smaller if the screen isn't high enough; or restores its earlier position and size.</summary>
    public static void Turn(bool upright)
    {
        if (!IsOpen || FullScreen) return;
        var screen = Raylib.GetCurrentMonitor();
        var (place, room) = (Raylib.GetWindowPosition(), Raylib.GetMonitorHeight(screen));
        if (upright)
        {
            beforeTurn = (place, Size);
            var scale = Math.Min(1, room * PixelsPerPoint * ShareBesideBars / Screen.Width);
            var (width, height) = ((int)(Screen.Height * scale), (int)(Screen.Width * scale));
            Size = (width, height);
            // If the window stayed where it is, it would extend past the lower edge of the screen.
            place.Y = Raylib.GetMonitorPosition(screen).Y + (room - height / PixelsPerPoint) / 2;
        }
        else (place, Size) = beforeTurn;
        Raylib.SetWindowPosition((int)place.X, (int)place.Y);
    }

    /// <summary>Keeps the player from making the window too small for the game.</summary>
    static void LimitSize(int width, int height) => Raylib.SetWindowMinSize(Math.Min(width, 640), Math.Min(height, 360));

    /// <summary>Runs frames until the game quits or the window is closed, then tells the game and closes the window.</summary>
    /// <param name="between">Called after each frame. At that moment the game can safely be ended and started again.</param>
    public static void Run(Action between)
    {
        while (!IsOver)
        {
            RunFrame();
            between();
        }
        GameLoop.TellQuit();
        Close();
    }

    /// <param name="seconds">How much time the frame takes; null for the real time since the last one.</param>
    public static void RunFrame(float? seconds = null)
    {
        WindowEvents.Read(takeKeys: TakesInput ? FeedKeys : static () => { });
        FollowState();
        if (IsSeen) GiveSignOfLife();
        else lastSignOfLife = 0;
        if (TakesInput) FeedPointer();
        if (Keys.Pressed(Key.F11)) FullScreen = !FullScreen;
        GiveWay();
        var now = Stopwatch.GetTimestamp();
        seconds ??= (float)Stopwatch.GetElapsedTime(lastFrame ?? now, now).TotalSeconds;
        lastFrame = now;
        GameLoop.RunFrame(seconds.Value);
    }

    public static void Close()
    {
        if (!IsOpen) return;
        SoundDevice.Close();
        Gpu.Close();
        IsOpen = false;
        Raylib.CloseWindow();
    }

    /// <summary>Shows what has been drawn, and waits until it is time for the next frame.</summary>
    internal static void ShowFrame()
    {
        Rlgl.DrawRenderBatchActive();
        Raylib.SwapScreenBuffer();
        var rate = IsSeen ? FrameRate : Math.Min(FrameRate, UnseenFrameRate);
        if (rate > 0 && lastShown + 1.0 / rate - Raylib.GetTime() is > 0 and var rest) Raylib.WaitTime(rest);
        lastShown = Raylib.GetTime();
    }

    /// <summary>
    /// Lets the player switch to another program. raylib would keep a full-screen window on top of all others. Only Linux needs that, and only while
    /// he is in the game, or the desktop's panel would cover it.
    /// </summary>
    static void GiveWay()
    {
        var isOnTop = FullScreen && OperatingSystem.IsLinux() && Raylib.IsWindowFocused();
        if (isOnTop == Raylib.IsWindowState(ConfigFlags.TopmostWindow)) return;
        if (isOnTop) Raylib.SetWindowState(ConfigFlags.TopmostWindow);
        else Raylib.ClearWindowState(ConfigFlags.TopmostWindow);
    }

    static void WaitForScreen()
    {
        if (FrameRate == 0) Raylib.ClearWindowState(ConfigFlags.VSyncHint);
        else Raylib.SetWindowState(ConfigFlags.VSyncHint);
    }

    static void GiveSignOfLife()
    {
        if (lastSignOfLife != 0 && Stopwatch.GetElapsedTime(lastSignOfLife).TotalSeconds < BetweenSignsOfLife) return;
        lastSignOfLife = Stopwatch.GetTimestamp();
        Display.StayAwake(TimeSpan.FromSeconds(BetweenSignsOfLife * 1.2));
    }

    internal static void FollowSize()
    {
        Screen.Resize(Raylib.GetRenderWidth(), Raylib.GetRenderHeight());
        // A minimised window may have no size, and so no ratio either.
        if (OperatingSystem.IsMacOS() && Raylib.GetWindowScaleDPI().X is > 0 and var ratio) PixelsPerPoint = ratio;
    }

    static void FollowState()
    {
        FollowSize();
        if (Raylib.IsWindowMinimized() != IsMinimized)
        {
            IsMinimized = !IsMinimized;
            GameLoop.TellPause(IsMinimized);
        }
        if (!TakesInput || Raylib.IsWindowFocused() == IsInFront) return;
        // The window has lost the focus, so it will never be told when a key that is held now is released.
        if (IsInFront) Keys.ReleaseAll();
        GameLoop.TellFocus(!IsInFront);
    }
}
