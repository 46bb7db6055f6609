namespace Mox.Units;

/// <summary>Moves a model smoothly to its unit, after the unit has jumped to another place. The unit may move on in the meantime.</summary>
sealed class ModelGlide
{
    const float Usual = 0.2f;

    /// <summary>Where the model was last drawn; null while it is simply at its unit's position.</summary>
    (Vector3 Place, Quaternion Turn)? drawn;
    /// <summary>Where the hips were at the start. The unit may have taken on another pose by the first step, in which they are elsewhere in the model.</summary>
    Vector3? hipsBefore;
    /// <summary>The distance and rotation between the model and its destination at the start; null until the destination is known.</summary>
    (Vector3 Way, Quaternion Turn)? gap;
    float left, seconds;

    public bool IsOver => left <= 0;

    public void Begin(Transform model, Transform? hips = null, float duration = Usual)
    {
        drawn ??= (model.Position, model.Rotation);
        (gap, hipsBefore, left, seconds) = (null, hips?.Position, duration, duration);
    }

    /// <summary>Moves the model for this frame. Once the glide is over, this puts it exactly at its destination.</summary>
    public void Step(Transform model, Transform? hips, Vector3 place, Quaternion turn, float deltaTime)
    {
        var (from, facing) = drawn ?? (place, turn);
        if (hipsBefore is { } before && hips != null)
            from = (before - Vector3.Transform(hips.Position - model.Position, facing * Quaternion.Inverse(model.Rotation))) with { Y = from.Y };
        hipsBefore = null;
        var (way, twist) = gap ??= (from - place, facing * Quaternion.Inverse(turn));
        left = Math.Max(0, left - deltaTime);
        var share = left / seconds;
        share *= share * (3 - 2 * share);
        (model.Position, model.Rotation) = (place + way * share, Quaternion.Slerp(Quaternion.Identity, twist, share) * turn);
        drawn = (model.Position, model.Rotation);
    }

    /// <summary>Ends the glide and leaves the model where it is.</summary>
    public void Stop() => (drawn, gap, hipsBefore, left) = (null, null, null, 0);
}
