namespace Mox.Units;

/// <summary>A unit of the game: data, states, model, movement. The kinds derive from it.</summary>
public partial class BaseUnit : Unit
{
    public readonly ClientUnitData ClientData;
    public readonly UnitStateMachine StateMachine;
    public readonly ClientState State;
    public Mox.Share.ModelSlot? ModelSlot;
    /// <summary>The lock-on may choose this unit.</summary>
    public bool CanBeLocked = true;

    public BaseUnit(ClientUnitData c, UnitStateMachine usm) : base(c)
    {
        ClientData = c;
        StateMachine = usm;
        State = new ClientState(this);
        clientState = State;
    }

    public new FreeMovementMotor Motor => (FreeMovementMotor)base.Motor;

    public virtual float GetBodyRadius() => 0;
    public virtual uint GetCollisionType() => 0;
    public virtual uint GetCurrentNormalSkill() => 0;
    public virtual float GetAttack() => 0;
    public virtual float GetMagicAttack() => 0;
    public virtual float GetDefense() => 0;
    public virtual float GetMagicDefense() => 0;
    public virtual void SetAttacker(BaseUnit? unit) { }
}
