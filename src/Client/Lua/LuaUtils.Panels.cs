namespace Mox.Utils;

// Functions for scripts that work with panels and the screen.
static partial class LuaUtils
{
    const int PURE_TEXT = 1;
    const string ON_THE_WAY = "1009005";

    public static void CheckShow(int id, object? data = null) => PanelManager.CheckShow((PanelId)id, data);
    public static void ClosePanel(int id, object? data = null) => Close(id, data);
    public static void Close(int id, object? data = null) => PanelManager.Close((PanelId)id, data);

    public static void NavToNpc(uint npcId) => PanelManager.CheckShow(PanelId.STATE_MSG, new object[] { PURE_TEXT, Language.LanguageString.GetLang(ON_THE_WAY) });

    /// <summary>Loads a texture and passes it to a function of a panel's script. If the texture doesn't exist, the function gets nil.</summary>
    public static void LoadTextureToLua(string texturePath, int panelId, string functionName) =>
        LoadTexture(texturePath, texture => CallLuaFunction(functionName, panelId, texture));

    public static void LoadTextureToLua(string texturePath, ScriptFunction function) =>
        LoadTexture(texturePath, texture => function.Call(texture));

    static void LoadTexture(string path, Action<Texture?> then)
    {
        CoroutineMgr.Instance.StartCoroutine(Load());

        IEnumerator Load()
        {
            var load = ResourceMgr.Instance.Load(path, typeof(Texture), true);
            yield return load;
            then(load.Resource as Texture);
        }
    }

    public static void KeepTeamCenterHide()
    {
        if (GuiMgr.Instance.screenJoystick is { } stick) stick.IsScreenPanelShow = false;
    }

    public static void EnableCameraBlur(bool enable) => Data.CameraEffectController?.cameraBlur?.Enabled = enable;

    public static void RegistLevelLimitUpdate(WrapContent uiw, Action<SceneObject, int, int> update) => uiw.onInitializeItem += update;
}
