namespace Mox.Engine;

using SoundMap = Dictionary<string, SoundInstance>;

/// <summary>Plays all sounds: single ones, which are sorted by category and reused, and the background music with the scene's reverb.</summary>
public sealed partial class AudioManager
{
    /// <summary>The groups of sounds that <see cref="ChangeVolume"/> can set the volume of.</summary>
    internal const int Music = 1, Sounds = 2, Voice = 3;

    static AudioManager? instance;

    public static AudioManager Instance
    {
        get
        {
            if (instance != null) return instance;
            Singletons.OnReset(() => instance = null);
            return instance = new AudioManager();
        }
    }

    public SoundMap SceneSoundInstance = [], PlayerSoundInstance = [];
    public SoundMap UISoundInstance = [], ItemSoundInstance = [], ActionSoundInstance = [], EffectSoundInstance = [], OtherSoundInstance = [];

    SoundMap[] SoundMaps => [UISoundInstance, ItemSoundInstance, ActionSoundInstance, EffectSoundInstance, OtherSoundInstance];

    static bool Muted => Data.IsReviewPkg;

    public float MusicVolume { get => Prefs.GetFloat("MusicVolume", 1); set => Prefs.SetFloat("MusicVolume", value); }
    public float AudioVolume { get => Prefs.GetFloat("AudioVolume", 1); set => Prefs.SetFloat("AudioVolume", value); }
    public float PlayerVolume { get => Prefs.GetFloat("PlayerVolume", 1); set => Prefs.SetFloat("PlayerVolume", value); }

    public void PlayUIAudio(string? name) => PlayAudio(name, UISoundInstance, AudioVolume);
    public void PlayItemAudio(string? name) => PlayAudio(name, ItemSoundInstance, AudioVolume);
    public void PlayEffectAudio(string? name) => PlayAudio(name, EffectSoundInstance, AudioVolume);
    public void PlayOtherAudio(string? name) => PlayAudio(name, OtherSoundInstance, AudioVolume);

    /// <summary>Plays the sound of a unit's action. A name such as "a;b" means two sounds: a for a miss, and b for a hit.</summary>
    /// <param name="at">Where the unit is.</param>
    public void PlayActionAudio(string? audioName, string keyID, bool isAttackTarget, Transform? at = null)
    {
        if (string.IsNullOrEmpty(audioName)) return;
        var parts = audioName.Split(';');
        var sound = isAttackTarget && parts.Length == 2 ? parts[1] : parts[0];
        PlayAudio(sound, keyID + "_" + sound, ActionSoundInstance, at, AudioVolume);
    }

    /// <summary>Plays the hero's voice. He says one thing at a time, and nothing on the world map.</summary>
    /// <param name="at">The speaker, if it may be another hero.</param>
    public void PlayPlayerAudio(string? name, Transform? at = null)
    {
        if (Data.CurrentRaidId == RaidConfig.World) return;
        if (PlayerSoundInstance.Values.Any(s => s.State is SoundState.Playing or SoundState.Starting)) return;
        PlayAudio(name, name, PlayerSoundInstance, at, PlayerVolume);
    }

    /// <summary>Plays the hero's death cry, which cuts off whatever he was saying.</summary>
    internal void PlayDeathCry(string? name)
    {
        StopAudio(PlayerSoundInstance);
        PlayPlayerAudio(name);
    }

    /// <summary>
    /// Replaces the scene's music and its background noises, whose names are separated by ";". If none are named, the current ones go on.
    /// </summary>
    public void PlaySceneAudio(string? bgmName, string? enviromentNames)
    {
        if (string.IsNullOrEmpty(bgmName) && string.IsNullOrEmpty(enviromentNames)) return;
        StopAudio(SceneSoundInstance);
        SceneSoundInstance.Clear();
        PlayAudio(bgmName, SceneSoundInstance, MusicVolume);
        foreach (var name in (enviromentNames ?? "").Split(';')) PlayAudio(name, SceneSoundInstance, MusicVolume);
    }

    /// <summary>Plays the sound of an event in the scene, so that it is heard from where it happens.</summary>
    internal void PlayPlaced(string name, Transform? at) => PlayAudio(name, name, OtherSoundInstance, at, AudioVolume);

    public void PlayAudio(string? name, SoundMap map, float volume) => PlayAudio(name, name, map, null, volume);
    public void PlayAudio(string? audioName, string? name, SoundMap map, float volume) => PlayAudio(audioName, name, map, null, volume);

    /// <summary>Plays a sound. A finished sound with the same name is reused. Without a place, the sound is heard at the camera.</summary>
    /// <param name="volume">The volume of a new sound; a reused one keeps its own.</param>
    public void PlayAudio(string? audioName, string? name, SoundMap map, Transform? ts, float volume)
    {
        if (Muted || string.IsNullOrEmpty(audioName)) return;
        if (string.IsNullOrEmpty(name)) name = audioName;
        var (n, key) = (0, name + "_0");
        SoundInstance? sound;
        while (map.TryGetValue(key, out sound) && sound.State is not (SoundState.Stopped or SoundState.Stopping)) key = $"{name}_{++n}";
        if (sound == null)
        {
            var isClose = map == UISoundInstance || map == ItemSoundInstance || map == PlayerSoundInstance;
            map[key] = sound = new SoundInstance("event:/" + audioName) { Volume = volume, IsClose = isClose, Resumes = map == SceneSoundInstance };
            if (!sound.IsValid) LogUtils.Error($"there is no sound '{audioName}'");
        }
        sound.Follow(ts);
        sound.Start();
    }

    public void StopActionAudio(string name) => StopNamed(ActionSoundInstance, name);
    public void StopEffectAudio(string name) => StopNamed(EffectSoundInstance, name);
    public void StopOtherAudio(string name) => StopNamed(OtherSoundInstance, name);
    public void StopPlayerRelaxAudio(string name) => StopNamed(PlayerSoundInstance, name);

    static void StopNamed(SoundMap map, string name)
    {
        for (var n = 0; map.TryGetValue($"{name}_{n}", out var sound); n++) sound.Stop(fade: false);
    }

    /// <summary>
    /// Fades out and forgets the sounds of a unit that has gone for good. Otherwise every creature would leave some behind until the game is closed.
    /// </summary>
    internal void ForgetActionAudio(string keyID)
    {
        foreach (var (name, sound) in ActionSoundInstance)
        {
            if (!name.StartsWith(keyID + "_", StringComparison.Ordinal)) continue;
            sound.Stop(fade: true);
            ActionSoundInstance.Remove(name);
        }
    }

    public void StopAllActionAudio() { foreach (var sound in ActionSoundInstance.Values) sound.Stop(fade: false); }

    public void StopAllAudio()
    {
        StopAudio(SceneSoundInstance);
        foreach (var map in SoundMaps) StopAudio(map);
        StopAudio(PlayerSoundInstance);
    }

    /// <summary>Fades out all sounds of a category. They are kept for reuse.</summary>
    public void StopAudio(SoundMap map) { foreach (var sound in map.Values) sound.Stop(fade: true); }

    /// <param name="type">1 music, 2 sounds, 3 the hero's voice.</param>
    public void ChangeVolume(int type, float volume)
    {
        switch (type)
        {
            case Music:
                MusicVolume = volume;
                ResetInstanceVolume(SceneSoundInstance, volume);
                break;
            case Sounds:
                AudioVolume = volume;
                foreach (var map in SoundMaps) ResetInstanceVolume(map, volume);
                break;
            case Voice:
                PlayerVolume = volume;
                ResetInstanceVolume(PlayerSoundInstance, volume);
                break;
            default:
                LogUtils.Error($"there is no kind of sound {type}, so its volume can't be changed");
                break;
        }
    }

    public void ResetInstanceVolume(SoundMap map, float volume) { foreach (var sound in map.Values) sound.Volume = volume; }
}
