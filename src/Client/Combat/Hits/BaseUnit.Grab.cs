namespace Mox.Units;

// How one unit seizes another and holds it, for as long as the victim suffers the hit.
public partial class BaseUnit
{
    readonly List<BaseUnit> held = [];
    (BaseUnit By, Transform Bone, Vector3 From)? grip;
    readonly ModelGlide glide = new();

    /// <summary>Seizes a unit and hangs it on a bone. Only a unit that is suffering a hit can be held, since the end of that sets it free.</summary>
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

    /// <summary>Sets this unit down where it was seized, which is where it still is for the server.</summary>
    internal void LeaveGrip()
    {
        if (grip is not var (holder, bone, from)) return;
        grip = null;
        holder.held.Remove(this);
        // A hero who is on his way to the next scene has been taken off the holder's bone already.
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

    /// <summary>The unit is in the fist, and back on the ground, at once; its model is seen on the way. To be called once the bones have been posed.</summary>
    void CarryModel(float deltaTime)
    {
        if (grip == null && glide.IsOver) return;
        // The model hangs on a saddle if the unit has got on a mount meanwhile.
        if (ModelBox.OrNull()?.Transform is not { } model || model.Parent != PlayerObj)
        {
            glide.Stop();
            return;
        }
        var (place, turn) = grip is var (holder, hand, _) ? Hanging(holder, hand, model) : (PlayerObj.Position, PlayerObj.Rotation);
        glide.Step(model, place, turn, deltaTime);
        if (grip == null && glide.IsOver) SetModelDown();
    }

    void SetModelDown()
    {
        glide.Stop();
        if (ModelBox.OrNull()?.Transform is { } model) (model.LocalPosition, model.LocalRotation) = (Vector3.Zero, Quaternion.Identity);
    }

    /// <summary>
    /// Where a model hangs: upright before its holder, with his hand at its chest. If the hand is too low for that, it stands, and an arm that is drawn in doesn't
    /// pull it into the holder's body.
    /// </summary>
    (Vector3 Place, Quaternion Turn) Hanging(BaseUnit holder, Transform hand, Transform model)
    {
        var (ahead, reach) = (holder.Forward, Vector3.Dot(hand.Position - holder.LocalPosition, holder.Forward));
        var chest = ModelSlot?.upbody.OrNull() is { } bone ? Vector3.Dot(bone.Position - model.Position, model.Up) : 0;
        var place = holder.LocalPosition + ahead * (Math.Max(holder.BodyRadius, reach) + BodyRadius);
        return (place with { Y = Math.Max(0, hand.Position.Y - chest) }, Angles.FromEuler(0, Angles.Heading(-ahead), 0));
    }

    /// <summary>Sets all victims free. Must be called before this unit's bones are destroyed, since the victims hang on them.</summary>
    internal void LetGo()
    {
        while (held.Count > 0) held[^1].LeaveGrip();
    }
}
