using Jq.ConfigGen;
using JqClient.Move;
using Mox.Engine;
using Row = Jq.ConfigGen.UnitStateConfig.TwoDimRow;

namespace Nerrin.Client.Tests.Units;

public sealed class WalkTests : IDisposable
{
    readonly Stage stage = new();
    public void Dispose() => stage.Dispose();

    static void Near(Vector3 expected, Vector3 actual, float within = 0.02f) =>
        Assert.True(Vector3.Distance(expected, actual) <= within, $"{actual} instead of {expected}");

    [Fact]
    public void A_unit_arrives_exactly_and_shortly_after_the_next_target_is_due()
    {
        var hero = stage.Hero();
        hero.UpdateMoveData(true, 2, 0, 90);
        Assert.Equal(2 / hero.ServerPushInterval * 0.8f, hero.CurrentSpeed, 3);
        stage.Run(hero.ServerPushInterval);
        Assert.True(hero.StateMachine.HasState(Row.MoveS));
        Assert.True(hero.LocalPosition.X is > 1.5f and < 1.9f);
        stage.Run(hero.ServerPushInterval * 0.5f);
        Assert.Equal(new Vector3(2, 0, 0), hero.LocalPosition);
        Assert.False(hero.StateMachine.HasState(Row.MoveS));
    }

    // The camera stands behind the hero at -90, looking along +z; at 0 it looks along -x.
    [Theory]
    [InlineData(Key.W, -90, 0, 1)]
    [InlineData(Key.D, -90, 1, 0)]
    [InlineData(Key.W, 0, -1, 0)]
    [InlineData(Key.D, 0, 0, 1)]
    public void A_held_key_walks_the_hero_in_the_direction_seen_on_the_screen(Key key, float camera, float x, float z)
    {
        var hero = stage.Hero();
        var view = new SceneObject("view");
        GameDataMgr.Instance.cameraManager = view.AddComponent<CameraManager>();
        GameDataMgr.Instance.cameraManager.cameraHorizonAngle = camera;
        view.AddComponent<Mox.GUI.ScreenJoystick>();
        view.AddComponent<WalkKeys>();

        Keys.Feed(key, true);
        float slowest = 100, fastest = 0;
        var last = Vector3.Zero;
        stage.Run(1, () =>
        {
            var step = Vector3.Distance(last, hero.LocalPosition);
            last = hero.LocalPosition;
            if (step > 0) (slowest, fastest) = (Math.Min(slowest, step), Math.Max(fastest, step));
        });
        Near(new Vector3(x, 0, z), Vector3.Normalize(hero.LocalPosition));
        Near(new Vector3(x, 0, z), hero.Forward, 0.05f);
        Assert.InRange(hero.LocalPosition.Length(), 3.8f, 4.2f);
        Assert.True(fastest - slowest < 0.002f, $"the hero stutters: {slowest} to {fastest} a frame");

        Keys.Feed(key, false);
        stage.Run(0.04f);
        var stopped = hero.LocalPosition;
        stage.Run(0.3f);
        Assert.Equal(stopped, hero.LocalPosition);
        Assert.False(hero.StateMachine.HasState(Row.MoveS));
    }

    [Fact]
    public void Another_hero_walks_at_an_even_pace_even_if_his_reports_arrive_unevenly()
    {
        const float speed = 5, frame = 0.02f;
        var visitor = stage.Place(Stage.Player(20));
        float[] delays = [0, 0.04f, 0.02f, 0, 0.04f, 0];
        var (now, reports, last) = (0f, 0, 0f);
        stage.Run(4, () =>
        {
            now += frame;
            var sent = reports * visitor.ServerPushInterval;
            // The visitor names the point one interval ahead of him.
            if (now >= sent + delays[reports % delays.Length])
            {
                visitor.UpdateMoveData(true, 0, (sent * BaseUnit.Arrival + visitor.ServerPushInterval) * speed, 0);
                reports++;
            }
            if (now > 0.5f) Assert.InRange((visitor.LocalPosition.Z - last) / frame / (speed * BaseUnit.Arrival), 0.75f, 1.25f);
            last = visitor.LocalPosition.Z;
        }, frame);
    }

    [Fact]
    public void The_players_hero_stays_on_the_field_and_ignores_targets_that_are_not_numbers()
    {
        var hero = stage.Hero();
        hero.UpdateMoveData(true, float.NaN, 0, 0);
        stage.Run(0.1f);
        Assert.Equal(Vector3.Zero, hero.LocalPosition);
        hero.UpdateMoveData(true, 1000, 0, 90);
        stage.Run(0.5f);
        Assert.Equal(hero.GetFieldEdgeHalf() + 1, hero.LocalPosition.X);
    }

    [Fact]
    public void A_state_from_the_server_can_forbid_walking_and_a_lost_direction_is_repaired()
    {
        var hero = stage.Hero();
        hero.ClientData.SetBattleData(new Jq.Game.RaidBattleUnit { Id = hero.Pid, Speed = float.NaN, States = [(uint)Row.DizzyS] });
        Assert.Equal((Vector3.UnitX, 90f, 0f), (hero.ClientData.direction, hero.ClientData.euler.Y, hero.ClientData.Speed));
        Assert.False(hero.State.CanMove(false));
        hero.ClientData.States = null!;
        Assert.True(hero.State.CanMove(false));
    }

    [Fact]
    public void Locked_dead_and_forbidden_heroes_stand_still()
    {
        var hero = stage.Hero();
        hero.State.OnMoveStart();
        hero.State.NoMoveTime = 0.5f;
        stage.Run(0.4f, () => hero.State.OnMoving(0, Vector3.UnitZ));
        Assert.Equal(Vector3.Zero, hero.LocalPosition);
        hero.State.ClearNoMoveTime();
        hero.IsDead = true;
        stage.Run(0.4f, () => hero.State.OnMoving(0, Vector3.UnitZ));
        Assert.Equal(Vector3.Zero, hero.LocalPosition);
    }

    [Fact]
    public void A_thrown_hero_peaks_halfway_and_if_killed_drops_dead_where_he_lands()
    {
        var hero = stage.Hero();
        hero.Move(new BaseSkillMoveData(hero.Pid) { Type = BaseSkillMoveData.Arc, EndPos = new Vector3(4, 0, 0), HitHeight = 1, AllTime = 1 }, true);
        stage.Run(0.5f);
        Near(new Vector3(2, 1, 0), hero.LocalPosition);
        hero.State.EnterDead(false);
        Assert.True(hero.Motor.MoveData != null, "the killed must keep flying");
        stage.Run(0.6f);
        Assert.Equal(new Vector3(4, 0, 0), hero.LocalPosition);
        Assert.Null(hero.Motor.MoveData);
    }

    [Fact]
    public void A_forced_turn_ends_at_its_angle_and_a_long_frame_never_turns_past_the_target()
    {
        var hero = stage.Hero();
        hero.Motor.SetForceRotation(5, 180, 90, 90);
        stage.Run(0.52f);
        Near(Vector3.UnitX, hero.Forward);
        Assert.Equal(90, hero.FacingDirection, 2);
        hero.FacingDirection = 180;
        GameLoop.RunFrame(3);
        hero.OnUpdate(3);
        Assert.InRange(hero.LocalEulerAngles.Y, 90, 180.01f);
    }
}
