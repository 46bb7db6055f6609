using Jq.ConfigGen;
using JqClient.ColliderSlot;
using Mox.Engine;
using Mox.GUI;
using Nerrin.Client.Tests.Units;

namespace Nerrin.Client.Tests.Hud;

public sealed class TapTests : IDisposable
{
    const ulong Foe = 50;

    readonly Stage stage = new();
    readonly PlayerUnit hero;

    public TapTests()
    {
        hero = stage.Hero();
        var enemy = stage.Place(new EnemyUnit(new ClientUnitData(Foe, "Wolf") { SubType = 10700002 }, new PlayerUnitStateMachine(Foe), 0));
        enemy.LocalPosition = new Vector3(0, 0, 10);
        enemy.HitCollider.Enabled = true;
        var eye = new SceneObject("eye") { Tag = "MainCamera" };
        eye.AddComponent<Nerrin.Engine.Camera>();
        TouchPickMgr.Instance.InitTouch();
        TouchPickMgr.Instance.InitTouch();
    }

    public void Dispose() => stage.Dispose();

    static GameDataMgr Data => GameDataMgr.Instance;
    static Vector2 Middle => new(Screen.Width / 2f, Screen.Height / 2f);

    static void Tap(Vector2 at)
    {
        Touches.Feed(0, TouchPhase.Start, at);
        GameLoop.RunFrame(0.02f);
        Touches.Feed(0, TouchPhase.End, at);
        GameLoop.RunFrame(0.02f);
    }

    [Fact]
    public void A_tap_selects_the_unit_under_it_and_holds_the_hero_for_a_moment()
    {
        Data.AutoSkillAimId = Foe;
        Tap(Vector2.Zero);
        Assert.Equal((0ul, 0ul, true), (Data.mouseClickTargetId, Data.AutoSkillAimId, hero.State.CanMove(false)));
        Tap(Middle);
        Assert.Equal((Foe, false), (Data.mouseClickTargetId, hero.State.CanMove(false)));
        stage.Run(0.55f);
        Assert.True(hero.State.CanMove(false));
    }

    [Fact]
    public void A_press_on_a_widget_never_reaches_the_world()
    {
        var root = new SceneObject("UIRoot");
        new SceneObject("Camera", root.Transform).AddComponent<Nerrin.Engine.Camera>().Near = -10;
        root.AddComponent<UIRoot>();
        var button = new SceneObject("Button", root.Transform);
        button.AddComponent<Widget>();
        button.AddComponent<TouchArea>();
        Tap(Middle);
        Assert.Equal(0ul, Data.mouseClickTargetId);
        button.SetActive(false);
        Tap(Middle);
        Assert.Equal(Foe, Data.mouseClickTargetId);
    }

    [Fact]
    public void Taps_do_nothing_while_a_card_is_dragged_or_the_screen_is_locked()
    {
        TouchPickMgr.Instance.selectedCardIndex = 0;
        Tap(Middle);
        TouchPickMgr.Instance.selectedCardIndex = -1;
        Data.isScreenLock = true;
        Tap(Middle);
        Assert.Equal((0ul, Vector3.Zero), (Data.mouseClickTargetId, Data.mousePosition));
    }

    [Fact]
    public void A_taunted_hero_keeps_his_target()
    {
        hero.ClientData.States = [(uint)UnitStateConfig.TwoDimRow.TauntS];
        Data.AutoSkillAimId = Foe;
        Tap(Vector2.Zero);
        hero.State.EnterWASDMove(Vector3.UnitX, true);
        Assert.Equal(Foe, Data.AutoSkillAimId);
        Data.MouseClickTargetId = Foe;
        Data.SkillMouseWorldPosition = Vector3.UnitX;
        Assert.Equal((0ul, hero.LocalPosition), (Data.mouseClickTargetId, Data.SkillMouseWorldPosition));
    }

    [Theory]
    [InlineData(0.5f, 4, 2)]
    [InlineData(0, 4, 0)]
    public void A_skills_marker_grows_with_its_charge(float perCharge, float charge, float growth)
    {
        const uint FrostBolt = 51940019;
        var skill = SkillConfig.GetConfig(FrostBolt)!;
        skill.RangePerCost = perCharge;
        var marker = FightManager.Projector = new("marker");
        marker.SetProjectorScale(skill.EffectArea, skill.Range, false);
        FightManager.UpdateSkillAreaProjectorScale(charge, FrostBolt);
        Assert.Equal(2 * (skill.EffectArea + growth), marker.orthographicSize, 3);
    }

    [Fact]
    public void In_build_mode_a_tap_selects_nobody_but_still_reaches_the_scripts()
    {
        Mox.Build.BuildModeMgr.Instance.CurBuildMode = Mox.Build.BUILD_MODE.BUILD_BUILDING;
        var touched = "";
        EventConstants.ON_OBJECT_TOUCH_UP.Listen(message => touched = ((SceneObject)message.Body!).GetComponent<ColliderSource>()!.info.name);
        Tap(Middle);
        Assert.Equal((0ul, "Wolf"), (Data.mouseClickTargetId, touched));
    }
}
