using Jq.ConfigGen;
using Mox.Engine;
using Row = Jq.ConfigGen.UnitStateConfig.TwoDimRow;

namespace Nerrin.Client.Tests.Units;

public sealed class PostureTests : IDisposable
{
    readonly Stage stage = new();
    readonly PlayerUnit hero;
    readonly VehicleUnit wagon;

    public PostureTests()
    {
        hero = stage.Hero();
        wagon = stage.Place(new VehicleUnit(new ClientUnitData(20, "wagon") { Type = Jq.Game.EntityType.Vehicle, position = new Vector3(3, 0, 4) }, new VehicleUnitStateMachine(20)));
        wagon.vehicleConfig = new VehicleConfig { ModelId = 1001, VehicleSpeed = 9 };
    }

    public void Dispose() => stage.Dispose();

    [Fact]
    public void A_vehicle_moves_with_its_rider_who_gets_off_to_his_left()
    {
        hero.RideOnMount(20, false);
        Assert.Equal(wagon.LocalPosition, hero.LocalPosition);
        Assert.Equal((true, 4u), (hero.StateMachine.HasState(Row.Mount), hero.State.ActionGroupId));
        hero.UpdateMoveData(true, 3, 6, 0);
        stage.Run(0.5f);
        Assert.Equal(new Vector3(3, 0, 6), wagon.LocalPosition);

        hero.RideOffMount();
        Assert.Equal((false, 1u, false), (hero.StateMachine.HasState(Row.Mount), hero.State.ActionGroupId, hero.IsRideOn));
        Assert.True(Vector3.Distance(new Vector3(3 - wagon.BodyRadius, 0, 6), hero.LocalPosition) < 0.01f, $"{hero.LocalPosition}");
        hero.UpdateMoveData(true, 0, 6, -90);
        stage.Run(0.5f);
        Assert.Equal(new Vector3(3, 0, 6), wagon.LocalPosition);
    }

    [Fact]
    public void A_hero_who_loses_his_vehicle_walks_and_only_real_vehicles_are_reported_as_removed()
    {
        var gone = new List<ulong>();
        EventConstants.REMOVE_MAP_UNIT.Listen(m => gone.Add((ulong)m.Body!));
        hero.RideOnMount(20, true);
        wagon.DestroyUnit(false);
        Assert.False(hero.IsRideOn);
        Assert.Equal(1u, hero.State.ActionGroupId);

        GameDataMgr.Instance.MouseClickTargetId = hero.Pid;
        GameDataMgr.Instance.playerUnits.GetMountModel(1001, (_, _) => { }, hero, 0).DestroyUnit(false);
        Assert.Equal([20ul], gone);
        Assert.Equal(hero.Pid, GameDataMgr.Instance.mouseClickTargetId);
        Assert.Same(hero, GameDataMgr.Instance.playerUnits.GetUnit(hero.Pid));
    }

    [Fact]
    public void Sneaking_has_its_own_posture_until_it_ends()
    {
        hero.OnChangeCurSneakState();
        Assert.Equal((true, 2u), (hero.StateMachine.HasState(Row.Sneak), hero.State.ActionGroupId));
        hero.OnChangeCurSneakState();
        Assert.Equal((false, 1u), (hero.StateMachine.HasState(Row.Sneak), hero.State.ActionGroupId));
    }

    [Fact]
    public void A_floating_body_rises_spins_and_comes_to_rest_exactly()
    {
        var body = new SceneObject("body", hero.ModelBox!.Transform).Transform;
        body.LocalPosition = new Vector3(0, 0.1f, 0);
        (hero.ModelSlot, var highest) = (hero.ModelBox.AddComponent<Mox.Share.ModelSlot>(), 0f);
        hero.ModelSlot.body = body;
        hero.SetBuffIsTriggerFloatAction(3);
        void Watch() => highest = Math.Max(highest, body.LocalPosition.Y);
        stage.Run(1.5f, Watch);
        hero.SetBuffIsTriggerFloatAction(3);
        stage.Run(2.9f, Watch);
        Assert.InRange(highest, 2.05f, 2.2f);
        stage.Run(0.3f, Watch);
        Assert.Equal((new Vector3(0, 0.1f, 0), Quaternion.Identity), (body.LocalPosition, body.LocalRotation));
    }
}
