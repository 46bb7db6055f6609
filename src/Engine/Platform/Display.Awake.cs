using System.ComponentModel;
using System.Diagnostics;
using System.IO;
using System.Net.Sockets;
using System.Runtime.InteropServices;

namespace Nerrin.Engine;

static partial class Display
{
    const uint SystemIsUsed = 1, ScreenIsUsed = 2;

    /// <summary>Tells the system that somebody is there, as a key press would: the time until the screen goes dark begins anew.</summary>
    /// <param name="until">How long the screen is to stay on where the system asks for that.</param>
    public static unsafe void StayAwake(TimeSpan until)
    {
        if (OperatingSystem.IsWindows()) SetThreadExecutionState(SystemIsUsed | ScreenIsUsed);
        else KeepScreenOn(until);
        if (connection == 0) return;
        foreach (var call in (string[])["XResetScreenSaver", "XFlush"]) ((delegate* unmanaged<nint, int>)NativeLibrary.GetExport(x11, call))(connection);
    }

    /// <summary>Keeps the screen on where the desktop goes by its own clock, and not by that of the X server.</summary>
    static async void KeepScreenOn(TimeSpan time)
    {
        try
        {
            if (OperatingSystem.IsMacOS()) Process.Start("caffeinate", ["-d", "-t", $"{(int)time.TotalSeconds}"]).Dispose();
            else await SessionBus.KeepScreenOn("Nerrin", "The game is running", time);
        }
        catch (Exception e) when (e is IOException or SocketException or OperationCanceledException or Win32Exception or ArgumentException)
        {
            Log.Debug($"the desktop can't be asked to leave the screen on: {e.Message}");
        }
    }

    [LibraryImport("kernel32")]
    private static partial uint SetThreadExecutionState(uint state);
}
