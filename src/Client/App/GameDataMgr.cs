namespace Mox.Engine;

/// <summary>
/// The client's one store of game state, with a file for each topic. Managers and scripts read and write its fields by name. Main thread only.
/// </summary>
public partial class GameDataMgr : BaseGameDataMgr
{
    public static GameDataMgr Instance => GetInstance();

    static GameDataMgr? instance;

    public GameDataMgr()
    {
        PlayerLeaveRaid = NoRepeatCall.Make(OnPlayerLeaveRaid, 1);
        InitLoginUid();
        PlaceChange.Clears(ForgetTouches);
        PlayerChange.Clears(ForgetFirstDeaths);
        PlayerChange.Clears(ClearAllSkillCd);
        PlayerChange.Clears(static () => LuaUtils.CallLuaClient("TakeDraughts", new List<BuffInfo>()));
    }

    public static GameDataMgr GetInstance()
    {
        if (instance != null) return instance;
        base_m_instance = instance = new GameDataMgr();
        Singletons.OnReset(() => base_m_instance = instance = null);
        // The registry of units uses this store, so the store has to exist first.
        instance.basePlayerUnits = instance.playerUnits = new MapUnitsManager();
        return instance;
    }

    /// <summary>The table of the main client script; its "OnUpdate" runs every frame.</summary>
    public ScriptTable? luaClient;
    public ScriptTable? luaDataMgr;
    /// <summary>The scripts for dropped items and for the boss's display. LuaMain.lua puts them here, so that the client can call them.</summary>
    public ScriptTable? DropManager, BossViewManager;

    /// <summary>Handle the server's replies to requests, and its pushes.</summary>
    public ClientRequestImpl requestDelegate = new();
    public ServerPushImpl pushDelegate = new();
    public TCPClient tcpClient = new(1);

    public bool pauseGame;
    /// <summary>How fast the game runs while nothing pauses it; 1 is normal.</summary>
    internal float slowMotion = 1;

    public void PauseGame(bool pause)
    {
        pauseGame = pause;
        LocalTime.Instance.TimeScale = pause ? 0 : 1;
        Clock.TimeScale = pause ? 0 : slowMotion;
    }

    public void QuitGame(object? message)
    {
        LogUtils.Debug("QuitGame=========================================");
        Device.Instance.QuitGame();
    }
}
