using System;
using System.Linq;
using System.Numerics;
using System.Threading.Tasks;
using Xunit;

namespace Nerrin.Engine.Tests;

/// <summary>Checks real pixels on systems with a display.</summary>
public sealed partial class PictureTests(Studio studio) : IClassFixture<Studio>
{
    static readonly Color green = new(0, 1, 0), blue = new(0, 0, 1);

    /// <summary>Five metres in front of the origin, against black.</summary>
    static Camera Eye(string tag = "MainCamera")
    {
        var camera = new SceneObject("camera") { Tag = tag }.AddComponent<Camera>();
        camera.Clear = ClearMode.Color;
        camera.Background = Color.Black;
        camera.Transform.LocalPosition = new Vector3(0, 0, -5);
        return camera;
    }

    static MeshRenderer Box(Vector3 at, Color color, float size = 1, string shader = "Unlit")
    {
        var box = new SceneObject("box").AddComponent<MeshRenderer>();
        box.Transform.LocalPosition = at;
        box.Mesh = Shapes.Box(new Vector3(size));
        box.SharedMaterials = [new Material(shader) { Color = color }];
        return box;
    }

    static SkinnedRenderer Figure(Vector3 boneAt, Color color)
    {
        var bone = new SceneObject("bone").Transform;
        bone.LocalPosition = boneAt;
        var skin = new SceneObject("skin").AddComponent<SkinnedRenderer>();
        var mesh = skin.Mesh = Shapes.Box(Vector3.One);
        mesh.BoneIndices = new byte[mesh.Positions.Length * 4];
        mesh.BoneWeights = new float[mesh.Positions.Length * 4];
        for (var i = 0; i < mesh.BoneWeights.Length; i += 4) mesh.BoneWeights[i] = 1;
        skin.Bones = [bone];
        skin.BindPoses = [Matrix4x4.Identity];
        skin.SharedMaterials = [new Material("Unlit") { Color = color }];
        return skin;
    }

    /// <summary>An interface in which one unit is one pixel.</summary>
    static T Widget<T>() where T : Widget, new()
    {
        if (UIRoot.All.Count == 0)
        {
            var root = new SceneObject("UIRoot");
            var camera = new SceneObject("Camera", root.Transform).AddComponent<Camera>();
            (camera.Near, camera.Depth, camera.CullingMask, camera.Clear) = (-1000, 50, 0, ClearMode.Nothing);
            root.AddComponent<UIRoot>().DesignHeight = Studio.Height;
        }
        return new SceneObject("widget", UIRoot.All[0].Transform).AddComponent<T>();
    }

    [Fact]
    public Task The_world_is_drawn_the_right_way_round() => studio.Run(() =>
    {
        var camera = Eye();
        // x goes right, y up, z away: the red box hides the white one behind it.
        Box(new Vector3(2, 0, 0), Color.Red);
        Box(new Vector3(3, 0, 3), Color.White, 1.5f);
        Box(new Vector3(0, 2, 0), green);
        // A skinned mesh is drawn where its bone is, not where its object is.
        Figure(new Vector3(-2, 0, 0), blue);
        var shot = Shot.Take();
        Assert.Equal(("red", "green", "blue", "dark"),
            (shot.At(0.69f, 0.5f), shot.At(0.5f, 0.84f), shot.At(0.31f, 0.5f), shot.At(0.5f, 0.5f)));

        // Pointing finds a thing where it is drawn.
        var at = camera.WorldToScreen(new Vector3(2, 0, 0));
        Assert.Equal("red", shot.At(at.X / Screen.Width, at.Y / Screen.Height));
        Assert.True(Vector3.Distance(camera.ScreenRay(at.AsVector2()).At(5.385f), new Vector3(2, 0, 0)) < 0.01f);
    });

    [Fact]
    public Task A_figure_shows_through_a_wall_but_not_through_itself_or_what_flies_past_it() => studio.Run(() =>
    {
        Eye();
        var figure = Figure(default, Color.Red);
        var xray = new Material("XRay");
        xray.Set("_MaskColor", green with { A = 3 });
        figure.SharedMaterials = [.. figure.SharedMaterials, xray];
        var wall = Box(new Vector3(0.5f, 0, -2), blue);
        var shot = Shot.Take();
        Assert.Equal(("red", "green", "blue"), (shot.At(0.47f, 0.5f), shot.At(0.53f, 0.5f), shot.At(0.62f, 0.5f)));
        wall.HidesAll = true;
        Assert.Equal("blue", Shot.Take().At(0.53f, 0.5f));
    });

    [Fact]
    public Task A_body_that_fades_shows_its_near_side_and_not_its_far_side() => studio.Run(() =>
    {
        Eye();
        var body = Box(default, Color.White);
        var side = body.Mesh!;
        var corners = side.Positions.Length;
        body.Mesh = new Mesh
        {
            Positions = [.. side.Positions, .. side.Positions.Select(corner => corner + new Vector3(0, 0, 2))],
            Normals = [.. side.Normals, .. side.Normals],
            Colors = [.. Enumerable.Repeat(Color.Red, corners), .. Enumerable.Repeat(blue, corners)],
            Indices = [.. side.Indices, .. side.Indices.Select(corner => (ushort)(corner + corners))],
        };
        body.Mesh.Changed();
        var material = body.SharedMaterials[0];
        (material.Color, material.Queue) = (Color.White.WithAlpha(0.9f), Queues.Transparent);
        material.Set("_DstBlend", 10);
        material.Set("_ZWrite", 0);
        Assert.Equal("red", Shot.Take().At(0.5f, 0.5f));
    });

    [Fact]
    public Task A_thing_casts_a_shadow_until_it_has_dissolved() => studio.Run(() =>
    {
        Eye();
        Lighting.Direction = Vector3.Normalize(new Vector3(-1, 0, 1));
        Box(new Vector3(0, 0, 12), Color.White, 20, "Lit");
        var thing = Box(new Vector3(2, 0, 0), Color.Red, 1, "Lit").SharedMaterials[0];
        var whole = Shot.Take();
        Assert.True(whole.Light(0.5f, 0.5f) < whole.Light(0.2f, 0.5f) - 20);

        thing.Set("_Amount", 0.5f);
        Assert.InRange(Shot.Take().Count("red"), whole.Count("red") / 5, whole.Count("red") * 4 / 5);
        thing.Set("_Amount", 1);
        var gone = Shot.Take();
        Assert.Equal(0, gone.Count("red"));
        Assert.Equal(gone.Light(0.45f, 0.9f), gone.Light(0.5f, 0.5f), 8f);
    });

    [Fact]
    public Task A_shiny_thing_mirrors_the_picture_of_its_surroundings_or_else_the_sky() => studio.Run(() =>
    {
        Eye();
        (Lighting.SkyHorizon, Lighting.AmbientGround) = (blue, blue);
        Box(default, Color.White, 2, "Lit").SharedMaterials[0].Set("_Shine", 1);
        Assert.Equal("blue", Shot.Take().At(0.5f, 0.5f));
        var probe = new SceneObject("probe").AddComponent<ReflectionProbe>();
        probe.Baked = new Texture(1, 1, [255, 0, 0, 255]);
        Assert.Equal("red", Shot.Take().At(0.5f, 0.5f));
        probe.Enabled = false;
        Assert.Equal("blue", Shot.Take().At(0.5f, 0.5f));
    });

    [Fact]
    public Task A_glowing_rim_leaves_no_holes_where_a_thing_faces_the_camera() => studio.Run(() =>
    {
        // So far away that every part of it is seen straight on.
        var eye = Eye();
        (eye.Transform.LocalPosition, eye.FieldOfView) = (new Vector3(0, 0, -500), 0.1f);
        var thing = Box(default, Color.Red, shader: "Lit").SharedMaterials[0];
        thing.Set("_RimColor", Color.White);
        thing.Set("_RimPower", 0);
        Assert.Equal(0, Shot.Take().Count("red"));
    });

    [Fact]
    public Task Transparent_things_are_drawn_from_far_to_near() => studio.Run(() =>
    {
        Eye();
        Box(new Vector3(0, 0, -1), green with { A = 0.8f }).SharedMaterials[0].MakeTransparent();
        Box(new Vector3(0, 0, 3), Color.Red with { A = 0.8f }, 4).SharedMaterials[0].MakeTransparent();
        var shot = Shot.Take();
        Assert.Equal(("green", "red"), (shot.At(0.5f, 0.5f), shot.At(0.62f, 0.5f)));
        Assert.Equal((204 + 41) / 3, shot.Light(0.5f, 0.5f), 3f);
    });

    [Fact]
    public Task One_shader_can_draw_glowing_and_opaque_things_in_turn() => studio.Run(() =>
    {
        Eye();
        Box(new Vector3(-2, 0, 0.2f), Color.Red, shader: "Particle");
        Box(new Vector3(0, 0, 0.1f), green, shader: "Particle").SharedMaterials[0].Set("_DstBlend", 1);
        Box(new Vector3(2, 0, 0), blue, shader: "Particle");
        var shot = Shot.Take();
        Assert.Equal("green", shot.At(0.5f, 0.5f));
    });

    [Fact]
    public Task Particles_and_trails_appear_where_they_fly() => studio.Run(() =>
    {
        Eye();
        var sparks = new SceneObject("sparks").AddComponent<ParticleSystem>();
        sparks.Transform.LocalPosition = new Vector3(0, 2, 0);
        (sparks.Rate, sparks.Speed, sparks.Size, sparks.Color) = (200, Vector2.Zero, Vector2.One, green);
        var trail = new SceneObject("trail").AddComponent<TrailRenderer>();
        (trail.Width, trail.EndWidth, trail.Color, trail.EndColor) = (1, 1, Color.Red, Color.Red);
        for (var x = -2; x <= 2; x++)
        {
            trail.Transform.LocalPosition = new Vector3(x, 0, 0);
            GameLoop.RunFrame(0.01f);
        }
        var shot = Shot.Take();
        Assert.Equal(("green", "red", "dark"), (shot.At(0.5f, 0.84f), shot.At(0.4f, 0.5f), shot.At(0.8f, 0.5f)));
    });

    [Fact]
    public Task Effects_spare_the_interface_and_a_camera_with_a_higher_depth_draws_over_it() => studio.Run(() =>
    {
        Eye().CullingMask = 1;
        Box(default, Color.Red, 4);
        Widget<PlainBox>().Color = blue;
        var high = Eye(tag: "");
        (high.Depth, high.Clear, high.CullingMask) = (90, ClearMode.Depth, 2);
        Box(default, green).Object.Layer = 1;
        Assert.Equal("red", Shot.Take().At(0.7f, 0.5f));

        ScreenEffects.Gray = 1;
        var shot = Shot.Take();
        Assert.Equal(("green", "blue", "dark"), (shot.At(0.5f, 0.5f), shot.At(0.62f, 0.5f), shot.At(0.7f, 0.5f)));
    });

    [Fact]
    public Task Camera_effects_can_blur_outline_and_glow() => studio.Run(() =>
    {
        var camera = Eye();
        Box(default, Color.White, 2);
        var plain = Lit();

        var focus = camera.Object.AddComponent<DepthOfField>();
        focus.MaxBlurSpread = 10;
        focus.FocalPoint = 30;
        Assert.True(Lit().White < plain.White - 4);
        focus.FocalPoint = 4;
        Assert.Equal(plain.White, Lit().White);
        focus.Enabled = false;

        camera.Object.AddComponent<EdgeDetection>();
        Assert.Equal(plain.White - 2, Lit().White);
        camera.Object.AddComponent<Bloom>().Intensity = 5;
        Assert.True(Lit().Any > plain.Any);

        static (int White, int Any) Lit()
        {
            var row = Shot.Take().MiddleRow();
            return (row.Count(red => red > 250), row.Count(red => red > 5));
        }
    });

    [Fact]
    public Task Stars_and_flames_have_no_outline() => studio.Run(() =>
    {
        var camera = Eye();
        Box(default, Color.White, 2).SharedMaterials[0].Queue = Queues.Light;
        var plain = Shot.Take().MiddleRow();
        camera.Object.AddComponent<EdgeDetection>();
        Assert.Equal(plain, Shot.Take().MiddleRow());
    });

    [Fact]
    public Task Pictures_taken_from_a_camera_or_the_window_are_upright() => studio.Run(() =>
    {
        var main = Eye();
        Box(new Vector3(2, 2, 0), Color.Red, 1.5f);
        Texture? captured = null;
        Window.CaptureTexture(texture => captured = texture);
        Shot.Take();
        main.CullingMask = 0;
        var second = Eye(tag: "");
        second.Target = new RenderTexture(160, 90);

        var picture = Widget<Picture>();
        picture.Stretch = Stretch.Both;
        foreach (var texture in new[] { captured, second.Target })
        {
            picture.Texture = texture;
            var shot = Shot.Take();
            Assert.Equal(("red", "dark", "dark"), (shot.At(0.69f, 0.84f), shot.At(0.69f, 0.16f), shot.At(0.31f, 0.84f)));
        }
    });

    [Fact]
    public Task A_round_picture_has_no_gaps_at_any_scale() => studio.Run(() =>
    {
        Eye().CullingMask = 0;
        var eye = Eye(tag: "");
        (eye.Background, eye.Target) = (Color.White, new RenderTexture(512, 512) { Shrinks = true });
        var picture = Widget<Picture>();
        (picture.Width, picture.Height, picture.Texture, picture.IsRound) = (100, 100, eye.Target, true);
        foreach (var scale in new[] { 1, 1.07f, 1.25f, 1.6f })
        {
            picture.Transform.LocalScale = new Vector3(scale, scale, 1);
            Assert.Equal(1, Shot.Take().Count("white") / (MathF.PI * 50 * 50 * scale * scale), 0.02f);
        }
    });

    [Fact]
    public Task A_button_brightens_under_the_mouse() => studio.Run(() =>
    {
        Eye().CullingMask = 0;
        var picture = Widget<Picture>();
        (picture.Stretch, picture.Texture) = (Stretch.Both, new Texture(1, 1, [100, 100, 100, 255]));
        var button = picture.Object.AddComponent<Button>();
        var atRest = Shot.Take().Light(0.5f, 0.5f);
        button.OnHover(true);
        for (var i = 0; i < 10; i++) GameLoop.RunFrame(0.02f);
        Assert.True(Shot.Take().Light(0.5f, 0.5f) > atRest + 10);
    });

    [Fact]
    public Task A_cameras_own_light_is_the_same_whichever_way_it_looks() => studio.Run(() =>
    {
        Eye().CullingMask = 0;
        Lighting.Direction = Vector3.UnitZ;
        Box(default, Color.White, 3, "Lit").SharedMaterials[0].Color = new(0.5f, 0.5f, 0.5f);
        var eye = Eye(tag: "");
        eye.Target = new RenderTexture(160, 90);
        var picture = Widget<Picture>();
        (picture.Stretch, picture.Texture) = (Stretch.Both, eye.Target);
        Assert.True(Light(0) > Light(180) + 20);
        eye.OwnLight = new Vector3(0.5f, -0.5f, 1);
        Assert.Equal(Light(0), Light(180), 2f);
        Assert.Equal(Light(0), Light(90), 2f);

        int Light(float turn)
        {
            eye.Transform.LocalEulerAngles = new Vector3(0, turn, 0);
            eye.Transform.LocalPosition = -5 * eye.Transform.Forward;
            return Shot.Take().Light(0.5f, 0.5f);
        }
    });

    [Fact]
    public Task Sprites_can_be_partly_filled_and_panels_clip_their_content() => studio.Run(() =>
    {
        SpriteSheet.Default.Add("""{ "Block": { "size": 8, "layers": [ { "box": [-1, -1, 10, 10], "fill": "ff0000" } ] } }""", "test");
        var sprite = Widget<Sprite>();
        (sprite.SpriteName, sprite.Style, sprite.FillAmount) = ("Block", SpriteStyle.Filled, 0.25f);
        var bar = Shot.Take();
        Assert.Equal((2500, "red"), (bar.Count("red"), bar.At(0.37f, 0.5f)));

        sprite.FillDirection = FillDirection.Ring;
        var ring = Shot.Take();
        Assert.Equal((2500, "red"), (ring.Count("red"), ring.At(0.55f, 0.6f)));

        sprite.Transform.Parent!.Object.AddComponent<Panel>().Clips = true;
        sprite.Transform.LocalPosition = new Vector3(40, 0, 0);
        Assert.Equal(10 * 50, Shot.Take().Count("red"));
    });

    [Fact]
    public Task A_steady_frame_with_a_bit_of_everything_allocates_nothing() => studio.Run(() =>
    {
        Eye().Object.AddComponent<Shaker>().ShakeOnce(1, 1, 0, 100);
        ScreenEffects.Gray = 0.5f;
        var figure = Figure(default, blue);
        var player = figure.Object.AddComponent<AnimationPlayer>();
        player.AddClip(new Clip { Length = 1, Wrap = WrapMode.Loop, Tracks = [new Track { Position = new([0], [Vector3.One]) }] }, "a");
        player.Play("a");
        var box = Box(default, Color.Red, 1, "Lit").Object;
        box.AddComponent<BoxCollider>().IsTrigger = true;
        box.AddComponent<TrailRenderer>().Time = 0.05f;
        box.AddComponent<ParticleSystem>().Life = new Vector2(0.1f);
        Tweens.ShakePosition(box, Vector3.One, 100);
        var label = Widget<Label>();
        label.Text = "Hold me";
        label.Object.AddComponent<TouchArea>();
        label.Object.AddComponent<Button>();
        TweenAlpha.Begin(label.Object, 100, 0.5f);
        RawInput.Pointer = new Vector2(Studio.Width, Studio.Height) / 2;
        RawInput.Left = true;

        var least = long.MaxValue; // the first round warms up, and now and then the runtime itself allocates some memory
        for (var round = 0; round < 4; round++)
        {
            var before = GC.GetAllocatedBytesForCurrentThread();
            for (var i = 0; i < 15; i++) GameLoop.RunFrame(0.02f);
            least = Math.Min(least, GC.GetAllocatedBytesForCurrentThread() - before);
        }
        Assert.Equal(0, least);
    });

    [Fact]
    public Task A_screen_with_more_than_the_atlas_can_hold_is_still_drawn_in_full() => studio.Run(() =>
    {
        SpriteSheet.Default.Add("""{ "Block": { "size": 8, "layers": [ { "box": [-1, -1, 10, 10] } ] } }""", "test");
        var label = Widget<Label>();
        label.Text = "Hill";
        var letters = Shot.Take().Count("white");
        for (var i = 0; i < 5; i++)
        {
            var sprite = Widget<Sprite>();
            (sprite.SpriteName, sprite.Width, sprite.Height, sprite.Color) = ("Block", 1000 + i, 1000, i == 4 ? green : Color.Red);
            sprite.Transform.LocalPosition = new Vector3(600, 0, 0);
        }
        // In this frame, the atlas grows after the letters have been drawn.
        var shot = Shot.Take();
        Assert.Equal("green", shot.At(0.9f, 0.1f));
        Assert.Equal(letters, shot.Count("white"));
    });

    [Fact]
    public Task Once_the_atlas_cannot_grow_any_further_it_starts_over() => studio.Run(() =>
    {
        SpriteSheet.Default.Add("""{ "Block": { "size": 8, "layers": [ { "box": [-1, -1, 10, 10] } ] } }""", "test");
        for (var height = 900; !InkAtlas.IsFull; height++) InkAtlas.Holds(SpriteSheet.Default.Find("Block")!, new Vector2(1000, height), out _);
        Widget<Label>().Text = "Hill";
        Assert.InRange(Shot.Take().Count("white"), 60, 250);
        Assert.False(InkAtlas.IsFull);
    });

    /// <param name="earlier">How many large sprites are painted before the letters. Five don't fit into the atlas until it grows.</param>
    [Theory]
    [InlineData(0)]
    [InlineData(5)]
    public Task Nothing_painted_later_changes_the_letters(int earlier) => studio.Run(() =>
    {
        SpriteSheet.Default.Add("""{ "Block": { "size": 8, "layers": [ { "box": [-1, -1, 10, 10], "fill": "ff0000" } ] } }""", "test");
        var label = Widget<Label>();
        (label.Text, label.FontSize) = ("Hill", 60);
        var letters = Shot.Take().Pixels;
        InkAtlas.Renew();
        Paint(earlier, 1000);
        Assert.Equal(letters, Shot.Take().Pixels);
        // The rest of the letters' row and the one below; then more than there is room for.
        foreach (var height in new[] { 5, 1001 })
        {
            Paint(9, height);
            Assert.Equal(letters, Shot.Take().Pixels);
        }

        static void Paint(int count, int height)
        {
            for (var i = 0; i < count; i++) Assert.True(InkAtlas.Holds(SpriteSheet.Default.Find("Block")!, new Vector2(900 + i, height), out _));
        }
    });

    [Theory]
    [InlineData(100)]
    [InlineData(5_000)]
    [InlineData(3_600_000)]
    public Task Shader_waves_keep_moving_however_long_the_game_has_been_open(double seconds) => studio.Run(() =>
    {
        Shaders.Add("Wave", "Unlit", "out vec4 color; void main() { color = vec4(vec3(0.5 + 0.5 * sin(uTime.x * 1.7)), 1); }");
        Eye();
        Box(default, Color.White, shader: "Wave");
        while (Clock.Time < seconds) Clock.Advance(100);
        var light = Shot.Take().Light(0.5f, 0.5f);
        Assert.Equal(127.5 + 127.5 * Math.Sin(Clock.Time * 1.7), light, 2.0);
    });

    /// <summary>Players who can't tell red from green see no edge on a red ring on grass.</summary>
    [Fact]
    public Task A_white_rim_surrounds_the_ring_of_a_marker_without_changing_its_colour() => studio.Run(() =>
    {
        Eye().Background = green;
        var quad = new MeshBuilder();
        quad.Quad(new(-2, -2, 0), new(-2, 2, 0), new(2, 2, 0), new(2, -2, 0));
        var marker = Box(default, Color.Red, shader: "Marker");
        marker.Mesh = quad.Build();
        var ring = Shot.Take();
        marker.SharedMaterials[0].Set("_Rim", 3f);
        var rimmed = Shot.Take();
        Assert.Equal(0, ring.Count("white"));
        Assert.InRange(rimmed.Count("white"), 500, 1500);
        Assert.InRange(rimmed.Count("red"), 0.9f * ring.Count("red"), 1.1f * ring.Count("red"));
    });

    [Fact]
    public Task Squeezed_letters_get_narrower_instead_of_overlapping() => studio.Run(() =>
    {
        var label = Widget<Label>();
        (label.Text, label.FontSize) = ("H H H", 60);
        var whole = Shot.Take().Count("white");
        label.Transform.LocalScale = new Vector3(0.5f, 1, 1);
        Assert.InRange(Shot.Take().Count("white"), 0.4f * whole, 0.6f * whole);
    });
}
