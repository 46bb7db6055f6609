using Jq.Game;
using Mox.Engine;
using Mox.Share;
using static Nerrin.Driving.Driver;

namespace Nerrin.Client.Tests.Levels;

/// <summary>The shipped level, and what can go wrong on the way through it.</summary>
public sealed partial class GardenTests : IDisposable
{
    const uint Garden = 23005201;

    readonly PlayedGame game = new();

    public GardenTests()
    {
        game.WalkIn();
        Prefs.SetInt(Mox.Constants.PlayerPrefsKeyConstants.FIRST_GO_TO_HOME2, 1);
        game.TravelTo(Garden);
    }

    public void Dispose() => game.Dispose();

    static IZrTool Tool => RoomMgr.Instance.uxtool;
    static SceneDoorController Gate => TriggerManager.Instance.GetDoor(1)!;

    static void Put(float x, float z) => Tool.CastSkillAndTeleport(new Vector3(x, 0, z), 1);

    /// <summary>How much of what stands under that name can be seen, from 0 to 1.</summary>
    static double Shown(string group) => Scenes.Find(group)!.GetComponentsInChildren<MeshRenderer>()
        .Average(renderer => renderer is { Enabled: true, Mesh: not null, SharedMaterials.Length: > 0 } ? 1 : 0);

    void Skip()
    {
        game.Click("Skip");
        game.Until("the end of the cutscene", () => Scenes.Find("Flight") == null, 0.5);
        game.Play(0.3);
    }

    void KillWardens()
    {
        Put(0, -9);
        game.HoldUntil(Key.Space, "the gate to open", () => Gate.State == DoorState.Open, 60);
    }

    [Fact]
    public void The_cutscene_holds_the_hero_and_covers_the_buttons_and_a_disconnection_ends_it()
    {
        var start = Hero.LocalPosition;
        game.Hold(Key.W, 1);
        game.Press(Key.I);
        Assert.Equal(start, Hero.LocalPosition);
        Assert.Null(Scenes.Find("Bag"));

        game.LogInAgain();
        game.Play(0.5);
        Assert.Null(Scenes.Find("TopBar"));
        Assert.Null(Scenes.Find("Fade"));
        start = Hero.LocalPosition;
        game.HoldUntil(Key.W, "the hero to walk", () => Vector3.Distance(start, Hero.LocalPosition) > 2);
        game.Press(Key.I);
        game.Find("Bag");
    }

    [Fact]
    public void Wall_and_gate_bar_the_way_until_the_wardens_are_dead_even_after_a_disconnection_in_the_yard()
    {
        Skip();
        foreach (var x in new[] { -12, -8.6f, -5, 8.6f, 12, 0 })
        {
            Put(x, -7);
            for (var i = 0; i < 40; i++)
            {
                Hero.UpdateMoveData(true, x, Hero.LocalPosition.Z + 1, 0);
                game.Frame();
            }
            Assert.True(Hero.LocalPosition.Z < -4, $"he got through at {x}");
        }

        game.OnServer((_, me) => (me.Account.X, me.Account.Z) = (0, -12));
        game.LogInAgain();
        game.Play(2);
        Assert.Equal(DoorState.Locked, Gate.State);
        KillWardens();
        game.Play(2);
        game.WalkTo(new Vector3(0, 0, -6));
        game.WalkTo(new Vector3(0, 0, -1));
        game.Until("the camera to swing", () => Math.Abs(Data.cameraManager!.cameraHorizonAngle - 280) < 0.01f);
    }

    [Fact]
    public void Parts_of_the_level_appear_and_disappear_as_the_hero_travels()
    {
        Skip();
        game.Play(2);
        Assert.Null(Scenes.Find("ComponentRefSlot")!.GetComponent<ComponentRefSlot>());
        Assert.Equal((1, 1, 0, 0), (Shown("Wall"), Shown("LaneFlowers"), Shown("ShoreFlowers"), Shown("FarWood")));
        var farReeds = Scenes.Find("EnvDynamicObjects")!.GetComponentsInChildren<Renderer>().First(part => part.Transform.Position.Z > 16);
        Assert.False(farReeds.Enabled);

        Put(0, 7);
        game.HoldUntil(Key.W, "the ride", () => Scenes.Find("Escalator") != null);
        game.HoldUntil(Key.S, "the landing", () => Scenes.Find("Escalator") == null);
        Assert.InRange(Hero.LocalPosition.Z, 17.5f, 18.5f);
        Assert.Equal((0, 1), (Shown("LaneFlowers"), Shown("ShoreFlowers")));
        Assert.InRange(Shown("FarWood"), 0.5, 1);
        Assert.True(farReeds.Enabled);

        SkipBlossoming();
        RoomMgr.Instance.Find("Pad")!.EnterRoom();
        game.Play(3);
        Assert.Equal(new Vector3(0.4f, 0, -26), Hero.LocalPosition);
        Assert.Equal(1, Shown("LaneFlowers"));
        // The leap has not triggered the rooms that it crossed.
        game.Hold(Key.A, 0.3);
        Assert.Equal(1, RoomMgr.Instance.Find("Yard")!.triggerCount);
    }

    [Fact]
    public void The_ferry_takes_a_hero_from_anywhere_on_its_plate()
    {
        Skip();
        Put(-3, 7.7f);
        game.Play(1);
        game.HoldUntil(Key.D, "the ride", () => Scenes.Find("Escalator") != null, 3);
        game.Until("the landing", () => Scenes.Find("Escalator") == null, 30);
    }

    [Theory]
    [InlineData("Berth")]
    [InlineData("Pad")]
    public void Leaving_during_a_ride_or_a_leap_leaves_the_hero_visible_and_walking_in_the_next_place(string room)
    {
        Skip();
        RoomMgr.Instance.Find(room)!.EnterRoom();
        game.Play(0.3);
        game.TravelTo(Jq.ConfigGen.RaidConfig.Home);
        game.Play(1);
        var start = Hero.LocalPosition;
        game.Play(1);
        Assert.Equal(start, Hero.LocalPosition);
        Assert.True(Hero.NoHideALLRender);
        game.HoldUntil(Key.S, "the hero to walk", () => Vector3.Distance(start, Hero.LocalPosition) > 1);
    }

    [Fact]
    public void Removing_the_event_during_a_leap_shows_the_hero_where_he_was()
    {
        Skip();
        RoomMgr.Instance.Find("Pad")!.EnterRoom();
        game.Until("the hero to vanish", () => !Hero.NoHideALLRender);
        Scenes.Find("Pad/Leap")!.Destroy();
        game.Play(3);
        Assert.True(Hero.NoHideALLRender);
        Assert.Equal(-28, Hero.LocalPosition.Z);
    }

    [Fact]
    public void A_broken_event_is_named_and_the_rest_of_its_room_goes_on()
    {
        Skip();
        Scenes.Find("Thicket")!.DestroyNow();
        RoomMgr.Instance.Find("Awake")!.EnterRoom();
        game.UntilFault("Rooms/Awake/Reveal");
        game.UntilText("What was left here");
    }

    [Fact]
    public void Stand_alone_events_run_the_script_of_their_kind_for_the_units_they_admit()
    {
        Skip();
        var (thicket, shrine) = (Scenes.Find("Thicket")!, RoomMgr.Instance.Find("Awake")!);
        var hide = Make<GameObjectActiveEvent>(e => (e.target, e.type) = (thicket, RecieverType.Self));
        Assert.Equal("Mox/Utils/ZrTool/GameObjectActiveEvent.lua", hide.luaFile);
        hide.OnTrigger(Data.myId + 1, true);
        Assert.True(thicket.ActiveSelf);
        RoomMgr.Instance.Find("Begin")!.events = [hide];
        TriggerManager.Instance.ExecuteClientInitRoom($"{Garden}");
        Assert.False(thicket.ActiveSelf);

        Make<EnableRoomEvent>(e => (e.targetRoom, e.isEnableTarget) = (shrine, false)).OnTrigger(1, true);
        Make<ReferenceEvent>(e => (e.targetRoom, e.TargetRoomDelay) = (shrine, 0.5f)).OnTrigger(1, true);
        Assert.Equal(1, shrine.triggerCount);
        game.Play(1);
        Assert.Equal((0, true), (shrine.triggerCount, thicket.GetComponent<FadeAwayTarget>()!.visible));

        Make<EnvEffectEvent>(e => (e.effect = e.Object.AddComponent<EnvEffect>()).effectId = 53740008).OnTrigger(1, true);
        Make<DialogEvent>(e => e.dialogId = 10101).OnTrigger(1, true);
        game.UntilText("I keep the fire");
    }

    [Fact]
    public void The_camera_turns_the_short_way_and_visits_a_point()
    {
        Skip();
        var (view, eye) = (Data.cameraManager!, Data.MainCamera!.Transform);
        game.Play(1);
        (view.cameraHorizonAngle, view.targetFixed) = (10, Vector3.Zero);
        Assert.False(Tool.NeedTweenCamera(true, 99, Vector3.Zero, 371, 0, false, true));
        Make<CameraEvent>(e => (e.TargetHorizonAngle, e.ChangeDuration) = (350, 1)).OnTrigger(1, true);
        game.Play(0.5);
        Assert.InRange(view.cameraHorizonAngle, -1, 1);
        game.Play(1);
        Assert.Equal((23, -10, 45), (view.cameraDistance, view.cameraHorizonAngle, view.cameraVerticalAngle));

        var (before, point) = (eye.Position, Scenes.Find("Landing")!.Transform);
        Make<CameraPointEvent>(e => (e.position, e.changeDuration, e.resetCamera, e.resetTime) = (point, 1, true, 1)).OnTrigger(1, true);
        game.Until("the camera to visit the point", () => Vector3.Distance(eye.Position, point.Position) < 0.5f);
        game.Play(3);
        Assert.InRange(Vector3.Distance(eye.Position, before), 0, 1.5);
    }

    static T Make<T>(Action<T> fill) where T : Component, new()
    {
        var holder = new SceneObject(typeof(T).Name);
        holder.SetActive(false);
        var made = holder.AddComponent<T>();
        fill(made);
        holder.SetActive(true);
        return made;
    }

    [Fact]
    public void Batteries_and_camera_bounds_notice_the_hero()
    {
        Skip();
        var zone = TriggerManager.Instance.GetBattery(1)!.GetComponent<CapsuleCollider>()!;
        var box = new SceneObject("bound").AddComponent<BoxCollider>();
        (box.IsTrigger, box.Size, box.Transform.Position) = (true, new Vector3(6, 4, 6), new Vector3(5, 0, 22));
        var target = box.Object.AddComponent<CameraBound>().cameraTarget = new SceneObject("target", box.Transform).Transform;

        Put(5.9f, 22);
        game.Play(0.1);
        Assert.Equal(3.2f, zone.Radius, 3);
        Assert.Same(target, Data.cameraManager!.viewTarget);
        Assert.Equal(19 - Hero.HitCollider.Radius, target.Position.Z, 3);

        Put(-3, 20);
        game.Play(0.1);
        Assert.Equal(1.2f, zone.Radius, 3);
        Assert.Same(Hero.PlayerObj, Data.cameraManager.viewTarget);
    }
}
