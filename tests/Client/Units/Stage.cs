using System.IO;
using Jq.Game;
using JqClient.Engine;
using Mox.Engine;
using Mox.Lua;

namespace Nerrin.Client.Tests.Units;

/// <summary>A client without a scene or server: the shipped tables and models, and units that a test steps with its own clock.</summary>
public sealed class Stage : IDisposable
{
    public const ulong Me = 7;
    public const uint HeroModel = 1001;

    readonly List<BaseUnit> unregistered = [];

    public Stage()
    {
        GameLoop.Reset();
        Clock.DriveByFrames();
        Storage.Open(Storage.Folder, Path.Combine(AppContext.BaseDirectory, "world"));
        ScriptState.Start().RunText(
            "JqConfig = {}; package.loaded['Mox/LuaBaseUnit'] = { New = function(pid) return { pid = pid, Init = function() end } end }");
        ConfigMgr.Instance.Reload();
        DataMembers.Register(typeof(BaseUnit).Assembly);
        AssetStore.Root = Repo.File("artifacts/world");
        ResourceMgr.Instance.StartUp();
        GameDataMgr.Instance.myId = Me;
        GameDataMgr.Instance.CurrentRaidId = Jq.ConfigGen.RaidConfig.Home;
    }

    /// <summary>The player's hero, with an empty body.</summary>
    public PlayerUnit Hero() => GameDataMgr.Instance.myPlayerUnit = Place(Player(Me));

    /// <summary>A hero with his real model: the player's or, with another ID, a visitor.</summary>
    public PlayerUnit LoadedHero(ulong pid = Me)
    {
        var hero = Player(pid);
        if (pid == Me) GameDataMgr.Instance.myPlayerUnit = hero;
        GameDataMgr.Instance.AddPlayerUnit(pid, hero);
        return Load(hero, HeroModel);
    }

    public static PlayerUnit Player(ulong pid) =>
        new(new ClientUnitData(pid, "Ann") { Type = EntityType.Player, Speed = 5, direction = Vector3.UnitZ, job = 1 }, null,
            new PlayerUnitStateMachine(pid));

    /// <summary>A unit of no particular kind with a real model.</summary>
    public BaseUnit Figure(uint model) =>
        Load(new BaseUnit(new ClientUnitData(8, "figure") { direction = Vector3.UnitZ }, new UnitStateMachine(8)), model);

    /// <summary>Registers the unit and gives it an empty body, so that it steps.</summary>
    public T Place<T>(T unit) where T : BaseUnit
    {
        unit.ModelBox = new SceneObject("model", unit.PlayerObj);
        unit.LoadComplete = true;
        GameDataMgr.Instance.AddPlayerUnit(unit.Pid, unit);
        return unit;
    }

    public T Load<T>(T unit, uint model) where T : BaseUnit
    {
        if (GameDataMgr.Instance.playerUnits.GetUnit(unit.Pid) != unit && !unregistered.Contains(unit)) unregistered.Add(unit);
        unit.LoadModel(model, true);
        Until(() => unit.LoadComplete);
        return unit;
    }

    public void Until(Func<bool> condition)
    {
        for (var frames = 0; !condition(); Run(0.02f)) Assert.True(frames++ < 3000, "still waiting after 3000 frames");
    }

    public void Run(float seconds, Action? everyFrame = null, float frame = 1 / 50f)
    {
        for (var left = seconds; left > frame / 2; left -= frame)
        {
            PerformanceMgr.Instance.Reset(50);
            GameLoop.RunFrame(frame);
            TimerMgr.Instance.OnUpdate();
            CoroutineMgr.Instance.Update();
            everyFrame?.Invoke();
            List<JqClient.Unit> units = [.. GameDataMgr.Instance.playerUnits.GetUnits(), .. unregistered];
            units.ForEach(unit => unit.OnUpdate(frame));
            units.ForEach(unit => unit.OnLateUpdate(frame));
        }
    }

    public void Dispose()
    {
        GameLoop.Reset();
        Singletons.Reset();
        AssetStore.Root = "";
    }
}
