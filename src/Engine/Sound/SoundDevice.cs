using System.Runtime.InteropServices;
using System.Threading;
using Raylib_cs;

namespace Nerrin.Engine;

/// <summary>
/// The sound card. It is opened for the first sound if the program has a window. Without a window or a sound card there is silence. Headphones may be
/// plugged in later, so a missing card is looked for again in each new scene.
/// </summary>
static class SoundDevice
{
    const int MostMillisecondsToClose = 1000;

    static string? lookedIn;

    public static SoundVoice? Voice(SoundClip clip, SoundEvent kind, float echo) => IsOpen() ? new SoundVoice(clip, kind, echo) : null;

    static bool IsOpen()
    {
        if (!Window.IsOpen) return false;
        if (!Raylib.IsAudioDeviceReady() && lookedIn != Scenes.Current) Look();
        return Raylib.IsAudioDeviceReady();
    }

    static void Look()
    {
        // Enough for half a second, since long frames must not interrupt the music.
        Raylib.SetAudioStreamBufferSizeDefault(12000);
        if (OperatingSystem.IsLinux())
        {
            SilenceTheLibrary();
            // With the service's own short buffer, the sound crackles while the computer is busy.
            SetVariable("PULSE_LATENCY_MSEC", "60", overwrite: 0);
        }
        Raylib.InitAudioDevice();
        if (!Raylib.IsAudioDeviceReady() && lookedIn == null) Log.Info("there is no sound device: the game is silent");
        lookedIn = Scenes.Current;
    }

    /// <summary>Sets a variable for native libraries, which don't see those that .NET sets.</summary>
    [DllImport("libc", EntryPoint = "setenv")]
    static extern int SetVariable([MarshalAs(UnmanagedType.LPUTF8Str)] string name, [MarshalAs(UnmanagedType.LPUTF8Str)] string value, int overwrite);

    /// <summary>Without a sound card, the sound library writes forty lines to the console. This suppresses them.</summary>
    static unsafe void SilenceTheLibrary()
    {
        if (NativeLibrary.TryLoad("libasound.so.2", out var library)
            && NativeLibrary.TryGetExport(library, "snd_lib_error_set_handler", out var set))
            ((delegate* unmanaged<nint, int>)set)((nint)(delegate* unmanaged<nint, int, nint, int, nint, void>)&Ignore);
    }

    [UnmanagedCallersOnly]
    static void Ignore(nint file, int line, nint function, int error, nint format) { }

    public static void Close()
    {
        SoundInstance.StopAll();
        if (Raylib.IsAudioDeviceReady())
        {
            // If the system's sound service has ended, the library waits for it for ever. The program must be able to end all the same.
            var closing = new Thread(Raylib.CloseAudioDevice) { IsBackground = true };
            closing.Start();
            closing.Join(MostMillisecondsToClose);
        }
        lookedIn = null;
    }
}
