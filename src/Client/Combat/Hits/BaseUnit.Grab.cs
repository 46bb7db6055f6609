namespace Mox.Units;

// How one unit grabs another and holds it while the victim is reacting to the hit.
public partial class BaseUnit
{
    readonly List<BaseUnit> held = [];
    (BaseUnit By, Transform Bone, Vector3 From)? grip;

    Transform? Hips => ModelSlot?.downBody.OrNull();

    /// <summary>
    /// Grabs a unit and attaches it to a bone. Only a unit that is reacting to a hit can be held, since the end of its reaction frees it.
    /// </summary>
    internal void Hold(BaseUnit victim, Transform bone)
    {
        if (victim == this || grip != null || !victim.State.InHurt()) return;
        victim.LeaveGrip();
        victim.State.StopSkillMove();
        victim.ForceStopUnitMove();
        victim.grip = (this, bone, victim.LocalPosition);
        held.Add(victim);
        if (victim.ModelBox.OrNull()?.Transform is { } model) victim.glide.Begin(model);
        victim.PlayerObj.SetParent(bone);
        victim.PlayerObj.SetLocal(Vector3.Zero, Quaternion.Identity, victim.PlayerObj.LocalScale);
        victim.CarryModel(0);
    }

    /// <summary>Puts this unit back where it was grabbed. To the server, it never left.</summary>
    internal void LeaveGrip()
    {
        if (grip is not var (holder, bone, from)) return;
        grip = null;
        holder.held.Remove(this);
        // If the hero is on his way to the next scene, he has already been detached from the holder's bone.
        if (!PlayerObj.Alive() || PlayerObj.Parent != bone)
        {
            SetModelDown();
            return;
        }
        if (ModelBox.OrNull()?.Transform is { } model) glide.Begin(model);
        StandFree();
        LocalPosition = from;
        ForceChangeFaceDirection(holder.LocalPosition);
        CarryModel(0);
    }

    /// <summary>
    /// Where the model of a held unit is: upright in front of the holder, with his hand at its chest. If the hand is too low for that, the model
    /// stands on the ground. If the holder's arm is bent, the model still stays outside his body.
    /// </summary>
    (Vector3 Place, Quaternion Turn) Hanging(BaseUnit holder, Transform hand, Transform model)
    {
        var (ahead, reach) = (holder.Forward, Vector3.Dot(hand.Position - holder.LocalPosition, holder.Forward));
        var chest = ModelSlot?.upbody.OrNull() is { } bone ? Vector3.Dot(bone.Position - model.Position, model.Up) : 0;
        var place = holder.LocalPosition + ahead * (Math.Max(holder.BodyRadius, reach) + BodyRadius);
        return (place with { Y = Math.Max(0, hand.Position.Y - chest) }, Angles.FromEuler(0, Angles.Heading(-ahead), 0));
    }

    /// <summary>Frees all victims. Call this before this unit's bones are destroyed, since the victims are attached to them.</summary>
    internal void LetGo()
    {
        while (held.Count > 0) held[^1].LeaveGrip();
    }
}
