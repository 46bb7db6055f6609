namespace ColliderView;

public enum Options { None, NoDepthTest }

/// <summary>One face of a collider, given by its four corners in the world. In a triangle, and at the pole of a sphere, two of the corners are the same.</summary>
readonly record struct Face(Vector3 A, Vector3 B, Vector3 C, Vector3 D);

/// <summary>Divides the surface of a collider into flat faces, so that it can be drawn.</summary>
static class Faces
{
    const int Meridians = 16, Bands = 8;
    const float AboveGround = 0.05f;
    /// <summary>A mesh with this many corners or more is shown as its bounding box.</summary>
    const int MAX_MESH_VERTS = 32768;

    public static IEnumerable<Face> Of(Collider collider) => collider switch
    {
        BoxCollider box => Box3D(way => box.Transform.ToWorld(box.Center + way * box.Size / 2)),
        SphereCollider ball => Capsule3D(ball, Vector3.UnitY, ball.Radius * CV_Common.ObjectMaxScale(ball.Transform), height: 0),
        CapsuleCollider capsule when CV_Common.CapsuleObjectScale(capsule.Transform) is var scale =>
            Capsule3D(capsule, capsule.Direction switch { 0 => Vector3.UnitX, 2 => Vector3.UnitZ, _ => Vector3.UnitY }, capsule.Radius * scale.X, capsule.Height * scale.Y),
        MeshCollider { Convex: false, Shape: { Positions.Length: < MAX_MESH_VERTS } shape } mesh => Mesh3D(mesh, shape),
        _ => Box3D(way => collider.Bounds.Center + way * collider.Bounds.Size / 2),
    };

    /// <summary>The body of a unit, which others can't walk into.</summary>
    public static IEnumerable<Face> Character3D(BaseUnit unit)
    {
        var up = Vector3.UnitY * unit.modelHeight;
        for (var i = 0; i < Meridians; i++) yield return new Face(At(i), At(i + 1), At(i + 1) + up, At(i) + up);

        Vector3 At(int meridian) => unit.LocalPosition + Angles.Direction(360f * meridian / Meridians) * unit.BodyRadius;
    }

    /// <summary>An obstacle for walkers is flat: a circle or a rectangle on the ground.</summary>
    public static IEnumerable<Face> Flat(Mox.Manager.Collision.Obstacle bar)
    {
        var (middle, yaw) = (bar.Transform.Position with { Y = AboveGround }, bar.Transform.EulerAngles.Y);
        if (bar.Radius <= 0) return [new Face(Corner(-1, -1), Corner(-1, 1), Corner(1, 1), Corner(1, -1))];
        return Enumerable.Range(0, Meridians).Select(i => new Face(At(i), At(i + 1), At(i + 1), At(i)));

        Vector3 Corner(int x, int z) => middle + Angles.Direction(yaw + 90) * (x * bar.Size.X / 2) + Angles.Direction(yaw) * (z * bar.Size.Y / 2);
        Vector3 At(int meridian) => middle + Angles.Direction(360f * meridian / Meridians) * bar.Radius;
    }

    static IEnumerable<Face> Mesh3D(MeshCollider collider, Mesh shape)
    {
        for (var i = 0; i + 2 < shape.Indices.Length; i += 3) yield return new Face(Corner(i), Corner(i + 1), Corner(i + 2), Corner(i + 2));

        Vector3 Corner(int index) => collider.Transform.ToWorld(collider.Center + shape.Positions[shape.Indices[index]]);
    }

    /// <param name="corner">Returns the position of a corner in the world. Its argument is 1 or -1 along each axis.</param>
    public static IEnumerable<Face> Box3D(Func<Vector3, Vector3> corner)
    {
        foreach (var normal in (Vector3[])[Vector3.UnitX, Vector3.UnitY, Vector3.UnitZ, -Vector3.UnitX, -Vector3.UnitY, -Vector3.UnitZ])
        {
            Vector3 u = Next(normal), v = Next(u);
            yield return new Face(corner(normal - u - v), corner(normal - u + v), corner(normal + u + v), corner(normal + u - v));
        }
    }

    /// <summary>The faces of a capsule: two half spheres, as far apart as its height requires. A sphere is a capsule without height.</summary>
    static IEnumerable<Face> Capsule3D(Collider collider, Vector3 axis, float radius, float height)
    {
        var (middle, offset) = (collider.Transform.ToWorld(collider.Center), Math.Max(0, height / 2 - radius));
        for (var i = 0; i < Meridians; i++)
        {
            for (var band = 0; band < Bands; band++) yield return Between(i, band, band < Bands / 2 ? offset : -offset, band + 1, band < Bands / 2 ? offset : -offset);
            if (offset > 0) yield return Between(i, Bands / 2, offset, Bands / 2, -offset);
        }

        Face Between(int i, int upper, float upperShift, int lower, float lowerShift) =>
            new(At(i, upper, upperShift), At(i + 1, upper, upperShift), At(i + 1, lower, lowerShift), At(i, lower, lowerShift));

        Vector3 At(int meridian, int ring, float shift)
        {
            var (around, down) = (MathF.SinCos(MathF.Tau * meridian / Meridians), MathF.SinCos(MathF.PI * ring / Bands));
            var way = (Next(axis) * around.Cos + Next(Next(axis)) * around.Sin) * down.Sin + axis * down.Cos;
            return middle + collider.Transform.ToWorldDirection(way * radius + axis * shift);
        }
    }

    /// <summary>The axis after this one: y after x, z after y, x after z.</summary>
    static Vector3 Next(Vector3 axis) => new(axis.Z, axis.X, axis.Y);
}

/// <summary>Draws the faces and outlines of one frame, as a mesh in the world.</summary>
sealed class Display
{
    public const float ALPHA_DEFAULT_EDGE = 1, ALPHA_DEFAULT_FACE = 0.2f;
    internal const string Shader = "ColliderView", HiddenShader = "ColliderViewNoDepth";
    /// <summary>Half the width of a line, in metres.</summary>
    const float Thickness = 0.006f;
    /// <summary>With its outline, a face has 30 corners, and a mesh can hold 65,535.</summary>
    const int MostFaces = 2000;

    readonly Material material = new(Shader), materialNoDepthTest = new(HiddenShader);
    readonly MeshRenderer renderer;
    readonly Camera camera;
    MeshBuilder builder = new();
    int count;

    public Display(Camera camera)
    {
        this.camera = camera;
        var holder = new SceneObject(Shader);
        holder.KeepAcrossScenes();
        renderer = holder.AddComponent<MeshRenderer>();
    }

    public void Add(IEnumerable<Face> faces, Color edge, Color fill)
    {
        foreach (var (a, b, c, d) in faces)
        {
            if (++count > MostFaces) return;
            builder.Color = fill;
            if (fill.A > 0) builder.Quad(a, b, c, d);
            builder.Color = edge;
            if (edge.A <= 0) continue;
            Line(a, b);
            Line(b, c);
            Line(c, d);
            Line(d, a);
        }
    }

    void Line(Vector3 from, Vector3 to)
    {
        var aside = Vector3.Cross(to - from, camera.Transform.Forward);
        if (aside.LengthSquared() < 1e-10f) return;
        aside = Vector3.Normalize(aside) * Thickness;
        builder.Quad(from - aside, from + aside, to + aside, to - aside);
    }

    /// <summary>Shows the faces that have been added since the last call. With NoDepthTest, a second material draws hidden faces as well.</summary>
    public void Show(Options options)
    {
        renderer.Mesh = builder.Build(Shader);
        renderer.SharedMaterials = options == Options.NoDepthTest ? [material, materialNoDepthTest] : [material];
        (builder, count) = (new MeshBuilder(), 0);
    }

    public void Destroy() => renderer.OrNull()?.Object.DestroyNow();
}
