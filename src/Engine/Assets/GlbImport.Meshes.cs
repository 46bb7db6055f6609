/*
 * Turns a model's meshes, materials and textures into the engine's own. MeshOf joins the
 * primitives of a source mesh into one mesh: for each it appends the indices, lets Fill copy the
 * vertices to their offset, and then calls Flat if normals are missing, which needs both.
 * MaterialOf supplies the materials in the order of the primitives, with pictures from TextureOf.
 * Two dictionaries keep the results as long as the Builder lives, so nodes that use the same mesh
 * or material share one object.
 */
using System.Linq;
using SharpGLTF.Schema2;

namespace Nerrin.Engine;

public static partial class GlbImport
{
    sealed partial class Builder
    {
        /// <summary>
        /// A null value records a mesh that was refused, so its error is logged once however many
        /// nodes use it.
        /// </summary>
        readonly Dictionary<SharpGLTF.Schema2.Mesh, (Mesh Mesh, Material[] Materials)?> meshes = [];
        readonly Dictionary<int, Material> materials = [];

        (Mesh Mesh, Material[] Materials)? MeshOf(SharpGLTF.Schema2.Mesh source)
        {
            if (meshes.TryGetValue(source, out var known)) return known;
            // Points and lines come before TRIANGLES in the enumeration and drop out here; strips
            // and fans come after it, and GetTriangleIndices unfolds them.
            var parts = source.Primitives
                .Where(p => p.DrawPrimitiveType >= PrimitiveType.TRIANGLES && p.VertexAccessors.ContainsKey("POSITION")).ToList();
            var count = parts.Sum(p => p.VertexAccessors["POSITION"].Count);
            // Indices are ushort and count through all parts together, so the highest one, 65535,
            // allows 65536 vertices in total, not per part.
            if (count is 0 or > ushort.MaxValue + 1)
            {
                Log.Error($"{name}: mesh '{source.Name}' has {count} vertices; it needs 1 to 65536");
                return meshes[source] = null;
            }
            var mesh = new Mesh { Name = source.Name ?? name, Positions = new Vector3[count], Normals = new Vector3[count] };
            if (Any("TEXCOORD_0")) mesh.Uv = new Vector2[count];
            if (Any("TEXCOORD_1")) mesh.Uv2 = new Vector2[count];
            // Fill overwrites the colours only for parts that have COLOR_0; the others stay white.
            if (Any("COLOR_0")) { mesh.Colors = new Color[count]; Array.Fill(mesh.Colors, Color.White); }
            if (Any("JOINTS_0")) (mesh.BoneIndices, mesh.BoneWeights) = (new byte[count * 4], new float[count * 4]);

            var indices = new List<ushort>();
            var ranges = new List<(int, int)>();
            var first = 0;
            foreach (var part in parts)
            {
                var from = indices.Count;
                // The corners of a triangle are counter-clockwise in files, and clockwise in meshes.
                foreach (var (a, b, c) in part.GetTriangleIndices())
                    indices.AddRange([(ushort)(a + first), (ushort)(c + first), (ushort)(b + first)]);
                ranges.Add((from, indices.Count - from));
                Fill(mesh, part, first);
                if (!part.VertexAccessors.ContainsKey("NORMAL")) Flat(mesh, indices, from);
                first += part.VertexAccessors["POSITION"].Count;
            }
            mesh.Indices = [.. indices];
            // Each range is the start and the number of a part's indices: parts of 2 and 3
            // triangles give (0, 6) and (6, 9).
            if (ranges.Count > 1) mesh.Parts = [.. ranges];
            mesh.Changed();
            return meshes[source] = (mesh, [.. parts.Select(p => MaterialOf(p.Material))]);

            bool Any(string what) => parts.Any(p => p.VertexAccessors.ContainsKey(what));
        }

        static void Fill(Mesh mesh, MeshPrimitive part, int first)
        {
            Copy("POSITION", a => a.AsVector3Array(), mesh.Positions, Mirrored);
            Copy("NORMAL", a => a.AsVector3Array(), mesh.Normals, Mirrored);
            Copy("TEXCOORD_0", a => a.AsVector2Array(), mesh.Uv, FromBelow);
            Copy("TEXCOORD_1", a => a.AsVector2Array(), mesh.Uv2, FromBelow);
            Copy("COLOR_0", a => a.AsColorArray(1), mesh.Colors, c => new Color(c.X, c.Y, c.Z, c.W));
            // MeshOf sizes this array only if some part has JOINTS_0. From then on, a part without
            // joints or weights ends the import, since nothing up to Load catches the exception.
            if (mesh.BoneIndices.Length == 0) return;
            if (part.GetVertexAccessor("JOINTS_0") is not { } joints || part.GetVertexAccessor("WEIGHTS_0") is not { } weights)
                throw new System.IO.InvalidDataException($"mesh '{mesh.Name}': only some parts have bones");
            var (j, w) = (joints.AsVector4Array(), weights.AsVector4Array());
            for (var i = 0; i < j.Count; i++)
            {
                // The weights are scaled to a sum of 1: (2, 1, 1, 0) becomes (0.5, 0.25, 0.25, 0).
                // If the sum is zero, the first joint gets the full weight, which avoids a
                // division by zero.
                var sum = Vector4.Dot(w[i], Vector4.One);
                for (var k = 0; k < 4; k++)
                {
                    mesh.BoneIndices[(first + i) * 4 + k] = (byte)j[i][k];
                    mesh.BoneWeights[(first + i) * 4 + k] = sum > 0 ? w[i][k] / sum : k == 0 ? 1 : 0;
                }
            }

            void Copy<TFrom, TTo>(string what, Func<Accessor, IReadOnlyList<TFrom>> read, TTo[] into, Func<TFrom, TTo> convert)
            {
                // An attribute that the part lacks leaves its stretch of the array as MeshOf made
                // it. If no part has it, MeshOf hasn't sized the array, and this return keeps it
                // untouched.
                if (part.GetVertexAccessor(what) is not { } accessor) return;
                var values = read(accessor);
                for (var i = 0; i < values.Count; i++) into[first + i] = convert(values[i]);
            }
        }

        /// <summary>Turns a texture coordinate of a file, measured from the upper left, into one of the game, measured from the lower left.</summary>
        static Vector2 FromBelow(Vector2 uv) => uv with { Y = 1 - uv.Y };

        /// <summary>Calculates normals for a part that has none.</summary>
        static void Flat(Mesh mesh, List<ushort> indices, int from)
        {
            for (var i = from; i < indices.Count; i += 3)
            {
                var (a, b, c) = (mesh.Positions[indices[i]], mesh.Positions[indices[i + 1]], mesh.Positions[indices[i + 2]]);
                // Positions are mirrored and corners clockwise by now: (0,0,0), (0,1,0), (1,0,0)
                // gives (0,0,-1). A triangle without area keeps a zero normal, as normalizing that
                // would give NaN.
                var normal = Vector3.Cross(b - a, c - a);
                if (normal.LengthSquared() > 0) normal = Vector3.Normalize(normal);
                for (var k = 0; k < 3; k++) mesh.Normals[indices[i + k]] = normal;
            }
        }

        /// <summary>How much of its surroundings pure metal reflects. More would hide its colour, and look strange on flat facets.</summary>
        const float MetalShine = 0.45f;

        Material MaterialOf(SharpGLTF.Schema2.Material? source)
        {
            // Real indices start at 0, so -1 is free for primitives without a material, which
            // share one.
            var key = source?.LogicalIndex ?? -1;
            if (materials.TryGetValue(key, out var known)) return known;
            // AddRenderer looks for exactly "Unlit", so blended unlit materials don't move to the
            // light queue.
            var unlit = source?.Alpha == AlphaMode.BLEND ? "UnlitAlpha" : "Unlit";
            var material = new Material(source is { Unlit: true } ? unlit : Shader, source?.Name ?? name);
            if (source?.FindChannel("BaseColor") is { } color)
            {
                var c = color.Color;
                material.Color = new Color(c.X, c.Y, c.Z, c.W);
                if (color.Texture?.PrimaryImage != null) material.MainTexture = TextureOf(color.Texture);
            }
            // A metallic factor of 0.6 sets 0.27; a factor of 0 or an unlit material leaves _Shine
            // unset.
            if (source is { Unlit: false } && source.FindChannel("MetallicRoughness") is { } surface && surface.GetFactor("MetallicFactor") is > 0 and var metal)
                material.Set("_Shine", metal * MetalShine);
            if (source?.Alpha == AlphaMode.BLEND) material.MakeTransparent();
            else if (source?.Alpha == AlphaMode.MASK)
            {
                material.Queue = Queues.CutOut;
                material.Set("_Cutoff", source.AlphaCutoff);
            }
            return materials[key] = material;
        }

        static Texture TextureOf(SharpGLTF.Schema2.Texture source)
        {
            var texture = Texture.Decode(source.PrimaryImage.Content.Content.Span, source.PrimaryImage.Name ?? "");
            // Only the horizontal wrap mode counts. Without a sampler both comparisons are with
            // null, so the texture repeats and is smooth.
            texture.Repeat = source.Sampler?.WrapS != TextureWrapMode.CLAMP_TO_EDGE;
            texture.Smooth = source.Sampler?.MagFilter != TextureInterpolationFilter.NEAREST;
            return texture;
        }
    }
}
