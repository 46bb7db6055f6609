/*
 * Checks how scenery gets its models, materials and light maps: references that hold a path until
 * they are rebuilt, regions, aiming markers, placeholders and the joining of meshes. Loading takes
 * several frames, so a test starts it with RebuildRef, LoadRegion or the like and then calls
 * Settle before it looks at the result. What a test does between those two calls happens while the
 * load is under way. The stage is set up anew for each test and disposed of after it.
 */
using JqClient.Engine;
using Mox.Engine;
using Nerrin.Client.Tests.Units;

namespace Nerrin.Client.Tests.Assets;

public sealed class ReferenceTests : IDisposable
{
    readonly Stage stage = new();

    public void Dispose() => stage.Dispose();

    static void Settle()
    {
        // Loads and coroutines need several rounds, and CoroutineMgr is moved on by hand here.
        for (var i = 0; i < 10; i++)
        {
            GameLoop.RunFrame(0.02f);
            PerformanceMgr.Instance.Reset(50);
            CoroutineMgr.Instance.Update();
        }
    }

    static MeshFilterRef Rock(float x = 0, params Material[] materials)
    {
        var rock = new SceneObject("rock");
        rock.Transform.Position = Vector3.UnitX * x;
        // Only the path is set; the mesh stays null until RebuildRef and Settle have run.
        var reference = rock.AddComponent<MeshFilterRef>();
        (reference.filter, reference.meshPath) = (rock.AddComponent<MeshRenderer>(), "Res/Models/rock.mesh");
        reference.filter.SharedMaterials = materials;
        return reference;
    }

    [Fact]
    public void Recorded_materials_replace_their_copies_and_a_record_without_a_picture_affects_only_itself()
    {
        Material stone = new("Lit", "stone"), done = new("Unlit", "done");
        // The first slot holds a copy of stone and the last a second material named done. There
        // are two records, so two materials are left.
        var rock = Rock(0, new Material("Lit", "stone (Instance)"), done, new Material("Lit", "done"));
        rock.shaderSlotArray =
        [
            new() { mat = stone, shaderName = "LitAlpha", renderQueue = 3001, texArray = [new() { name = "_MainTex" }], floatArray = [new() { name = "_Cutoff", value = 0.5f }] },
            new() { mat = done, shaderName = "Unlit", renderQueue = 7 },
        ];
        rock.RebuildRef(0);
        Settle();
        Assert.True(rock.IsLoadingDone);
        Assert.NotNull(rock.filter!.Mesh);
        Assert.Equal([stone, done], rock.filter.SharedMaterials);
        // Stone takes its shader, queue and cutoff from its record; done keeps the opaque queue,
        // although its record says 7.
        Assert.Equal(("LitAlpha", 3001, 0.5f, Queues.Opaque), (stone.Shader, stone.Queue, stone.GetFloat("_Cutoff"), done.Queue));
    }

    [Fact]
    public void A_reference_removed_while_loading_stays_away_and_loads_completely_when_asked_again()
    {
        var rock = Rock(0, new Material("Lit"));
        rock.RebuildRef(0);
        // No frame has run since the load was asked for, so its result must not set the mesh
        // afterwards.
        rock.RemoveRef();
        Settle();
        Assert.Null(rock.filter!.Mesh);

        rock.RebuildRef(0);
        Settle();
        Assert.NotNull(rock.filter.Mesh);
        Assert.Single(rock.filter.SharedMaterials);
    }

    [Fact]
    public void A_region_loads_what_is_within_its_radius_and_skips_what_is_gone()
    {
        // The radius is 40 and its edge is outside: 39.9 is loaded, 40 is not.
        MeshFilterRef gone = Rock(), near = Rock(39.9f), far = Rock(40);
        PhasedResourceMgr.Instance.Add([gone, near, far]);
        gone.Object.DestroyNow();
        // Filled inside the callback, to show what was loaded at that moment; the single entry
        // also shows that it was called once.
        List<(bool, bool)> whenTold = [];
        CoroutineMgr.Instance.StartCoroutine(PhasedResourceMgr.Instance.LoadRegion(Vector3.Zero, _ => whenTold.Add((near.filter!.Mesh != null, far.IsLoadingDone)), null, 40));
        Settle();
        Assert.Equal([(true, false)], whenTold);
    }

    [Fact]
    public void A_marker_is_complete_once_its_template_has_loaded()
    {
        var load = ResourceMgr.Instance.Load<SceneObject>("Res/Prefab/Projector/Projector1.prefab");
        Settle();
        var material = Assert.Single(((SceneObject)load.Resource!).Clone().GetComponentInChildren<Renderer>()!.SharedMaterials);
        Assert.Equal(("Marker", Queues.Transparent, 0.35f), (material.Shader, material.Queue, material.GetFloat("_Fill")));
    }

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    [InlineData(4)]
    [InlineData(5)]
    public void Each_way_of_aiming_has_a_marker(uint type)
    {
        var marker = new Mox.Projectors.ProjectorManager("aim");
        marker.SetProjectorScale(2, 5, false);
        marker.SetProjector(type);
        Settle();
        Assert.Equal("Marker", marker.projectorRes!.GetComponentInChildren<Renderer>()!.SharedMaterials.Single().Shader);
        // The 2 given to SetProjectorScale comes out as a scale of 4, whichever type is set.
        Assert.Equal(4, marker.projectorRes.Transform.LocalScale.X);
    }

    [Fact]
    public void A_placeholder_is_replaced_by_its_template()
    {
        var holder = new SceneObject("lamp here").AddComponent<PrefabRef>();
        (holder.bundlePath, holder.Transform.Position, holder.childrenPos) = ("Res/Models/lamp.glb", new Vector3(30, 0, 0), [new Vector3(5, 0, 0)]);
        // The child at 5 counts here, not the holder at 30: it is inside a radius of 10, but not
        // inside one of 5.
        Assert.Equal((true, false), (holder.ShouldRebuild(Vector3.Zero, 10), holder.ShouldRebuild(Vector3.Zero, 5)));
        holder.RebuildRef();
        Settle();
        Assert.False(holder.Alive());
        Assert.Equal(30, Scenes.Find("lamp here")!.Transform.Position.X);
        Assert.NotNull(Scenes.Find("lamp here")!.GetComponentInChildren<Renderer>());
    }

    [Fact]
    public void The_joined_parts_of_a_template_keep_their_places_in_the_light_map()
    {
        var root = new SceneObject("hut");
        MeshRenderer Part(SceneObject at)
        {
            var part = at.AddComponent<MeshRenderer>();
            part.Mesh = new Mesh { Positions = [default, Vector3.UnitX, Vector3.UnitZ], Indices = [0, 1, 2], Uv2 = [default, Vector2.UnitX, Vector2.UnitY] };
            return part;
        }
        var wall = Part(new SceneObject("wall", root.Transform));
        // The lock has no renderer, so it takes no entry in the lists below: they run wall, roof
        // and then the root's own floor.
        new SceneObject("lock", root.Transform);
        var roof = Part(new SceneObject("roof", root.Transform));
        var floor = Part(root);
        var holder = new SceneObject("hut here").AddComponent<PrefabRef>();
        holder.lightmapIndexList = [0, 0, 1];
        holder.lightmapOffsetList = [new(0.5f, 0.5f, 0, 0), new(0.5f, 0.5f, 0.5f, 0), Vector4.One];
        holder.ApplyLightMap(root);
        Assert.Equal((0, 0, 1), (wall.LightmapIndex, roof.LightmapIndex, floor.LightmapIndex));

        // Floor is on light map 1 and the others on 0, so it goes before the join, which puts the
        // joined mesh on the root.
        floor.DestroyNow();
        CombineMeshAndRender.Init(root);
        var joined = root.GetComponent<MeshRenderer>()!;
        Assert.Equal(0, joined.LightmapIndex);
        // Each offset entry holds the scale in x and y and the shift in z and w: the roof's corner
        // (1, 0) becomes 0.5 + 0.5 = 1.
        Assert.Equal([new(0, 0), new(0.5f, 0), new(0, 0.5f), new(0.5f, 0), new(1, 0), new(0.5f, 0.5f)], joined.Mesh!.Uv2);
    }

    [Fact]
    public void Scenery_that_was_joined_before_stays_where_it_is_and_uses_the_light_map()
    {
        var root = new SceneObject("scenery");
        var rocks = new SceneObject("Batched-rocks", root.Transform).AddComponent<MeshRenderer>();
        root.AddComponent<BatchStaticObjects>().SetPatchs(null);
        Assert.Equal((0, root.Transform), (rocks.LightmapIndex, rocks.Transform.Parent));
    }

    [Fact]
    public void Scenery_without_a_light_map_is_not_joined_with_lit_scenery()
    {
        var root = new SceneObject("group");
        MeshRenderer Part(string name, params Vector2[] uv2)
        {
            var part = new SceneObject(name, root.Transform).AddComponent<MeshRenderer>();
            part.Mesh = new Mesh { Positions = [default, Vector3.UnitX, Vector3.UnitZ], Indices = [0, 1, 2], Uv2 = uv2 };
            return part;
        }
        var lit = Part("lit", default, Vector2.UnitX, Vector2.UnitY);
        lit.LightmapIndex = 0;
        // This part has no second UVs and no light map, so it can't share a mesh with lit; nothing
        // is joined and the root gets no renderer.
        Part("plain");
        CombineMeshAndRender.Init(root);
        Assert.True(lit.Alive());
        Assert.Null(root.GetComponent<MeshRenderer>());
    }
}
