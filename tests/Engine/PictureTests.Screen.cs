using System.Runtime.InteropServices;
using System.Threading;
using System.Threading.Tasks;
using Xunit;

namespace Nerrin.Engine.Tests;

public sealed partial class PictureTests
{
    /// <summary>What the X server knows of its screen saver; a saver begins when "Idle" milliseconds have come to its limit.</summary>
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

    [Fact]
    public Task The_screen_stays_on_though_nobody_touches_a_key() => studio.Run(() =>
    {
        Assert.SkipUnless(NativeLibrary.TryLoad("libXss.so.1", out _), "this system can't say how long nobody has touched a key");
        var display = XOpenDisplay(0);
        nuint Idle()
        {
            var saver = new Saver();
            Assert.NotEqual(0, XScreenSaverQueryInfo(display, XDefaultRootWindow(display), ref saver));
            return saver.Idle;
        }

        Thread.Sleep(300);
        Window.RunFrame(0.01f);
        Assert.True(Idle() >= 300);
        Window.KeepsScreenOn = true;
        Window.RunFrame(0.01f);
        Assert.True(Idle() < 300);
    });
}
