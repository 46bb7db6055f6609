namespace Mox.GUI;

/// <summary>
/// The frame that scripts and client share for the interface: where panels hang, how it scales and turns, which parts show.
/// Made at its first use, which needs running scripts.
/// </summary>
public partial class GuiMgr
{
    public static PanelCache panelCache { get; private set; } = new();
    public static JqBehaviourMgr luaComponentsMgr = new();
    /// <summary>Applied to newly placed panels, so that they fit a screen of another shape.</summary>
    public static float baseUISizeRate = 1;
    public static bool fitByHeight = true;
    public static float commonUIWidth = 1334, commonUIHeight = 750;

    static GuiMgr? instance;

    /// <summary>Script modules: for panels by name, for short messages, and for a scene's spawn places.</summary>
    public ScriptTable? luaGuiMgr, displayMgr, lingSceneMgr;
    /// <summary>Calls a function of any panel's table.</summary>
    public ScriptFunction? callLuaGuiMgrFunc;
    /// <summary>Stored here by the scripts.</summary>
    public ScriptTable? loadingPanel, loadingSwitchPanel;
    public Transform? ClickModelPanel, PlayerInfoPanel;

    /// <summary>The client's own panels, which register themselves; null while there is none.</summary>
    public ScreenJoystick? screenJoystick { get => field.OrNull(); set; }
    public Common.SimpleJoyStick? staticJoystick { get => field.OrNull(); set; }
    public BubbleMsg.BubbleMsgPanel? bubbleMsgPanel { get => field.OrNull(); set; }
    public HurtEffectPanel? hurtEffectPanel { get => field.OrNull(); set; }
    public DialogPanel? dialogPanel { get => field.OrNull(); set; }

    /// <summary>The stick is being dragged.</summary>
    public bool isOnJoystickMove;
    public bool debugTraceLoading, autoSwitchScene;

    public static GuiMgr Instance => instance ?? Create();

    static GuiMgr Create()
    {
        // Known before the scripts below run, since they may ask for it.
        var made = instance = new GuiMgr { isScreenVertical = Screen.Height > Screen.Width };
        Singletons.OnReset(() =>
        {
            UIRoot.ScreenResized -= made.OnWindowResize;
            instance = null;
            baseUISizeRate = 1;
            panelCache = new PanelCache();
            luaComponentsMgr = new JqBehaviourMgr();
        });
        made.luaGuiMgr = Require("Mox/GUI/Engine/LuaUIMgr");
        made.displayMgr = Require("Mox/GUI/Message/DisplayMessageMgr");
        made.callLuaGuiMgrFunc = made.luaGuiMgr?.Function("CallLuaUIFunction");
        made.lingSceneMgr = Require("Mox/Manager/LingSceneManager");
        made.InitRichText();
        UIRoot.ScreenResized += made.OnWindowResize;
        return made;
    }

    // The interface stands without a module too: what needs it does nothing.
    static ScriptTable? Require(string module)
    {
        try
        {
            return LuaUtils.RequireLuaFile(module);
        }
        catch (Exception e)
        {
            LogUtils.Error("GuiMgr:", module, e);
            return null;
        }
    }

    /// <summary>Calls a function of a panel's script table; null when the scripts have no such manager.</summary>
    public object?[]? CallLuaUIMgrParamFunction(string panelName, string funcName, object?[]? args) =>
        callLuaGuiMgrFunc.Alive() ? callLuaGuiMgrFunc.Call([panelName, funcName, .. args ?? []]) : null;

    public void SetLoadingContent(string message, bool isLogin)
    {
        LogUtils.Debug(message);
        if (loadingSwitchPanel.Alive())
            LuaUtils.CallLuaFunction("SetLoadingContent", loadingSwitchPanel, Language.LanguageString.Phrase(message));
    }

    /// <summary>Outlives the NPC: one with this id that comes back is selected again.</summary>
    public uint activeNpcId;
    Units.Npc.BaseNpc? activeNpc;

    /// <summary>The selected NPC; a circle shows at his feet.</summary>
    public Units.Npc.BaseNpc? ActiveNpc
    {
        get => activeNpc;
        set
        {
            activeNpc?.IsShowSelectedCircle = false;
            activeNpc = value;
            activeNpcId = value?.NpcId ?? 0;
            activeNpc?.IsShowSelectedCircle = true;
        }
    }
}
