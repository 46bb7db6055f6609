using System.Runtime.InteropServices;

namespace Nerrin.Engine;

static unsafe partial class Display
{
    const uint SystemIsUsed = 1, ScreenIsUsed = 2;

    /// <summary>Tells the system that somebody is there, as a key press would: the time until the screen goes dark begins anew.</summary>
    public static void StayAwake()
    {
        if (OperatingSystem.IsWindows()) SetThreadExecutionState(SystemIsUsed | ScreenIsUsed);
        if (connection == 0) return;
        foreach (var call in (string[])["XResetScreenSaver", "XFlush"]) ((delegate* unmanaged<nint, int>)NativeLibrary.GetExport(x11, call))(connection);
    }

    [LibraryImport("kernel32")]
    private static partial uint SetThreadExecutionState(uint state);
}
