namespace Mox.Units;

// One unit holds another in its grip, for as long as the other's hurt lasts.
public partial class BaseUnit
{
    readonly List<BaseUnit> held = [];
    (BaseUnit By, Transform Bone, Vector3 From)? grip;

    /// <summary>Only one who is out of control can be held: the end of his hurt lets him go.</summary>
    internal void Hold(BaseUnit victim, Transform bone)
    {
        if (victim == this || grip != null || !victim.State.InHurt()) return;
        victim.LeaveGrip();
        victim.State.StopSkillMove();
        victim.ForceStopUnitMove();
        victim.grip = (this, bone, victim.LocalPosition);
        held.Add(victim);
        victim.PlayerObj.SetParent(bone);
        victim.PlayerObj.SetLocal(Vector3.Zero, Quaternion.Identity, victim.PlayerObj.LocalScale);
    }

    /// <summary>Back on the ground where he was seized, which is where the server has him.</summary>
    internal void LeaveGrip()
    {
        if (grip is not var (holder, bone, from)) return;
        grip = null;
        holder.held.Remove(this);
        // A hero on his way to the next scene has been taken off already.
        if (!PlayerObj.Alive() || PlayerObj.Parent != bone) return;
        StandFree();
        LocalPosition = from;
        ForceChangeFaceDirection(holder.LocalPosition);
    }

    /// <summary>Before the bones go, which would take the victims along.</summary>
    internal void LetGo()
    {
        while (held.Count > 0) held[^1].LeaveGrip();
    }
}
