namespace Mox.Units;

// How a unit's model follows smoothly when the unit itself moves at once: into another's grip and back, or to a mount.
public partial class BaseUnit
{
    readonly ModelGlide glide = new();

    /// <summary>
    /// The unit itself moves into the holder's hand, and back to the ground, at once. This moves its model there smoothly. Call it after the bones
    /// have been posed.
    /// </summary>
    void CarryModel(float deltaTime)
    {
        if (grip == null && glide.IsOver) return;
        // If the unit has got on a mount in the meantime, the model is attached to the saddle.
        if (ModelBox.OrNull()?.Transform is not { } model || model.Parent != PlayerObj)
        {
            glide.Stop();
            return;
        }
        var (place, turn) = grip is var (holder, hand, _) ? Hanging(holder, hand, model) : (PlayerObj.Position, PlayerObj.Rotation);
        glide.Step(model, Hips, place, turn, deltaTime);
        if (grip == null && glide.IsOver) SetModelDown();
    }

    /// <summary>To be called before the unit is moved a short way: its model then glides there.</summary>
    internal void LeaveModelBehind(float seconds)
    {
        if (ModelBox.OrNull()?.Transform is { } model && model.Parent == PlayerObj) glide.Begin(model, Hips, seconds);
    }

    void SetModelDown()
    {
        glide.Stop();
        if (ModelBox.OrNull()?.Transform is { } model) (model.LocalPosition, model.LocalRotation) = (Vector3.Zero, Quaternion.Identity);
    }
}
