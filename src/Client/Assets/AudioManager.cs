using System.Linq;

namespace Mox.Engine;

using SoundMap = Dictionary<string, SoundInstance>;

/// <summary>The client's one front for sounds: named sounds by category, which are reused, and a list of music with the scene's reverb.</summary>
public sealed partial class AudioManager
{
    static AudioManager? instance;
    public static AudioManager Instance => instance ??= new AudioManager();

    AudioManager() => Singletons.OnReset(() => instance = null);

    public readonly SoundMap SceneSoundInstance = [], UISoundInstance = [], ItemSoundInstance = [], ActionSoundInstance = [],
        PlayerSoundInstance = [], EffectSoundInstance = [], OtherSoundInstance = [];

    static bool Muted => GameDataMgr.Instance.IsReviewPkg;

    public float MusicVolume { get => Prefs.GetFloat("MusicVolume", 1); set => Prefs.SetFloat("MusicVolume", value); }
    public float AudioVolume { get => Prefs.GetFloat("AudioVolume", 1); set => Prefs.SetFloat("AudioVolume", value); }
    public float PlayerVolume { get => Prefs.GetFloat("PlayerVolume", 1); set => Prefs.SetFloat("PlayerVolume", value); }

    public void PlayUIAudio(string? name) => PlayAudio(name, UISoundInstance, AudioVolume);
    public void PlayItemAudio(string? name) => PlayAudio(name, ItemSoundInstance, AudioVolume);
    public void PlayEffectAudio(string? name) => PlayAudio(name, EffectSoundInstance, AudioVolume);
    public void PlayOtherAudio(string? name) => PlayAudio(name, OtherSoundInstance, AudioVolume);

    /// <summary>A unit's sound, with instances of its own. "a;b" is a for a blow into the air and b for a hit.</summary>
    public void PlayActionAudio(string? audioName, string keyID, bool isAttackTarget)
    {
        if (string.IsNullOrEmpty(audioName)) return;
        var parts = audioName.Split(';');
        var sound = isAttackTarget && parts.Length == 2 ? parts[1] : parts[0];
        PlayAudio(sound, keyID + "_" + sound, ActionSoundInstance, AudioVolume);
    }

    /// <summary>The hero says one thing at a time, and nothing on the world map.</summary>
    public void PlayPlayerAudio(string? name)
    {
        if (GameDataMgr.Instance.CurrentRaidId == RaidConfig.World) return;
        if (PlayerSoundInstance.Values.Any(s => s.State is SoundState.Playing or SoundState.Starting)) return;
        PlayAudio(name, PlayerSoundInstance, PlayerVolume);
    }

    /// <summary>The scene's music and its ";"-separated surroundings take the place of the last ones; with neither those go on.</summary>
    public void PlaySceneAudio(string? bgmName, string? enviromentNames)
    {
        if (string.IsNullOrEmpty(bgmName) && string.IsNullOrEmpty(enviromentNames)) return;
        StopAudio(SceneSoundInstance);
        SceneSoundInstance.Clear();
        PlayAudio(bgmName, SceneSoundInstance, MusicVolume);
        foreach (var name in (enviromentNames ?? "").Split(';')) PlayAudio(name, SceneSoundInstance, MusicVolume);
    }

    public void PlayAudio(string? name, SoundMap map, float volume) => PlayAudio(name, name, map, null, volume);
    public void PlayAudio(string? audioName, string? name, SoundMap map, float volume) => PlayAudio(audioName, name, map, null, volume);

    /// <summary>Starts the first finished instance of the name, or a further one. Without a place it sounds at the camera.</summary>
    /// <param name="volume">Of a new instance; a reused one keeps its own.</param>
    public void PlayAudio(string? audioName, string? name, SoundMap map, Transform? ts, float volume)
    {
        if (Muted || string.IsNullOrEmpty(audioName)) return;
        if (string.IsNullOrEmpty(name)) name = audioName;
        var n = 0;
        while (map.TryGetValue($"{name}_{n}", out var busy) && busy.State is not (SoundState.Stopped or SoundState.Stopping)) n++;
        if (!map.TryGetValue($"{name}_{n}", out var sound)) map[$"{name}_{n}"] = sound = new SoundInstance("event:/" + audioName) { Volume = volume };
        sound.Place(ts.Alive() ? ts.Position : null);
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

    public void StopAllActionAudio() { foreach (var sound in ActionSoundInstance.Values) sound.Stop(fade: false); }

    public void StopAllAudio()
    {
        foreach (var map in new[] { SceneSoundInstance, UISoundInstance, ItemSoundInstance, ActionSoundInstance, EffectSoundInstance, OtherSoundInstance, PlayerSoundInstance })
            StopAudio(map);
    }

    /// <summary>Lets all of a category fade out; the instances stay for reuse.</summary>
    public void StopAudio(SoundMap map) { foreach (var sound in map.Values) sound.Stop(fade: true); }

    /// <param name="type">1 music, 2 sounds, 3 the hero's voice.</param>
    public void ChangeVolume(int type, float volume)
    {
        SoundMap[] maps;
        switch (type)
        {
            case 1: MusicVolume = volume; maps = [SceneSoundInstance]; break;
            case 2: AudioVolume = volume; maps = [UISoundInstance, ItemSoundInstance, ActionSoundInstance, EffectSoundInstance, OtherSoundInstance]; break;
            case 3: PlayerVolume = volume; maps = [PlayerSoundInstance]; break;
            default: LogUtils.Error("[AudioManager]ChangeVolume: Error Type"); return;
        }
        foreach (var map in maps) ResetInstanceVolume(map, volume);
    }

    public void ResetInstanceVolume(SoundMap map, float volume) { foreach (var sound in map.Values) sound.Volume = volume; }
}
