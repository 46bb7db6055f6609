/*
 * Plays the client frame by frame and checks how short messages on the screen queue, make room,
 * move and end. A test feeds texts in through Panel, GuiUtils or the error log, lets time pass
 * with game.Play or game.Until, and then reads the live bubbles of one type with Shown. AreaOf and
 * AssertWhole turn a widget's own rectangle into screen coordinates, so that bubbles can be
 * compared with windows, buttons and the edges of the screen. The screen size and the developer
 * profile are shared game state that decides where, and whether, a message shows.
 */
using System.Threading.Tasks;
using Jq.ConfigGen;
using Mox.Engine;
using Mox.GUI;
using Mox.GUI.BubbleMsg;
using Mox.GUI.HUD;
using Mox.Lua;
using Mox.Tutorial;
using static Nerrin.Client.Tests.PlayedGame;
using MsgType = Mox.GUI.BubbleMsg.BubbleMsgPanel.MsgType;

namespace Nerrin.Client.Tests.Hud;

/// <summary>The short texts as the shipped templates show them.</summary>
public sealed class BubbleTests : PlayedTests
{
    /// <summary>
    /// xUnit creates the class anew for each test, so this wait runs before each of them. Panel
    /// relies on it, because it drops the null check.
    /// </summary>
    public BubbleTests() => game.Until("bubbles", () => GuiMgr.Instance.bubbleMsgPanel != null);

    static BubbleMsgPanel Panel => GuiMgr.Instance.bubbleMsgPanel!;
    /// <summary>
    /// The scene is searched at the call, but the filter by type runs whenever the result is
    /// enumerated. Tests that look at the result more than once within a check therefore take a
    /// list first.
    /// </summary>
    static IEnumerable<BubbleMsg> Shown(MsgType type) => Scenes.FindAll<BubbleMsg>().Where(b => b.msgType == type);

    [Fact]
    public void News_items_appear_one_at_a_time_after_the_name_of_the_place_has_gone()
    {
        game.WalkIn();
        foreach (var text in "aba") Panel.AddNews($"{text}");
        var seen = "";
        game.Until("the end of the last one", () =>
        {
            var now = Shown(MsgType.BILLBOARD).ToList();
            // Checked each time the condition is evaluated, not just at the end: at most one
            // notice may be up, and none while the name of the place is showing.
            Assert.True(now.Count == 0 || now.Count == 1 && !NoticeUIMsgQueue.IsNamingPlace);
            // A notice stays up for many frames, so its text is added only when it differs from
            // the last one noted. A second "a" straight after "b" would make this "aba", and the
            // length of 2 asked for below could no longer be reached.
            if (now is [var notice] && !seen.EndsWith(notice.label!.Text, StringComparison.Ordinal)) seen += notice.label.Text;
            return seen.Length == 2 && now.Count == 0;
        });
        Assert.Equal("ab", seen);
    }

    [Theory]
    [InlineData(true, "one two three")]
    [InlineData(false, "")]
    public async Task Developers_read_the_first_errors_one_at_a_time_and_players_read_none(bool isDeveloper, string expected)
    {
        Data.devProfile.isTestAttribute = isDeveloper;
        var seen = new List<string>();
        // The errors come from another thread, as they may in the game. Awaiting each one before
        // the next keeps their order fixed. Only the part before the semicolon is expected on the
        // screen.
        foreach (var error in "one two three four".Split(' ')) await Task.Run(() => Log.Error(error + "; advice"), TestContext.Current.CancellationToken);
        // A fixed number of frames, because in the players' case nothing is meant to appear and
        // there is no event to wait for.
        for (var left = 1000; left > 0; left--)
        {
            game.Frame();
            // Holds for the 200 frames in which left runs from 1000 down to 801. The flood of
            // repeats must not keep "two" and "three" from getting their turn.
            if (left > 800) Log.Error("one");   // in every frame
            var now = Shown(MsgType.BILLBOARD).Select(b => b.label!.Text).ToList();
            Assert.InRange(now.Count, 0, 1);
            // "four" would be noted here if it ever appeared, so the expected text also proves
            // that the errors stop after the third.
            if (now is [var error] && !seen.Contains(error)) seen.Add(error);
        }
        game.TakeFaults();
        Assert.Equal(expected, string.Join(' ', seen));
    }

    [Fact]
    public void News_waits_until_the_next_place_has_loaded()
    {
        game.WalkIn();
        // Both conditions are needed: a billboard left over from the greeting would satisfy the
        // wait for the news below before the news had appeared.
        game.Until("the end of the greeting", () => !NoticeUIMsgQueue.IsNamingPlace && !Shown(MsgType.BILLBOARD).Any());
        RaidManager.Instance.TryEnterRaid(RaidConfig.World);
        // The news has to be added while the loading screen is open, otherwise the test would say
        // nothing about waiting.
        game.Until("the loading screen", () => PanelManager.IsPanelOpened(PanelId.SWITCHLOADING));
        Panel.AddNews("a");
        game.Until("the news", () => Shown(MsgType.BILLBOARD).Any());
        // This runs at the first check that finds a billboard, so news shown behind the loading
        // screen would fail here.
        Assert.False(PanelManager.IsPanelOpened(PanelId.SWITCHLOADING));
    }

    [Fact]
    public void Gains_and_errors_share_two_lines_and_none_is_lost()
    {
        // Texts 0, 3 and 6 are errors and 1, 2, 4 and 5 are gains. The order expected at the end
        // runs across both kinds, so they have to take turns in one sequence.
        for (var i = 0; i < 7; i++) GuiUtils.ShowFixedBubbleMsg($"{i}", isError: i % 3 == 0);
        var seen = new List<string>();
        game.Until("the last line", () =>
        {
            var now = Shown(MsgType.ITEM_ADD).Concat(Shown(MsgType.ERROR)).ToList();
            // Two lines at most, and no two on the same position: the number of distinct positions
            // must equal the number of bubbles.
            Assert.True(now.Count <= 2 && now.Select(b => b.textMsgPosIndex).Distinct().Count() == now.Count);
            // Gains come before errors in the list. If error 0 and gain 1 first appeared in the
            // same check, "1" would be noted first and the comparison below would fail, so the
            // lines also have to appear one after the other.
            foreach (var bubble in now) if (!seen.Contains(bubble.label!.Text)) seen.Add(bubble.label.Text);
            return seen.Count == 7 && now.Count == 0;
        });
        Assert.Equal(["0", "1", "2", "3", "4", "5", "6"], seen);
        Assert.Empty(game.TakeFaults());
    }

    [Fact]
    public void The_oldest_of_four_notices_makes_room_and_all_of_them_disappear_in_the_end()
    {
        Screen.Resize(960, 1080);
        game.Play(0.1);
        foreach (var text in "abcdef") Panel.LuaAddBillBoardMsg($"{text}");
        // No frame runs between adding and checking, so the adding itself has to remove the oldest
        // and move the rest. Six were added and four remain: the newest at height 0, each older
        // one 60 higher, with "a" and "b" gone.
        Assert.Equal(["f 0", "e 60", "d 120", "c 180"], Shown(MsgType.BILLBOARD).OrderBy(b => b.Transform.LocalPosition.Y).Select(b => $"{b.label!.Text} {b.Transform.LocalPosition.Y}"));
        game.Until("the end of the notices", () => !Shown(MsgType.BILLBOARD).Any());
        // With this flag off, the call has to create no bubble at all, not even one that the next
        // frame would remove.
        GameDataMgr.Instance.devProfile.isShowBubble = false;
        Panel.LuaAddBillBoardMsg("g");
        Assert.Empty(Shown(MsgType.BILLBOARD));
    }

    [Fact]
    public void A_message_repeated_while_it_can_still_be_read_appears_only_once()
    {
        // Four rounds of 0.1 seconds repeat each text well within the time it can be read. Three
        // different kinds are used so that each has to recognise its own repeats.
        for (var i = 0; i < 4; i++)
        {
            Panel.LuaAddBillBoardMsg("full");
            GuiUtils.ShowFixedBubbleMsg("broken", isError: true);
            GuiUtils.ShowFixedBubbleMsg("+3 Wood", isError: false);
            game.Play(0.1);
        }
        Assert.Single(Shown(MsgType.BILLBOARD));
        Assert.Single(Shown(MsgType.ERROR));
        game.Play(2.8);
        // About 3.2 seconds after the first one. A second later there must be exactly one notice,
        // whether the old one was kept or a new one has taken its place.
        Panel.LuaAddBillBoardMsg("full");
        game.Play(1);
        Assert.Single(Shown(MsgType.BILLBOARD));
    }

    [Fact]
    public void A_long_notice_stays_until_it_has_been_read()
    {
        const string Long = "It can't go here: dark squares are taken, and walls need a free floor edge";
        Panel.LuaAddBillBoardMsg(Long);
        Panel.LuaAddBillBoardMsg("Full");
        game.Play(4);
        // The short text came later but must neither replace the long one nor stand beside it. Two
        // seconds on, both have to be gone, so the time a notice stays depends on its text.
        Assert.Equal([Long], Shown(MsgType.BILLBOARD).Select(notice => notice.label!.Text));
        game.Play(2);
        Assert.Empty(Shown(MsgType.BILLBOARD));
    }

    [Theory]
    [InlineData(1440, 900), InlineData(960, 1080)]
    public void Messages_leave_the_rows_of_an_open_window_clear(int width, int height)
    {
        game.WalkIn();
        Screen.Resize(width, height);
        PanelManager.CheckShow(PanelId.BAG);
        game.Find("Bag/Room");
        game.Play(1);
        GuiUtils.ShowFixedBubbleMsg("+2 Stone", isError: false);
        GuiUtils.ShowFixedBubbleMsg("+3 Wood", isError: false);
        Panel.LuaAddBillBoardMsg("Your bag is full");
        game.Play(0.5);
        // There is room for one text at a time.
        AssertClear(Assert.Single(Shown(MsgType.BILLBOARD)));
        // The gains were requested before the notice, yet they are the ones that wait while it
        // takes up the only free place.
        Assert.Empty(Shown(MsgType.ITEM_ADD));
        game.Until("the gain", () => Shown(MsgType.ITEM_ADD).Any());
        game.Play(0.5);
        Assert.Empty(Shown(MsgType.BILLBOARD));
        // Two gains were requested, but only one may be up, for the same lack of room.
        AssertClear(Assert.Single(Shown(MsgType.ITEM_ADD)));

        // Compares the positions of the two nodes, not their edges; a larger Y is higher up.
        void AssertClear(BubbleMsg text) => Assert.True(text.label!.Transform.Position.Y > game.Find("Bag/Room").Transform.Position.Y);
    }

    /// <summary>The bag lies at the right edge, with short texts above it.</summary>
    [Fact]
    public void A_long_text_above_the_bag_ends_before_the_edge_of_the_screen()
    {
        const string Long = "You have no second weapon: choose one in your bag";
        game.WalkIn();
        PanelManager.CheckShow(PanelId.BAG);
        game.Find("Bag/Room");
        game.Play(1);
        Panel.LuaAddBillBoardMsg(Long);
        game.Play(0.5);
        AssertWhole(MsgType.BILLBOARD);
        // The same text is tried as a notice and as an error. The first has to be gone before the
        // second is measured, because there may not be room for both above the bag.
        game.Until("the end of the notice", () => !Shown(MsgType.BILLBOARD).Any());
        GuiUtils.ShowFixedBubbleMsg(Long, isError: true);
        game.Play(0.5);
        AssertWhole(MsgType.ERROR);
    }

    [Fact]
    public void A_two_line_notice_becomes_one_line_when_a_window_moves_it_up()
    {
        game.WalkIn();
        game.Until("the end of the greeting", () => !NoticeUIMsgQueue.IsNamingPlace);
        game.Play(1);
        Panel.LuaAddBillBoardMsg("Your bag is nearly full: Auto skips what you have plenty of.");
        game.Play(0.2);
        // Establishes the starting point: without two lines here, the move below would not test a
        // change of width.
        Assert.Equal(2, Assert.Single(Shown(MsgType.BILLBOARD)).label!.LineCount);
        PanelManager.CheckShow(PanelId.BAG);
        game.Find("Bag/Room");
        game.Play(0.5);
        // Also proves that the notice has survived the move, since AssertWhole asks for exactly
        // one.
        AssertWhole(MsgType.BILLBOARD);
    }

    /// <summary>Above the chat, notices would cover the hero's health, which the player may want to watch while he types.</summary>
    [Fact]
    public void Notices_fit_beside_the_open_chat()
    {
        game.WalkIn();
        PanelManager.CheckShow(PanelId.CHAT_MAIN);
        var chat = game.Find("ChatWindow/Window").GetComponent<Widget>()!;
        game.Play(1);
        Panel.LuaAddBillBoardMsg("The dead are at your door");
        game.Play(0.5);
        var back = Assert.Single(Shown(MsgType.BILLBOARD)).m_MessageBG!;
        // The rectangles are in each widget's own coordinates, so both edges go through ToScreen
        // before they are compared. The left edge of the notice must lie to the right of the
        // chat's right edge.
        Assert.True(PanelSpace.ToScreen(back.Transform, back.Rectangle.Min).X > PanelSpace.ToScreen(chat.Transform, chat.Rectangle.Max).X);
    }

    [Fact]
    public void A_remark_beside_the_open_chat_does_not_cover_the_weapon_swap_button()
    {
        game.Prepare("""{ "Hero": { "equipSlot7": 3000102 }, "Saved": { "Bag": { "Items": "3000102;1706,10", "Pieces": [ { "equipId": 3000102, "itemId": 2701, "durability": 100 } ] } } }""");
        game.WalkIn();
        PanelManager.CheckShow(PanelId.CHAT_MAIN);
        var chat = game.Find("ChatWindow/Window").GetComponent<Widget>()!;
        game.Play(1);
        Panel.AddChatBubbleMsg("Better already.");
        game.Play(0.5);
        var remark = Assert.Single(Shown(MsgType.CHAT_BUBBLE)).m_MessageBG!;
        foreach (var other in new[] { chat, game.Find("AtHand/Swap").GetComponent<Widget>()! }) Assert.False(AreaOf(remark).Meets(AreaOf(other)));
    }

    [Fact]
    public void Two_lines_already_showing_when_a_lesson_appears_move_out_of_its_way()
    {
        game.Prepare("""{ "Saved": { "Bag": { "Items": "1702,6" } } }""");
        game.WalkIn();
        game.Play(3);
        // The lines have to be up before the lesson starts, because the test is about moving
        // existing lines and not about placing new ones.
        foreach (var text in "ab") GuiUtils.ShowFixedBubbleMsg($"{text}", isError: true);
        TutorialSystem.Instance.InitTutorial(12800012);
        var lesson = game.Find("Tutorial/Advice").GetComponent<Widget>()!;
        game.Play(0.2);
        // Counted first, because Assert.All passes on an empty sequence and would accept two lines
        // that had simply vanished.
        Assert.Equal(2, Shown(MsgType.ERROR).Count());
        Assert.All(Shown(MsgType.ERROR), error => Assert.False(AreaOf(error.label!).Meets(AreaOf(lesson))));
    }

    [Fact]
    public void A_remark_does_not_cover_the_hints_at_the_bottom_of_the_screen()
    {
        game.WalkIn();
        game.Play(1);
        // The flag is set before the event goes out, so that whoever handles the event reads the
        // new value. Together with the Lua call this brings up both hints that the remark has to
        // avoid.
        Mox.Manager.GatherMgr.Instance.CanCutGrass = true;
        EventConstants.PLAYER_OPT_GRASS_SELECT_UPDATE.Send();
        ScriptState.Current!.RunText("require('Mox/GUI/Message/DisplayMessageMgr').Aside('Too far away')");
        Panel.AddChatBubbleMsg("It fits!");
        game.Play(0.5);
        var remark = Assert.Single(Shown(MsgType.CHAT_BUBBLE)).m_MessageBG!;
        foreach (var hint in new[] { "Mow", "Aside" }) Assert.False(AreaOf(remark).Meets(AreaOf(game.Find(hint).GetComponent<Widget>()!)));
    }

    [Fact]
    public void The_benefits_of_a_new_level_can_be_read_in_build_mode()
    {
        game.WalkIn();
        Mox.Build.BuildModeMgr.Instance.Enter();
        game.Play(1);
        PanelManager.ShowWhenCalm(PanelId.LEVEL_UP_PANEL, new object?[] { 2, 0u, null, new List<uint> { 1 } });
        var gains = game.Find("NewLevel/Place/Gains").GetComponent<Widget>()!;
        game.Play(0.2);
        Assert.False(AreaOf(gains).Meets(AreaOf(game.Find("BuildList/Shelf").GetComponent<Widget>()!)));
    }

    static ScreenArea AreaOf(Widget widget) => ScreenArea.Of(widget.Transform, widget.Rectangle.Min, widget.Rectangle.Max);

    /// <summary>
    /// Needs exactly one message of the type, and measures its background if it has one, otherwise
    /// its label. Touching an edge of the screen is allowed; going beyond it is not.
    /// </summary>
    static void AssertWhole(MsgType type)
    {
        var text = Assert.Single(Shown(type));
        Widget whole = text.m_MessageBG is { } back ? back : text.label!;
        var (min, max) = (PanelSpace.ToScreen(whole.Transform, whole.Rectangle.Min), PanelSpace.ToScreen(whole.Transform, whole.Rectangle.Max));
        Assert.True(min.X >= 0 && min.Y >= 0 && max.X <= Screen.Width && max.Y <= Screen.Height, $"{type} from {min} to {max}");
    }

    [Theory]
    [InlineData(PanelId.BAG)]
    [InlineData(PanelId.BLUEPRINT)]
    [InlineData(PanelId.SHOP_MAIN)]
    public void A_remark_disappears_when_a_window_leaves_no_room_for_it(PanelId window)
    {
        game.WalkIn();
        Panel.AddChatBubbleMsg("The shaman's dead are many, and I have no more than an axe to my name.");
        game.Play(0.5);
        // Shows that the remark was there and fully visible, so that its absence at the end can be
        // put down to the window.
        AssertWhole(MsgType.CHAT_BUBBLE);
        PanelManager.CheckShow(window);
        game.Play(1);
        Assert.Empty(Shown(MsgType.CHAT_BUBBLE));
    }

    [Theory]
    [InlineData(Key.B)]
    [InlineData(Key.M)]
    [InlineData(Key.None)]
    public void A_remark_ends_when_the_player_builds_opens_the_map_or_is_spoken_to(Key key)
    {
        game.WalkIn();
        game.Play(1);
        Panel.AddChatBubbleMsg("It fits!");
        game.Play(0.5);
        Assert.Single(Shown(MsgType.CHAT_BUBBLE));
        // Key.None stands for the case without a key, in which somebody starts to speak to the
        // player.
        if (key == Key.None) GuiUtils.ShowDialog(51003);
        else game.Press(key);
        game.Until("its end", () => !Shown(MsgType.CHAT_BUBBLE).Any(), 1);
    }

    [Fact]
    public void A_notice_that_the_edge_of_the_screen_would_cut_off_disappears()
    {
        game.WalkIn();
        Screen.Resize(960, 1080);
        PanelManager.CheckShow(PanelId.BLUEPRINT);
        game.Find("Recipes/Window");
        game.Play(1);
        foreach (var text in "ab") Panel.LuaAddBillBoardMsg($"{text}");
        // Checked without a frame in between: adding "b" must already have pushed "a" out, as
        // there is room for one.
        Assert.Equal("b", Assert.Single(Shown(MsgType.BILLBOARD)).label!.Text);
    }

    [Fact]
    public void Only_as_many_notices_show_as_the_screen_has_room_for()
    {
        game.WalkIn();
        game.Until("the end of the greeting", () => !NoticeUIMsgQueue.IsNamingPlace);
        game.Play(1);
        foreach (var text in "abcdef") Panel.LuaAddBillBoardMsg($"{text}");
        game.Play(0.5);
        // Three of the six remain here, where the test at 960 by 1080 keeps four. The texts are
        // sorted because the order in which the scene lists them is not part of what is tested.
        Assert.Equal("def", string.Concat(Shown(MsgType.BILLBOARD).Select(notice => notice.label!.Text).Order()));
        Assert.All(Shown(MsgType.BILLBOARD), static notice => Assert.True(PanelSpace.ToScreen(notice.m_MessageBG!.Transform, notice.m_MessageBG.Rectangle.Max).Y <= Screen.Height));
    }

    [Fact]
    public void A_server_shutdown_is_counted_down_and_announced_before_it_happens()
    {
        GameConfig.SeverMaintennance = "90;60;10";
        var marquee = new List<string>();
        // The cast cuts off the fraction, so the end is more than 60 and at most 61 seconds away.
        // The 90 second mark has therefore passed already, while the 60 and 10 second marks are
        // still to come.
        var end = (int)GameDataMgr.Instance.GetClientSeconds() + 61;
        Panel.RegisterShutdownNotice(end, false);
        GameDataMgr.Instance.devProfile.isShowBubble = false;
        // Added while bubbles are switched off, so it has to be dropped. If it were kept in the
        // queue, it would turn up in the list of announcements below.
        Panel.AddLanternBubbleMsg("not shown, and not in the way");
        game.Play(0.1);
        GameDataMgr.Instance.devProfile.isShowBubble = true;
        game.Until("the last announcement", () =>
        {
            // Runs a further 0.1 seconds at each check, so that the minute passes in fewer checks.
            GameLoop.RunFrame(0.1f);
            // SingleOrDefault throws if two marquees are up at once, so this also checks that they
            // take turns.
            if (Shown(MsgType.REVOLVING_SCENIC_LANTERN).SingleOrDefault()?.label!.Text is { } text && !marquee.Contains(text)) marquee.Add(text);
            return marquee.Count == 3;
        }, seconds: 120);
        Assert.Equal(["Server going down in 1 min 00 s", "Server going down in 0 min 10 s", "The server is going down now. See you soon!"], marquee);
        // The last announcement must come early enough to be read: between 2 and 4.5 seconds
        // before the end. The wait below allows 6 seconds, which covers the longest of these.
        Assert.InRange(end - GameDataMgr.Instance.GetClientSeconds(), 2, 4.5);
        game.Until("the end", () => GameDataMgr.Instance.targetShutdownNoticeTime == -2, 6);
    }

    [Theory]
    [InlineData(1280, 720)]
    [InlineData(960, 1080)]
    public void The_whole_marquee_fits_on_the_screen(int width, int height)
    {
        Screen.Resize(width, height);
        Panel.AddLanternBubbleMsg("The server has news");
        game.Play(0.5);
        // Demands one marquee with one sprite in it; that sprite is the strip whose lower edge is
        // measured.
        var strip = Shown(MsgType.REVOLVING_SCENIC_LANTERN).Single().Object.GetComponentsInChildren<Sprite>().Single();
        Assert.True(PanelSpace.ToScreen(strip.Transform, strip.Rectangle.Min).Y > 0);
    }
}
