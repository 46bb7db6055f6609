using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using System.Numerics;
using Nerrin.World.Panels;

namespace Nerrin.World.Models;

/// <summary>Images of a model for the interface: all of it, seen from above and from the side, and its face if it has a bone "head".</summary>
static class Icons
{
    const int ThingPixels = 128, FigurePixels = 256;
    /// <summary>A model that is this many times as high as it is wide, such as a sword, is drawn at an angle, so that it fills the square.</summary>
    const float Slender = 2.2f;

    public static IEnumerable<(string Folder, byte[] Png)> Of(Recipe recipe, string place)
    {
        if (recipe.Ground != null) yield break;
        var solid = new Solid();
        var head = new Solid();
        foreach (var (name, shapes) in recipe.Parts.Where(part => !recipe.Dyed.ContainsKey(part.Key)))
            foreach (var shape in shapes.Concat(shapes.Where(s => s.Mirror).Select(s => s.Mirrored())).Where(s => s.Disc == null))
            {
                solid.Add(shape, recipe, null, $"{place}: part '{name}'");
                if (shape.Bones is ["head"]) head.Add(shape, recipe, null, place);
            }
        if (solid.Positions.Count == 0) yield break;

        var isFigure = head.Positions.Count > 0;
        var turn = Turn(recipe.IconTurn ?? (isFigure ? [25, 10] : IsSlender(solid) ? [70, 10, 45] : [35, 28]));
        yield return ("Icons", Sketch.Draw(solid, turn, Frame(solid, turn, 1.08f), isFigure ? FigurePixels : ThingPixels));
        if (!isFigure) yield break;
        turn = Turn([20, 6]);
        var (middle, side) = Frame(head, turn, 1.4f);
        var portrait = Sketch.Draw(solid, turn, (middle - new Vector2(0, side * 0.08f), side), FigurePixels, round: true);
        yield return ("Portraits", portrait);
        // Dialogues look for the speaker's head in this folder.
        yield return ("Textures/UI/HeadImage", portrait);
    }

    static bool IsSlender(Solid solid)
    {
        var size = solid.Positions.Aggregate(Vector3.Max) - solid.Positions.Aggregate(Vector3.Min);
        return size.Y > Slender * Math.Max(size.X, size.Z);
    }

    /// <summary>How the model is turned for its image. Models look along +z and so does the viewer, so half a turn is added to make them face him.</summary>
    static Matrix4x4 Turn(float[] degrees) =>
        Matrix4x4.CreateRotationY(float.DegreesToRadians(180 - degrees[0]))
        * Matrix4x4.CreateRotationX(float.DegreesToRadians(-degrees.ElementAtOrDefault(1)))
        * Matrix4x4.CreateRotationZ(float.DegreesToRadians(-degrees.ElementAtOrDefault(2)));

    static (Vector2 Middle, float Side) Frame(Solid solid, Matrix4x4 turn, float air)
    {
        var points = solid.Positions.ConvertAll(p => Vector3.Transform(p, turn).AsVector2());
        var (min, max) = (points.Aggregate(Vector2.Min), points.Aggregate(Vector2.Max));
        return ((min + max) / 2, Math.Max(max.X - min.X, max.Y - min.Y) * air);
    }

    static readonly (string Table, string Column)[] modelColumns = [("Item", "Icon"), ("Buff", "Icon"), ("PetTask", "TaskIcon")];
    static readonly string[] signColumns = ["OpIcon", "GatherIcon", "CDIcon"];

    /// <summary>Checks the icons that tables name: a row's icon must be the image of a model, and the icon for using a thing must be on the common sheet.</summary>
    public static void Check(Job job, HashSet<string> models)
    {
        // If a table can't be read, that has already been reported.
        if (job.Faults.Count > 0) return;
        foreach (var (table, column) in modelColumns)
            foreach (var icon in Cells(table, column).Where(icon => !models.Contains(icon.Word)))
                job.Fault(icon.File, icon.Line, $"{column} names a recipe in world/models; there is no '{icon.Word}'");
        PanelStep.Guarded(job, () =>
        {
            var signs = Sprites.Read(job);
            foreach (var column in signColumns)
                foreach (var icon in Cells(null, column).Where(icon => signs[icon.Word] == null))
                    job.Fault(icon.File, icon.Line, $"{column} names a sign of world/assets/{Sprites.Sheet}; there is no '{icon.Word}'");
        });

        // A file holds either the rows of the table that it is named after, or those of several tables.
        IEnumerable<Node> Cells(string? table, string column) => job.Files("tables", "*.json")
            .Select(file => table == null || Path.GetFileName(file).StartsWith(table + ".", StringComparison.Ordinal) ? Node.Read(file) : Node.Read(file)[table])
            .SelectMany(rows => rows?.All() ?? []).Select(row => row[column]).OfType<Node>().Where(cell => cell.IsSet);
    }
}
