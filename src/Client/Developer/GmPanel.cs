using System.IO;

namespace Mox.GUI;

/// <summary>Runs the script that a developer has written for the panel.</summary>
public interface IScriptEngine
{
    string Output { get; }
    void Execute(string script);
}

/// <summary>A developer's script box. Comma opens it, and period opens its file. It can also draw a scene's safe region on the ground.</summary>
public sealed class GmPanel : BasePanel
{
    /// <summary>The side length, in metres, of the square that shows the picture of the safe region. The square is then scaled to the terrain.</summary>
    const float PlaneSide = 10;
    const uint NavSteps = 5;
    const float NavMetres = 6;
    const string NoSafeRegion = "3000001";

    /// <summary>The file with the developer's Lua script, in the working folder.</summary>
    public static string gmFilePath = "gm.txt";

    /// <summary>Raised when "Hot" is pressed: the program then repacks the world, and restarts the game in it.</summary>
    public static event Action? HotPressed;

    /// <summary>Called before the panel opens. If the answer is false, it stays closed.</summary>
    [NotData] public static Func<bool>? AboutToOpen;

    public SceneObject? panel;
    public Label? content;

    string script = "";
    readonly IScriptEngine engine = new LuaEngine();
    SceneObject? safeObj, navObj;
    uint switchIndex;

    static uint SceneId => RaidConfig.GetConfig(Data.CurrentRaidId)?.SceneId ?? 0;

    public override void Initialize() => panel?.SetActive(false);

    // While the player is typing in a text field, this panel doesn't get the keys.
    public override void FrameStep()
    {
        if (Keys.Pressed(Key.Period))
        {
            if (!File.Exists(gmFilePath)) File.WriteAllText(gmFilePath, "-- Lua for the GM panel: press comma in the game, then \"Execute\".\n");
            Platform.Machine.Open(Path.GetFullPath(gmFilePath));
        }
        if (!Keys.Pressed(Key.Comma)) return;
        Close();
        if (panel is not { ActiveSelf: true } || !File.Exists(gmFilePath)) return;
        script = File.ReadAllText(gmFilePath);
        content?.Text = script;
    }

    /// <summary>Hides the panel if it is open, and otherwise shows it.</summary>
    public void Close()
    {
        if (panel is { ActiveSelf: false } && AboutToOpen?.Invoke() == false) return;
        panel?.SetActive(!panel.ActiveSelf);
    }

    public void Run()
    {
        if (script == "") return;
        engine.Execute(script);
        content?.Text = engine.Output;
    }

    public void ServerOnly() => LogUtils.Debug("reload");

    public void Hot()
    {
        LogUtils.Debug("reload");
        HotPressed?.Invoke();
    }

    /// <summary>Shows where the hero can walk from here: a larger area with each press, and then nothing again.</summary>
    public void ShowNav()
    {
        LogUtils.Debug($"switchIndex:{switchIndex}");
        switchIndex = (switchIndex + 1) % NavSteps;
        navObj.OrNull()?.DestroyNow();
        if (switchIndex > 0 && Data.myPlayerUnit is { CanUseRes: true } hero) navObj = NavView.Around(hero, switchIndex * NavMetres);
    }

    public void LoadNavMesh(string navPath, string hmapPath, int mode) { }

    public void ShowSafeRegion()
    {
        if (safeObj.Alive()) safeObj.SetActive(!safeObj.ActiveSelf);
        else CoroutineMgr.Instance.StartCoroutine(ChangeRegionVisible(0));
    }

    IEnumerator ChangeRegionVisible(int regionId)
    {
        var sceneId = SceneId;
        var path = $"Res/Other/MapRegion/{sceneId}_{regionId}.bmp";
        if (!AssetStore.Has(path))
        {
            LuaUtils.CallLuaFunction("ShowMessageContent", GuiMgr.Instance.displayMgr, Language.LanguageString.GetLang(NoSafeRegion));
            yield break;
        }
        var made = safeObj = new SceneObject("SafeRegion");
        var load = ResourceMgr.Instance.Load(path, typeof(Texture), false);
        yield return load;
        if (!made.Alive()) yield break;
        if (load.Resource is not Texture picture)
        {
            made.DestroyNow();
            yield break;
        }
        var renderer = made.AddComponent<MeshRenderer>();
        renderer.Mesh = Shapes.Plane(PlaneSide, PlaneSide);
        renderer.SharedMaterials = [new Material("Mox/Unlit/Texture") { MainTexture = picture }];
        renderer.CastsShadow = renderer.ReceivesShadow = false;
        FormatRegionObject(made.Transform, sceneId);
    }

    static void FormatRegionObject(Transform plane, uint sceneId)
    {
        if (Scenes.Find("Terrain(TerrainFast)_Colliders") is not { } terrain) return;
        var boxes = terrain.GetComponentsInChildren<BoxCollider>();
        if (boxes.Count == 0)
        {
            LogUtils.Debug($"{terrain} has no BoxCollider");
            return;
        }
        var all = boxes.Aggregate(default(Bounds), (sum, box) => sum.Union(box.Bounds));
        var scale = SceneConfig.GetConfig(sceneId)?.RegionScale ?? 1;
        plane.LocalPosition = all.Center with { Y = all.Max.Y - 3 };
        plane.LocalScale = new Vector3(scale * all.Size.X / all.Size.Z, 1, scale);
        plane.LocalEulerAngles = new Vector3(0, 180, 0);
        if (Scenes.Find("RenderScene") is { } scene) plane.SetParent(scene.Transform);
    }
}
