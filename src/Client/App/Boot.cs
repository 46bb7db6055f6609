using JqClient.Constants;

namespace Mox;

/// <summary>Brings a client up, with a window or without, and takes it down whole.</summary>
public static class Boot
{
    /// <param name="profile">The folder that keeps this player's settings.</param>
    /// <param name="world">The packed game data.</param>
    public static void Prepare(string profile, string world)
    {
        Storage.Open(profile, world);
        AssetStore.Root = Storage.Packaged;
        DataMembers.Register(typeof(Boot).Assembly);
        LayerConstants.Register();
        AccountStandIns.Install();

        // What suits a phone would spoil a desktop: the first start is in full quality, on this machine's server.
        if (!Prefs.HasKey(PlayerPrefsKeyConstants.GRAPHIC_QUALITY_SETTING))
            Prefs.SetInt(PlayerPrefsKeyConstants.GRAPHIC_QUALITY_SETTING, (int)GraphicQuality.High);
        if (!Prefs.HasKey(PlayerPrefsKeyConstants.LoginIP)) Prefs.SetString(PlayerPrefsKeyConstants.LoginIP, MoxMain.Loopback);
        Prefs.Save();
    }

    /// <summary>Marks the profile as a developer's; the scripts then offer their tools.</summary>
    public static void BecomeDeveloper()
    {
        var data = GameDataMgr.Instance;
        data.LoadDevProperty();
        data.devProfile.isTestAttribute = true;
        data.SaveDevProperty();
    }

    /// <summary>The scene with the root component, which steps everything else, later scenes' loads among it.</summary>
    public static void OpenFirstScene() => AssetStore.Load<SceneObject>("Res/Scenes/start/Scene/start.scene").Then(load =>
    {
        if (load.Resource is SceneObject scene) Scenes.Open(scene, "start");
        else MoxMain.FailStart(new InvalidOperationException($"the game data in '{Storage.Packaged}' has no first scene ({load.Error})"));
    });

    /// <summary>Drops all managers and objects, so that another client can start in this process.</summary>
    public static void TakeDown()
    {
        Label.Translator = Label.NameTranslator = null;
        // Objects first: their last steps still talk to managers and scripts.
        GameLoop.Reset();
        Singletons.Reset();
    }
}
