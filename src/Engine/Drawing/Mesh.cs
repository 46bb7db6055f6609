namespace Nerrin.Engine;

/// <summary>Triangles in game space, clockwise seen from the front. Change the arrays, then call <see cref="Changed"/>.</summary>
public sealed partial class Mesh : EngineObject
{
    public Vector3[] Positions = [];
    public Vector3[] Normals = [];
    /// <summary>The texture coordinates of each vertex; (0, 0) is the texture's lower left corner.</summary>
    public Vector2[] Uv = [], Uv2 = [];
    public Color[] Colors = [];
    public ushort[] Indices = [];
    /// <summary>First index and number of indices of each part that has a material of its own. Empty when the whole mesh is one part.</summary>
    public (int First, int Count)[] Parts = [];
    /// <summary>The four bones that move each vertex, and how strongly each does. Empty for a mesh without bones.</summary>
    public byte[] BoneIndices = [];
    public float[] BoneWeights = [];

    public Bounds Bounds { get; private set; }
    internal int Version { get; private set; }
    internal readonly GpuMesh OnCard = new();

    /// <summary>The same mesh with different second coordinates.</summary>
    public Mesh WithUv2(Vector2[] points)
    {
        var copy = new Mesh
        {
            Name = Name, Positions = Positions, Normals = Normals, Uv = Uv, Colors = Colors, Indices = Indices, Parts = Parts, BoneIndices = BoneIndices, BoneWeights = BoneWeights,
            Uv2 = points,
        };
        copy.Changed();
        return copy;
    }

    public void Changed()
    {
        Version++;
        Bounds = Bounds.Around(Positions);
    }
}
