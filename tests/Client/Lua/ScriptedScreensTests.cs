using Mox.GUI;
using Mox.Lua;

namespace Nerrin.Client.Tests.Lua;

/// <summary>The world's own scripts in the whole client: what a player reads and clicks.</summary>
public sealed class ScriptedScreensTests : PlayedTests
{
    static SceneObject Find(string path) => Scenes.Find(path) ?? throw new InvalidOperationException($"there is no '{path}'");
    static string Text(string path) => Find(path).GetComponent<Label>()!.Text;
    static void Click(string path) => WidgetEvents.Execute(Find(path), "OnClick");

    [Fact]
    public void A_new_player_can_enter_the_game_and_is_asked_before_leaving()
    {
        game.Until("the login screen", () => Scenes.Find("Login/Card/Enter") != null);
        Click("Login/Card/Enter");
        Assert.NotEqual("", Text("Login/Card/Hint"));
        Click("Login/Card/NewPlayer");

        // The bar only grows, and is full when the screen closes.
        var bar = new List<float>();
        game.Until("the loading screen", () => Scenes.Find("Loading/Bar") != null);
        game.Until("the end of loading", () =>
        {
            if (Scenes.Find("Loading/Bar") is { } o) bar.Add(o.GetComponent<ProgressBar>()!.Value);
            return Scenes.Find("Hud") != null;
        });
        Assert.Equal(bar.Order(), bar);
        Assert.Equal(1, bar[^1]);
        Assert.Null(Scenes.Find("Login"));
        Assert.Equal("100 / 100", Text("Hud/Status/Bars/Health/Number"));

        // The title of the place goes first.
        game.Play(5);
        MainThread.Post(() => Keys.Feed(Key.Escape, true));
        game.Until("the question", () => Scenes.Find("MessageBox") != null);
        Assert.Equal("Leave", Text("MessageBox/Window/Yes/Label"));
        Click("MessageBox/Window/No");
        game.Until("the answered question to go", () => Scenes.Find("MessageBox") == null);
        Assert.False(GameLoop.QuitAsked);
        Assert.Empty(game.TakeFaults());
    }

    [Fact]
    public void On_the_first_screen_Enter_starts_as_a_new_player()
    {
        game.Until("the login screen", () => Scenes.Find("Login/Card/Enter") != null);
        game.Play(0.5);
        game.Press(Key.Enter);
        game.UntilHome();
        Assert.NotEqual(0, (long)PlayedGame.Data.LoginUid);
    }

    [Fact]
    public void The_login_refuses_0_asks_before_forgetting_an_ID_and_accepts_Enter_outside_the_field()
    {
        PlayedGame.Data.UpdateCacheUid(77);
        game.Until("the login screen", () => Scenes.Find("Login/Card/Number") != null);
        var field = Find("Login/Card/Number").GetComponent<InputField>()!;
        field.Value = "00";
        Click("Login/Card/Enter");
        Assert.Equal("Player IDs start at 1.", Text("Login/Card/Hint"));
        field.Value = "9223372036854775808";
        Click("Login/Card/Enter");
        Assert.Equal("Player IDs end at 9223372036854775807.", Text("Login/Card/Hint"));

        field.IsSelected = false;
        Click("Login/Card/NewPlayer");
        game.Until("the question", () => Scenes.Find("MessageBox") != null);
        Assert.Contains("ID 77", Text("MessageBox/Window/Text"));
        Strike(Key.Escape);
        game.Until("the answered question to go", () => Scenes.Find("MessageBox") == null);
        Assert.Equal(77, (long)PlayedGame.Data.LoginUid);

        field.Value = "78";
        Strike(Key.Enter);
        game.UntilText("There's no such player");
        game.TakeFaults();
        game.Play(5);
        Assert.Equal((77, false, null), (PlayedGame.Data.LoginUid, PlayedGame.Data.tcpClient.Connected, game.Server.ReadAccount(78)));

        game.Server.PatchAccount(78, []);
        Strike(Key.Enter);
        game.UntilHome();
        Assert.Equal(78, (long)PlayedGame.Data.LoginUid);
        Assert.Empty(game.TakeFaults());

        static void Strike(Key key)
        {
            GameLoop.RunFrame(0.02f);
            Keys.Feed(key, true);
            GameLoop.RunFrame(0.02f);
            Keys.Feed(key, false);
        }
    }

    [Fact]
    public void A_held_key_does_not_walk_behind_a_window_and_Enter_agrees_to_nothing()
    {
        game.WalkIn();
        game.Reach("Hud/Menu/BagButton");
        game.Holding(Key.S, () =>
        {
            game.Play(0.3);
            game.Press(Key.I);
            game.Reach("Bag/Window/Close");
            var stood = PlayedGame.Hero.LocalPosition;
            game.Play(0.5);
            Assert.Equal(stood, PlayedGame.Hero.LocalPosition);
            game.Press(Key.I);
            game.Until("the hero to take a step", () => PlayedGame.Hero.LocalPosition != stood);
        });

        game.Play(5);
        game.Press(Key.Escape);
        game.Reach("MessageBox/Yes");
        game.Press(Key.Enter);
        game.Find("ChatWindow/Field");
        Assert.False(GameLoop.QuitAsked);
    }

    [Fact]
    public void The_health_bar_changes_colour_when_little_is_left()
    {
        game.WalkIn();
        game.Until("the HUD", () => Scenes.Find("Hud") != null);
        var bar = Find("Hud/Health/Bar").GetComponent<ProgressBar>()!;
        var well = bar.Foreground!.Color;
        bar.Value = 0.3f;
        Assert.NotEqual(well, bar.Foreground.Color);
        bar.Value = 0.31f;
        Assert.Equal(well, bar.Foreground.Color);
    }

    [Fact]
    public void Enter_logs_in_with_an_ID_typed_outside_the_field()
    {
        game.Server.PatchAccount(77, []);
        game.Until("the login screen", () => Scenes.Find("Login/Card/Number") != null);
        // The last player's ID is in the field.
        Find("Login/Card/Number").GetComponent<InputField>()!.Value = "5";
        game.Play(0.5);
        game.Click(new Vector2(700, 400));
        foreach (var digit in "77")
        {
            RawInput.Type($"{digit}");
            game.Frame();
        }
        RawInput.Strike(Key.Enter);
        game.UntilHome();
        Assert.Equal(77, PlayedGame.Data.LoginUid);
    }

    [Fact]
    public void A_villager_responds_to_a_tap_and_is_told_when_the_conversation_is_over()
    {
        game.WalkIn();
        var isOver = false;
        EventConstants.DIALOG_HIDE.Listen(_ => isOver = true);
        const uint Bert = 101;
        var people = Mox.Engine.GameMgr.Instance.NpcMgr.FindMgr;
        game.Until("the villager", () => people[Bert]?.Value is { CanUseRes: true });
        people[Bert]!.Value.OnHit();
        game.Until("the answer", () => Scenes.Find("Dialog") != null);
        Assert.Equal("Old Bert", Text("Dialog/Window/Name"));
        game.ReadOn();
        game.Click("Dialog/Option2");
        game.ReadOn();
        Assert.True(isOver);
        Assert.Null(Scenes.Find("Dialog"));
    }

    [Fact]
    public void Messages_raise_their_event_and_every_panel_shows_something()
    {
        game.WalkIn();
        var raised = 0;
        MessageManager.AddMessageListener(EventConstants.MESSAGE_ON_CLOSE_TIMING_RAID_TIP, _ => raised++);
        var data = new object?[15];
        (data[1], data[2], data[3], data[4], data[11]) = ("1000266", true, "1000376", 5650, "Wood");
        PanelManager.CheckShow(PanelId.MESSAGE, data);
        game.Until("the message", () => Scenes.Find("MessageBox") != null);
        Assert.Equal("Not enough: Wood", Text("MessageBox/Window/Text"));
        Assert.Null(Scenes.Find("MessageBox/Window/No"));
        Click("MessageBox/Window/Yes");
        Assert.Equal(1, raised);

        PanelManager.CheckShow(PanelId.RESET_POINT);
        game.Until("the question", () => Text("MessageBox/Window/Title") == "Forget all");
        Click("MessageBox/Window/No");

        PanelManager.CheckShow(PanelId.HERO_EQUIPMENT, null);
        game.Until("the bag, which shows the equipment", () => PanelManager.IsPanelOpened(PanelId.BAG) && PanelManager.IsPanelOpened(PanelId.HERO_EQUIPMENT));
        PanelManager.Close(PanelId.HERO_EQUIPMENT);
        PanelManager.Close(PanelId.HP_MY);
        Assert.Equal((false, true), (PanelManager.IsPanelOpened(PanelId.HERO_EQUIPMENT), PanelManager.IsPanelOpened(PanelId.HP_MY)));
        Assert.Empty(game.TakeFaults());
    }

    [Theory]
    [InlineData(1, true)]
    [InlineData(3, false)]
    public void The_loading_screen_explains_walking_only_to_beginners(int level, bool explains)
    {
        game.Prepare($$"""{ "Hero": { "level": {{level}} } }""");
        game.WalkIn();
        var tips = Enumerable.Range(0, 20).Select(_ => LuaUtils.CallLuaFunction("GetRandomTips", Mox.GUI.GuiMgr.Instance.displayMgr)![0]).ToHashSet();
        Assert.Equal(explains, tips.Contains("Walk with W A S D, or drag the stick at the bottom left."));
        Assert.True(tips.Count >= 7, "Some tips are left out.");
    }

    [Fact]
    public void A_question_covered_by_another_message_is_still_asked_once()
    {
        List<bool> answers = [];
        game.Until("the login screen", () => Scenes.Find("Login/Card/Enter") != null);
        var question = new MessageBox("", "Try again?") { No = "No", Answered = answers.Add };
        question.Show();
        game.Until("the question", () => Scenes.Find("MessageBox") != null);
        question.Show();
        new MessageBox("", "By the way") { No = "No" }.Show();
        Assert.Equal("By the way", Text("MessageBox/Window/Text"));
        Click("MessageBox/Window/Yes");
        Click("MessageBox/Window/No");
        Assert.Equal([false], answers);
        game.Until("the answered question to go", () => Scenes.Find("MessageBox") == null);
    }

    [Fact]
    public void The_login_screen_works_again_after_logging_out()
    {
        for (var round = 0; round < 3; round++)
        {
            game.Until("the login screen", () => Scenes.Find("Login/Card/Enter") != null);
            Click(round == 0 ? "Login/Card/NewPlayer" : "Login/Card/Enter");
            game.UntilHome();
            game.Until("the HUD", () => Scenes.Find("Hud") != null);
            ScriptState.Current!.RunText("JqClient.Engine.CoroutineMgr.Instance:StartCoroutine(Mox.Engine.GameDataMgr.Instance:LoadLogin())");
        }
        game.Until("the login screen", () => Scenes.Find("Login/Card/Number/Typed") != null);
        Assert.Equal(PlayedGame.Data.LoginUid.ToString(System.Globalization.CultureInfo.InvariantCulture), Text("Login/Card/Number/Typed"));
        Assert.Null(Scenes.Find("Hud"));
        Assert.Empty(game.TakeFaults());
    }
}
