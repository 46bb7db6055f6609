namespace JqClient.Effect;

// The scene object that carries the effect (its "carrier"). Its place is stored here as well, and written to the object only when it changes.
public partial class EffectData
{
    const float SamePlace = 0.00001f;

    public SceneObject? moveTarget;
    public bool isShow;
    /// <summary>Whether the effect was hidden before it started. If so, it must stay hidden when it starts.</summary>
    internal bool StartsHidden;

    Vector3 localPosition, localEuler, localScale;

    internal Transform? Carrier => moveTarget.OrNull()?.Transform;

    /// <summary>Where the effect is. For an effect that doesn't fly, which may be attached to a bone, this returns its position in the world.</summary>
    public Vector3 LocalPosition
    {
        get => noMove && Carrier is { } carrier ? carrier.Position : localPosition;
        set { if (Change(ref localPosition, value)) Carrier?.LocalPosition = value; }
    }

    public Vector3 LocalEuler
    {
        get => localEuler;
        set { if (Change(ref localEuler, value)) Carrier?.LocalEulerAngles = value; }
    }

    public Vector3 LocalScale
    {
        get => localScale;
        set { if (Change(ref localScale, value)) Carrier?.LocalScale = value; }
    }

    public Vector3 LocalUp => Carrier?.Up ?? Vector3.UnitY;
    public Vector3 LocalForWard => Carrier?.Forward ?? Vector3.UnitZ;
    public bool IsShow => isShow;

    internal static bool IsZero(Vector3 v) => v.LengthSquared() < SamePlace * SamePlace;

    static bool Change(ref Vector3 known, Vector3 value)
    {
        if (IsZero(known - value)) return false;
        known = value;
        return true;
    }

    public void ShowEffect(bool show)
    {
        if (show == isShow) return;
        isShow = show;
        moveTarget.OrNull()?.SetActive(show);
    }

    public void LookAt(Vector3 point)
    {
        if (!EmptyRes) Carrier?.LookAt(point);
    }

    public void SetEffectParent(Transform? parent)
    {
        if (Carrier is not { } carrier) return;
        carrier.SetParent(parent);
        (localPosition, localEuler, localScale) = (carrier.LocalPosition, carrier.LocalEulerAngles, carrier.LocalScale);
    }

    /// <summary>Attaches the effect to an object, and applies that object's scale to it.</summary>
    internal void Attach(Transform? parent, Vector3 position, Vector3 euler)
    {
        SetEffectParent(parent);
        (LocalPosition, LocalEuler, LocalScale) = (position, euler, Vector3.One);
    }

    /// <summary>
    /// Releases the carrier, which another effect will use. Code that still refers to this record must not be able to change that other effect.
    /// </summary>
    internal void ReleaseCarrier()
    {
        localPosition = LocalPosition;
        (moveTarget, Slot, faceScript, bulletShadow) = (null, null, null, null);
        (ChildParticle, UserCollider, UserName) = (null, null, null);
    }
}
