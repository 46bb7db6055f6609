namespace Mox.GUI;

/// <summary>The player's settings. They take effect immediately, and are saved when the panel closes.</summary>
public sealed class SettingViewPanel : BasePanel
{
    public enum ButtonType { MusicType, SoundEffectType, AutoPlayDialogCheckType, FightTalkType }

    const string LogOutText = "1009011", LogOutQuestion = "1009012", CancelText = "1000295";
    const uint LogOutSound = 53300097;

    public Slider? musicSlider, soundEffectSlider, fightTalkSlider;
    public SceneObject? musicCheck, soundEffectCheck, fightTalkEffectCheck, autoPlayDialogCheck, changeGameViewCheck;
    /// <summary>The buttons for the graphics quality, the lowest first.</summary>
    public Toggle[] qualities = [];

    static Game.GameProfile Profile => Data.gameProfile;

    public override void Awake()
    {
        RefreshViewAndData();
        if (musicSlider != null) musicSlider.onChange += _ => OnMusicSliderValueChange();
        if (soundEffectSlider != null) soundEffectSlider.onChange += _ => OnSoundEffectSliderValueChange();
        if (fightTalkSlider != null) fightTalkSlider.onChange += _ => OnFightTalkSliderValueChange();
        foreach (var quality in qualities) quality.onChange += OnQualityChange;
        for (var id = EventConstants.BC_SETTING_CLOSEVIEW; id <= EventConstants.BC_SETTING_FightTALK_ON; id++)
            RegisterHandler(id, SettingViewButtonHandle);
    }

    /// <summary>Saves the settings when the panel closes, and also if the game is closed while it is open.</summary>
    public override void OnDisable() => Data.SaveProperty();

    public void RefreshViewAndData()
    {
        Data.TakeSoundSettings();
        if (musicSlider != null) musicSlider.Value = Profile.bgmVolume;
        if (soundEffectSlider != null) soundEffectSlider.Value = Profile.effectVolume;
        if (fightTalkSlider != null) fightTalkSlider.Value = Profile.fightTalkVolume;
        for (var i = 0; i < qualities.Length; i++) qualities[i].Value = i == (int)GameMgr.graphicQuality;
        ShowChecks();
    }

    void ShowChecks()
    {
        musicCheck?.SetActive(Profile.isBgmVolumeOn);
        soundEffectCheck?.SetActive(Profile.isEffectOn);
        fightTalkEffectCheck?.SetActive(Profile.isFightTalkOn);
        autoPlayDialogCheck?.SetActive(Profile.isAutoPlayDialog);
        changeGameViewCheck?.SetActive(Profile.shouldChangeGameView);
    }

    public void SettingViewButtonHandle(ButtonMessage msg)
    {
        switch (msg.eventId)
        {
            case EventConstants.BC_SETTING_CLOSEVIEW: PanelManager.Close(PanelId.SYSTEMSETTING); break;
            case EventConstants.BC_SETTING_LOGOUT: AskToLogOut(); break;
            case EventConstants.BC_SETTING_MUSIC_ON: SetButtonOn(ButtonType.MusicType); break;
            case EventConstants.BC_SETTING_MUSICEFFECT_ON: SetButtonOn(ButtonType.SoundEffectType); break;
            case EventConstants.BC_SETTING_FightTALK_ON: SetButtonOn(ButtonType.FightTalkType); break;
            case EventConstants.BC_SETTING_AUTOPLAYDIALOG: SetButtonOn(ButtonType.AutoPlayDialogCheckType); break;
            case EventConstants.BC_SETTING_CHANGE_GAME_VIEW:
                Profile.shouldChangeGameView = !Profile.shouldChangeGameView;
                ShowChecks();
                break;
        }
    }

    public void SetButtonOn(ButtonType type)
    {
        switch (type)
        {
            case ButtonType.MusicType: Profile.isBgmVolumeOn = !Profile.isBgmVolumeOn; break;
            case ButtonType.SoundEffectType: Profile.isEffectOn = !Profile.isEffectOn; break;
            case ButtonType.FightTalkType: Profile.isFightTalkOn = !Profile.isFightTalkOn; break;
            case ButtonType.AutoPlayDialogCheckType: Profile.isAutoPlayDialog = !Profile.isAutoPlayDialog; break;
        }
        Data.TakeSoundSettings();
        Data.SaveProperty();
        ShowChecks();
    }

    public void OnMusicSliderValueChange() => Take(musicSlider, ref Profile.bgmVolume);
    public void OnSoundEffectSliderValueChange() => Take(soundEffectSlider, ref Profile.effectVolume);
    public void OnFightTalkSliderValueChange() => Take(fightTalkSlider, ref Profile.fightTalkVolume);

    static void Take(Slider? slider, ref float volume)
    {
        volume = BaseUnitUtils.Round(slider?.Value ?? volume, 2);
        Data.TakeSoundSettings();
    }

    void OnQualityChange(Toggle chosen)
    {
        if (!chosen.Value) return;
        GameMgr.graphicQuality = (GraphicQuality)Array.IndexOf(qualities, chosen);
        Prefs.SetInt(PlayerPrefsKeyConstants.GRAPHIC_QUALITY_SETTING, (int)GameMgr.graphicQuality);
    }

    static void AskToLogOut() => new MessageBox(LogOutText, LogOutQuestion) { Yes = LogOutText, No = CancelText, Answered = LogOut }.Show();

    static void LogOut(bool isSure)
    {
        if (!isSure) return;
        Data.LogOut();
        GuiUtils.PlaySoundNoOnUnit(LogOutSound);
    }
}
