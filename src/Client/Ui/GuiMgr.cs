namespace Mox.GUI;

/// <summary>The parts of the interface that both scripts and client use: the places for panels, their scale, and what is hidden.</summary>
public partial class GuiMgr
{
    public static PanelCache panelCache { get; private set; } = new();
    public static JqBehaviourMgr luaComponentsMgr = new();
    /// <summary>The factor by which panels are scaled when they are placed, so that they fit the screen.</summary>
    public static float baseUISizeRate = 1;
    public static bool fitByHeight = true;
    public static float commonUIWidth = 1334, commonUIHeight = 750;

    static GuiMgr? instance;

    /// <summary>Modules of the scripts: one opens panels by name, one shows short messages, and one knows where units appear in a scene.</summary>
    public ScriptTable? luaGuiMgr, displayMgr, lingSceneMgr;
    public ScriptFunction? callLuaGuiMgrFunc;
    /// <summary>The loading panels, stored here by scripts.</summary>
    public ScriptTable? loadingPanel, loadingSwitchPanel;
    public Transform? ClickModelPanel, PlayerInfoPanel;

    /// <summary>Panels that the client itself runs. Each sets its own property; null while the panel doesn't exist.</summary>
    public ScreenJoystick? screenJoystick { get => field.OrNull(); set; }
    public Common.SimpleJoyStick? staticJoystick { get => field.OrNull(); set; }
    public BubbleMsg.BubbleMsgPanel? bubbleMsgPanel { get => field.OrNull(); set; }
    public HurtEffectPanel? hurtEffectPanel { get => field.OrNull(); set; }
    public DialogPanel? dialogPanel { get => field.OrNull(); set; }

    public bool isOnJoystickMove;
    public bool debugTraceLoading, autoSwitchScene;

    public static GuiMgr Instance => instance ?? Create();

    static GuiMgr Create()
    {
        // This is set before the scripts below run, since they may ask for the instance.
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

    // If a module can't be loaded, the rest of the interface still works, and calls to that module do nothing.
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

    /// <summary>Calls a function of a panel's script. Null while the scripts aren't ready for such calls.</summary>
    public object?[]? CallLuaUIMgrParamFunction(string panelName, string funcName, params ReadOnlySpan<object?> args)
    {
        if (!callLuaGuiMgrFunc.Alive()) return null;
        // Calls that are made in every frame have one argument, and need no list.
        return args is [var only] ? callLuaGuiMgrFunc.Call(panelName, funcName, only) : callLuaGuiMgrFunc.Call([panelName, funcName, .. args]);
    }

    public void SetLoadingContent(string message, bool isLogin)
    {
        LogUtils.Debug(message);
        if (loadingSwitchPanel.Alive())
            LuaUtils.CallLuaFunction("SetLoadingContent", loadingSwitchPanel, Language.LanguageString.Say(message));
    }

    /// <summary>The id of the selected NPC. It is kept when he leaves, so that he is selected again when he comes back.</summary>
    public uint activeNpcId;
    Units.Npc.BaseNpc? activeNpc;

    /// <summary>The selected NPC, who has a circle on the ground around him.</summary>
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
