/// <summary>
/// Moves, turns, scales and colours an object. Each of these four follows its own list of segments. The component switches itself off when all lists
/// have ended.
/// </summary>
public sealed partial class JoyAni : Component
{
    const int Lines = 4;

    public enum Command { Pan, Rotate, Scale, Color, Anchor }

    public struct Tween
    {
        public Command command;
        public float time;
        public Vector4 from, to;
    }

    /// <summary>The point of the object around which it turns and grows.</summary>
    public Vector4 anchor;
    public float t;
    /// <summary>The four lists of segments: offsets from the object's initial position; angles in radians; scales; and colours with alpha.</summary>
    public Tween[] panLine = [], rotLine = [], scaleLine = [], colorLine = [];
    /// <summary>The objects to move and colour. If the transform is null, all three are taken from this object.</summary>
    public Transform? targetTransform;
    public Widget? targetWidget;
    public MeshRenderer? targetRender;

    Vector3 p0;

    public override void Awake()
    {
        if (targetTransform == null) (targetTransform, targetWidget, targetRender) = (base.Transform, GetComponent<Widget>(), GetComponent<MeshRenderer>());
        p0 = targetTransform.LocalPosition;
        t = 0;
    }

    public void Play()
    {
        t = 0;
        Enabled = true;
    }

    public override void FrameStep() => Enabled = Play(t += Clock.Delta) < Lines;

    /// <summary>Shows the animation at the moment t. Returns how many of the four lists have ended by then.</summary>
    public int Play(float t)
    {
        var ended = 0;
        Transform(targetTransform!, anchor.AsVector3(), p0 + Of(panLine, Vector4.UnitW).AsVector3(),
            Of(rotLine, Vector4.UnitW).AsVector3(), Of(scaleLine, Vector4.One).AsVector3());
        var channels = Of(colorLine, Vector4.One);
        var color = new Color(channels.X, channels.Y, channels.Z, channels.W);
        targetWidget?.Color = color;
        if (targetRender?.SharedMaterials is [var material, ..]) material.Color = color;
        return ended;

        Vector4 Of(Tween[] line, Vector4 value)
        {
            if (!GetValue(t, line, ref value)) ended++;
            return value;
        }
    }

    /// <summary>The value of a list of segments at a given moment. False if the list has ended by then. An empty list doesn't change the value.</summary>
    public static bool GetValue(float t0, Tween[] tweenList, ref Vector4 o)
    {
        foreach (var segment in tweenList)
        {
            if (segment.time > 0 && segment.time >= t0)
            {
                o = Vector4.Lerp(segment.from, segment.to, t0 / segment.time);
                return true;
            }
            t0 -= segment.time;
            o = segment.to;
        }
        return false;
    }

    public static new void Transform(Transform target, Vector3 anchor, Vector3 position, Vector3 rotation, Vector3 scale)
    {
        var turn = MatrixUtils.Rot(rotation);
        var placed = MatrixUtils.Pan(-anchor) * turn * MatrixUtils.Pan(anchor + position);
        target.LocalPosition = Vector4.Transform(MatrixUtils.origin, placed).AsVector3();
        target.LocalRotation = Quaternion.CreateFromRotationMatrix(turn);
        target.LocalScale = scale;
    }
}

/// <summary>Makes matrices; angles are in radians. In a product, the left matrix is applied first, as everywhere in the game.</summary>
public static class MatrixUtils
{
    public static readonly Vector4 origin = Vector4.UnitW;

    public static Matrix4x4 Pan(Vector3 v) => Matrix4x4.CreateTranslation(v);
    public static Matrix4x4 RotX(float a) => Matrix4x4.CreateRotationX(a);
    public static Matrix4x4 RotY(float a) => Matrix4x4.CreateRotationY(a);
    public static Matrix4x4 RotZ(float a) => Matrix4x4.CreateRotationZ(a);
    public static Matrix4x4 Rot(Vector3 v) => RotZ(v.Z) * RotY(v.Y) * RotX(v.X);
}
