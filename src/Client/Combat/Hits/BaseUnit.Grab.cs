namespace Mox.Units;

// How one unit seizes another and holds it, for as long as the victim suffers the hit.
public partial class BaseUnit
{
    readonly List<BaseUnit> held = [];
    (BaseUnit By, Transform Bone, Vector3 From)? grip;

    /// <summary>Seizes a unit and hangs it on a bone. Only a unit that is suffering a hit can be held, since the end of that sets it free.</summary>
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

    /// <summary>Sets this unit down where it was seized, which is where it still is for the server.</summary>
    internal void LeaveGrip()
    {
        if (grip is not var (holder, bone, from)) return;
        grip = null;
        holder.held.Remove(this);
        // A hero who is on his way to the next scene has been taken off the holder's bone already.
        if (!PlayerObj.Alive() || PlayerObj.Parent != bone) return;
        StandFree();
        LocalPosition = from;
        ForceChangeFaceDirection(holder.LocalPosition);
    }

    /// <summary>Sets all victims free. Must be called before this unit's bones are destroyed, since the victims hang on them.</summary>
    internal void LetGo()
    {
        while (held.Count > 0) held[^1].LeaveGrip();
    }
}
