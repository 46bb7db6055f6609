using System;
using System.IO;
using System.Linq;
using System.Runtime.InteropServices;
using Mox.Language;
using Nerrin.Engine;

namespace Nerrin;

/// <summary>
/// Shows in one of the system's own boxes what the console would say, since on Windows a game that was started with a double click has no console.
/// </summary>
static partial class SystemBox
{
    const uint ToFront = 0x10000;

    public static bool HasConsole => !OperatingSystem.IsWindows() || GetConsoleWindow() != 0;

    /// <summary>Returns when the player has closed the box. During a play there is nobody to do so, so no box is shown.</summary>
    /// <param name="options">These name the profile, whose settings may name a language.</param>
    public static void Show(Options options, string text, string details = "")
    {
        if (HasConsole || Environment.GetCommandLineArgs().Contains("--play")) return;
        try { Storage.Open(options.ProfileFolder, options.World); }
        catch (IOException e) { Log.Debug($"no settings: {e.Message}"); }
        FaultScreen.LearnLanguage();
        MessageBoxW(0, $"{LanguageString.Say(text)}\n\n{details}".Trim(), "Nerrin", ToFront);
    }

    [LibraryImport("kernel32")]
    private static partial nint GetConsoleWindow();
    [LibraryImport("user32", StringMarshalling = StringMarshalling.Utf16)]
    private static partial int MessageBoxW(nint window, string text, string title, uint kind);
}
