using System.ComponentModel;
using System.Diagnostics;
using System.IO;
using System.Net.Sockets;
using System.Runtime.InteropServices;

namespace Nerrin.Engine;

static partial class Display
{
    const uint SystemIsUsed = 1, ScreenIsUsed = 2;

    /// <summary>Tells the system that someone is there, as a key press would. This restarts the time until the screen goes dark.</summary>
    /// <param name="until">How long the screen should stay on, for systems that need to know.</param>
    public static unsafe void StayAwake(TimeSpan until)
    {
        if (OperatingSystem.IsWindows()) SetThreadExecutionState(SystemIsUsed | ScreenIsUsed);
        else KeepScreenOn(until);
        if (connection == 0) return;
        foreach (var call in (string[])["XResetScreenSaver", "XFlush"]) ((delegate* unmanaged<nint, int>)NativeLibrary.GetExport(x11, call))(connection);
    }

    /// <summary>Keeps the screen on if the desktop uses its own timer rather than the X server's.</summary>
    static async void KeepScreenOn(TimeSpan time)
    {
        try
        {
            if (OperatingSystem.IsMacOS()) Process.Start("caffeinate", ["-d", "-t", $"{(int)time.TotalSeconds}"]).Dispose();
            else await SessionBus.KeepScreenOn("Nerrin", "The game is running", time);
        }
        catch (Exception e) when (e is IOException or SocketException or OperationCanceledException or Win32Exception or ArgumentException)
        {
            Log.Debug($"the desktop can't be asked to keep the screen on: {e.Message}");
        }
    }

    [LibraryImport("kernel32")]
    private static partial uint SetThreadExecutionState(uint state);
}
