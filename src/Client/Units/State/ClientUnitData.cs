namespace Mox.Units;

public enum PlayerType { Common = 1, Virtual = 2 }
public enum MoveState { Idle, Run, Patrol, MoveAway, GoHome, Follow, MoveToAround, CircleMove }

/// <summary>The game's data record of a unit, filled from what the server says.</summary>
public partial class ClientUnitData(ulong pid, string? name) : BaseClientUnitData(pid, name)
{
    uint[] states = [];

    public EntityType Type;
    public PlayerType playerType;
    public BuffConfig? buffBulletCfg;
    public float Ep;
    public int hunger, thirst;
    public UnitStateMachine? StateMachine;
    public bool ModelChanged { get; set; }
    /// <summary>Where a rider sits once he has got on.</summary>
    public Vector3 VehicleActionPoint { get; set; }
    public Vector3 vehicleActionEuler;
    public MoveState MoveState;

    /// <summary>The unit's speed, halved while it casts a skill. <see cref="JqClient.Unit.Speed"/> is never halved.</summary>
    public new float Speed
    {
        get => StateMachine?.HasState(UnitStateConfig.TwoDimRow.CastSkill) == true ? base.Speed / 2 : base.Speed;
        set => base.Speed = value;
    }

    /// <summary>The states that the server gave the unit, or that this client set with <see cref="SetState"/>; never null.</summary>
    public uint[] States
    {
        get => states;
        set
        {
            if (value == null) LogUtils.Debug("Set States value is null");
            states = value ?? [];
        }
    }

    public bool IsNormalState() => states.Length == 0;
    public bool HasState(uint state) => Array.IndexOf(states, state) >= 0;

    /// <summary>
    /// Whether one of <see cref="States"/> forbids an event. What the unit is doing at the moment, such as casting a skill, is recorded in its <see
    /// cref="StateMachine"/> and forbids nothing here.
    /// </summary>
    public bool IsEventForbidden(uint evt)
    {
        foreach (var state in states)
            if (UnitStateConfig.GetUInt(state, (int)evt) == UnitStateMachine.Forbidden) return true;
        return false;
    }

    /// <summary>Called after an event was refused. Shows nothing.</summary>
    public void ShowConflictEventMessage(int evt) { }
    public void ShowConflictEventMessage(uint srcState, int evt) { }

    public void SetBattleData(RaidBattleUnit unit)
    {
        if (unit.MovementDir == Vector3.Zero)
        {
            LogUtils.Error($"SetBattleData unit.MovementDir == ZrVector3.Zero id={unit.Id}");
            unit.MovementDir = Vector3.UnitX;
        }
        DataMembers.Copy(unit, this);
        direction = unit.MovementDir;
        euler = new Vector3(0, UnitUtils.GetAngleY(direction), 0);
    }

    public void SetNpcData(SceneNpcInfo unit)
    {
        position = unit.Position;
        Type = EntityType.Npc;
        SubType = unit.NpcId;
        Camp = unit.Camp;
        direction = Angles.Direction(unit.RotateY);
        rotateY = unit.RotateY;
        euler = new Vector3(0, unit.RotateY, 0);
    }
}
