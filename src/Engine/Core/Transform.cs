namespace Nerrin.Engine;

/// <summary>The place of a scene object: x right, y up, z forward (left-handed); angles in degrees, applied z, then x, then y.</summary>
public sealed class Transform : EngineObject
{
    readonly List<Transform> children = [];
    Vector3 localPosition, localScale = Vector3.One;
    Quaternion localRotation = Quaternion.Identity;
    Matrix4x4 world;
    bool stale = true;

    internal Transform(SceneObject owner) => Object = owner;

    public SceneObject Object { get; }
    public Transform? Parent { get; private set; }
    public IReadOnlyList<Transform> Children => children;
    public int ChildCount => children.Count;

    public override string Name { get => Object.Name; set => Object.Name = value; }

    public Vector3 LocalPosition { get => localPosition; set => SetLocal(value, localRotation, localScale); }
    public Quaternion LocalRotation { get => localRotation; set => SetLocal(localPosition, value, localScale); }
    public Vector3 LocalScale { get => localScale; set => SetLocal(localPosition, localRotation, value); }
    public Vector3 LocalEulerAngles { get => Angles.ToEuler(localRotation); set => LocalRotation = Angles.FromEuler(value); }

    /// <summary>Sets position, rotation and scale at once, which is faster than one by one if the object has many others below it.</summary>
    public void SetLocal(in Vector3 position, in Quaternion rotation, in Vector3 scale)
    {
        if (localPosition == position && localRotation == rotation && localScale == scale) return;
        (localPosition, localRotation, localScale) = (position, rotation, scale);
        MarkStale();
    }

    /// <summary>The matrix from the object's space to the world, for row vectors.</summary>
    public Matrix4x4 WorldMatrix
    {
        get
        {
            if (!stale) return world;
            world = Matrix4x4.CreateScale(localScale) * Matrix4x4.CreateFromQuaternion(localRotation);
            world.Translation = localPosition;
            if (Parent != null) world *= Parent.WorldMatrix;
            stale = false;
            return world;
        }
    }

    public Vector3 Position
    {
        get => Parent == null ? localPosition : WorldMatrix.Translation;
        set => LocalPosition = Parent == null ? value : Parent.ToLocal(value);
    }

    public Quaternion Rotation
    {
        get => Parent == null ? localRotation : Parent.Rotation * localRotation;
        set => LocalRotation = Parent == null ? value : Quaternion.Inverse(Parent.Rotation) * value;
    }

    public Vector3 EulerAngles { get => Angles.ToEuler(Rotation); set => Rotation = Angles.FromEuler(value); }

    /// <summary>The product of the object's scale and those of its parents. It is exact unless a parent is both turned and scaled unevenly.</summary>
    public Vector3 Scale => Parent == null ? localScale : localScale * Parent.Scale;

    /// <summary>By how much the object's scale enlarges the radius of a sphere around it.</summary>
    internal float LargestScale
    {
        get
        {
            var scale = Vector3.Abs(Scale);
            return Math.Max(scale.X, Math.Max(scale.Y, scale.Z));
        }
    }

    public Vector3 Forward { get => Vector3.Transform(Vector3.UnitZ, Rotation); set => Rotation = Angles.Look(value, Vector3.UnitY); }
    public Vector3 Up => Vector3.Transform(Vector3.UnitY, Rotation);
    public Vector3 Right => Vector3.Transform(Vector3.UnitX, Rotation);

    public Vector3 ToWorld(Vector3 localPoint) => Vector3.Transform(localPoint, WorldMatrix);
    public Vector3 ToWorldDirection(Vector3 local) => Vector3.Transform(local, Rotation);
    public Vector3 ToLocalDirection(Vector3 direction) => Vector3.Transform(direction, Quaternion.Inverse(Rotation));

    /// <summary>Converts a point in the world to the object's own space. On an axis with a scale of 0 the result is 0, never NaN.</summary>
    public Vector3 ToLocal(Vector3 worldPoint)
    {
        var p = Parent == null ? worldPoint : Parent.ToLocal(worldPoint);
        p = Vector3.Transform(p - localPosition, Quaternion.Inverse(localRotation));
        return new Vector3(Div(p.X, localScale.X), Div(p.Y, localScale.Y), Div(p.Z, localScale.Z));
        static float Div(float a, float b) => b == 0 ? 0 : a / b;
    }

    public void LookAt(Vector3 target, Vector3? up = null) => Rotation = Angles.Look(target - Position, up ?? Vector3.UnitY);

    /// <summary>Turns about the object's own axes.</summary>
    public void Rotate(Vector3 euler) => LocalRotation = Quaternion.Normalize(localRotation * Angles.FromEuler(euler));

    public void Translate(Vector3 worldOffset) => Position += worldOffset;

    /// <summary>
    /// Attaches the object to another one. If the object has been destroyed, nothing happens. If the parent has, the object is
    /// destroyed too, at the end of the frame.
    /// </summary>
    /// <param name="keepWorld">Whether the object keeps its place in the world; otherwise it keeps its local values.</param>
    public void SetParent(Transform? parent, bool keepWorld = true)
    {
        if (parent == Parent || IsDestroyed) return;
        if (parent is { IsDestroyed: true }) Object.Destroy();
        for (var p = parent; p != null; p = p.Parent)
            if (p == this) throw new InvalidOperationException($"'{Name}' can't be inside itself");
        var (position, rotation, scale) = (Position, Rotation, Scale);
        DetachFromParent();
        Parent = parent;
        Parent?.children.Add(this);
        if (Parent == null) Scenes.AddRoot(Object);
        MarkStale();
        if (keepWorld)
        {
            Position = position;
            Rotation = rotation;
            var above = Parent?.Scale ?? Vector3.One;
            LocalScale = new Vector3(Undo(scale.X, above.X), Undo(scale.Y, above.Y), Undo(scale.Z, above.Z));
        }
        Object.RefreshActive();

        static float Undo(float own, float above) => above == 0 ? own : own / above;
    }

    public Transform GetChild(int index) => children[index];

    /// <summary>The nearest object of that name at any depth below this one. "a/b" is the nearest b below the nearest a.</summary>
    public Transform? FindBelow(string path)
    {
        var slash = path.IndexOf('/');
        if (slash >= 0) return FindBelow(path[..slash])?.FindBelow(path[(slash + 1)..]);
        var waiting = new Queue<Transform>(children);
        while (waiting.TryDequeue(out var next))
        {
            if (next.Name == path) return next;
            foreach (var child in next.children) waiting.Enqueue(child);
        }
        return null;
    }

    public int SiblingIndex
    {
        get => Parent?.children.IndexOf(this) ?? 0;
        set
        {
            if (Parent?.children.Remove(this) == true) Parent.children.Insert(Math.Clamp(value, 0, Parent.children.Count), this);
        }
    }

    /// <summary>The object at a path: "a/b" is the child b of the child a. Names must match exactly.</summary>
    public Transform? FindChild(string path)
    {
        var at = this;
        foreach (var name in path.AsSpan().Split('/')) at = at?.ChildNamed(path.AsSpan(name));
        return at;
    }

    Transform? ChildNamed(ReadOnlySpan<char> name)
    {
        foreach (var child in children) if (name.SequenceEqual(child.Name)) return child;
        return null;
    }

    internal void DetachFromParent()
    {
        if (Parent == null) Scenes.RemoveRoot(Object);
        Parent?.children.Remove(this);
    }

    void MarkStale()
    {
        stale = true;
        foreach (var child in children)
            if (!child.stale) child.MarkStale();
    }
}
