using Mox.Engine;
using Mox.GUI;

namespace Nerrin.Client.Tests.Hud;

public sealed class SettingTests : PlayedTests
{
    static GameDataMgr Data => GameDataMgr.Instance;
    static AudioManager Audio => AudioManager.Instance;
    static void Click(string name) => WidgetEvents.Execute(Scenes.Find("Settings/Window/" + name)!, "OnClick");
    static void Slide(string name, float to) => Scenes.Find("Settings/Window/" + name)!.GetComponent<Slider>()!.Value = to;

    [Fact]
    public void Volumes_change_at_once_and_are_stored_when_the_panel_is_closed()
    {
        game.Until("the interface", () => GuiMgr.Instance.bubbleMsgPanel != null);
        PanelManager.CheckShow(PanelId.SYSTEMSETTING);
        game.Until("the settings", () => Scenes.Find("Settings") != null);

        Slide("Music", 0.125f);
        Slide("Sounds", 0.375f);
        Assert.Equal((0.12f, 0.38f), (Audio.MusicVolume, Audio.AudioVolume));
        Click("SoundsSwitch");
        Slide("Sounds", 0.5f);
        Click("MusicSwitch");
        Assert.Equal((0, 0, 0.12f), (Audio.MusicVolume, Audio.AudioVolume, Data.BgmVolume));
        Click("SoundsSwitch");
        Assert.Equal(0.5f, Audio.AudioVolume);

        Click("Close");
        Assert.False(PanelManager.IsPanelOpened(PanelId.SYSTEMSETTING));
        Data.gameProfile = new();
        Data.LoadProperty();
        Assert.Equal((0.12f, 0.5f, false, true), (Data.gameProfile.bgmVolume, Data.gameProfile.effectVolume, Data.gameProfile.isBgmVolumeOn, Data.gameProfile.isEffectOn));
        Assert.Empty(game.TakeFaults());
    }

    [Fact]
    public void Settings_are_also_stored_when_something_else_closes_the_panel()
    {
        game.WalkIn();
        game.Click("Hud/Menu/Options");
        game.Find("Settings/Window");
        Slide("Music", 0.25f);
        Click("ViewSwitch");
        var changesView = Data.gameProfile.shouldChangeGameView;
        PanelManager.Close(PanelId.SYSTEMSETTING);
        Data.gameProfile = new();
        Data.LoadProperty();
        Assert.Equal((0.25f, changesView), (Data.gameProfile.bgmVolume, Data.gameProfile.shouldChangeGameView));
    }

    [Fact]
    public void A_language_that_the_game_lacks_is_shown_as_English()
    {
        const int Korean = 15;
        game.WalkIn();
        Prefs.SetInt(PlayerPrefsKeyConstants.KEY_PREFERRED_LANGUAGE, Korean);
        game.Click("Hud/Menu/Options");
        game.UntilText("English", "Settings/Language");
        game.Click("Settings/Language");
        game.Click("Settings/Language");
        game.UntilText("Español", "Settings/Language");
    }

    [Fact]
    public void Low_graphics_remove_the_shadows_at_once_and_better_ones_restore_them()
    {
        GameMgr.graphicQuality = GraphicQuality.High;
        game.WalkIn();
        var body = Data.myPlayerUnit!.ModelSlot!.rendererList[0];
        var blot = Data.myPlayerUnit.shadowPlane!;
        Assert.Equal((true, false), (body.CastsShadow, blot.ActiveSelf));
        GameMgr.graphicQuality = GraphicQuality.Low;
        Assert.Equal((false, true), (body.CastsShadow, blot.ActiveSelf));
        GameMgr.graphicQuality = GraphicQuality.Medium;
        Assert.Equal((true, false), (body.CastsShadow, blot.ActiveSelf));
    }
}
