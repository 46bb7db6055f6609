using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using System.Numerics;

namespace Nerrin.World.Models;

/// <summary>The bones of a recipe. None of them is rotated at rest, so a key of 0 degrees stands for the rest pose.</summary>
public sealed class Skeleton
{
    public readonly List<(string Name, int Parent, Vector3 At)> Bones = [];
    readonly Dictionary<string, int> byName = [];
    readonly Vector3[] ends;

    public Skeleton(Recipe recipe, string place)
    {
        foreach (var (name, bone) in recipe.Bones)
        {
            var parent = bone.Parent == "" ? -1 : byName.TryGetValue(bone.Parent, out var p) ? p
                : throw new InvalidDataException($"{place}: the bone '{name}' belongs to '{bone.Parent}', which must come before it");
            byName[name] = Bones.Count;
            Bones.Add((name, parent, new Vector3(bone.At[0], bone.At[1], bone.At[2])));
        }
        // A bone extends to the midpoint of its children; the last of a chain is a point.
        ends = Bones.Select((b, i) => Bones.Where(c => c.Parent == i).Select(c => c.At).DefaultIfEmpty(b.At).Aggregate((x, y) => x + y)
            / Math.Max(1, Bones.Count(c => c.Parent == i))).ToArray();
    }

    public int Find(string name, string place) =>
        byName.TryGetValue(name, out var i) ? i : throw new InvalidDataException($"{place}: there is no bone '{name}'");

    /// <summary>The bones that move a point, up to four, and how strongly each does. Near the joint of two bones the point follows both.</summary>
    public (Vector4 Bones, Vector4 Weights) Weigh(Vector3 point, string[]? names, string place)
    {
        if (names == null || names.Length == 0) throw new InvalidDataException($"{place}: every form of a model with bones must name one");
        var near = names.Select(n => Find(n, place))
            .Select(i => (Bone: i, Share: 1f / (MathF.Pow(Distance(point, Bones[i].At, ends[i]), 4) + 1e-7f)))
            .OrderByDescending(x => x.Share).Take(4).ToArray();
        Span<float> bones = stackalloc float[4], weights = stackalloc float[4];
        var sum = near.Sum(n => n.Share);
        for (var i = 0; i < near.Length; i++) (bones[i], weights[i]) = (near[i].Bone, near[i].Share / sum);
        return (new Vector4(bones), new Vector4(weights));
    }

    static float Distance(Vector3 p, Vector3 a, Vector3 b)
    {
        var along = b - a;
        var t = along.LengthSquared() < 1e-9f ? 0 : Math.Clamp(Vector3.Dot(p - a, along) / along.LengthSquared(), 0, 1);
        return Vector3.Distance(p, a + along * t);
    }
}
