using Mox.Game;

namespace Mox.Engine;

// The player's settings: three records, two of them files in the profile's folder.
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

    /// <summary>The server keeps these values itself.</summary>
    public void SavePropertyOnServer() { }
}
