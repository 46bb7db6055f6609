using System.Runtime.InteropServices;
using Raylib_cs;

namespace Nerrin.Engine;

/// <summary>The sound card, opened for the first sound of a program with a window. Without a window or a sound card everything is silent.</summary>
static class SoundDevice
{
    static bool tried;

    public static SoundVoice? Voice(SoundClip clip, SoundEvent kind, float echo) => IsOpen() ? new SoundVoice(clip, kind, echo) : null;

    static bool IsOpen()
    {
        if (!Window.IsOpen) return false;
        if (!tried)
        {
            tried = true;
            // Enough for half a second, since long frames must not interrupt the music.
            Raylib.SetAudioStreamBufferSizeDefault(12000);
            if (OperatingSystem.IsLinux()) SilenceTheLibrary();
            Raylib.InitAudioDevice();
            if (!Raylib.IsAudioDeviceReady()) Log.Info("there is no sound device: the game is silent");
        }
        return Raylib.IsAudioDeviceReady();
    }

    /// <summary>The sound library writes forty lines to the console when a machine has no sound card: this keeps them away.</summary>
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
        if (tried && Raylib.IsAudioDeviceReady()) Raylib.CloseAudioDevice();
        tried = false;
    }
}
