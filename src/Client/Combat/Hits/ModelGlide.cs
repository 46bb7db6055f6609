namespace Mox.Units;

/// <summary>Moves a model smoothly to its unit, after the unit has jumped to another place. The unit may move on in the meantime.</summary>
sealed class ModelGlide
{
    const float Seconds = 0.2f;

    /// <summary>Where the model was last drawn; null while it is simply at its unit's position.</summary>
    (Vector3 Place, Quaternion Turn)? drawn;
    /// <summary>The distance and rotation between the model and its destination at the start; null until the destination is known.</summary>
    (Vector3 Way, Quaternion Turn)? gap;
    float left;

    public bool IsOver => left <= 0;

    public void Begin(Transform model)
    {
        drawn ??= (model.Position, model.Rotation);
        (gap, left) = (null, Seconds);
    }

    /// <summary>Moves the model for this frame. Once the glide is over, this puts it exactly at its destination.</summary>
    public void Step(Transform model, Vector3 place, Quaternion turn, float deltaTime)
    {
        var (from, facing) = drawn ?? (place, turn);
        var (way, twist) = gap ??= (from - place, facing * Quaternion.Inverse(turn));
        left = Math.Max(0, left - deltaTime);
        var share = left / Seconds;
        share *= share * (3 - 2 * share);
        (model.Position, model.Rotation) = (place + way * share, Quaternion.Slerp(Quaternion.Identity, twist, share) * turn);
        drawn = (model.Position, model.Rotation);
    }

    /// <summary>Ends the glide and leaves the model where it is.</summary>
    public void Stop() => (drawn, gap, left) = (null, null, 0);
}
