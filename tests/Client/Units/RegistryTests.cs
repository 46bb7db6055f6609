using Jq.Game;
using Mox.Engine;

namespace Nerrin.Client.Tests.Units;

/// <summary>Units as the server announces them.</summary>
public sealed class RegistryTests : IDisposable
{
    const uint Zombie = 10700001, Dog = 10700009, Bert = 101;

    readonly Stage stage = new();
    readonly List<object?> announced = [];

    public RegistryTests() => EventConstants.ADD_MAP_UNIT.Listen(message => announced.Add(message.Body));
    public void Dispose() => stage.Dispose();

    static MapUnitsManager Units => GameDataMgr.Instance.playerUnits;

    static BaseUnit? Enter(ulong id, EntityType type, uint row, Vector3 at = default)
    {
        Units.EnterAOI(new() { Id = id, Type = type, SubType = row, ConfigId = row, Position = at, MovementDir = Vector3.UnitX, Hp = 1 }, null);
        return (BaseUnit?)Units.GetUnit(id);
    }

    [Theory]
    [InlineData(20, EntityType.Player, 0, typeof(PlayerUnit), true)]
    [InlineData(20, EntityType.Robot, Zombie, typeof(RobotUnit), true)]
    [InlineData(20, EntityType.Enemy, Zombie, typeof(EnemyUnit), true)]
    [InlineData(20, EntityType.Pet, Dog, typeof(PetUnit), true)]
    [InlineData(20, EntityType.Npc, Bert, typeof(NpcUnit), true)]
    [InlineData(Stage.Me, EntityType.Player, 0, null, true)]
    [InlineData(20, EntityType.Creation, 0, null, true)]
    [InlineData(20, EntityType.Enemy, 9, null, false)] // no such row
    [InlineData(20, EntityType.Trap, 9, null, false)]
    public void A_record_creates_a_unit_of_its_kind(ulong id, EntityType type, uint row, Type? kind, bool isAnnounced)
    {
        var unit = Enter(id, type, row);
        Assert.Equal(kind, unit?.GetType());
        Assert.Equal(isAnnounced ? [unit] : [], announced);
    }

    [Theory]
    [InlineData("Ann", "Ann")]
    [InlineData("", "Shambler")]
    public void A_bot_shows_its_own_name_or_else_that_of_its_kind(string own, string shown)
    {
        HeroMgr.Instance.OtherUserHeroes[20] = new() { name = own, heroId = 1 };
        Assert.Equal(shown, Enter(20, EntityType.Robot, Zombie)!.ClientData.Name);
    }

    [Fact]
    public void An_NPC_appears_even_if_the_HUD_cannot_name_him()
    {
        Mox.GUI.GuiMgr.Instance.callLuaGuiMgrFunc = (Mox.Lua.ScriptFunction)Mox.Lua.ScriptState.Current!.RunText("return function() error('no such NPC') end")![0]!;
        var npc = (NpcUnit)Enter(20, EntityType.Npc, Bert)!;
        npc.SetNpcVisibity(true);
        Assert.True(npc.VisibleUnit);
    }

    /// <summary>A vehicle's lower part turns by itself, unless its row says that it doesn't.</summary>
    [Theory]
    [InlineData(false, typeof(Mox.Actions.PlayerAnimation))]
    [InlineData(true, typeof(Mox.Actions.BaseUnitAnimation))]
    public void A_vehicle_moves_as_its_row_says(bool isStiff, Type animation)
    {
        const uint Motorbike = 6101;
        Jq.ConfigGen.VehicleConfig.GetConfig(Motorbike)!.FixLowbodyRotation = isStiff;
        var bike = Enter(20, EntityType.Vehicle, Motorbike)!;
        stage.Until(() => bike.CanUseRes);
        Assert.Equal(animation, bike.AnimationControl.MainAnimation!.GetType());
    }

    [Fact]
    public void Units_that_arrive_together_load_one_after_another_and_those_that_have_left_are_skipped()
    {
        var units = Enumerable.Range(20, 3).Select(id => Enter((ulong)id, EntityType.Enemy, Zombie)!).ToArray();
        string Loading() => string.Concat(units.Select(unit => unit.GeneralModelId == 0 ? '-' : 'x'));
        Assert.Equal("---", Loading());
        stage.Run(0.16f);
        Assert.Equal("x--", Loading());
        units[1].DestroyUnit(false);
        stage.Run(0.3f);
        Assert.Equal("x-x", Loading());
        Assert.Same(units[0], Units.GetEnemyByCfgId((int)Zombie));
    }

    [Fact]
    public void A_known_unit_is_revived_and_placed()
    {
        var zombie = Enter(20, EntityType.Enemy, Zombie)!;
        stage.Until(() => zombie.CanUseRes);
        zombie.StateMachine.RaiseEvent(JqConfig.TwoDimConfig.UnitState.Death);
        zombie.State.EnterDead(true);

        Assert.Same(zombie, Enter(20, EntityType.Enemy, Zombie, new Vector3(3, 0, 4)));
        Assert.Equal((new Vector3(3, 0, 4), false, true), (zombie.LocalPosition, zombie.IsDead, zombie.HitCollider.Enabled));
        Assert.False(zombie.StateMachine.IsEventForbidden(JqConfig.TwoDimConfig.UnitState.Move));
    }

    [Fact]
    public void The_footsteps_of_a_visitor_who_leaves_while_walking_stop()
    {
        stage.Hero();
        var visitor = stage.LoadedHero(20);
        visitor.UpdateMoveData(true, 1, 0, 90);
        stage.Run(0.1f);
        var steps = Assert.Single(AudioManager.Instance.ActionSoundInstance.Values);
        Assert.NotEqual(SoundState.Stopped, steps.State);

        // The server's message is carried out in this order.
        Units.RemoveUnit(20);
        visitor.DestroyUnit(true);
        Assert.Equal(SoundState.Stopped, steps.State);
    }
}
