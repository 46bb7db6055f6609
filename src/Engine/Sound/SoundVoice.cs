using Raylib_cs;

namespace Nerrin.Engine;

/// <summary>A clip that plays on the sound device: a loop is streamed, anything else is played from memory.</summary>
sealed class SoundVoice
{
    readonly SoundClip clip;
    readonly SoundEvent kind;
    readonly Sound sound;
    readonly Music music;

    /// <param name="echo">How much the place echoes. Loops have no echo.</param>
    public SoundVoice(SoundClip clip, SoundEvent kind, float echo)
    {
        (this.clip, this.kind, Echo) = (clip, kind, echo);
        if (clip.Loops) { music = Raylib.LoadMusicStreamFromMemory(clip.Format, clip.Data); return; }
        var wave = Raylib.LoadWaveFromMemory(clip.Format, clip.Data);
        sound = echo > 0 ? WithEcho(ref wave, echo) : Raylib.LoadSoundFromWave(wave);
        Raylib.UnloadWave(wave);
    }

    public float Echo { get; }

    static unsafe Sound WithEcho(ref Wave wave, float echo)
    {
        Raylib.WaveFormat(ref wave, (int)wave.SampleRate, 32, 1);
        var sound = Reverb.Over(new ReadOnlySpan<float>(wave.Data, (int)wave.SampleCount), (int)wave.SampleRate, echo);
        fixed (float* samples = sound) return Raylib.LoadSoundFromWave(wave with { Data = samples, SampleCount = (uint)sound.Length });
    }

    /// <param name="from">Where a loop begins, in seconds.</param>
    public void Start(float volume, float from)
    {
        Step(volume, 0);
        if (clip.Loops)
        {
            Raylib.StopMusicStream(music);
            Raylib.PlayMusicStream(music);
            if (from > 0) Raylib.SeekMusicStream(music, from);
            return;
        }
        Raylib.SetSoundPitch(sound, kind.PitchOf(clip.Plays++));
        Raylib.PlaySound(sound);
    }

    public void Step(float volume, float side)
    {
        // The device's scale runs from right (0) to left (1).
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

    // Finalizers run on their own thread, but the device may be called only on the main one.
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
