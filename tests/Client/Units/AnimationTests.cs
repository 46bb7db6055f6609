using System;
using System.Linq;
using System.Numerics;
using System.Threading;
using JqClient.Engine;
using JqClient.Utils;
using Mox.Actions;
using Mox.Engine;
using Mox.Lua;
using Mox.Units;
using Nerrin.Engine;
using Xunit;

namespace Nerrin.Client.Tests.Units;

/// <summary>Units with the packed models and tables.</summary>
public sealed class AnimationTests : IDisposable
{
    const float Step = 1 / 60f;

    public AnimationTests()
    {
        ScriptState.Start().RunText("JqConfig = {} package.loaded['Mox/LuaBaseUnit'] = { New = function() return {} end }");
        ConfigMgr.Instance.Reload();
        DataMembers.Register(typeof(BaseUnit).Assembly);
        AssetStore.Root = Repo.File("artifacts/world");
        ResourceMgr.Instance.StartUp();
    }

    public void Dispose()
    {
        GameLoop.Reset();
        Singletons.Reset();
        AssetStore.Root = "";
    }

    static BaseUnit Load(BaseUnit unit, uint model)
    {
        unit.LoadModel(model, true);
        for (var i = 0; i < 2000 && !unit.LoadComplete; i++)
        {
            Thread.Sleep(1);
            Frame(unit, Vector3.Zero);
        }
        Assert.True(unit.LoadComplete);
        return unit;
    }

    static BaseUnit Hero() => Load(new PlayerUnit(new ClientUnitData(7, "hero") { Speed = 4.5f }, null, new PlayerUnitStateMachine(7)), 1001);

    static void Frame(BaseUnit unit, Vector3 walk)
    {
        PerformanceMgr.Instance.Reset(50);
        CoroutineMgr.Instance.Update();
        TimerMgr.Instance.OnUpdate();
        unit.PlayerObj.LocalPosition += walk * Step;
        unit.AnimationControl.OnUpdate(Step);
        GameLoop.RunFrame(Step);
        unit.AnimationControl.OnLateUpdate(Step);
    }

    static void Run(BaseUnit unit, float seconds, Vector3 walk = default)
    {
        for (var t = 0f; t < seconds; t += Step) Frame(unit, walk);
    }

    /// <summary>What can be seen, strongest first.</summary>
    static string Seen(BaseUnit unit) =>
        string.Join(" ", unit.ModelSlot!.action!.States.Where(s => s is { Enabled: true, Weight: > 0.5f, Length: > 0 }).OrderByDescending(s => s.Layer).Select(s => s.Name));

    [Fact]
    public void The_hero_breathes_walks_and_runs_at_his_pace()
    {
        var hero = Hero();
        Run(hero, 0.5f);
        Assert.Equal("idle", Seen(hero));
        Run(hero, 1, new Vector3(0, 0, 4.5f));
        Assert.Equal("run", Seen(hero));
        Assert.Equal(1, hero.ModelSlot!.action!["run"]!.Speed, 0.01f);
        hero.ClientData.Speed = 1.2f;
        Run(hero, 1, new Vector3(0, 0, 1.2f));
        Assert.Equal("walk", Seen(hero));
        Assert.Equal(1.2f / 1.6f, hero.ModelSlot!.action!["walk"]!.Speed, 0.01f);
        Run(hero, 1);
        Assert.StartsWith("idle", Seen(hero));
        // The run goes on below; no limb may follow it.
        Assert.True(Quaternion.Dot(Quaternion.Identity, BaseUnitUtils.GetAllChild(hero.ModelBox!.Transform).Single(t => t.Name == "hips").LocalRotation) > 0.9999f);
    }

    [Fact]
    public void An_attack_fades_out_and_leaves_the_legs_to_the_walk()
    {
        var hero = Hero();
        Run(hero, 0.3f, new Vector3(0, 0, 4.5f));
        hero.AnimationControl.Play(3000, true, 0.1f, false, false);
        Run(hero, 0.2f, new Vector3(0, 0, 4.5f));
        Assert.StartsWith("attack", Seen(hero));
        hero.AnimationControl.FadeOrStopAction(3000, 0.2f, false);
        Run(hero, 0.1f, new Vector3(0, 0, 4.5f));
        Assert.InRange(hero.ModelSlot!.action!["attack"]!.Weight, 0.3f, 0.7f);
        Run(hero, 0.2f, new Vector3(0, 0, 4.5f));
        Assert.Equal("run", Seen(hero));
    }

    [Fact]
    public void A_model_asked_for_twice_is_whole_and_there_once()
    {
        Load(new BaseUnit(new ClientUnitData(8, "warms the cache"), new UnitStateMachine(8)), 1001).DestroyUnit(true);
        // Each time more of the first load has arrived.
        for (var framesBetween = 0; framesBetween < 12; framesBetween++)
        {
            var hero = new PlayerUnit(new ClientUnitData(7, "hero") { Speed = 4.5f }, null, new PlayerUnitStateMachine(7));
            hero.LoadModel(1001, true);
            for (var i = 0; i < framesBetween; i++) Frame(hero, Vector3.Zero);
            hero.LoadModel(4711, true);
            Load(hero, 1001);
            Run(hero, 0.3f);
            Assert.Equal(hero.ModelSlot!.handr, hero.weaponObj!.Transform.Parent);
            Assert.Single(hero.PlayerObj.Object.GetComponentsInChildren<Mox.Share.ModelSlot>(true));
            Assert.Equal(2, Scenes.FindAll<JqClient.Weapon.ItemSlot>(includeInactive: true).Count(slot => !slot.Object.IsAsset));
            hero.DestroyUnit(true);
            Frame(hero, Vector3.Zero);
        }
    }

    [Fact]
    public void A_zombie_falls_lies_still_and_may_rise_again()
    {
        var floor = new SceneObject("floor").AddComponent<BoxCollider>();
        (floor.Size, floor.Center) = (new Vector3(50, 1, 50), new Vector3(0, -0.5f, 0));
        var zombie = Load(new BaseUnit(new ClientUnitData(8, "zombie"), new UnitStateMachine(8)), 3001);
        var (root, head) = (zombie.ModelSlot!.root!, zombie.ModelSlot.head!);
        Run(zombie, 0.3f);
        var standing = head.Position;

        zombie.Ragdoll!.RagdollEnable = true;
        zombie.Ragdoll.AddForce(new Vector3(0, 2, 3), Vector3.UnitX);
        Run(zombie, 3.2f);
        Assert.InRange(head.Position.Y, -0.05f, 0.4f);
        Assert.True(Vector3.Distance(head.Position, standing) > 0.8f);
        var lying = head.Position;
        Run(zombie, 0.5f);
        Assert.Equal(lying, head.Position);

        zombie.Ragdoll.RagdollEnable = false;
        Run(zombie, 0.5f);
        Assert.Equal(standing.Y, head.Position.Y, 0.05f);
        Assert.Empty(root.Object.GetComponentsInChildren<RigidBody>(true));
    }
}
