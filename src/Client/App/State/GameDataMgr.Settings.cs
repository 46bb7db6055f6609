namespace Mox.Engine;

// The player's settings, in three records. Two of them are saved as files in the profile's folder.
partial class GameDataMgr
{
    public GameProfile gameProfile = new();
    public DevelopProfile devProfile = new();
    public GameProfileOnServer gameProfileOnServer = new();

    public bool issoundon = true, ismusicon = true;
    public bool isFightSoundOn = true, isUiSoundOn = true, isFightTalkSoundOn = true;
    public float soundVolume = 0.5f, effectVolume = 0.5f, fightTalkVolume = 0.5f, bgmVolume = 0.5f, uiVolume = 0.5f;

    public JoystickMode controlType = JoystickMode.DOUBLE;
    public bool modelHidingEnable;
    public uint modelHidingMax = 50;
    public static uint playCardMode, playCardValue = 5;
    public static uint[] playCardIds = new uint[3];

    public bool IsSoundOn { get => issoundon; set => issoundon = value; }
    public bool IsMusicOn { get => ismusicon; set => ismusicon = value; }
    public float SoundVolume { get => soundVolume; set => soundVolume = value; }
    public float BgmVolume { get => bgmVolume; set => bgmVolume = value; }

    public void LoadProperty() => PropertiesFileUtils.Load(gameProfile, FileUtils.getFilePath(GameProfile.PATH));
    public void SaveProperty() => PropertiesFileUtils.Save(gameProfile, FileUtils.getFilePath(GameProfile.PATH));
    public void LoadDevProperty() => PropertiesFileUtils.Load(devProfile, FileUtils.getFilePath(DevelopProfile.PATH));
    public void SaveDevProperty() => PropertiesFileUtils.Save(devProfile, FileUtils.getFilePath(DevelopProfile.PATH));
    public void LoadPropertyOnServer(byte[] bytes) => PropertiesFileUtils.LoadOnBytes(gameProfileOnServer, bytes);

    /// <summary>Does nothing, since the server keeps these values itself.</summary>
    public void SavePropertyOnServer() { }

    /// <summary>Copies the loaded settings into the fields that the game reads.</summary>
    internal void TakeProfileValues()
    {
        playCardMode = devProfile.playCardMode;
        playCardValue = devProfile.playCardValue;
        playCardIds = [devProfile.firstPlayCardId, devProfile.secondPlayCardId, devProfile.thirdPlayCardId];
        selectTargetModel = devProfile.selectTargetModel;
        modelHidingEnable = devProfile.modelHidingEnable;
        modelHidingMax = devProfile.modelHidingMax;
        CopySoundValues();
    }

    void CopySoundValues()
    {
        IsMusicOn = gameProfile.isBgmVolumeOn;
        isUiSoundOn = isFightSoundOn = gameProfile.isEffectOn;
        isFightTalkSoundOn = gameProfile.isFightTalkOn;
        BgmVolume = gameProfile.bgmVolume;
        effectVolume = gameProfile.effectVolume;
        fightTalkVolume = gameProfile.fightTalkVolume;
        AudioManager.Instance.SetMusicOn(IsMusicOn);
        AudioManager.Instance.SetMusicVolume(BgmVolume);
    }

    /// <summary>Applies a changed sound setting at once. The audio manager saves the volumes.</summary>
    internal void TakeSoundSettings()
    {
        CopySoundValues();
        if (!gameProfile.isEffectOn) effectVolume = 0;
        if (!gameProfile.isFightTalkOn) fightTalkVolume = 0;

        var audio = AudioManager.Instance;
        audio.ChangeVolume(AudioManager.Music, IsMusicOn ? BgmVolume : 0);
        audio.ChangeVolume(AudioManager.Sounds, effectVolume);
        audio.ChangeVolume(AudioManager.Voice, fightTalkVolume);
    }
}
