/*
 * Plays the game and checks what can be heard: music, echo, clicks, cries and the sounds of work
 * and fights. A test walks the hero in, brings something about by keys, by a change on the server
 * or by a push handed straight to the client, and then waits until the sound shows up. There are
 * three ways to look: Plays reads what the device has sounding, Hears looks at AudioManager's
 * numbered entries, and an Ear notes each start with its loudness. Entries and notes stay after a
 * sound has begun, so the order of the steps matters.
 */
extern alias server;
using System.Reflection;
using Jq.ConfigGen;
using map;
using response;
using Mox.Engine;
using Mox.GUI;
using Mox.Network;
using Mox.Units;
using server::Nerrin.Server;
using static Nerrin.Client.Tests.PlayedGame;

namespace Nerrin.Client.Tests.Assets;

/// <summary>What the player hears in the shipped world, on the silent device.</summary>
public sealed class PlaceSoundTests : PlayedTests
{
    const uint QuietHollow = 23000201;
    const int Shaman = 10702005, Tunic = 2821, Axe = 2701;

    static AudioManager Audio => AudioManager.Instance;
    static bool Plays(string name) => SoundInstance.Heard.Contains("event:/" + name);

    /// <summary>Waits for a sound that hasn't been played before, and checks that it isn't played twice at once.</summary>
    void Hears(string name)
    {
        bool Has(int n) => new[] { Audio.UISoundInstance, Audio.OtherSoundInstance, Audio.PlayerSoundInstance }.Any(map => map.ContainsKey($"{name}_{n}"));
        game.Until($"sound '{name}'", () => Has(0));
        // A finished entry is used again, so a number 1 exists only if a second start came while
        // the first was still loading or sounding.
        Assert.False(Has(1), $"'{name}' was heard twice");
        // The hero says only one thing at a time.
        game.Play(1.5);
    }

    [Fact]
    public void Every_common_sound_has_a_file()
    {
        // Reflection takes each public static field of both classes, so a constant added there is
        // checked too; one that isn't a string would fail at the cast.
        var names = new[] { typeof(CommonAudioConstants), typeof(MonsterAudioConstants) }
            .SelectMany(type => type.GetFields(BindingFlags.Public | BindingFlags.Static)).Select(field => (string)field.GetValue(null)!);
        Assert.All(names, name => Assert.True(AssetStore.Has($"Res/Sounds/{name}.wav"), name));
    }

    /// <summary>
    /// A row may not mix the two sorts, since its first name decides what is expected of them all:
    /// for swing, hit and chop neighbouring pitches must differ by more than 0.01, for the others
    /// by no more than that.
    /// </summary>
    [Theory]
    [InlineData("swing", "hit", "chop")]
    [InlineData("click", "character_level_up", "music_home")]
    public void A_swing_sounds_a_little_different_each_time_and_a_jingle_always_the_same(params string[] names)
    {
        foreach (var name in names)
        {
            var kind = SoundEvent.Of(name);
            var pitches = Enumerable.Range(0, 100).Select(kind.PitchOf).ToArray();
            Assert.All(pitches, pitch => Assert.InRange(pitch, 0.94f, 1.06f));
            Assert.All(pitches.Zip(pitches.Skip(1)), two => Assert.Equal(names[0] == "swing", MathF.Abs(two.First - two.Second) > 0.01f));
        }
    }

    [Fact]
    public void A_place_has_its_own_echo_and_gets_quieter_behind_a_window_and_during_a_pause()
    {
        game.WalkIn();
        game.Until("the echo of home", () => MathF.Abs(SoundMix.Echo - 0.08f) < 0.001f && SoundMix.Level == 1);
        PanelManager.CheckShow(PanelId.SYSTEMSETTING);
        game.Until("a quieter sound", () => SoundMix.Level < 0.6f);
        PanelManager.Close(PanelId.SYSTEMSETTING);
        // The level has to be back at 1 before the pause, or the next wait could be met by what
        // the window did.
        game.Until("loud again", () => SoundMix.Level == 1);
        Data.PauseGame(true);
        game.Until("a quieter sound", () => SoundMix.Level < 0.6f);
        Data.PauseGame(false);
        game.Until("loud again", () => SoundMix.Level == 1);
        game.TravelTo(QuietHollow);
        game.Until("the echo of the hollow", () => MathF.Abs(SoundMix.Echo - 0.4f) < 0.001f);
    }

    [Fact]
    public void The_music_changes_for_a_boss_and_comes_back_when_he_is_dead()
    {
        game.WalkIn();
        game.TravelTo(QuietHollow);
        game.Until("the place's music", () => Plays("music_login"));
        var boss = Data.playerUnits.GetEnemyByCfgId(Shaman)!;
        boss.StateMachine.RaiseEvent(JqConfig.TwoDimConfig.UnitState.Fight);
        game.Until("the boss's music", () => Plays("music_boss") && !Plays("music_login"));
        // Music that is switched off is turned down to 0 but goes on, so Plays can still follow
        // the changes below.
        Data.gameProfile.isBgmVolumeOn = false;
        Data.TakeProfileValues();
        Assert.All(Audio.musicEvt, sound => Assert.Equal(0, sound.Volume));
        boss.ClientData.Hp = boss.ClientData.MaxHp / 3;
        game.Until("the harder music", () => Plays("music_boss_hurt") && !Plays("music_boss"));
        // The client is told of the death directly, without a fight. The message holds IDs as
        // long, hence the casts.
        Push(new ServerPushImpl().OnSyncUnitDead, new S2C_syncUnitDead { theDeadId = (long)boss.Pid, killerId = (long)Data.myId });
        game.Until("the place's music", () => Plays("music_login") && !Plays("music_boss_hurt"));
    }

    [Fact]
    public void The_music_of_home_goes_on_after_a_look_at_the_map()
    {
        game.WalkIn();
        game.Until("the music", () => Plays("music_home"));
        game.Play(20);
        game.Press(Key.M);
        game.Until("the music of the map", () => Plays("music_world") && !Plays("music_home"));
        // The map's music starts near its beginning, while that of home must come back at about
        // second 20, where it was left, and not at 0.
        Assert.InRange(Music("music_world"), 0, 5);
        game.Press(Key.M);
        game.Until("the music", () => Plays("music_home"));
        game.Play(1);
        Assert.InRange(Music("music_home"), 20, 30);
    }

    [Fact]
    public void Music_that_is_still_fading_out_goes_on_when_it_is_wanted_again()
    {
        game.WalkIn();
        game.Until("the music", () => Plays("music_home"));
        game.Play(10);
        Audio.PlaySceneAudio("music_world", "");
        game.Play(0.3);
        Audio.PlaySceneAudio("music_home", "");
        game.Play(0.3);
        // About 10 seconds were played before the switch. Music started anew would stand below 1
        // second here, so at least 9 shows that the fading one was taken up again.
        Assert.InRange(Music("music_home"), 9, 20);
    }

    static float Music(string name) => Audio.SceneSoundInstance[name + "_0"].Position;

    [Fact]
    public void Each_press_in_a_conversation_clicks_once()
    {
        game.WalkIn();
        game.TalkTo(101);
        game.Play(1);
        // Listening starts only now, so clicks from opening the conversation don't count.
        using var ear = new Ear();
        game.Press(Key.E);
        game.Play(0.5);
        Assert.Single(ear.Heard, sound => sound.Name == "click");
        game.Press(Key.Escape);
        game.Play(0.5);
        // Heard still holds the first click, so two means one more for Escape.
        Assert.Equal(2, ear.Heard.Count(sound => sound.Name == "click"));
    }

    [Fact]
    public void A_zombie_groans_when_it_notices_somebody_near_the_hero()
    {
        game.WalkIn();
        game.TravelTo(QuietHollow);
        var zombies = Data.playerUnits.GetUnits().OfType<EnemyUnit>().Where(unit => GeneralModelConfig.GetConfig(unit.GeneralModelId)?.Model == "zombie").ToArray();
        game.Until("the zombies", () => zombies.All(zombie => zombie.CanUseRes));
        Notice(zombies[0], 40);
        Assert.DoesNotContain(Audio.OtherSoundInstance.Keys, IsGroan);
        // This takes another zombie, because the first has already been sent into its fight.
        Notice(zombies[1], 6);
        Assert.Contains(Audio.OtherSoundInstance.Keys, IsGroan);

        static void Notice(EnemyUnit zombie, float distance)
        {
            // The zombie is placed first, since its distance to the hero has to be right when the
            // event is raised.
            zombie.LocalPosition = Data.myPlayerUnit!.LocalPosition + new Vector3(distance, 0, 0);
            zombie.StateMachine.RaiseEvent(JqConfig.TwoDimConfig.UnitState.Fight);
        }

        static bool IsGroan(string sound) => sound.Contains("_aggressive", StringComparison.Ordinal);
    }

    [Fact]
    public void Traps_and_a_working_stranger_sound_softer_with_distance_and_are_silent_from_25_metres()
    {
        game.WalkIn();
        game.TravelTo(QuietHollow);
        game.Click("MessageBox/Yes");
        var stranger = Data.playerUnits.GetUnits().OfType<RobotUnit>().First();
        // Without his agent the stranger doesn't act by himself, so the pushed action is what
        // makes him chop.
        stranger.PlayerObj.Object.GetComponent<Mox.AI.RobotAgent>()!.DestroyNow();
        var tree = GatherMgr.Instance.ResDicValues.First(res => res.resource.Row!.GatherAudio == "chop");
        var trap = Data.playerUnits.GetUnits().OfType<TrapUnit>().Single();
        using var ear = new Ear();
        // Each row gives the metres from the hero, then the lowest and the highest loudness
        // allowed; at 26 both are 0.
        foreach (var (metres, least, most) in ((float, float, float)[])[(2, 0.9f, 1), (10, 0.35f, 0.6f), (19, 0.01f, 0.15f), (26, 0, 0)])
        {
            Assert.InRange(Loudness("hit_blade", trap, () => { }), least, most);
            Assert.InRange(Loudness("chop", stranger, () => Data.pushDelegate.OnSyncGatherAction(
                new common.GatherAction { action = true, actorId = (long)stranger.Pid, globalId = tree.resource.globalId })), least, most);

            float Loudness(string sound, BaseUnit source, Action begin)
            {
                source.LocalPosition = Data.myPlayerUnit!.LocalPosition + new Vector3(metres, 0, 0);
                game.Play(0.1);
                // Notes from the previous distance would otherwise be found first.
                ear.Heard.Clear();
                begin();
                // The trap snaps every two seconds.
                game.Play(2.2);
                // Find returns an empty tuple if the sound never began, and its loudness of 0 then
                // fails each row whose lower limit is above 0.
                return ear.Heard.Find(heard => heard.Name == sound).Loudness;
            }
        }
    }

    [Fact]
    public void The_heros_death_cry_is_heard_whatever_he_is_saying()
    {
        game.WalkIn();
        game.Play(2);
        using var ear = new Ear();
        Audio.PlayPlayerAudio(CommonAudioConstants.CHARACTER_RELAXATION);
        game.Play(0.1);
        // Only 0.1 seconds have passed since he began to speak, so the cry has to get past a line
        // that is still going.
        Push(new ServerPushImpl().OnSyncUnitDead, new S2C_syncUnitDead { theDeadId = (long)Data.myId, killerId = (long)Data.myId });
        game.Until("the cry", () => ear.Heard.Exists(sound => sound.Name == "fallen"), 1);
    }

    [Fact]
    public void Each_event_is_heard_once()
    {
        // This is prepared before the hero walks in: 30 hp leave room for healing, and the axe
        // that breaks later is already in the bag.
        game.Prepare("""{ "Hero": { "hp": 30 }, "Saved": { "Bag": { "Items": "2701,1;1001,3" } } }""");
        game.WalkIn();
        Hears(CommonAudioConstants.ENTER_HOME);
        game.OnServer((world, me) => world.Get<Fights>().Heal(me, 20));
        Hears(CommonAudioConstants.HEAL_HP);
        // One gain of experience sets off two sounds, which are checked one after the other.
        game.OnServer((world, me) => world.Get<Heroes>().GainExp(me, 200));
        Hears(CommonAudioConstants.PLAYER_LEVEL_UP);
        Hears(CommonAudioConstants.LEVEL_UP);

        // One push names both things, and each must give its own sound: the tunic that of clothes,
        // the axe that of tools.
        var worn = new EquipBrokenInfo { playerId = (long)Data.myId };
        worn.equipItemIdList.AddRange([Tunic, Axe]);
        Push(new ServerPushImpl().OnReceiveEquipmentBroken, worn);
        Hears(CommonAudioConstants.PLAYER_CLOTHES_BREAK);
        Hears(CommonAudioConstants.TOOLS_BREAK);

        // Showing the message is enough to set off both sounds; the bag needn't be full.
        GuiMgr.Instance.bubbleMsgPanel!.AddBillBoardMsg((uint)ServerErrorCode.WEIGHT_NOT_ENOUGH);
        Hears(CommonAudioConstants.FULL_BAG_AND_PUTIN_ITEM);
        Hears(CommonAudioConstants.PLAYER_FULL_BAG_AND_PUTIN_ITEM);

        game.WalkTo(new Vector3(3, 0, -8));
        game.Approach("Old Bert's tools");
        game.HoldUntil(Key.E, "the crate to open", () => Scenes.Find("Crate/Slot1") != null);
        Hears(CommonAudioConstants.OPEN_BOX);
        game.Press(Key.E);
        game.Until("the crate to close", () => Scenes.Find("Crate") == null);
        game.WalkTo(new Vector3(3, 0, -8));
        game.WalkTo(new Vector3(7, 0, -11));
        var tree = game.Approach("Tree");
        game.HoldUntil(Key.E, "the tree to fall", () => tree.resource.hp < 1, 60);
        Hears(CommonAudioConstants.TREE_FALL);
    }

    [Fact]
    public void Crafting_and_setting_things_up_can_be_heard()
    {
        game.Prepare("""{ "Hero": { "level": 2 } }""");
        game.WalkIn();
        game.OnServer((world, me) => world.Get<Bags>().Give(me, Goods.Of(1001, 9)));
        game.WalkTo(new Vector3(5.2f, 0, -10.6f));
        game.Press(Key.K);
        game.UntilText("Straw hat", "Recipes/Entry1");
        game.Click("Recipes/Main");
        Hears(CommonAudioConstants.UI_CRAFT_SUCCESS);
        Hears(CommonAudioConstants.PLAYER_CRAFT_SUCCESS);
        game.Press(Key.K);
        game.Until("the recipes to close", () => Scenes.Find("Recipes") == null);

        game.Press(Key.B);
        game.Until("the list", () => Scenes.Find("BuildList/Ware1") != null);
        game.Play(0.6);
        game.Grab(game.Reach("BuildList/Ware1"));
        game.MoveMouse(Nerrin.Driving.Driver.OnScreen(new Vector3(9, 0, -9)));
        // The drag is checked while the ware is still held, so Drop may only come after it.
        Hears(CommonAudioConstants.ITEM_DRAG);
        game.Drop();
        Hears(CommonAudioConstants.ITEM_DROP);
    }

    [Fact]
    public void A_workbench_is_heard_when_everything_is_finished_not_for_every_plank()
    {
        game.WalkIn();
        var (bench, furniture) = (FurnitureMgr.Instance, FurnitureMgr.Instance.GetFurnitureById((int)game.Account("Saved.House.Furniture[0].furnitureId")!)!.userFurniture);
        // First nothing is made, then one plank with more to come. Both have an end time other
        // than 0, which means that the bench is still at work, so neither may ring; the 0 further
        // down means that it has finished.
        foreach (var (made, end) in new[] { ("", 9), ("1703,1", 12) }) Tell(made, end);
        Assert.DoesNotContain("craft_success_0", Audio.UISoundInstance.Keys);
        Tell("1703,2", 0);
        Hears(CommonAudioConstants.UI_CRAFT_SUCCESS);

        // Builds a new record from the bench's own values, so that only the product and the end
        // time differ between the calls.
        void Tell(string made, int end) => bench.UpdateFurniture(new UserFurniture
        {
            furnitureId = furniture.furnitureId, itemId = furniture.itemId, hp = furniture.hp, x = furniture.x, z = furniture.z,
            rotation = furniture.rotation, outItem = made, endTime = end,
        });
    }
}
