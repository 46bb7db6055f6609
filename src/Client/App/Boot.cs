using System.IO;
using ProtoBuf;
using ProtoBuf.Meta;

namespace Mox;

/// <summary>Starts a client, with a window or without, and takes it down completely.</summary>
public static class Boot
{
    /// <param name="profile">The folder in which this player's settings are saved.</param>
    /// <param name="world">The folder of the packed game data.</param>
    public static void Prepare(string profile, string world)
    {
        Storage.Open(profile, world);
        DataMembers.Register(typeof(Boot).Assembly);
        LayerConstants.Register();
        AccountStandIns.Install();
        Platform.Films = new Cutscenes.StagedFilms();

        // The game's own defaults suit a phone. On a desktop, the first start uses high quality and this machine's server.
        if (!Prefs.HasKey(PlayerPrefsKeyConstants.GRAPHIC_QUALITY_SETTING))
            Prefs.SetInt(PlayerPrefsKeyConstants.GRAPHIC_QUALITY_SETTING, (int)GraphicQuality.High);
        if (!Prefs.HasKey(PlayerPrefsKeyConstants.LoginIP)) Prefs.SetString(PlayerPrefsKeyConstants.LoginIP, MoxMain.Loopback);
    }

    /// <summary>
    /// Compiles what reads and writes the messages to and from the server, on another thread. Otherwise the main thread would do it when each is first needed,
    /// such as at the first blow of a fight, and players can see that.
    /// </summary>
    public static System.Threading.Tasks.Task CompileMessages() => System.Threading.Tasks.Task.Run(static () =>
    {
        var model = RuntimeTypeModel.Default;
        foreach (var type in typeof(Boot).Assembly.GetTypes())
            // Only what runs gets compiled, so an empty message of each kind is read and written.
            if (type.IsDefined(typeof(ProtoContractAttribute), false)) model.Serialize(Stream.Null, model.Deserialize(type, Stream.Null));
    });

    /// <summary>Marks the profile as a developer's; the scripts then offer their tools.</summary>
    public static void BecomeDeveloper()
    {
        Keys.Journal = static press => Log.Info($"press of {press}");
        Data.LoadDevProperty();
        Data.devProfile.isTestAttribute = true;
        Data.SaveDevProperty();
    }

    /// <summary>Opens the first scene. Its root component runs everything else, including later changes of scene.</summary>
    public static void OpenFirstScene() => AssetStore.Load<SceneObject>("Res/Scenes/start/Scene/start.scene").Then(load =>
    {
        if (load.Resource is SceneObject scene) Scenes.Open(scene, "start");
        else MoxMain.FailStart(new InvalidOperationException($"the game data in '{Storage.Packaged}' has no first scene ({load.Error})"));
    });

    /// <summary>Drops all managers and objects, so that another client can start in this process.</summary>
    public static void TakeDown()
    {
        Label.Translator = Label.NameTranslator = null;
        // Objects go first, since they still call managers and scripts as they end.
        GameLoop.Reset();
        Singletons.Reset();
    }
}
