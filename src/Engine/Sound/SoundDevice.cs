using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Nerrin.Engine;

/// <summary>The sound card, opened for the first sound of a program with a window. Without one everything is silent.</summary>
static class SoundDevice
{
    static bool tried;

    public static SoundVoice? Voice(SoundClip clip) => IsOpen() ? new SoundVoice(clip) : null;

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

    /// <summary>A machine without a sound card is no reason for forty lines on the console.</summary>
    static unsafe void SilenceTheLibrary()
    {
        if (NativeLibrary.TryLoad("libasound.so.2", out var library) && NativeLibrary.TryGetExport(library, "snd_lib_error_set_handler", out var set))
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

#pragma warning disable CA2255 // the services join the frame on their own, with a window or without
    [ModuleInitializer]
    internal static void Join()
    {
        GameLoop.AfterLateSteps += SoundInstance.StepAll;
        GameLoop.Resetting += SoundInstance.StopAll;
    }
#pragma warning restore CA2255
}

/// <summary>A clip on the device: a loop is streamed, anything else is played from memory.</summary>
sealed class SoundVoice
{
    readonly SoundClip clip;
    readonly Sound sound;
    readonly Music music;

    public SoundVoice(SoundClip clip)
    {
        this.clip = clip;
        if (clip.Loops) { music = Raylib.LoadMusicStreamFromMemory(clip.Format, Pinned(clip)); return; }
        var wave = Raylib.LoadWaveFromMemory(clip.Format, clip.Data);
        sound = Raylib.LoadSoundFromWave(wave);
        Raylib.UnloadWave(wave);
    }

    // The stream reads from the bytes as long as it plays.
    static byte[] Pinned(SoundClip clip) => pinned.GetValue(clip, static c =>
    {
        var copy = GC.AllocateUninitializedArray<byte>(c.Data.Length, pinned: true);
        c.Data.CopyTo(copy, 0);
        return copy;
    });

    static readonly ConditionalWeakTable<SoundClip, byte[]> pinned = [];

    public void Start(float volume)
    {
        Step(volume, 0);
        if (clip.Loops) { Raylib.StopMusicStream(music); Raylib.PlayMusicStream(music); }
        else Raylib.PlaySound(sound);
    }

    public void Step(float volume, float side)
    {
        // The device counts from all right (0) to all left (1).
        var pan = 0.5f - side / 2;
        if (clip.Loops)
        {
            Raylib.SetMusicVolume(music, volume);
            Raylib.SetMusicPan(music, pan);
            Raylib.UpdateMusicStream(music);
        }
        else
        {
            Raylib.SetSoundVolume(sound, volume);
            Raylib.SetSoundPan(sound, pan);
        }
    }

    public void Stop()
    {
        if (clip.Loops) Raylib.StopMusicStream(music);
        else Raylib.StopSound(sound);
    }

    // Finalizers run on their own thread, and the device belongs to the main one.
    ~SoundVoice()
    {
        var (loops, music, sound) = (clip.Loops, this.music, this.sound);
        MainThread.Post(() =>
        {
            if (!Raylib.IsAudioDeviceReady()) return;
            if (loops) Raylib.UnloadMusicStream(music);
            else Raylib.UnloadSound(sound);
        });
    }
}
