using Mox.AutoHide;
using Mox.Effect;
using Mox.Engine;
using static Mox.Effect.JqPointLight.Jq_LightPriorityType;

namespace Nerrin.Client.Tests.Scenery;

public sealed class SceneryTests
{
    [Fact]
    public void An_effect_uses_the_draw_queue_of_its_widget_while_that_is_visible()
    {
        try
        {
            var panel = new SceneObject("panel").AddComponent<Panel>();
            var sign = new SceneObject("sign", panel.Transform).AddComponent<PlainBox>();
            var spark = new SceneObject("spark").AddComponent<MeshRenderer>();
            var shared = new Material("Additive");
            spark.SharedMaterials = [shared];
            spark.Object.AddComponent<Mox.Utils.EffectDepth>().widget = sign;
            panel.StartingRenderQueue = 3200;
            GameLoop.RunFrame(0.02f);
            (sign.Enabled, panel.StartingRenderQueue) = (false, 3300);
            GameLoop.RunFrame(0.02f);
            Assert.Equal((3201, Queues.Transparent), (spark.SharedMaterials[0].Queue, shared.Queue));
        }
        finally { Mox.Boot.TakeDown(); }
    }

    [Fact]
    public void Only_the_four_most_important_lights_shine_and_they_go_with_their_scene()
    {
        try
        {
            var lights = new[] { Low, Low, High, Median, VeryHigh, VeryHigh }.Select(Light).ToArray();
            lights[5].Range = 0;
            lights[1].createTime = -1;
            lights[2].Enabled = false;
            lights[2].Enabled = true;
            GameLoop.RunFrame(0.02f);
            Assert.Equal(new Vector4(4, 2, 3, 0), ShaderValues.Get("Jq_LightPosX"));
            Assert.Equal(new Vector4(0.25f), ShaderValues.Get("Jq_4LightAtten"));

            Scenes.Clear();
            Assert.Empty(Scenes.Roots);
            Assert.Equal(0, ShaderValues.Get("_JqPOINTLIGHT_ON").X);
        }
        finally { Mox.Boot.TakeDown(); }

        static JqPointLight Light(JqPointLight.Jq_LightPriorityType priority, int x)
        {
            var lamp = new SceneObject("lamp");
            lamp.SetActive(false);
            lamp.Transform.Position = new Vector3(x, 0, 0);
            var light = lamp.AddComponent<JqPointLight>();
            light.Priority = priority;
            lamp.SetActive(true);
            return light;
        }
    }

    [Fact]
    public void A_tree_fades_while_it_hides_the_hero_and_comes_back_even_after_a_refresh()
    {
        using var game = new PlayedGame();
        game.WalkIn();
        var hero = PlayedGame.Data.myPlayerUnit!;
        var entrance = hero.LocalPosition;
        var tree = Scenes.FindAll<AutoHideGroup>().MinBy(group => group.Transform.Position.Length())!;
        var crown = tree.Object.GetComponentInChildren<Renderer>()!;

        Put(tree.Transform.Position + Nerrin.Engine.Camera.Main!.Transform.Forward with { Y = 0 } * 2);
        game.Until("the thing to hide", () => !crown.Enabled);
        Mox.MoxMain.Instance.AutoHide!.RefreshAutoHide(null);
        game.Until("the tree to hide again", () => !crown.Enabled);
        Put(entrance);
        game.Until("the tree to come back", () => crown.Enabled);

        void Put(Vector3 place) => hero.LocalPosition = hero.ServerSyncPosition = place;
    }

    [Theory]
    [InlineData("mesa")]
    [InlineData("arch")]
    [InlineData("timber")]
    public void In_the_creek_rocks_and_trees_for_felling_also_fade(string what)
    {
        using var game = new PlayedGame();
        game.WalkIn();
        game.TravelTo(23000104);
        var hero = PlayedGame.Data.myPlayerUnit!;
        var piece = what == "timber"
            ? Mox.Manager.GatherMgr.Instance.ResDicValues.First(res => res.resource.Row?.ObjMod == what)._objTransform!
            : Scenes.FindAll<AutoHideGroup>().First(group => group.Name == what).Transform;
        var seen = piece.Object.GetComponentsInChildren<AutoHideItem>().Select(item => item.targetRenderer!).ToArray();
        hero.LocalPosition = hero.ServerSyncPosition = piece.Position + Nerrin.Engine.Camera.Main!.Transform.Forward with { Y = 0 } * 2;
        game.Until("the thing to hide", () => !seen[0].Enabled);
        hero.LocalPosition = hero.ServerSyncPosition = piece.Position - Nerrin.Engine.Camera.Main!.Transform.Forward with { Y = 0 } * 6;
        game.Until("the thing to come back", () => seen[0].Enabled);
    }

    [Fact]
    public void The_arch_stays_whole_while_the_hero_stands_in_it()
    {
        using var game = new PlayedGame();
        game.WalkIn();
        game.TravelTo(23000104);
        var arch = Scenes.FindAll<AutoHideGroup>().Single(group => group.Name == "arch");
        var hero = PlayedGame.Data.myPlayerUnit!;
        hero.LocalPosition = hero.ServerSyncPosition = arch.Transform.Position;
        game.Play(1);
        Assert.True(arch.show);
    }

    [Fact]
    public void Distant_decoration_is_switched_off_even_after_a_reconnect()
    {
        using var game = new PlayedGame();
        game.WalkIn();
        game.TravelTo(23000104);
        game.Play(3);
        Assert.True(AreSomeOff());
        game.LogInAgain();
        game.Play(3);
        Assert.True(AreSomeOff());

        static bool AreSomeOff() => Scenes.Find("EnvDynamicObjects")!.GetComponentsInChildren<Renderer>().Exists(renderer => !renderer.Enabled);
    }

    [Fact]
    public void Batched_props_keep_their_place()
    {
        using var game = new PlayedGame();
        game.WalkIn();
        game.TravelTo(23000104);
        var props = Scenes.Find("Props")!;
        var lit = props.Transform.FindChild("_mName_Lit")!.Object.GetComponentsInChildren<MeshRenderer>().Single();
        var bones = props.Transform.FindChild("bones")!.Object;
        Assert.Null(bones.GetComponentInChildren<Renderer>());
        Assert.Contains(lit.Mesh!.Positions, corner => Vector3.Distance(lit.Transform.ToWorld(corner), bones.Transform.Position + Vector3.UnitY) < 2);
        Assert.True(GameMgr.Instance.sceneVertexCount >= lit.Mesh.Positions.Length);
    }

    [Fact]
    public void The_pond_is_mirrored_only_while_it_is_in_view_and_frees_its_picture_with_the_scene()
    {
        using var game = new PlayedGame();
        game.WalkIn();
        var eye = Nerrin.Engine.Camera.Main!;
        var water = Scenes.FindAll<Mirror2>().Single().GetComponent<Renderer>()!;
        var material = water.SharedMaterials[0];
        eye.Transform.Forward = Vector3.UnitY + Vector3.UnitX;
        eye.Announce();
        Assert.Null(material.GetTexture("_Ref"));

        eye.Transform.Forward = water.Bounds.Center - eye.Transform.Position;
        eye.Announce();
        eye.Announce();
        Assert.Equal(512, material.GetTexture("_Ref")?.Width);
        Assert.Equal(1, MirrorCameras());

        game.TravelTo(23000104);
        Assert.Null(material.GetTexture("_Ref"));
        Assert.Equal(0, MirrorCameras());

        static int MirrorCameras() => Scenes.Roots.Count(root => root.Name.StartsWith("Mirror Refl", StringComparison.Ordinal));
    }

    [Fact]
    public void Photos_taken_in_one_frame_are_clipped_to_the_window_and_have_their_own_textures()
    {
        using var game = new PlayedGame();
        game.WalkIn();
        var camera = PlayedGame.Data.hardwareCameraManager!;
        var small = camera.CaptureScreen(0, 0, 100.9f, 50)!;
        var huge = camera.CaptureScreen(-20, 10, 1e9f, 1e30f)!;
        Assert.Equal((100, 50, Screen.Width, Screen.Height - 10), (small.Width, small.Height, huge.Width, huge.Height));
        Assert.Null(camera.CaptureScreen(Screen.Width, 0, 10, 10));
        Assert.Null(camera.CaptureScreen(0, 0, float.NaN, -3));
        Assert.Same(huge, camera.GetCaptureScreen());
    }

    [Fact]
    public void Behind_the_login_screen_the_view_follows_the_pointer_up_to_a_limit_but_not_at_home()
    {
        using var game = new PlayedGame();
        var rig = PlayedGame.Data.cameraManager!;
        game.Until("the login screen", () => rig.IsGyroActive && Scenes.Find("Login") != null);
        var eye = Nerrin.Engine.Camera.Main!.Transform;
        var yaw = eye.EulerAngles.Y;
        for (var x = 0; x < 2000; x += 20)
        {
            RawInput.Pointer = new Vector2(x, 0);
            GameLoop.RunFrame(0.02f);
        }
        Assert.Equal(rig.gyroEulerLimitMin.Y, rig.GyroEuler.Y);
        Assert.Equal(yaw - rig.GyroEuler.Y, eye.EulerAngles.Y, 0.05f);
        game.WalkIn();
        Assert.Equal((false, Vector3.Zero), (rig.IsGyroActive, rig.GyroEuler));
    }

    [Theory]
    [InlineData(1, 0, 3)]
    [InlineData(1.5f, 1, 3)] // a quarter into the second segment
    [InlineData(9, 4, 4)]
    [InlineData(0, 0, 3)] // the first segment has no duration
    public void Keyframes_can_be_read_from_text_and_played(float time, float x, int ended)
    {
        const string Zero = "<a>0</a><a>0</a><a>0</a><a>0</a>";
        try
        {
            var animation = new SceneObject("sign").AddComponent<JoyAni>();
            animation.LoadXML($"<r><joyanimation><pan><!-- none --><s><time>1</time></s><s><time>2</time><from>{Zero}</from><to><a>4</a>{Zero}</to></s></pan></joyanimation></r>");
            Assert.Throws<FormatException>(() => animation.LoadXML("<joyanimation><pan><s><to><a>1</a></to></s></pan></joyanimation>"));
            Assert.Equal(ended, animation.Play(time));
            Assert.Equal(new Vector3(x, 0, 0), animation.targetTransform!.LocalPosition);

            JoyAni.Transform(animation.targetTransform, Vector3.UnitX, Vector3.Zero, new Vector3(0, 0, MathF.PI / 2), Vector3.One);
            Assert.True(Vector3.Distance(new Vector3(1, -1, 0), animation.targetTransform.LocalPosition) < 1e-5f);
        }
        finally { Mox.Boot.TakeDown(); }
    }
}
