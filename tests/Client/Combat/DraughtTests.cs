extern alias server;
using Jq.ConfigGen;
using Jq.Game;
using Mox.Engine;
using server::Nerrin.Server;
using static Nerrin.Client.Tests.PlayedGame;

namespace Nerrin.Client.Tests.Combat;

/// <summary>Buffs and shapes, from the flask in the bag to their end.</summary>
public sealed class DraughtTests : PlayedTests
{
    const int Haste = 1601, Shade = 1602, MoonRoot = 1603;
    const uint DryCreek = 23000104, HasteBuff = 602, Hero = 1001, Beast = 3601;

    readonly float speed, distance;

    public DraughtTests()
    {
        game.WalkIn();
        game.Play(1);
        (speed, distance) = (Me.Speed, Data.cameraManager!.cameraDistance);
    }

    static PlayerUnit Me => Data.myPlayerUnit!;
    static Renderer Body => Me.ModelSlot!.rendererList[0];

    void Drink(int item)
    {
        game.OnServer((world, me) => world.Get<Bags>().Give(me, Goods.Of(item, 1)));
        Mox.Game.PlayerItemManager.Instance.UseSupplyItem(item, Data.myProfile!.mainHeroId, 0, 0);
        game.Play(2);
    }

    void AssertAsBefore()
    {
        game.Until("his own shape", () => Me is { CanUseRes: true, GeneralModelId: Hero });
        game.Play(2);
        Assert.Equal((speed, false, false), (Me.Speed, Me.transformationState, Me.EffectSwitchAlplaShader));
        Assert.Empty(Me.Buffs);
        Assert.False(Data.CameraEffectController!.radiaBlue!.Enabled);
        Assert.True(Body.CastsShadow);
        Assert.Equal([(1f, false), (1f, true)], Body.SharedMaterials.Select(material => (material.Color.A, material.Name == "XRayMat")).Distinct());
        Assert.Equal(distance, Data.cameraManager!.cameraDistance, 2);
        Assert.Equal(distance, Vector3.Distance(Me.LocalPosition, Data.MainCamera!.Transform.Position), 0.1f);
    }

    [Fact]
    public void A_beast_strikes_with_its_fangs_and_howls_instead_of_throwing_fire()
    {
        var inHand = Data.GetCurrentNormalSkill();
        Drink(MoonRoot);
        Assert.Equal(("Fangs", "Howl"), (SkillConfig.GetConfig(Data.GetCurrentNormalSkill())!.Name, FirstSign()));
        game.Play(25);
        Assert.Equal((inHand, "Fire"), (Data.GetCurrentNormalSkill(), FirstSign()));

        static string? FirstSign() => Scenes.Find("Hud/Skill1/Sign")!.GetComponent<Sprite>()!.SpriteName;
    }

    [Fact]
    public void Hero_actions_of_a_place_load_for_a_beast_without_errors()
    {
        const uint Entrance = 2801;
        Drink(MoonRoot);
        Me.LoadQteAnimation([Entrance]);
        Assert.Empty(game.TakeFaults());
    }

    [Theory]
    [InlineData("time")]
    [InlineData("time and travel")]
    [InlineData("time and a disconnection")]
    [InlineData("time and a restart")]
    [InlineData("death")]
    public void All_three_draughts_work_together_and_leave_nothing_behind_after(string end)
    {
        Drink(Haste);
        Assert.Equal(speed * 1.4f, Me.Speed, 2);
        Assert.Contains(" s", Driving.Driver.Text("Buffs/Buff1/Left"));
        Drink(Shade);
        Assert.Equal((0.5f, false), (Body.SharedMaterials[0].Color.A, Body.CastsShadow));
        Drink(MoonRoot);
        Assert.Equal((Beast, 0.5f), (Me.GeneralModelId, Body.SharedMaterials[0].Color.A));

        if (end == "time and travel") game.TravelTo(DryCreek);
        if (end == "time and a disconnection") game.LogInAgain();
        if (end == "time and a restart")
        {
            game.Restart(isKilled: true);
            game.WalkIn();
        }
        if (end.StartsWith("time", StringComparison.Ordinal))
        {
            game.Until("the beast", () => Me is { CanUseRes: true, GeneralModelId: Beast });
            game.Play(0.5);
            Assert.Equal(0.5f, Body.SharedMaterials[0].Color.A);
            game.Play(25);
        }
        if (end == "death")
        {
            game.OnServer((world, me) => world.Get<Fights>().Harm(me, 500));
            game.Click("Death/Revive");
            game.UntilHome();
        }
        AssertAsBefore();
        Assert.False(game.Ask((_, me) => Draughts.Works(me, HasteBuff)));
    }

    [Theory]
    [InlineData("build mode")]
    [InlineData("an upright window")]
    public void A_draught_wearing_off_does_not_change_the_view_in(string now)
    {
        Drink(Haste);
        if (now == "build mode") game.Press(Key.B);
        else Screen.Resize(720, 1280);
        game.Play(1.5);
        var view = View();
        game.Play(22);
        Assert.Empty(Me.Buffs);
        Assert.Equal(view, View());

        static Vector3 View() => new(Data.cameraManager!.cameraDistance, Data.cameraManager.cameraVerticalAngle, Data.cameraManager.cameraHorizonAngle);
    }

    [Fact]
    public void A_beast_shape_wearing_off_in_build_mode_keeps_the_view_from_above()
    {
        Drink(MoonRoot);
        game.Press(Key.B);
        game.Play(1);
        var pitch = Data.cameraManager!.cameraVerticalAngle;
        game.Play(25);
        Assert.Equal((Hero, pitch), (Me.GeneralModelId, Data.cameraManager.cameraVerticalAngle));
        game.Press(Key.B);
        AssertAsBefore();
    }

    /// <summary>Only the hero's own client knows of the frost that a blow has left on him.</summary>
    [Fact]
    public void Quest_buffs_that_begin_and_end_leave_a_frost_in_effect()
    {
        const uint Frost = 605;
        Mox.Utils.LuaUtils.CallLuaClient("GiveBuff", Frost);
        game.OnServer((world, me) => world.Get<Draughts>().Change(me, begins: HasteBuff));
        game.Play(0.2);
        Assert.Equal(speed * 1.4f * 0.7f, Me.Speed, 2);
        game.OnServer((world, me) => world.Get<Draughts>().Change(me, ends: HasteBuff));
        game.Play(0.2);
        Assert.Equal(speed * 0.7f, Me.Speed, 2);
        game.Play(3);
        AssertAsBefore();
    }

    [Fact]
    public void A_draught_does_not_cut_short_what_a_quest_has_given_for_longer()
    {
        game.OnServer((world, me) => world.Get<Draughts>().Change(me, begins: HasteBuff, seconds: 60));
        Drink(Haste);
        game.Skip(30);
        Assert.Equal((true, speed * 1.4f), (game.Ask((_, me) => Draughts.Works(me, HasteBuff)), Me.Speed));
    }

    [Fact]
    public void On_a_server_without_draughts_they_survive_a_disconnection_but_not_another_players_login()
    {
        game.Server.IsPlain = true;
        game.LogInAgain();
        Drink(Haste);
        game.LogInAgain();
        game.Play(0.5);
        Assert.Equal(speed * 1.4f, Me.Speed, 2);
        Mox.Manager.PlayerChange.Note(Data.myId + 1);
        game.LogInAgain();
        game.Play(0.5);
        AssertAsBefore();
    }

    [Fact]
    public void A_buff_on_another_attribute_leaves_the_speed_alone()
    {
        BuffConfig.GetConfig(HasteBuff)!.BuffStatFactorId = [AttributeNameConfig.Speed + 1];
        Drink(Haste);
        Assert.Equal((true, speed), (Me.Buffs.ContainsKey(HasteBuff), Me.Speed));
    }

    [Fact]
    public void A_refreshed_buff_list_extends_known_buffs_and_refunds_no_cost_that_was_never_added()
    {
        BuffConfig.GetConfig(HasteBuff)!.CostModify = 3;
        BuffViewData For(float seconds) => new() { Id = HasteBuff, ExpireTime = Data.GetClientSeconds() + seconds };
        EffectMgr.Instance.AddBuffEffect(Me.Pid, For(5), 5);
        var stray = Assert.Single(FightManager.GetBuffEffects(HasteBuff, Me.Pid)!);
        FightManager.RemoveBuffList(Me.Pid, [For(1)]);
        Assert.Equal((true, 0), (stray.IsDestroy, Me.State.CostModifiedValue));

        FightManager.RefreshBuffList(Me.Pid, [For(2), new BuffViewData { Id = 9 }]);
        game.UntilFault("the table Buff has no row 9");
        var aura = Assert.Single(FightManager.GetBuffEffects(HasteBuff, Me.Pid)!);
        game.Play(1.5);
        FightManager.AddBuffList(Me.Pid, [For(3)]);
        FightManager.RemoveBuffList(Me.Pid, [For(3)]);
        game.Play(2);
        Assert.Equal((false, 3), (aura.IsDestroy, Me.State.CostModifiedValue));

        FightManager.RefreshBuffList(Me.Pid, []);
        Assert.Equal((true, 0), (aura.IsDestroy, Me.State.CostModifiedValue));
        AssertAsBefore();
    }
}
