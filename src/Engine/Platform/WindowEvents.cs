using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Nerrin.Engine;

/// <summary>
/// Reads what has happened to the window since the last frame. raylib holds only 16 keys and 16 letters between readings, and fast typing during a
/// slow frame produces more. So they are passed to it a few at a time. On macOS that isn't possible, and the last ones are lost.
/// </summary>
static unsafe partial class WindowEvents
{
    const int Most = 16;

    // These lists are kept from frame to frame, since a fast mouse fills them in most frames.
    static readonly List<XEvent> keys = [], others = [];

    /// <param name="takeKeys">Takes the keys and letters that raylib holds at that moment. May be called several times.</param>
    public static void Read(Action takeKeys)
    {
        if (OperatingSystem.IsWindows())
        {
            // The keys aren't taken after each message: until raylib is polled, it keeps reporting a held key as repeating, and
            // Backspace would delete several letters.
            var read = 0;
            while (Dispatch(WindowsFirstKey, WindowsLastKey))
            {
                while (Dispatch(WindowsLetter, WindowsLetter)) { }
                if (++read % Most == 0) takeKeys();
            }
            if (read % Most != 0) takeKeys();
        }
        else if (OperatingSystem.IsLinux() && GetDisplay() is var display and not 0 && XPending(display) > Most) ReadSlowly(display, takeKeys);
        Raylib.PollInputEvents();
        takeKeys();
    }

    /// <summary>Lets raylib read all keys but the last few, in groups. Everything else that has happened is left for the reading that follows.</summary>
    static void ReadSlowly(nint display, Action takeKeys)
    {
        keys.Clear();
        others.Clear();
        Take(display);
        var read = 0;
        for (; keys.Count - read > Most; read += Most)
        {
            PutBack(display, CollectionsMarshal.AsSpan(keys).Slice(read, Most));
            Raylib.PollInputEvents();
            takeKeys();
            // Keys that have just been pressed come after those that are still waiting.
            Take(display);
        }
        PutBack(display, CollectionsMarshal.AsSpan(others));
        PutBack(display, CollectionsMarshal.AsSpan(keys)[read..]);
    }

    /// <summary>Takes everything that has happened so far, so that raylib doesn't read it yet.</summary>
    static void Take(nint display)
    {
        while (XPending(display) > 0)
        {
            XNextEvent(display, out var next);
            (next.IsKey ? keys : others).Add(next);
        }
    }

    static void PutBack(nint display, ReadOnlySpan<XEvent> events)
    {
        for (var i = events.Length - 1; i >= 0; i--) XPutBackEvent(display, events[i]);
    }

    /// <summary>The connection through which the X server tells raylib about the window; 0 if raylib draws in another way.</summary>
    static nint GetDisplay()
    {
        try { return glXGetCurrentDisplay(); }
        catch (Exception e) when (e is DllNotFoundException or EntryPointNotFoundException) { return 0; }
    }

    [InlineArray(24)]
    struct XEvent
    {
        const int KeyPress = 2, KeyRelease = 3;
        nint part;

        public readonly bool IsKey => (int)this[0] is KeyPress or KeyRelease;
    }

    [LibraryImport("libGL.so.1")]
    private static partial nint glXGetCurrentDisplay();
    [LibraryImport("libX11.so.6")]
    private static partial int XPending(nint display);
    [LibraryImport("libX11.so.6")]
    private static partial int XNextEvent(nint display, out XEvent next);
    [LibraryImport("libX11.so.6")]
    private static partial int XPutBackEvent(nint display, in XEvent first);

    const uint WindowsFirstKey = 0x100, WindowsLetter = 0x102, WindowsLastKey = 0x109, WindowsTake = 1;

    /// <summary>Passes the next message of these kinds to the window. Returns false if there is none.</summary>
    static bool Dispatch(uint first, uint last)
    {
        if (!PeekMessageW(out var message, 0, first, last, WindowsTake)) return false;
        TranslateMessage(message);
        DispatchMessageW(message);
        return true;
    }

    /// <summary>A message of Windows, whose parts only Windows reads.</summary>
    [InlineArray(6)]
    struct WindowsMessage { nint part; }

    [LibraryImport("user32")]
    [return: MarshalAs(UnmanagedType.Bool)]
    private static partial bool PeekMessageW(out WindowsMessage message, nint window, uint first, uint last, uint take);
    [LibraryImport("user32")]
    private static partial int TranslateMessage(in WindowsMessage message);
    [LibraryImport("user32")]
    private static partial nint DispatchMessageW(in WindowsMessage message);
}
