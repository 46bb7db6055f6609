namespace Nerrin.Engine;

/// <summary>The nodes of a model that are moved by clips or turns, each with its pose at rest.</summary>
sealed class BoneList(Transform root)
{
    readonly List<Bone> bones = [];
    readonly Dictionary<string, int> byPath = [];

    internal readonly record struct Bone(Transform Transform, Vector3 Position, Quaternion Rotation, Vector3 Scale);

    public int Count => bones.Count;
    public Bone this[int i] => bones[i];

    /// <summary>
    /// Adds a node and returns its number; -1 if the model has no such node. If the model is nested differently from the clip, the bone is found by name.
    /// </summary>
    public int Add(string path)
    {
        if (byPath.TryGetValue(path, out var known)) return known;
        var node = path == "" ? root : root.FindChild(path) ?? Search(root, path[(path.LastIndexOf('/') + 1)..]);
        return byPath[path] = node == null ? -1 : Add(node);
    }

    public int Add(Transform node)
    {
        for (var i = 0; i < bones.Count; i++) if (bones[i].Transform == node) return i;
        bones.Add(new Bone(node, node.LocalPosition, node.LocalRotation, node.LocalScale));
        return bones.Count - 1;
    }

    static Transform? Search(Transform below, string name)
    {
        foreach (var child in below.Children)
            if ((child.Name == name ? child : Search(child, name)) is { } found) return found;
        return null;
    }
}
