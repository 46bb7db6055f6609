using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Nerrin.Engine;

/// <summary>Opens the window. Where raylib would crash because it can't get one, this tells the player the reason instead.</summary>
static unsafe partial class Display
{
    /// <summary>The window library's error codes for: no OpenGL, a version that is too old, no fitting pixel format.</summary>
    static readonly string[] fatalErrors = ["65542", "65543", "65545"];

    /// <summary>The library of the X server, and a connection to it; 0 on other systems.</summary>
    static nint x11, connection;

    static delegate* unmanaged[Cdecl]<nint, int> usualEnd;

    public static bool TryOpenWindow(string title, int width, int height)
    {
        if (OperatingSystem.IsLinux() && !HasXServer())
        {
            Log.Error("The game can't open a window: there is no display");
            return false;
        }
        Raylib.SetConfigFlags(ConfigFlags.ResizableWindow | ConfigFlags.VSyncHint | ConfigFlags.AlwaysRunWindow);
        Raylib.SetTraceLogLevel(TraceLogLevel.Warning);
        Raylib.SetTraceLogCallback(&EndAtFailure);
        Raylib.InitWindow(width, height, title);
        Raylib.SetTraceLogCallback(null);
        Raylib.SetTraceLogLevel(TraceLogLevel.Error);
        return true;
    }

    static bool HasXServer()
    {
        if (!NativeLibrary.TryLoad("libX11.so.6", out x11)) return false;
        connection = ((delegate* unmanaged<nint, nint>)NativeLibrary.GetExport(x11, "XOpenDisplay"))(0);
        usualEnd = ((delegate* unmanaged<delegate* unmanaged[Cdecl]<nint, int>, delegate* unmanaged[Cdecl]<nint, int>>)NativeLibrary.GetExport(x11, "XSetIOErrorHandler"))(&EndWithServer);
        // The connection stays open: a display server that loses its last client restarts, and is unreachable for a moment.
        return connection != 0;
    }

    /// <summary>Called when the X server has ended, for example because the player has logged out of his desktop. Its library ends the program after this.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static int EndWithServer(nint lost)
    {
        Window.TellKilled();
        return usualEnd(lost);
    }

    // Only opening the window shows whether the graphics driver is good enough. If it isn't, raylib would crash, so the program ends here and gives the reason.
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static void EndAtFailure(int level, sbyte* text, sbyte* arguments)
    {
        if (!new string(text).StartsWith("GLFW: Error", StringComparison.Ordinal)) return;
        var message = Logging.GetLogMessage((nint)text, (nint)arguments);
        if (!Array.Exists(fatalErrors, message.Contains)) return;
        Log.Info(message);
        Log.Error("The game can't open a window: it needs a graphics driver with OpenGL 3.3");
        Environment.Exit(1);
    }
}
