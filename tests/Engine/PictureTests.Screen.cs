using System;
using System.Runtime.InteropServices;
using System.Threading;
using System.Threading.Tasks;
using Raylib_cs;
using Xunit;

namespace Nerrin.Engine.Tests;

public sealed partial class PictureTests
{
    /// <summary>The state of the X server's screen saver, which starts after "Idle" milliseconds without input.</summary>
    struct Saver
    {
        public nint Window;
        public int State, Kind;
        public nuint Left, Idle, Events;
    }

    [LibraryImport("libX11.so.6")]
    private static partial nint XOpenDisplay(nint name);
    [LibraryImport("libX11.so.6")]
    private static partial nint XDefaultRootWindow(nint display);
    [LibraryImport("libXss.so.1")]
    private static partial int XScreenSaverQueryInfo(nint display, nint window, ref Saver saver);

    [LibraryImport("libX11.so.6")]
    private static partial int XSync(nint display, int discard);
    [LibraryImport("libX11.so.6")]
    private static partial byte XKeysymToKeycode(nint display, nint key);
    [LibraryImport("libXtst.so.6")]
    private static partial int XTestFakeKeyEvent(nint display, uint key, int isDown, nuint delay);
    [LibraryImport("libX11.so.6")]
    private static partial int XDisplayWidth(nint display, int screen);
    [LibraryImport("libX11.so.6")]
    private static partial int XDisplayHeight(nint display, int screen);
    [LibraryImport("libX11.so.6")]
    private static partial int XSetInputFocus(nint display, nint window, int revertTo, nint time);
    [LibraryImport("libXtst.so.6")]
    private static partial int XTestFakeMotionEvent(nint display, int screen, int x, int y, nuint delay);

    [Fact]
    public Task Letters_typed_during_a_slow_frame_are_not_lost() => studio.Run(() =>
    {
        Assert.SkipUnless(NativeLibrary.TryLoad("libXtst.so.6", out _), "this system can't simulate typing");
        const int Backspace = 0xff08, Left = 0xff51;
        var display = XOpenDisplay(0);
        void Press(int key) { foreach (var isDown in (int[])[1, 0]) XTestFakeKeyEvent(display, XKeysymToKeycode(display, key), isDown, 0); }

        XTestFakeMotionEvent(display, 0, Studio.Width / 2, Studio.Height / 2, 0);
        var field = Widget<Widget>().Object.AddComponent<InputField>();
        field.IsSelected = true;
        Window.RunFrame(0.01f);
        foreach (var letter in "the quick brown fox jumps") Press(letter);
        Press(Backspace);
        Press(Left);
        foreach (var letter in "over the lazy dog") Press(letter);
        XSync(display, 0);
        Window.RunFrame(0.01f);
        Assert.Equal("the quick brown fox jumover the lazy dogp", field.Value);
    });

    [Fact]
    public Task Letters_that_arrive_while_earlier_ones_are_being_read_come_after_them() => studio.Run(() =>
    {
        Assert.SkipUnless(NativeLibrary.TryLoad("libXtst.so.6", out _), "this system can't simulate typing");
        var display = XOpenDisplay(0);
        void Write(string text)
        {
            foreach (var letter in text) foreach (var isDown in (int[])[1, 0]) XTestFakeKeyEvent(display, XKeysymToKeycode(display, letter), isDown, 0);
            XSync(display, 0);
        }

        XTestFakeMotionEvent(display, 0, Studio.Width / 2, Studio.Height / 2, 0);
        var field = Widget<Widget>().Object.AddComponent<InputField>();
        field.IsSelected = true;
        Window.RunFrame(0.01f);
        Write("the quick brown fox jumps ");
        var later = "over the lazy dog";
        WindowEvents.Read(takeKeys: () =>
        {
            Window.FeedKeys();
            Write(later);
            later = "";
        });
        Window.RunFrame(0.01f);
        Assert.Equal("the quick brown fox jumps over the lazy dog", field.Value);
    });

    [Fact]
    public Task A_field_opened_in_the_frame_in_which_a_repeating_key_is_released_stays_empty() => studio.Run(() =>
    {
        Assert.SkipUnless(NativeLibrary.TryLoad("libXtst.so.6", out _), "this system can't simulate typing");
        const int Enter = 0xff0d;
        var display = XOpenDisplay(0);
        void Press(int key, bool isDown)
        {
            XTestFakeKeyEvent(display, XKeysymToKeycode(display, key), isDown ? 1 : 0, 0);
            XSync(display, 0);
        }

        XTestFakeMotionEvent(display, 0, Studio.Width / 2, Studio.Height / 2, 0);
        var field = Widget<Widget>().Object.AddComponent<InputField>();
        var button = Widget<Widget>().Object;
        EventListener.Get(button).onClick = _ => field.IsSelected = true;
        button.AddComponent<KeyTwin>().Names = "Enter";
        Window.RunFrame(0.01f);
        Press('w', true);
        Window.RunFrame(0.01f);
        Thread.Sleep(900);
        Press('w', false);
        Press(Enter, true);
        // On a busy machine a frame may take so long that a key still held down starts to repeat.
        foreach (var isDown in (bool[])[true, false]) Press('h', isDown);
        Window.RunFrame(0.01f);
        Press(Enter, false);
        Window.RunFrame(0.01f);
        Assert.Equal((true, "h"), (field.IsSelected, field.Value));
    });

    [Fact]
    public Task A_window_turned_upright_keeps_its_shape_and_fits_the_screen() => studio.Run(() =>
    {
        Assert.SkipUnless(NativeLibrary.TryLoad("libX11.so.6", out _), "this system can't say how high its screen is");
        var high = XDisplayHeight(XOpenDisplay(0), 0);
        Become((high * 3 / 2, high / 2));
        Window.Turn(upright: true);
        Until(() => Screen.Height > Screen.Width);
        Assert.InRange(Screen.Height, high / 2, high);
        Assert.InRange((float)Screen.Height / Screen.Width, 2.95f, 3.05f);
        Window.Turn(upright: false);
        Until(() => Window.Size == (high * 3 / 2, high / 2));
        Become((Studio.Width, Studio.Height));
    });

    static void Become((int, int) size)
    {
        Window.Size = size;
        Until(() => Window.Size == size);
    }

    static void Until(Func<bool> isSo) => Assert.True(SpinWait.SpinUntil(() =>
    {
        Window.RunFrame(0.01f);
        return isSo();
    }, 5000));

    [Fact]
    public Task On_a_dense_screen_the_game_counts_pixels_even_if_the_system_counts_points() => studio.Run(() =>
    {
        Assert.SkipUnless(NativeLibrary.TryLoad("libXtst.so.6", out _), "this system can't move the pointer");
        var display = XOpenDisplay(0);
        // The window hears of a movement a frame late, and until then has the position that an earlier test has left behind.
        Window.RunFrame(0.01f);
        foreach (var aside in new[] { 50, 0 })
        {
            var before = RawInput.Pointer;
            XTestFakeMotionEvent(display, 0, XDisplayWidth(display, 0) / 2 - aside, XDisplayHeight(display, 0) / 2, 0);
            XSync(display, 0);
            Until(() => RawInput.Pointer != before);
        }
        var (x, fromTop) = (RawInput.Pointer.X, Studio.Height - RawInput.Pointer.Y);
        Assert.True(x > 0 && fromTop > 0);
        try
        {
            Window.PixelsPerPoint = 2;
            Window.RunFrame(0.01f);
            Assert.Equal((x * 2, fromTop * 2), (RawInput.Pointer.X, Studio.Height - RawInput.Pointer.Y));

            Window.Size = (Studio.Width * 4, Studio.Height * 4);
            // raylib already reports the points that it was asked for, but the pixels haven't changed.
            Window.FollowSize();
            Assert.Equal((Studio.Width, Studio.Height), Window.Size);
            // On this system a pixel equals a point.
            Until(() => Window.Size == (Studio.Width * 2, Studio.Height * 2));
        }
        finally
        {
            Window.PixelsPerPoint = 1;
            Become((Studio.Width, Studio.Height));
        }

        Eye();
        Lighting.WithShadows = false;
        Box(default, Color.Red);
        Rlgl.Viewport(0, 0, Studio.Width / 2, Studio.Height / 2);
        Assert.Equal("red", Shot.Take().At(0.5f, 0.5f));
    });

    [Fact]
    public Task A_full_screen_window_stays_on_top_only_while_it_has_the_focus() => studio.Run(() =>
    {
        Assert.SkipUnless(NativeLibrary.TryLoad("libX11.so.6", out _), "this system offers no other way to switch to another program");
        static bool IsOnTop() => Raylib.IsWindowState(ConfigFlags.TopmostWindow);

        try
        {
            Window.FullScreen = true;
            Until(() => Raylib.IsWindowFocused());
            Assert.True(IsOnTop());
            var display = XOpenDisplay(0);
            XSetInputFocus(display, XDefaultRootWindow(display), 0, 0);
            XSync(display, 0);
            Until(() => !IsOnTop());
        }
        finally
        {
            Window.FullScreen = false;
            Until(() => Window.Size == (Studio.Width, Studio.Height));
        }
        Assert.False(IsOnTop());
    });

    [Fact]
    public Task A_fast_mouse_allocates_nothing() => studio.Run(() =>
    {
        Assert.SkipUnless(NativeLibrary.TryLoad("libXtst.so.6", out _), "this system can't move the pointer");
        var display = XOpenDisplay(0);
        long made = 0;
        for (var frame = 0; frame < 3; frame++)
        {
            for (var x = 0; x < 40; x++)
            {
                XTestFakeMotionEvent(display, 0, XDisplayWidth(display, 0) / 2 + x, XDisplayHeight(display, 0) / 2, 0);
                XSync(display, 0); // otherwise the X server merges all movements into one
            }
            made = System.GC.GetAllocatedBytesForCurrentThread();
            WindowEvents.Read(takeKeys: static () => { });
            made = System.GC.GetAllocatedBytesForCurrentThread() - made;
        }
        Assert.Equal(0, made);
    });

    /// <summary>The death screen does this: it is drawn once more, over the hero.</summary>
    [Fact]
    public Task A_panel_drawn_a_second_time_stays_behind_those_in_front_of_it() => studio.Run(() =>
    {
        static Panel Layer(int depth, Color color)
        {
            var box = Widget<PlainBox>();
            box.Color = color;
            var panel = new SceneObject("panel", box.Transform.Parent).AddComponent<Panel>();
            panel.Depth = depth;
            box.Transform.SetParent(panel.Transform);
            return panel;
        }
        Layer(2, green);
        var back = Layer(1, blue);
        Canvas.DrawingOnTop += back.DrawAgain;
        try { Assert.Equal("green", Shot.Take().At(0.5f, 0.5f)); }
        finally { Canvas.DrawingOnTop -= back.DrawAgain; }
    });

    /// <summary>Nobody is watching then, but the window may still be visible, and its message must be readable when the player comes back.</summary>
    [Fact]
    public Task A_resting_window_draws_few_frames_and_shows_only_its_widgets() => studio.Run(() =>
    {
        Eye();
        Box(default, blue, size: 3);
        var notice = Widget<PlainBox>();
        (notice.Width, notice.Height, notice.Color) = (20, 20, green);
        Assert.Equal("blue", Shot.Take().At(0.5f, 0.6f));
        Window.FrameRate = 60;
        double Take()
        {
            var began = System.Diagnostics.Stopwatch.StartNew();
            for (var frame = 0; frame < 5; frame++) Window.RunFrame();
            return began.Elapsed.TotalSeconds;
        }
        Window.Rests = true;
        try
        {
            Assert.InRange(Take(), 0.4, 10);
            var shot = Shot.Take();
            Assert.Equal(("green", "dark"), (shot.At(0.5f, 0.5f), shot.At(0.5f, 0.6f)));
        }
        finally { Window.FrameRate = 0; }
    });

    [Fact]
    public Task Widgets_stay_centred_when_a_resting_window_changes_size() => studio.Run(() =>
    {
        var notice = Widget<PlainBox>();
        (notice.Width, notice.Height, notice.Color) = (20, 20, green);
        Become((Studio.Width * 2, Studio.Height * 2));
        Window.Rests = true;
        Become((Studio.Width, Studio.Height));
        Assert.Equal("green", Shot.Take().At(0.5f, 0.5f));
    });

    [Fact]
    public Task The_screen_stays_on_even_if_nobody_touches_a_key() => studio.Run(() =>
    {
        Assert.SkipUnless(NativeLibrary.TryLoad("libXss.so.1", out _), "this system can't say how long nobody has touched a key");
        var display = XOpenDisplay(0);
        nuint Idle()
        {
            var saver = new Saver();
            Assert.NotEqual(0, XScreenSaverQueryInfo(display, XDefaultRootWindow(display), ref saver));
            return saver.Idle;
        }

        Window.Rests = true;
        Thread.Sleep(300);
        Window.RunFrame(0.01f);
        Assert.True(Idle() >= 300);
        Window.Rests = false;
        Window.RunFrame(0.01f);
        Assert.True(Idle() < 300);
    });
}
