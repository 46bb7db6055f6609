namespace Mox.Utils;

/// <summary>Starts sound events that no category of the audio manager keeps.</summary>
public static class SoundEventUtils
{
    internal const float OwnVolume = -1;

    /// <param name="bankName">The package a sound belongs to. Sounds are packed one by one, so it is only asked to be there.</param>
    /// <param name="position">The origin means: heard equally everywhere.</param>
    /// <param name="volume">-1 leaves the event's own.</param>
    /// <returns>Null when nothing was started.</returns>
    public static SoundInstance? Play(string? bankName, string? soundKey, Vector3 position, float volume)
    {
        if (string.IsNullOrEmpty(soundKey)) return null;
        if (string.IsNullOrEmpty(bankName))
        {
            LogUtils.Error("声音的bank没有配置", bankName, soundKey);
            return null;
        }
        var sound = new SoundInstance(soundKey);
        if (!sound.IsValid)
        {
            LogUtils.Warn($"there is no sound '{soundKey}'");
            return null;
        }
        SetPosition(sound, position);
        if (!Data.IsSoundOn) volume = 0;
        if (volume != OwnVolume) sound.Volume = volume;
        sound.Start();
        return sound;
    }

    public static void SetPosition(SoundInstance sound, Vector3 position)
    {
        if (position != Vector3.Zero) sound.Place(position);
    }
}
