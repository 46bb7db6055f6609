using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using System.Numerics;
using System.Text.Json.Nodes;

namespace Nerrin.World.Models;

/// <summary>An image of a place for the mini-map, as ordered by a row of the table of scenes.</summary>
/// <param name="Scene">The name of the scene's file.</param>
/// <param name="Scale">How many pixels make up a metre.</param>
/// <param name="Field">The side of the square that heroes can walk in, in metres.</param>
sealed record MapOrder(string Scene, uint Picture, float Scale, Vector2 Middle, float Field)
{
    public static IEnumerable<MapOrder> In(PackedTable scenes) =>
        from row in scenes.Rows
        where scenes.Cell(row, "MiniMapPic") is uint[] { Length: > 0 } && scenes.Cell(row, "SceneFileClient") is string
        let picture = ((uint[])scenes.Cell(row, "MiniMapPic")!)[0]
        let middle = scenes.Cell(row, "MiniMapPos") is int[] and [var x, var z] ? new Vector2(x, z) : Vector2.Zero
        select new MapOrder((string)scenes.Cell(row, "SceneFileClient")!, picture, scenes.Cell(row, "MiniMapScale") as float? ?? 1, middle, scenes.Cell(row, "FieldEdge") as uint? ?? 0);
}

/// <summary>Draws places from above for the mini-map: their ground and everything on it, in quiet colours that signs stand out from.</summary>
sealed class Cartographer(Job job, Scenery scenery)
{
    /// <summary>How much land the image shows around the field, in metres: as much as the mini-map shows on each side of the hero.</summary>
    const float Around = 24;

    /// <summary>Turns models so that the viewer, who looks along +z, sees them from above with north at the top.</summary>
    static readonly Matrix4x4 fromAbove = Matrix4x4.CreateRotationX(-MathF.PI / 2);

    /// <summary>Over how many metres it gets dark beyond the field, and how dark.</summary>
    const float Dusk = 0.7f, Dark = 0.6f;
    /// <summary>Over how many metres the image fades out.</summary>
    const float Haze = 8;
    /// <summary>How much of their saturation and brightness things keep.</summary>
    const float Vivid = 0.78f, Bright = 0.86f;
    static readonly Vector3 night = new(0.09f, 0.13f, 0.22f), grey = new(0.3f, 0.59f, 0.11f);

    readonly Shelf shelf = new(job, "Models");

    public void Draw(string name, JsonObject scene, string ground)
    {
        foreach (var order in job.Maps.Where(order => order.Scene == name).DistinctBy(order => order.Picture))
        {
            var things = scenery.Things(scene, fromAbove).ToList();
            var sources = things.Select(thing => thing.Model).Append(ground).Append("palette").Distinct().Select(scenery.FileOf);
            var made = shelf.Take($"map {order.Picture}", sources, () => new() { ["png"] = Picture(order, ground, things) },
                $"{order}{string.Concat(things)}");
            job.Write(AssetStep.Packed($"Res/Textures/UI/Content/MiniMap/Map/{order.Picture}.png"), made["png"]);
        }
    }

    byte[] Picture(MapOrder order, string ground, List<(string Model, Matrix4x4 Place)> things)
    {
        var side = order.Field + 2 * Around;
        var pixels = (int)(side * order.Scale);
        var recipe = Recipe.Read(scenery.FileOf(ground), scenery.Palette());
        var land = new GroundMesh(recipe.Ground!, color => recipe.Paint(color, ground)).Tiles().Select(tile => (tile.Solid, fromAbove));
        var standing = from thing in things
                       let model = scenery.SolidOf(thing.Model)
                       where model.Solid != null
                       select (model.Solid, Matrix4x4.CreateScale(model.Scale) * thing.Place);
        var seen = Sketch.Sample(land.Concat(standing), (order.Middle, side), pixels);
        return Sketch.Png(pixels, (x, y) =>
        {
            var at = new Vector2(x + 0.5f, pixels - y - 0.5f) / order.Scale - new Vector2(side / 2);
            var beyond = MathF.Max(MathF.Abs(at.X), MathF.Abs(at.Y)) - order.Field / 2;
            return new Vector4(Toned(seen(x, y), Math.Clamp(beyond / Dusk, 0, 1)), Math.Clamp((Around - beyond) / Haze, 0, 1));
        });
    }

    /// <summary>The colour on the map: paler and darker than in the place, so that signs stand out, and much darker where nobody can walk.</summary>
    static Vector3 Toned(Vector4 seen, float beyond)
    {
        var color = Vector3.Lerp(night, seen.AsVector3(), seen.W);
        color = Vector3.Lerp(new(Vector3.Dot(color, grey)), color, Vivid) * Bright;
        return Vector3.Lerp(color, Vector3.Lerp(color, night, Dark), beyond);
    }
}
