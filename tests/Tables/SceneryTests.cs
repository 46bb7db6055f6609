/*
 * Runs ModelStep and SceneStep on small JSON sources in a temporary folder and checks what they
 * pack or which faults they report. xUnit makes a new instance for each test case, so each gets
 * its own folder with the palette and the lawn, and Dispose deletes it with the output inside. A
 * test writes its further sources first, then runs the steps, then reads the results through
 * Packed or job.Faults.
 */
using System;
using System.Buffers.Binary;
using System.IO;
using System.IO.Compression;
using System.Linq;
using System.Numerics;
using System.Text.Json.Nodes;
using Nerrin.World;
using Nerrin.World.Models;
using Nerrin.World.Scenes;
using SharpGLTF.Schema2;
using Xunit;

namespace Nerrin.Tables.Tests;

/// <summary>Packs a lawn of 40 by 40 m with a round pond in the middle.</summary>
public sealed class SceneryTests : IDisposable
{
    /// <summary>
    /// Must match the 6 in the pond's patch, which the constructor writes to lawn.json.
    /// </summary>
    const float PondRadius = 6;

    readonly string folder = Directory.CreateTempSubdirectory("nerrin-scenery-").FullName;
    readonly Job job;

    public SceneryTests()
    {
        job = new Job(folder, schema: "", Path.Combine(folder, "packed"));
        // Neither green has any blue in it, so a corner with some blue belongs to the pond.
        Write("models/palette.json", """{ "grass": "00ff00", "grass light": "00ff00" }""");
        Write("models/lawn.json", """
            { "ground": { "size": [40, 40, 1], "areas": { "pond": { "patches": [[0, 0, 6]], "fray": [0, 1], "bare": true, "bands": { "0000ff": 0 } } } } }
            """);
    }

    public void Dispose() => Directory.Delete(folder, recursive: true);

    void Write(string name, string text)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.Combine(folder, name))!);
        File.WriteAllText(Path.Combine(folder, name), text);
    }

    byte[] Packed(string path) => File.ReadAllBytes(Path.Combine(job.Output, AssetStep.Packed(path)));

    [Fact]
    public void The_edge_of_an_area_does_not_follow_the_grid()
    {
        ModelStep.Run(job);
        // Sorts the corners by colour, blue under true, and keeps their distance from the middle.
        // The farthest blue corner and the nearest green one must both lie within 0.1 m of 6,
        // which pins the edge from both sides.
        var corners = ModelRoot.ParseGLB(Packed("Res/Models/lawn.glb")).LogicalMeshes.Select(mesh => mesh.Primitives[0])
            .SelectMany(p => p.GetVertexAccessor("POSITION").AsVector3Array().Zip(p.GetVertexAccessor("COLOR_0").AsColorArray()))
            .ToLookup(corner => corner.Second.Z > 0, corner => corner.First.Length());
        Assert.Equal(PondRadius, corners[true].Max(), 0.1f);
        Assert.Equal(PondRadius, corners[false].Min(), 0.1f);
    }

    /// <summary>
    /// Each row breaks one rule in the object Faulty. The object Sound has already taken roomId 1,
    /// and it shows that an event may share its object with a room.
    /// </summary>
    [Theory]
    [InlineData("""{ "type": "EnemySpawnEvent" }""", "there is no script 'Mox/Utils/ZrTool/EnemySpawnEvent.lua'")]
    [InlineData("""{ "type": "DoorEvent" }, { "type": "DoorEvent" }""", "each event needs an object of its own")]
    [InlineData("""{ "type": "SceneRoom", "roomId": 1 }""", "another room has the same roomId")]
    public void A_mistake_in_a_level_is_reported_with_its_object(string components, string fault)
    {
        Write("scripts/Mox/Utils/ZrTool/DoorEvent.lua", "");
        Write("scenes/level.json", $$"""
            { "name": "Level", "components": [ { "type": "SceneConfigInfo" } ], "children": [
              { "name": "Sound", "components": [ { "type": "SceneRoom", "roomId": 1 }, { "type": "DoorEvent" } ] },
              { "name": "Faulty", "components": [ {{components}} ] } ] }
            """);
        SceneStep.Run(job);
        Assert.Contains($"'/Level/Faulty': {fault}", Assert.Single(job.Faults));
    }

    [Fact]
    public void Scattered_things_keep_off_bare_ground_and_off_placed_things_unless_they_belong_there()
    {
        Write("scenes/park.json", """
            { "ground": "lawn", "scatter": [
              { "of": ["tent"], "at": [[12, 0]], "room": 5 },
              { "of": ["tree"], "count": 150, "room": 1 },
              { "of": ["reeds"], "count": 10, "on": "pond", "inside": [0, 1] } ] }
            """);
        SceneStep.Run(job);
        var places = JsonNode.Parse(Packed("Res/Scenes/park/scene/park.scene"))!["children"]!.AsArray()
            .ToLookup(o => (string)o!["name"]!, o => new Vector2((float)o!["position"]![0]!, (float)o["position"]![2]!));
        // Assert.All passes on an empty list, so the counts must be checked as well.
        Assert.Equal((150, 10), (places["tree"].Count(), places["reeds"].Count()));
        // Trees keep their own room of 1 m from the pond's edge, but 5 m from the tent, whose room
        // is larger. The 0.01 is slack.
        Assert.All(places["tree"], at => Assert.True(at.Length() > PondRadius + 0.99f && Vector2.Distance(at, places["tent"].Single()) > 4.99f));
        // Reeds are asked for on the pond, 0 to 1 m inside its edge, so 5 to 6 m from the middle.
        Assert.All(places["reeds"], at => Assert.InRange(at.Length(), PondRadius - 1.01f, PondRadius + 0.01f));
    }

    [Fact]
    public void A_border_puts_no_stake_inside_a_rock()
    {
        Write("scenes/field.json", """{ "ground": "lawn", "scatter": [ { "of": ["rock"], "at": [[15, 8]], "solid": 2.5 }, { "of": ["stake"], "border": [15, 2] } ] }""");
        SceneStep.Run(job);
        var stakes = JsonNode.Parse(Packed("Res/Scenes/field/scene/field.scene"))!["children"]!.AsArray().Where(o => (string)o!["name"]! == "stake");
        // Stakes stand 2 m apart along x 15. Those at z 6, 8 and 10 are left out, being within 2.5
        // m of the rock at z 8, while 4 and 12 are 4 m away and stay.
        Assert.Equal([-14, -12, -10, -8, -6, -4, -2, 0, 2, 4, 12, 14], stakes.Where(o => (float)o!["position"]![0]! == 15).Select(o => (int)o!["position"]![2]!).Order());
    }

    [Fact]
    public void Scenery_casts_soft_shade_on_the_ground_around_it()
    {
        Write("models/block.json", """{ "parts": { "block": [ { "box": [0, 1, 0, 4, 2, 4], "color": "grass" } ] } }""");
        Write("scenes/yard.json", """
            { "ground": "lawn", "children": [ { "name": "Ground", "template": "Res/Models/lawn.glb" } ], "scatter": [ { "of": ["block"], "at": [[10, -12]] } ] }
            """);
        SceneStep.Run(job);
        var shade = JsonNode.Parse(Packed("Res/Scenes/yard/scene/yard.scene"))!["children"]![0]!["components"]![0]!;
        var (side, png) = ((float)shade["side"]!, Packed((string)shade["map"]!));
        // In a PNG the width is at byte 16, after the signature and the head of the first chunk,
        // and the compressed rows follow the letters IDAT. This needs all rows in a single chunk.
        var (width, data) = (BinaryPrimitives.ReadInt32BigEndian(png.AsSpan(16)), png.AsSpan().IndexOf("IDAT"u8) + 4);
        using var rows = new ZLibStream(new MemoryStream(png, data, png.Length - data), CompressionMode.Decompress);
        // A row is one filter byte and then four bytes a pixel, and the image is square. At reads
        // the bytes as they stand, which needs rows with filter 0.
        var pixels = new byte[width * (1 + width * 4)];
        rows.ReadExactly(pixels);
        // Walks from the middle of the block at x 10 to x -5: full shade under the block, part
        // shade close to it, none at 15 m and no increase on the way.
        float[] along = [0, 2.3f, 3, 5, 15];
        var depths = along.Select(away => At(10 - away, -12)).ToArray();
        Assert.Equal((255, 0), (depths[0], depths[^1]));
        Assert.InRange(depths[1], 80, 254);
        Assert.Equal(depths.OrderDescending(), depths);

        // The point (0, 0) is in the middle of the map; z grows towards the first row and x
        // towards the last column.
        int At(float x, float z) => pixels[(int)((0.5f - z / side) * width) * (1 + width * 4) + 1 + (int)((0.5f + x / side) * width) * 4];
    }

    [Fact]
    public void A_ditch_lies_between_level_banks_and_is_fenced_off_except_where_two_of_its_lines_meet()
    {
        Write("models/moat.json", """
            { "ground": { "size": [40, 40, 2], "areas": { "ditch": { "solid": true, "fray": [0, 1], "heights": [[0, 0], [0.5, -1]],
              "bands": { "0000ff": 0 }, "lines": [[3, -30, 0, -1.5, 0], [3, 1.5, 0, 30, 0]] } } } }
            """);
        Write("scenes/moat.json", """{ "ground": "moat" }""");
        ModelStep.Run(job);
        SceneStep.Run(job);

        var corners = ModelRoot.ParseGLB(Packed("Res/Models/moat.glb")).LogicalMeshes
            .SelectMany(mesh => mesh.Primitives[0].GetVertexAccessor("POSITION").AsVector3Array()).ToList();
        // Both lines run along z 0 and reach 3 m to each side, so the ground is level beyond 3.1
        // and at full depth within 1.9, even between the ends of the lines.
        Assert.All(corners.Where(at => MathF.Abs(at.Z) > 3.1f), at => Assert.Equal(0, at.Y, 0.01f));
        Assert.All(corners.Where(at => MathF.Abs(at.Z) < 1.9f), at => Assert.Equal(-1, at.Y, 0.01f));

        var fences = JsonNode.Parse(Packed("Res/Scenes/moat/scene/moat.scene"))!["children"]!.AsArray();
        Assert.All(fences, fence => Assert.Equal((90, 6), ((int)fence!["rotation"]![1]!, (int)fence["components"]![0]!["size"]![0]!)));
        // The lines end at x -1.5 and 1.5, so of the whole metres just -1, 0 and 1 may lack a
        // fence.
        Assert.Equal([-1, 0, 1], Enumerable.Range(-20, 41).Where(x => !fences.Any(fence => Covers(fence!, x))));

        // The fences are turned by 90 degrees, so the second number of their size is the length
        // along x.
        static bool Covers(JsonNode fence, int x) => MathF.Abs((float)fence["position"]![0]! - x) < (float)fence["components"]![0]!["size"]![1]! / 2;
    }

    [Theory]
    [InlineData("models/x.json", """{ "parts": { "lid": [ { "color": "grass" } ] } }""", "part 'lid': a form needs")]
    [InlineData("models/x.json", """{ "parts": { "lid": [ { "blob": [0, 0, 0, 1], "color": "mauve" } ] } }""", "'mauve' is neither")]
    [InlineData("models/x.json", """{ "based": "nothing" }""", "nothing.json")]
    [InlineData("scenes/x.json", """{ "ground": "lawn", "scatter": [ { "of": ["a"], "count": 1, "on": "lake" } ] }""", "no area 'lake'")]
    [InlineData("models/x.json", """{ "ground": { "areas": { "foam": { "in": "sea" } } } }""", "the area 'sea' must come before")]
    [InlineData("scenes/x.json", """{ "ground": "nothing" }""", "nothing.json")]
    public void A_mistake_is_reported_with_its_file(string file, string text, string expected)
    {
        // Both steps run for every row, and Assert.Single also makes sure that the step without an
        // x.json adds no fault.
        Write(file, text);
        ModelStep.Run(job);
        SceneStep.Run(job);
        Assert.Contains("x.json(", Assert.Single(job.Faults));
        Assert.Contains(expected, job.Faults[0]);
    }
}
