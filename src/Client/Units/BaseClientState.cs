namespace JqClient.Units;

/// <summary>What a unit is doing at this moment as far as this client knows, and what it may not do for a while.</summary>
public partial class BaseClientState(Unit u)
{
    public Unit BaseUnit { get; set; } = u;

    /// <summary>0 none, 3 being hurt, 4 in a skill.</summary>
    public uint ActionStateId;
    public uint ActionGroupId { get; set; } = 1;
    public uint ActionEquipId { get; set; }

    /// <summary>The direction last asked for by stick or keys.</summary>
    public Vector3 KeyDownDirection { get; set; }

    public virtual bool IsMe => false;
    public virtual bool IsMove => false;
    public virtual bool CanIdle() => true;
    public virtual bool CanMove(bool showMessage) => true;
    public virtual bool CanChangeDirection(bool isNav) => false;
    public virtual void StopAllAction(float time) { }

    public bool InDead() => BaseUnit.IsDead;
    public bool InHurt() => ActionStateId == 3;
    public bool InSkill() => ActionStateId == 4;
}
