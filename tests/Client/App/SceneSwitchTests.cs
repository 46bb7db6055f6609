extern alias server;
using Jq.ConfigGen;
using JqClient.Engine;
using Mox;
using Mox.Lua;
using Mox.Network;
using request;
using server::Nerrin.Server;
using static Nerrin.Client.Tests.PlayedGame;

namespace Nerrin.Client.Tests.App;

/// <summary>Travelling from one place to the next, even when something goes wrong on the way.</summary>
public sealed class SceneSwitchTests : PlayedTests
{
    const uint DryCreek = 23000104;

    static void Script(string text) => ScriptState.Current!.RunText(text);

    void GoToMap()
    {
        Data.SendData(new EnterRaidReq { raidId = (int)RaidConfig.World }, ClientRequestId.SCENE_ENTER_RAID);
        game.UntilHome();
    }

    [Fact]
    public void A_switch_that_starts_again_is_reported_once_and_in_order()
    {
        EventConstants[] steps =
        [
            EventConstants.PLAYER_LOAD, EventConstants.LOAD_COMPLETE, EventConstants.MESSAGE_START_LOAD_GATHER_GRASS,
            EventConstants.PLAYER_AND_SCENE_LOADED, EventConstants.SWITCH_SCENE_FINISHED, EventConstants.MESSAGE_ON_CLOSE_LOADING,
        ];
        List<EventConstants> told = [];
        foreach (var step in steps) step.Listen(_ => told.Add(step));
        game.LogIn();
        game.Until("the scene push", () => Data.myPlayerSceneInfo != null);
        MoxMain.Instance.SwitchScene(true);
        game.UntilHome();
        Assert.Equal(steps, told);
        Assert.Empty(game.TakeFaults());
    }

    [Fact]
    public void The_first_click_after_the_loading_screen_reaches_whoever_the_player_sees()
    {
        game.BeNewcomer();
        game.LogIn();
        game.UntilHome();
        game.Click(Driver.OnScreen(Mox.Engine.GameMgr.Instance.NpcMgr.FindMgr[101u]!.Value.LocalPosition + Vector3.UnitY));
        game.Find("Dialog", 4);
    }

    /// <summary>For example, because the player closes his laptop just then.</summary>
    [Fact]
    public void A_place_loads_completely_even_if_the_machine_sleeps_meanwhile()
    {
        game.WalkIn();
        Data.SendData(new EnterRaidReq { raidId = (int)RaidConfig.World }, ClientRequestId.SCENE_ENTER_RAID);
        game.Until("the loading screen", () => Mox.Manager.PanelManager.IsLoadingShown);
        game.Frame(3600);
        game.UntilHome();
        game.Play(1);
        Assert.Empty(game.TakeFaults());
    }

    [Fact]
    public void Together_the_loading_steps_fill_the_bar()
    {
        Script("""
            local panel = require 'Mox/GUI/Panel/Loading'
            local add = panel.AddProgress
            Filled = 0
            function panel.AddProgress(amount) Filled = Filled + amount; add(amount) end
            """);
        game.WalkIn();
        // A home has one kind of thing more than the bar has room for: its plans.
        Assert.InRange(Convert.ToDouble(ScriptState.Current!.Globals["Filled"]), 0.999, 1.101);
    }

    [Fact]
    public void The_hero_makes_an_entrance_into_a_field_but_not_at_home_or_after_a_reconnect()
    {
        game.WalkIn();
        var hero = Data.myPlayerUnit!;
        Assert.Equal(0, hero.State.NoMoveTime);

        game.TravelTo(DryCreek);
        Assert.Same(hero, Data.myPlayerUnit);
        Assert.IsType<Mox.Engine.Entering>(Mox.Engine.Doing.Now);
        game.Until("the end of the entrance", () => Mox.Engine.Doing.Now == null);

        game.LogInAgain();
        Assert.Equal((DryCreek, 0), (Data.CurrentRaidId, hero.State.NoMoveTime));

        // A login that takes two tries doesn't count as a reconnect.
        Data.LogOut();
        game.Until("the login screen", () => Scenes.Find("Login") != null);
        game.Server.Stop();
        game.LogIn();
        game.Until("the second try", () => Data.IsReconnect);
        game.Server.Restart();
        game.UntilHome();
        Assert.Equal((DryCreek, true), (Data.CurrentRaidId, Mox.Engine.Doing.Now is Mox.Engine.Entering));
        Assert.Empty(game.TakeFaults());
    }

    [Fact]
    public void Logging_out_on_the_map_leaves_no_hero_behind()
    {
        game.WalkIn();
        var body = Data.myPlayerUnit!.PlayerObj;
        GoToMap();
        CoroutineMgr.Instance.StartCoroutine(Data.LoadLogin());
        game.Until("the login screen", () => Scenes.Find("Login") != null);
        game.Until("the hero to be gone", () => !body.Alive());
        Assert.Empty(game.TakeFaults());
    }

    [Fact]
    public void A_place_without_its_scene_is_bare_ground()
    {
        Script($"Config.Scene[Config.Raid[{RaidConfig.Home}].SceneId].SceneFileClient = 'nowhere'");
        game.WalkIn();
        Assert.NotNull(Scenes.Find("MissingScene"));
        Assert.Contains(game.TakeFaults(), fault => fault.Contains("there is no scene 'nowhere'"));
        game.Until("the hero", () => Data.myPlayerUnit is { CanUseRes: true });
    }

    [Fact]
    public void Plants_that_grow_in_a_place_do_not_fill_the_next_loading_bar()
    {
        game.WalkIn();
        game.OnServer((world, me) =>
        {
            var spots = world.Get<Spots>();
            foreach (var spot in spots.Of(me.Place).Where(static spot => spot.Grass != 0)) spots.Keep(me.Place, spot, hp: 0);
        });
        var old = CutGrassMgr.Instance.Patches.ToArray();
        game.Skip(130);
        game.Until("new grass", () => !old.Any(static patch => patch.Alive()), 3);
        Script("require('Mox/GUI/Panel/Loading').Open()");
        game.Play(1);
        Assert.Equal("0%", Driver.Text("Foot/Percent"));
    }

    [Fact]
    public void A_fault_in_the_loading_script_is_named_and_does_not_block_the_loading_screen()
    {
        Script($"Config.Scene[Config.Raid[{RaidConfig.Home}].SceneId].SceneFileClient = {{}}");
        game.WalkIn();
        Assert.Matches(@"Mox/Utils/SceneLoading\.lua:\d+: LoadScene", game.TakeFaults().First());
    }

    [Fact]
    public void A_broken_panel_script_is_reported_and_marked_on_the_screen()
    {
        game.Until("the login screen", () => Scenes.Find("Login") != null);
        Script("require('Mox/GUI/Panel/MessageBox').Awake = function() error('broken') end");
        MainThread.Post(() => Keys.Feed(Key.Escape, true));
        game.Until("the mark", () => Scenes.Find("MessageBox/MissingPanel") != null);
        Assert.Contains("text:1: broken", game.TakeFaults().First());
        game.WalkIn();
    }
}
