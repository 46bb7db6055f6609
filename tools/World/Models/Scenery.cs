/*
 * Flattens the tree of a scene into models with their places, and builds the triangles of a model
 * from its recipe. Things walks the nodes; SolidOf reads and builds a model when first asked and
 * keeps it, so one that stands in many places is built once. The kept solids are in a plain
 * dictionary without a lock, so SolidOf must not be called from several threads at a time.
 */
using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using System.Numerics;
using System.Text.Json.Nodes;

namespace Nerrin.World.Models;

/// <summary>Everything in scenes, as triangles.</summary>
sealed class Scenery(Job job)
{
    readonly string models = Path.Combine(job.Source, "models");
    readonly Dictionary<string, (Solid? Solid, float Scale, bool CastsShadow)> solids = [];

    public string FileOf(string model) => Path.Combine(models, model + ".json");

    /// <summary>The models in the scene, except those that belong to only one of its stages.</summary>
    public IEnumerable<(string Model, Matrix4x4 Place)> Things(JsonNode node, Matrix4x4 parent)
    {
        // Such a node is left out with everything below it.
        if ((string?)node["name"] == "NewSceneConfig" || (bool?)node["active"] == false) yield break;
        // The leftmost matrix acts first, the parent's last: a child at x = 1 under a node at x =
        // 2 with scale 2 ends up at 1 * 2 + 2 = 4. A scale that isn't a single value counts as 1.
        var place = Matrix4x4.CreateScale(node["scale"] is JsonValue scale ? Number(scale) : 1)
            * Matrix4x4.CreateRotationY(float.DegreesToRadians(Number(node["rotation"]?[1])))
            * Matrix4x4.CreateTranslation(Number(node["position"]?[0]), Number(node["position"]?[1]), Number(node["position"]?[2])) * parent;
        var template = (string?)node["template"] ?? "";
        var model = Path.GetFileNameWithoutExtension(template);
        if (template.EndsWith(".glb", StringComparison.Ordinal) && File.Exists(FileOf(model))) yield return (model, place);
        foreach (var child in node["children"]?.AsArray() ?? [])
            foreach (var thing in Things(child!, place)) yield return thing;
    }

    // The number may come from a file or from the class Gardener, with or without decimals.
    static float Number(JsonNode? value) => value == null ? 0 : float.Parse(value.ToJsonString(), System.Globalization.CultureInfo.InvariantCulture);

    public Dictionary<string, string> Palette() => Recipe.ReadPalette(FileOf("palette"));

    /// <summary>
    /// The scale is only returned, not applied to the solid, so callers must apply it. Solid is
    /// null if the recipe gives no triangles, for example if it has only discs.
    /// </summary>
    public (Solid? Solid, float Scale, bool CastsShadow) SolidOf(string model)
    {
        if (solids.TryGetValue(model, out var known)) return known;
        var (recipe, solid) = (Recipe.Read(FileOf(model), Palette()), new Solid());
        foreach (var shape in recipe.Parts.Values.SelectMany(shapes => shapes).Where(shape => shape.Disc == null))
            foreach (var one in shape.Mirror ? [shape, shape.Mirrored()] : (Shape[])[shape]) solid.Add(one, recipe, null, model);
        return solids[model] = (solid.Positions.Count > 0 ? solid : null, recipe.Scale, recipe.CastsShadow);
    }
}
