using System.Reflection;
using Jq.Game;
using Mox.Cutscenes;
using Mox.Engine;
using Mox.Share;
using Mox.ZrTool;
using Nerrin.Client.Tests.Gathering;
using static Nerrin.Driving.Driver;

namespace Nerrin.Client.Tests.Levels;

// Things that a level may ask for, but the garden doesn't.
public sealed partial class GardenTests
{
    const uint Smoke = 53740008, Shine = 53740009;

    /// <summary>Stands in for the tool, and notes what it is told about regions and doors.</summary>
    public class Eavesdropper : DispatchProxy
    {
        readonly IZrTool real = Tool;
        public List<string> Heard { get; } = [];

        public static List<string> Begin() => ((Eavesdropper)(RoomMgr.Instance.uxtool = Create<IZrTool, Eavesdropper>())).Heard;

        protected override object? Invoke(MethodInfo? targetMethod, object?[]? args)
        {
            if (args is [BatteryData data]) Heard.Add($"{data.batteryType} {data.isEnter}");
            else if (targetMethod!.Name is "EnterRegion" or "LeaveRegion" or "DoorChange") Heard.Add($"{targetMethod.Name} {args![0]}");
            return targetMethod!.Invoke(real, args);
        }
    }

    [Fact]
    public void Batteries_report_to_the_tool_by_kind_and_a_one_way_door_blocks_even_though_it_looks_open()
    {
        Skip();
        game.Play(1);
        var heard = Eavesdropper.Begin();
        var mark = new SceneObject("goal").Transform;
        BatteryController Battery(BatteryType kind, float z) => Make<BatteryController>(battery =>
        {
            (battery.Id, battery.batteryType, battery.effectID, battery.targetTrans, battery.Transform.Position) = (7, kind, Shine, mark, new Vector3(0, 0, z));
            battery.Object.AddComponent<CapsuleCollider>().IsTrigger = true;
            battery.Initialize();
        });
        BatteryController common = Battery(BatteryType.Common, -25), jump = Battery(BatteryType.Jump, -21);
        Assert.Equal((false, true), (mark.Object.ActiveSelf, jump.GetBatteryData().effectRoot != null));
        foreach (var z in (float[])[-25, -30, -21, -30])
        {
            Put(0, z);
            game.Play(0.1);
        }
        common.SetState(false);
        Put(0, -25);
        game.Play(0.1);

        Gate.SetDoorState(DoorState.Open, isPlayAni: false);
        game.Play(1);
        Gate.SetDoorState(DoorState.OneWay, isPlayAni: true);
        game.Play(1);
        Assert.Equal(["EnterRegion 7", "LeaveRegion 7", "Jump 0", "Jump 2", "DoorChange Open", "DoorChange OneWay"], heard);
        game.Pacify();
        Put(0, -6);
        for (var i = 0; i < 30; i++)
        {
            Hero.UpdateMoveData(true, 0, Hero.LocalPosition.Z + 1, 0);
            game.Frame();
        }
        Assert.Equal((true, true), (Scenes.Find("Gate/Wide") != null, Hero.LocalPosition.Z < -4));
    }

    [Fact]
    public void The_tool_turns_the_hero_plays_effects_and_knows_his_job()
    {
        Skip();
        Tool.QteSetPlayer(90);
        game.Play(0.5);
        Assert.Equal(90, Hero.LocalEulerAngles.Y, 0.5);
        Assert.Equal((Jq.ConfigGen.EffectConfig.GetConfig(Smoke)!.Time, true), (Tool.PlayEffect(Smoke), Tool.IsMyJob(1)));

        var pollen = Make<ParticleSystem>(system => system.PlayOnAwake = false);
        Tool.ClearOrPlayParticle(pollen.Object, true);
        game.Until("pollen", () => pollen.Count > 0, 1);

        Make<DialogEvent>(e => (e.dialogId, e.jobId) = (15101, 2)).OnTrigger(1, true);
        game.Play(0.5);
        Assert.Null(Scenes.Find("Dialog"));
        Make<DialogEvent>(e => (e.dialogId, e.jobId) = (15101, 1)).OnTrigger(1, true);
        game.UntilText("I sat down");
        game.ReadOn();
        game.Click("Dialog/Option2");
        game.ReadOn();
        TriggerManager.Instance.ShowDialog(15102);
        game.UntilText("Take it, take it");
        game.ReadOn();

        var start = RoomMgr.Instance.Find("Begin")!;
        var talk = RoomMgr.Instance.Find("Chest")!.events.Single();
        bool Talks() => TriggerManager.Instance.HasDialogInitRoom($"{Garden}");
        Assert.False(Talks());
        start.events = [talk];
        Assert.True(Talks());
        talk.enable = false;
        Assert.False(Talks());

        TriggerManager.Instance.SetDof(true);
        var focus = Data.MainCamera!.GetComponent<DepthOfField>()!;
        Assert.True(focus.Enabled);
        game.TravelTo(Jq.ConfigGen.RaidConfig.Home);
        Assert.False(focus.Enabled);
    }

    [Fact]
    public void A_clip_that_keeps_the_interface_is_drawn_over_the_game_and_under_the_buttons()
    {
        var clip = Cutscene.Find("garden")!.curves.Single(clip => clip!.activeCamera != null)!;
        clip.hideUI = false;
        game.Frame();
        Assert.True(clip.activeCamera!.Enabled && clip.activeCamera.Depth > Data.MainCamera!.Depth);
        game.Reach("Hud/Menu/Map");
        game.Press(Key.I);
        game.Find("Bag");
        Assert.True(clip.activeCamera.Enabled);
    }

    [Fact]
    public void Groups_are_hidden_and_a_protecting_group_tells_the_scripts_its_enemies()
    {
        Skip();
        Data.luaClient!["ProtectEnemyColors"] = Driving.Driver.Lua("function(...) told = table.pack(...) end");
        EnemySpawnGroup[] groups =
        [
            Make<DefaultEnemySpawnGroup>(_ => { }),
            Make<ProtectEnemySpawnGroup>(group => (group.EnemyIdList0, group.EnemyIdList2, group.BadMonsterIdElites) = ([1, 2, 3], [4, 5], [Imp])),
        ];
        Assert.DoesNotContain(groups, group => group.Object.ActiveSelf);
        Assert.Equal($"10 3 0 2 0 1 {Imp}", Driving.Driver.Lua("table.concat({ told.n, told[2], told[4], told[6], told[8], told[10], told[9][0] }, ' ')"));
    }

    [Fact]
    public void A_prop_names_its_event_when_it_breaks_and_a_teleports_skill_is_preloaded()
    {
        Skip();
        List<string> said = [];
        void Hear(LogLevel level, string text, Exception? e) => said.Add(text);
        var crate = Scenes.Find("crate1")!.GetComponent<BreakableObjects>()!;
        crate.breakableEvent = Make<BreakableObjectsEvent>(e => (e.breakableObjects, e.BreakableObjectsId) = (crate, 58));
        var level = Log.Lowest;
        Log.Written += Hear;
        Log.Lowest = LogLevel.Debug;
        try { crate.breakableEvent.OnTrigger(1, true); }
        finally
        {
            Log.Written -= Hear;
            Log.Lowest = level;
        }
        Assert.True(crate.broken);
        Assert.Contains(said, line => line.Contains("AskDestroyBreakableObjects") && line.Contains("58"));

        const uint Board = 51945301;
        LoadingUtils.LoadTeleportRes([Make<TeleportEvent>(_ => { }), Make<TeleportEvent>(e => e.PlayerSkillState = (int)Board)]);
        Assert.Contains(Jq.ConfigGen.SkillConfig.GetConfig(Board)!.ActionId[0], LoadingDataMgr.actionCacheSet);
    }

    [Fact]
    public void Fields_that_no_shipped_script_needs_still_reach_a_script_that_asks()
    {
        var room = RoomMgr.Instance.Find("Yard")!;
        (SceneEvent Event, string Fields, string Values)[] kinds =
        [
            (Make<GameEndEvent>(e => e.RaidFail = true), "tostring(d.RaidFail)", "true"),
            (Make<CutsceneEvent>(e => e.isHide = true), "tostring(d.isHide), d.cutsceneName", "true cutscene01"),
            (Make<EnvEffectEvent>(e => (e.stopAnimation, e.aniClip) = (true, "sway, slowly")), "tostring(d.stopAnimation), d.aniClip", "true sway, slowly"),
            (Make<GameObjectActiveEvent>(e => e.eventDelayTime = 1.5f), "d.eventDelayTime", "1.5"),
            (Make<ReferenceEvent>(e => (e.group, e.weight, e.targetRoom) = (2, 0.25f, room)), "d.group, d.weight, Event.Object(d.targetRoom).Name", "2 0.25 Yard"),
            (Make<EnemyRandomGroupSpawnEvent>(e => e.weights = [0.5, 1.5]), "#d.Groups, d.weights[1], d.weights[2]", "0 0.5 1.5"),
        ];
        foreach (var (happening, fields, values) in kinds)
            Assert.Equal(values, Driving.Driver.Lua($$"""
                (function(Event)
                  local d = Event.Read(Event.Part('{{happening.Name}}', Mox.Share.SceneEvent))
                  return table.concat({ {{fields}} }, ' ')
                end)(require 'Mox/Utils/ZrTool/Event')
                """));
    }

    [Fact]
    public void The_designers_marks_are_hidden_and_a_runes_mark_is_found_for_preloading()
    {
        var icon = Make<SceneRoomIcon>(mark => mark.eventType = SceneEventType.DOOR);
        Make<SceneRoom>(room => room.IconRoot = icon.Transform);
        var rune = Make<RuneSpawnPosition>(mark => mark.ConsumableId = 1822);
        rune.Transform.SetParent(Scenes.Find("Marks")!.Transform);
        game.Frame();
        Assert.Equal((false, false), (icon.Object.ActiveSelf, rune.Object.ActiveSelf));
        PreloadUtils.CollectSceneRes();
        Assert.Contains(1822u, PreloadRaidDataMgr.Instance.GetRaidData(Garden).comsumableIdSet);
    }

    [Fact]
    public void Distant_parts_load_when_they_come_into_view_or_when_everything_is_requested()
    {
        Skip();
        var eye = Data.MainCamera!.Transform;
        MeshFilterRef Rock(float ahead) => Make<MeshFilterRef>(rock =>
        {
            (rock.filter, rock.meshPath, rock.Transform.Position) = (rock.Object.AddComponent<MeshRenderer>(), "Res/Models/rock.mesh", eye.Position + eye.Forward * ahead);
        });
        MeshFilterRef seen = Rock(150), behind = Rock(-150);
        var stone = new Material("Lit", "stone");
        behind.shaderSlotArray = [new() { mat = stone, shaderName = "LitAlpha", texArray = [new() { name = "_MainTex", texPath = "Res/Textures/Face/eye.tex", scale = new Vector2(2, 3) }] }];
        var loader = PhasedResourceMgr.Instance;
        loader.Add([seen, behind]);
        game.Play(0.5);
        Assert.Null(seen.filter!.Mesh);

        loader.CalculateFrustumPlanes();
        game.Until("the rock in view", () => seen.IsLoadingDone, 1);
        Assert.Null(behind.filter!.Mesh);

        loader.LoadAll();
        game.Until("everything", () => behind.IsLoadingDone && Shown("FarWood") == 1);
        Assert.Equal(("eye.tex", new Vector2(2, 3)), (stone.GetTexture("_MainTex")!.Name, stone.TextureScale));
    }

    [Fact]
    public void A_piece_that_hides_the_hero_can_be_faded_by_a_tween()
    {
        var item = Scenes.Find("Thicket")!.AddComponent<Mox.AutoHide.AutoHideItem>();
        var leaves = item.Object.GetComponentInChildren<Renderer>()!.Materials[0];
        item.tweenItems.Add(new(leaves, Color.White.WithAlpha(0.8f), "_Color"));
        item.OnShowHideUpdate(0.5f);
        Assert.Equal(Color.White.WithAlpha(0.4f), leaves.Color);
    }
}
