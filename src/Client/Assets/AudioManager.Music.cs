namespace Mox.Engine;

// The background music, which consists of sounds that play together, and the scene's reverb.
public sealed partial class AudioManager
{
    const string BossStage = "FuBen_MUS_NMW_BOSS", ReverbAmount = "Reverb_Trigger_QV3", UIPause = "UI_Snap_Pause";
    const float PausedAmount = 0.8f;

    public readonly List<SoundInstance> musicEvt = [];
    public bool isMusicOn = true;
    public SoundInstance? mainMusic, mixEvt;

    // Settings for the scene's sounds, which scripts of other worlds may fill in.
    public float MixSound;
    public Dictionary<string, string> GlobleNormalConfigDict = [], GlobleBreakConfigDict = [];
    public Dictionary<string, string> normalConfigDict = [], normalBreakConfigDict = [];
    public Dictionary<Vector3, string> normalObjectConfigDict = [];
    public List<string> BGSoundID = [];

    float ListVolume => isMusicOn ? Data.BgmVolume : 0;

    public void SetSound(string bankName, string path, bool isMain, uint param) => PlaySoundEvent(bankName, path, isMain, param);

    /// <summary>Replaces the background music.</summary>
    public void PlaySoundEvent(string bankName, string evtId, bool isMain, uint param)
    {
        if (Muted) return;
        StartAnew();
        if (SoundEventUtils.Play(bankName, evtId, Vector3.Zero, ListVolume) is { } sound)
        {
            if (isMain) mainMusic = sound;
            musicEvt.Add(sound);
        }
        if (param != 0) SetMusicPara((int)param);
    }

    /// <summary>Adds a sound to the background music. Scripts don't name a sound bank for it, so the scene's bank is used.</summary>
    public SoundInstance? PlaySoundEventNoClear(string evtId, Vector3 position)
    {
        var sound = SoundEventUtils.Play("Scene", evtId, position, ListVolume);
        if (sound != null) musicEvt.Add(sound);
        return sound;
    }

    public void SetMusicPara(int param) => mainMusic?.SetParameter(BossStage, param);

    public void SetMusicOn(bool on)
    {
        isMusicOn = on && Data.IsSoundOn;
        foreach (var sound in musicEvt) sound.Volume = isMusicOn ? Data.BgmVolume * Data.SoundVolume : 0;
    }

    public void SetMusicVolume(float vol) { foreach (var sound in musicEvt) sound.Volume = isMusicOn ? vol : 0; }

    public void FadeOut(bool enable)
    {
        foreach (var sound in musicEvt)
            if (enable) sound.Start();
            else sound.Stop(fade: true);
    }

    public void clearSound() { foreach (var sound in musicEvt) sound.Stop(fade: true); }
    public void ClearData() => clearSound();

    // Stops the music and forgets it, so that FadeOut(true) can't start it again.
    void StartAnew()
    {
        clearSound();
        musicEvt.Clear();
    }

    public void InitScene(uint sceneId)
    {
        StartAnew();
        StartReverb(sceneId);
    }

    /// <summary>Gives the scene its echo. The background music plays on, since it belongs to the scripts.</summary>
    internal void StartReverb(uint sceneId)
    {
        mixEvt?.Stop(fade: true);
        if (SceneConfig.GetConfig(sceneId) is not { MixSound: > 0 } row) return;
        mixEvt = SoundEventUtils.Play("Reverb_Bank", "event:/REVERB/Reverb_Trigger_Echo", Vector3.Zero, SoundEventUtils.OwnVolume);
        mixEvt?.SetParameter(ReverbAmount, row.MixSound);
    }

    /// <summary>Plays the music and sounds that the scripts have set up for the scene. The scene's name isn't used.</summary>
    public void InitScene(string sceneId)
    {
        StartAnew();
        mixEvt?.Stop(fade: true);
        mixEvt?.SetParameter(ReverbAmount, MixSound);
        mainMusic = null;
        foreach (var name in BGSoundID)
        {
            var sound = PlaySoundEventNoClear(name, Vector3.Zero);
            mainMusic ??= sound;
        }
        foreach (var (position, name) in normalObjectConfigDict) PlaySoundEventNoClear(name, position);
    }

    public void SetSceneSound(uint sceneId)
    {
        if (SceneConfig.GetConfig(sceneId) != null) InitScene(sceneId.ToString(CultureInfo.InvariantCulture));
    }

    public void SetRaidSound(uint raidId)
    {
        if (RaidConfig.GetConfig(raidId) is { } raid) SetSceneSound(raid.SceneId);
    }

    public void EnableUISnapPause(bool enable) => mixEvt?.SetParameter(UIPause, enable ? PausedAmount : 0);

    public string? GetNormalSound(string key) => normalConfigDict.GetValueOrDefault(key) ?? GlobleNormalConfigDict.GetValueOrDefault(key);
    public string? GetBreakSound(string key) => normalBreakConfigDict.GetValueOrDefault(key) ?? GlobleBreakConfigDict.GetValueOrDefault(key);

    // These do nothing, but scripts of other worlds may call them.
    public void SetSoundEvi(SceneObject? go) { }
    public void ReadConfig(string configFile, Dictionary<string, string> normal, Dictionary<string, string> breaking,
        Dictionary<Vector3, string> placed) { }
}
