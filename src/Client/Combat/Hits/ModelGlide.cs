namespace Mox.Units;

/// <summary>Takes a model smoothly to a place where its unit is already. The place may move meanwhile, as it does when the unit runs off at once.</summary>
sealed class ModelGlide
{
    const float Seconds = 0.2f;

    /// <summary>Where the model was drawn last; null while it simply stands where its unit is.</summary>
    (Vector3 Place, Quaternion Turn)? drawn;
    /// <summary>What lay between the model and its place when it set out; null until that place is known.</summary>
    (Vector3 Way, Quaternion Turn)? gap;
    float left;

    public bool IsOver => left <= 0;

    public void Begin(Transform model)
    {
        drawn ??= (model.Position, model.Rotation);
        (gap, left) = (null, Seconds);
    }

    /// <summary>Puts the model where it belongs at this moment of its way to a place, or at that place once the glide is over.</summary>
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

    /// <summary>Ends the glide where the model is.</summary>
    public void Stop() => (drawn, gap, left) = (null, null, 0);
}
