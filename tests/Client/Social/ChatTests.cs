extern alias server;
using common;
using Mox.DataModel;
using Mox.GUI.HUD;
using Mox.Network;
using request;
using response;
using server::Nerrin.Server;
using static Nerrin.Client.Tests.PlayedGame;

namespace Nerrin.Client.Tests.Social;

public sealed class ChatTests : SocialGame
{
    const uint BertsOffer = 51001;

    static string[] World => [.. Chat.All_Country_ChatData.Select(line => line.Message)];

    static ChatMessage Line(string text, long at, long uid = 9) => new() { uid = uid, name = "Stranger", content = text, ts = at };

    [Fact]
    public void Typing_moves_nothing_and_a_refused_message_stays_in_the_field()
    {
        game.Reach("ChatButton");
        var place = Driver.Hero.LocalPosition;
        game.Press(Key.Enter);
        var field = game.Find("ChatWindow/Field").GetComponent<InputField>()!;
        game.Hold(Key.W, 0.5);
        game.Press(Key.I);
        Assert.Equal(place, Driver.Hero.LocalPosition);
        Assert.Null(Scenes.Find("Bag/Window"));

        field.Value = "a😀b";
        game.Press(Key.Enter);
        game.UntilText("a**b", "ChatWindow/Content");
        Assert.Equal("", field.Value);

        // Friends write several short messages at once. Anybody who goes on like that is told to wait, and keeps his text.
        string[] quick = ["hey", "where are you", "wait", "by the pond"];
        foreach (var line in quick)
        {
            field.Value = line;
            game.Press(Key.Enter);
            game.Until($"{line} to be sent", () => field.Value == "", 0.2);
        }
        field.Value = "again";
        game.Press(Key.Enter);
        game.UntilFault("7101");
        game.UntilText("Not so fast");
        Assert.Equal("again", field.Value);
        game.Play(1);
        game.Press(Key.Enter);
        game.Until("the last message", () => World.AsSpan().SequenceEqual(["a**b", .. quick, "again"]));
        game.Press(Key.Escape);
        game.Until("the chat to close", () => Scenes.Find("ChatWindow/Field") == null);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void E_shows_a_place_from_the_chat_on_the_map_and_types_nothing_even_during_a_dialogue(bool isInTalk)
    {
        game.Reach("ChatButton");
        if (isInTalk)
        {
            GuiUtils.ShowDialog(BertsOffer);
            game.Find("Dialog");
            game.Play(1);
        }
        game.Press(Key.Enter);
        game.Find("ChatWindow/Field").GetComponent<InputField>()!.Value = "<raid=23000104>";
        game.Press(Key.Enter);
        game.UntilText("Dry Creek", "ChatWindow/Content");
        game.Click(Scenes.FindAll<Mox.Chat.ChatLink>().First(link => link.Object.ActiveInHierarchy).Object);
        game.Find("About/Map");
        game.Play(1);
        RawInput.Type("e");
        game.Press(Key.E);
        game.Until("the map", () => Data.CurrentRaidId == Jq.ConfigGen.RaidConfig.World);
    }

    [Fact]
    public void The_full_page_chat_gives_way_to_the_game_when_somebody_strikes()
    {
        game.Reach("ChatButton");
        game.Press(Key.Enter);
        game.Click("ChatWindow/Page");
        game.Until("the full-page chat", () => Data.InSimpleChatMode);
        Mox.Engine.FightManager.NoteBlow();
        game.Until("the game", () => !Data.InSimpleChatMode);
        game.Find("ChatWindow/Field");
    }

    [Fact]
    public void The_full_page_chat_gives_way_when_the_hero_dies()
    {
        game.Reach("ChatButton");
        game.Press(Key.Enter);
        game.Click("ChatWindow/Page");
        game.Until("the full-page chat", () => Data.InSimpleChatMode);
        game.Type("I am");
        game.OnServer((world, me) => world.Get<Fights>().Harm(me, 1000));
        game.Find("Death/Revive");
        game.Until("the game", () => !Data.InSimpleChatMode, 1);
        game.Click("Death/Revive");
        game.Until("a free view", () => Scenes.Find("Death") == null);
    }

    /// <summary>A full screen can't turn upright, and any other window can be resized while the player is chatting.</summary>
    [Fact]
    public void The_full_page_chat_covers_the_game_in_a_window_of_any_shape()
    {
        game.Reach("ChatButton");
        for (var n = 1; n <= 20; n++) Chat.ReceiveOwerCountryData(Line($"{n}", n));
        game.Press(Key.Enter);
        game.Type("I am here");
        game.Press(Key.Enter);
        game.UntilText("I am here", "ChatWindow/Content");
        game.Play(1);
        var before = FromRight(Newest());
        game.Click("ChatWindow/Page");
        game.Until("the full-page chat", () => Data.InSimpleChatMode);
        foreach (var (width, height) in new[] { (1600, 900), (960, 1080), (720, 1280), (1280, 720) })
        {
            var shape = $"{width} × {height}";
            Screen.Resize(width, height);
            game.Frame();
            game.Frame();
            // The messages stay visible and in place, even while the player is still dragging the window's edge.
            Assert.Equal(1, Newest().GetComponent<Widget>()!.Alpha);
            Assert.Equal(before, FromRight(Newest()), 1f);
            Assert.True(game.Find("ChatWindow/Lines").GetComponent<ScrollView>()!.IsAtEnd, shape);

            var chat = AreaOf("ChatWindow/Window");
            Assert.True(chat.High.X - chat.Low.X > 0.9f * width && chat.High.Y - chat.Low.Y > 0.8f * height, $"{shape}: {chat}");
            Assert.False(chat.Meets(AreaOf("Hud/Status")), shape);
            game.Click(new Vector2(5, height / 2));
            Assert.True(Keys.Typing, $"{shape}: the game can be clicked beside the chat");
        }
        // Names and marks in the world are hidden, too: they could stick out above the chat.
        game.Play(0.5);
        List<SceneObject> hits = [];
        WidgetEvents.HitAll(Driver.PlaceOf(game.Find("QuestMark")), hits);
        Assert.Equal(["Curtain", "QuestMark"], hits.Select(hit => hit.Name).Where(name => name is "Curtain" or "QuestMark"));

        static SceneObject Newest() => Scenes.Find("ChatWindow/Content")!.Transform.Children.Last().Object;

        static float FromRight(SceneObject line)
        {
            var (lines, bubble) = (Scenes.Find("ChatWindow/Lines")!.GetComponent<Widget>()!, line.Transform.FindChild("ChatBG")!.Object.GetComponent<Sprite>()!);
            return lines.Rectangle.Max.X - lines.Transform.ToLocal(bubble.Transform.ToWorld(new Vector3(bubble.Rectangle.Max, 0))).X;
        }
    }

    [Fact]
    public void Clicking_a_message_keeps_the_player_typing_and_clicking_the_world_does_not()
    {
        Say(Other(50), "hello there");
        game.Reach("ChatButton");
        game.Press(Key.Enter);
        var field = game.Find("ChatWindow/Field").GetComponent<InputField>()!;
        game.UntilText("hello there", "ChatWindow/Content");
        game.Play(0.5);
        game.Click("ChatWindow/Lines");
        Assert.True(field.IsSelected);
        game.Click(Driver.Hero.LocalPosition + new Vector3(2, 0, 2));
        Assert.False(field.IsSelected);
    }

    [Theory]
    [InlineData("by the pond ")]
    [InlineData("W")]
    [InlineData("漢")]
    public void The_longest_message_takes_four_lines_while_the_chat_is_closed_and_covers_no_quest(string words)
    {
        var line = string.Concat(Enumerable.Repeat(words, 200 / words.Length)).Trim();
        game.Restart();
        game.Prepare("""{ "Saved": { "Guide": { "Step": 12700010 }, "Journal": { "Quests": [ { "Id": 60005101 }, { "Id": 60005102 }, { "Id": 60005201 } ] } } }""");
        game.WalkIn();
        Say(Other(50), line);
        game.UntilText("Survivor 50: " + line, "Heard");
        Assert.Equal(4, game.Find("Heard/Text").GetComponent<Label>()!.LineCount);
        game.Play(10);
        var heard = AreaOf("Heard/Back");
        Assert.True(heard.High.X - heard.Low.X > 200);
        foreach (var other in new[] { "Hud/Quests", "Hud/ChatButton" }) Assert.False(heard.Meets(AreaOf(other)), other);
        game.Play(7);
        Assert.Null(Scenes.Find("Heard"));

        ScreenArea AreaOf(string name) => game.Find(name).GetComponent<Widget>() is { Rectangle: var (min, max) } widget ? ScreenArea.Of(widget.Transform, min, max) : default;
    }

    [Fact]
    public void A_message_of_any_length_keeps_clear_of_the_edge_of_its_box()
    {
        var other = Other(50);
        for (var letters = 8; letters < 16; letters++)
        {
            var line = "see " + new string('o', letters);
            Say(other, line);
            game.UntilText(line, "Heard");
            game.Play(0.1);
            var (low, high) = game.Find("Heard/Back").GetComponent<Widget>()!.Rectangle;
            Assert.True(high.X - low.X - game.Find("Heard/Text").GetComponent<Label>()!.PrintedSize.X > 20, line);
        }
    }

    [Fact]
    public void A_friends_message_waits_until_the_player_can_read_it()
    {
        game.Reach("ChatButton");
        Mox.Build.BuildModeMgr.Instance.Enter();
        Say(Other(50), "look behind you, not in <raid=23000104>");
        game.Play(20);
        game.Press(Key.Escape);
        game.UntilText("look behind you, not in Dry Creek", "Heard", 2);
        game.Press(Key.I);
        game.Play(20);
        game.Press(Key.I);
        game.Play(1);
        game.UntilText("look behind you", "Heard", 0.5);
        game.Play(8);
        Assert.Null(Scenes.Find("Heard"));
    }

    [Fact]
    public void A_text_longer_than_its_field_never_begins_or_ends_in_the_middle_of_an_emoji()
    {
        game.Reach("ChatButton");
        game.Press(Key.Enter);
        var field = game.Find("ChatWindow/Field").GetComponent<InputField>()!;
        field.Insert(string.Concat(Enumerable.Repeat("#3", 60)));
        for (var step = 0; step < 60; step++)
        {
            Assert.Matches("^(#3)+$", field.Label!.Text);
            game.Press(Key.Left);
        }
    }

    [Fact]
    public void Strangers_messages_are_short_and_plain_and_appear_once_after_a_reconnect()
    {
        var other = Other(50);
        foreach (var unseen in new[] { " \n\t", "\u2800\u1160", "\u200B", "\u0301" })
            Assert.Equal(7102, Refused(other, ClientRequestId.SEND_CHAT_MESSAGE, new StringParam { param = unseen }));
        Assert.Equal(7111, Refused(other, ClientRequestId.SEND_CHAT_MESSAGE, new StringParam { param = new string('W', 201) }));
        Say(other, new string('W', 200));
        Say(other, "[ff0000]red\n\n\nand[-]");
        Say(other, "hola!");
        Assert.Equal("Hello", Chat.All_Country_ChatData[2].TranslateMessage);
        game.UntilText("Survivor 50: hola!", "Heard");
        game.LogInAgain();
        Assert.Equal([new string('W', 200), "[ff0000]red and[-]", "hola!"], World);
        game.Find("ChatButton/Dot");

        game.Click("ChatButton");
        game.UntilText("Hello", "Content/Line3");
        game.Play(0.2);
        var (text, bubble) = (game.Find("Line1/Table/ChatLabel").GetComponent<Label>()!, game.Find("Line1/ChatBG").GetComponent<Widget>()!);
        Assert.Equal((320, false), (text.Width, text.Markup));
        Assert.InRange(bubble.Height - text.Height, 48, 60);
        game.Click("ChatWindow/Close");
        game.LogInAgain();
        Assert.NotNull(Scenes.Find("ChatButton"));
        Assert.Null(Scenes.Find("ChatButton/Dot"));
    }

    [Fact]
    public void The_chat_stays_on_the_clan_channel_whatever_others_tell_the_world()
    {
        Clans.CreateClanRequest("Owls", "We hoot at night", "On request");
        game.Until("the clan", () => Clans.MyClanInfo != null);
        game.Press(Key.Enter);
        game.Click("ChatWindow/Tabs/Clan");
        game.Click("ChatWindow/Close");
        Say(Other(50), "hello, all of you");
        game.Press(Key.Enter);
        game.Type("for owls only");
        game.Press(Key.Enter);
        game.Until("the message", () => Chat.All_Aliance_ChatData.Any(line => line.Message == "for owls only"));
        Assert.Equal(["hello, all of you"], World);
    }

    [Fact]
    public void A_muted_player_stays_unseen_until_he_is_unmuted()
    {
        var other = Other(50);
        Say(other, "buy my gold");
        game.Click("ChatButton");
        game.UntilText("buy my gold", "ChatWindow/Content");
        game.Click("Line1/Hush");
        Say(other, "now!");
        game.Play(0.5);
        Assert.DoesNotContain("gold", Driver.Text("ChatWindow/Content"));
        Assert.DoesNotContain("now", Driver.Text("ChatWindow/Content"));
        game.Click("ChatWindow/Close");
        Say(other, "last chance");
        game.Play(0.5);
        Assert.Null(Scenes.Find("Heard"));
        Assert.Null(Scenes.Find("ChatButton/Dot"));

        game.LogInAgain();
        game.Click("ChatButton");
        game.Play(0.5);
        Assert.DoesNotContain("chance", Driver.Text("ChatWindow/Content"));
        game.Click(game.Find("ChatWindow/Content").Transform.Children.Last().Name + "/Hush");
        game.UntilText("last chance", "ChatWindow/Content");
    }

    [Fact]
    public void The_newest_messages_are_kept_in_order_and_the_open_window_follows_them()
    {
        game.Click("ChatButton");
        game.Find("ChatWindow/Field");
        var heard = Hear(5625, 6152);
        var history = new ChatMessageList();
        history.message.AddRange(Enumerable.Range(1, 60).Reverse().Select(n => Line($"{n}", n)));
        Chat.ReceiveOwerCountryData(history);
        Chat.ReceiveOwerCountryData(Line("too old", 2));
        Chat.ReceiveOwerClanData(Line("for a clan that he lacks", 70));
        Assert.Equal(Enumerable.Range(10, 51).Select(n => $"{n}"), World);
        Assert.Equal(["5625", "5625"], heard);
        Assert.Empty(Chat.All_Aliance_ChatData);

        Chat.ReceiveOwerCountryData(Line(new string('x', 10_000), 61));
        game.Play(0.5);
        var scroll = game.Find("ChatWindow/Lines").GetComponent<ScrollView>()!;
        Assert.Equal(51, scroll.Content!.Children.Count(cell => cell.Object.ActiveSelf));
        Assert.True(scroll.IsAtEnd);
        scroll.ResetPosition();
        Chat.ReceiveOwerCountryData(Line("while he reads", 62));
        game.Play(0.5);
        Assert.False(scroll.IsAtEnd);
    }

    [Fact]
    public void The_chat_also_opens_on_the_map()
    {
        Say(Other(50), "safe travels");
        game.UntilText("Survivor 50: safe travels", "Heard");
        Data.SendData(new EnterRaidReq { raidId = (int)Jq.ConfigGen.RaidConfig.World }, ClientRequestId.SCENE_ENTER_RAID);
        game.UntilHome();
        // The guide's words to a newcomer on the map.
        game.HearTheGuide();
        game.Find("WorldHud/ChatButton/Dot");
        game.Click("WorldHud/ChatButton");
        game.UntilText("safe travels", "ChatWindow/Content");
    }

    [Fact]
    public void On_the_map_a_friends_message_appears_beside_the_card_of_a_place()
    {
        game.Reach("ChatButton");
        Mox.Manager.RaidManager.Instance.TryEnterRaid(Jq.ConfigGen.RaidConfig.World);
        game.UntilHome();
        Driver.Lua("require('Mox/GUI/Hud/CityCard').Choose(require('Mox/GUI/Hud/CityPlates').CityOf(Ids.Raid.Home).Name)");
        var line = string.Concat(Enumerable.Repeat("by the pond ", 16));
        Say(Other(50), line);
        game.UntilText("by the pond", "Heard");
        game.Play(0.5);
        Assert.False(AreaOf("Heard").Meets(AreaOf("WorldHud/Card")));
    }

    /// <summary>In a slow frame the text, Enter and Escape arrive together.</summary>
    [Fact]
    public void Closing_the_chat_right_after_Enter_still_sends_the_message()
    {
        game.Reach("ChatButton");
        game.Press(Key.Enter);
        game.Until("the field", () => Keys.Typing);
        game.Play(1);
        RawInput.Type("I am coming");
        foreach (var key in new[] { Key.Enter, Key.Escape })
        {
            Keys.Feed(key, true);
            RawInput.Strike(key);
        }
        game.Frame();
        foreach (var key in new[] { Key.Enter, Key.Escape }) Keys.Feed(key, false);
        game.Until("the message", () => World.Contains("I am coming"));
        game.Until("the chat to close", () => Scenes.Find("ChatWindow/Field") == null);
        Assert.DoesNotContain("can't chat", Driver.Text("Bubbles") ?? "");
    }

    [Fact]
    public void A_click_on_the_name_of_a_place_does_not_split_it()
    {
        game.Reach("ChatButton");
        game.Press(Key.Enter);
        game.Until("the field", () => Keys.Typing);
        game.Play(1);
        game.Click("ChatWindow/Here");
        game.Click("ChatWindow/Field");
        game.Type("!");
        Assert.EndsWith("home]!", game.Find("ChatWindow/Field").GetComponent<InputField>()!.Value.TrimEnd());
    }

    [Fact]
    public void The_emojis_in_a_message_appear_together_with_it()
    {
        game.Reach("ChatButton");
        Chat.ReceiveOwerCountryData(Line("#1 #8", 1));
        game.Press(Key.Enter);
        var bubble = game.Find("ChatWindow/Content/Line1").GetComponent<Widget>()!;
        game.Until("the message", () => bubble.Alpha > 0);
        Assert.Equal(2, bubble.Object.GetComponentsInChildren<Sprite>().Count(sprite => sprite.SpriteName is "001" or "008"));
    }

    [Theory]
    [InlineData("World")]
    [InlineData("Clan")]
    public void The_open_chat_does_not_cover_the_heros_health(string tab)
    {
        game.Reach("ChatButton");
        game.Press(Key.Enter);
        game.Click($"ChatWindow/Tabs/{tab}");
        game.Play(0.5);
        Assert.False(AreaOf("ChatWindow/Window").Meets(AreaOf("Hud/Status")));
    }

    /// <summary>Far from home, the window shows a note of several lines.</summary>
    [Theory]
    [InlineData("English")]
    [InlineData("Español")]
    public void The_open_chat_does_not_cover_the_heros_health_far_from_home(string language)
    {
        const uint QuietHollow = 23000201;
        game.Reach("ChatButton");
        game.TravelTo(QuietHollow);
        LanguageMgr.Instance.SetLanguage(language);
        PanelManager.CheckShow(Mox.GUI.PanelId.CHAT_MAIN);
        game.Find("ChatWindow/Far");
        game.Play(0.5);
        Assert.False(AreaOf("ChatWindow/Window").Meets(AreaOf("Hud/Status")));
    }

    ScreenArea AreaOf(string name) => game.Find(name).GetComponent<Widget>() is var widget ? ScreenArea.Of(widget!.Transform, widget.Rectangle.Min, widget.Rectangle.Max) : default;

    [Fact]
    public void A_pushed_translation_goes_to_the_oldest_message_that_lacks_one()
    {
        foreach (var line in new[] { Line("x", 1), Line("si", 2), Line("si", 3, (long)Data.myId), Line("si", 4) }) Chat.ReceiveOwerCountryData(line);
        var heard = Hear(5619);
        foreach (var (language, text) in new[] { ("ko", "ne"), ("en", "yes"), ("en", "aye"), ("en", "yea"), ("en", "too many") })
            Chat.ReceiveOwnerCountryTranslateData(new TranslationResp { content = "si", translation = { new() { type = language, content = text } } });
        Assert.Equal(["", "yes", "aye", "yea"], Chat.All_Country_ChatData.Select(line => line.TranslateMessage));
        Assert.Equal(["5619:1", "5619:3"], heard);
    }

    [Fact]
    public void Losing_the_windows_focus_stores_the_time_in_whole_seconds()
    {
        GameLoop.TellFocus(true);
        Assert.Equal(0, Chat.getUserOffLineTime());
        GameLoop.TellFocus(false);
        Assert.Equal((long)Data.GetClientSeconds() * 1000, Chat.getUserOffLineTime());
    }

    [Fact]
    public void A_message_ID_of_two_parts_contains_the_time() => Assert.Equal([1500, 0, 7, 7], new[] { "a_1500", "a_b", "1500", "a_1_2" }.Select(id =>
    {
        var line = new ChatMsgModel { MessageId = id, time = 7 };
        line.ParserChatData();
        return line.time;
    }));
}
