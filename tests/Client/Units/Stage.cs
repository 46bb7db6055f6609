using System;
using System.IO;
using JqClient.Utils;
using Mox.Engine;
using Mox.Lua;
using Mox.Units;
using Nerrin.Engine;
using JqClient.Engine;

namespace Nerrin.Client.Tests.Units;

/// <summary>A client without scene and server: tables, scripts, and units that a test steps by hand.</summary>
public sealed class Stage : IDisposable
{
    public const ulong Me = 7;

    public Stage()
    {
        GameLoop.Reset();
        Clock.DriveByFrames();
        Storage.Open(Storage.Folder, Path.Combine(AppContext.BaseDirectory, "world"));
        ScriptState.Start().RunText("JqConfig = {}; package.loaded['Mox/LuaBaseUnit'] = { New = function(pid) return { pid = pid } end }");
        ConfigMgr.Instance.Reload();
        GameDataMgr.Instance.myId = Me;
        GameDataMgr.Instance.CurrentRaidId = Jq.ConfigGen.RaidConfig.Home;
    }

    public PlayerUnit Hero()
    {
        var data = new ClientUnitData(Me, "Ann") { Type = Jq.Game.EntityType.Player, Speed = 5, direction = System.Numerics.Vector3.UnitZ, job = 1 };
        var hero = new PlayerUnit(data, null, new PlayerUnitStateMachine(Me));
        return GameDataMgr.Instance.myPlayerUnit = Place(hero);
    }

    /// <summary>Registers the unit and gives it a body, so that it steps.</summary>
    public T Place<T>(T unit) where T : BaseUnit
    {
        unit.ModelBox = new SceneObject("model", unit.PlayerObj);
        unit.LoadComplete = true;
        GameDataMgr.Instance.AddPlayerUnit(unit.Pid, unit);
        return unit;
    }

    public void Run(float seconds, Action? everyFrame = null, float frame = 1 / 50f)
    {
        for (var left = seconds; left > frame / 2; left -= frame)
        {
            GameLoop.RunFrame(frame);
            TimerMgr.Instance.OnUpdate();
            CoroutineMgr.Instance.Update();
            everyFrame?.Invoke();
            foreach (var unit in GameDataMgr.Instance.playerUnits.GetUnits().ToArray()) unit.OnUpdate(frame);
        }
    }

    public void Dispose()
    {
        GameLoop.Reset();
        Singletons.Reset();
    }
}
