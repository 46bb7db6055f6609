using System.ComponentModel;
using System.Diagnostics;
using System.IO;
using System.Net.Sockets;
using System.Runtime.InteropServices;
using System.Threading.Tasks;
using Raylib_cs;

namespace Nerrin.Engine;

/// <summary>A short message over the windows of other programs, shown in whatever way the system offers. The text is always passed as data.</summary>
static partial class DesktopNotice
{
    const string Sender = "Nerrin";

    public static async void Show(string text)
    {
        try
        {
            if (OperatingSystem.IsWindows()) await ShowBalloon(text);
            else if (OperatingSystem.IsMacOS()) RunScript(text);
            else if (!await SessionBus.Notify(Sender, text)) Log.Debug($"this desktop doesn't show notifications, so here it is: {text}");
        }
        // An address that is too long for a socket is an ArgumentException.
        catch (Exception e) when (e is IOException or SocketException or OperationCanceledException or Win32Exception or ArgumentException)
        {
            Log.Debug($"the notification '{text}' can't be shown: {e.Message}");
        }
    }

    // The script is fixed, and takes the text as an argument.
    static void RunScript(string text) => Process.Start("osascript",
        ["-e", "on run said", "-e", $"display notification (item 1 of said) with title \"{Sender}\"", "-e", "end run", "--", text]).Dispose();

    const uint Add = 0, Remove = 2, HasIcon = 2, HasBalloon = 16;
    const nint ProgramIcon = 32512;
    /// <summary>How many milliseconds pass between checks whether the player is back.</summary>
    const int Look = 500;

    /// <summary>Shows the message as Windows does: only for an icon in the task bar, which stays there until the player is back.</summary>
    static async Task ShowBalloon(string text)
    {
        SetIcon(Remove, text);
        SetIcon(Add, text);
        while (!Window.IsInFront) await Task.Delay(Look);
        SetIcon(Remove, text);
    }

    static unsafe void SetIcon(uint change, string text)
    {
        var icon = new TaskBarIcon { Size = (uint)sizeof(TaskBarIcon), Window = (nint)Raylib.GetWindowHandle(), Flags = HasIcon | HasBalloon, Icon = LoadIcon(0, ProgramIcon) };
        Write(text, new Span<char>(icon.Text, 256));
        Write(Sender, new Span<char>(icon.Title, 64));
        ChangeIcon(change, &icon);

        static void Write(string text, Span<char> place) => text.AsSpan(0, Math.Min(text.Length, place.Length - 1)).CopyTo(place);
    }

    /// <summary>What Windows calls NOTIFYICONDATAW.</summary>
    [StructLayout(LayoutKind.Sequential)]
    unsafe struct TaskBarIcon
    {
        public uint Size;
        public nint Window;
        public uint Id, Flags, Message;
        public nint Icon;
        public fixed char Tip[128];
        public uint State, StateMask;
        public fixed char Text[256];
        public uint Version;
        public fixed char Title[64];
        public uint TextFlags;
        public Guid Item;
        public nint BalloonIcon;
    }

    [LibraryImport("shell32", EntryPoint = "Shell_NotifyIconW")]
    private static unsafe partial int ChangeIcon(uint change, TaskBarIcon* icon);

    [LibraryImport("user32", EntryPoint = "LoadIconW")]
    private static partial nint LoadIcon(nint module, nint name);
}
