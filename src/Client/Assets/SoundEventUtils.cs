namespace Mox.Utils;

/// <summary>Plays single sounds that belong to no category of the audio manager.</summary>
public static class SoundEventUtils
{
    internal const float OwnVolume = -1;

    /// <param name="bankName">The sound's package. It must not be empty, but any name will do, since each sound is packed separately.</param>
    /// <param name="position">Where the sound comes from; at the origin it is equally loud everywhere.</param>
    /// <param name="volume">The volume; -1 for the sound's own.</param>
    /// <returns>The sound, or null if none was started.</returns>
    public static SoundInstance? Play(string? bankName, string? soundKey, Vector3 position, float volume)
    {
        if (string.IsNullOrEmpty(soundKey)) return null;
        if (string.IsNullOrEmpty(bankName))
        {
            LogUtils.Error($"the sound '{soundKey}' needs the name of a bank: any name will do");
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
