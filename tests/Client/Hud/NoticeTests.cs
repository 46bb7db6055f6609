using Mox.GUI;
using Type = Mox.GUI.NoticeUIMsgQueueType;

namespace Nerrin.Client.Tests.Hud;

public sealed class NoticeTests : PlayedTests
{
    static List<Type> Waiting => NoticeUIMsgQueue.Instance!.showQueue;
    static bool Shows(string name) => Scenes.Find(name) != null;

    [Fact]
    public void Notices_show_one_at_a_time_and_none_blocks_the_rest()
    {
        game.WalkIn();
        game.Until("the place's name", () => Shows("StateMsg/Place"));
        game.Until("its emblem", () => Scenes.Find("StateMsg/Place/Body/Logo")?.GetComponent<Picture>()?.Texture != null);
        Waiting.Clear();
        NoticeUIMsgQueue.Instance!.CheckShowQueue(Type.FIGHT_CAPACITY_CHANGE);
        Assert.Empty(Waiting);

        NoticeUIMsgQueue.Instance.CheckShowQueue(Type.QUEST_COMPLETE);
        NoticeUIMsgQueue.Instance.CheckShowQueue(Type.QUEST_COMPLETE);
        GuiUtils.PlayLevelUpEffect(7);
        Assert.Equal([Type.QUEST_COMPLETE, Type.LEVEL_UP], Waiting);
        game.Play(0.5);
        Assert.Equal((true, false), (Shows("StateMsg/Quest"), Shows("LevelUp/Sign")));
        game.Until("the new level", () => Shows("LevelUp/Sign"));
        Assert.False(Shows("StateMsg/Quest"));
        Assert.Equal("7", Scenes.Find("LevelUp/Sign/Body/New")!.GetComponent<Label>()!.Text);

        // A panel that closes in the middle of its display has ended it.
        PanelManager.Close(PanelId.SPECIAL_MSG_ALL);
        Assert.Empty(Waiting);
        Assert.Empty(game.TakeFaults());
    }

    [Theory]
    [InlineData(Key.None)]
    [InlineData(Key.W)]
    [InlineData(Key.M)]
    public void A_text_shows_while_the_hero_is_walking_somewhere_by_himself(Key leave)
    {
        const string Text = "StateMsg/Text";
        game.WalkIn();
        game.Click(Driver.Resource("Berry bush")._objTransform!.Position + Vector3.UnitY * 0.5f);
        game.Until("the text", () => Shows(Text), 0.2);
        game.UntilText("On the way.", Text);
        const string Remark = "What the hero says meanwhile";
        GuiMgr.Instance.bubbleMsgPanel!.AddChatBubbleMsg(Remark);
        game.Play(0.1);
        Assert.False(Area(Scenes.Find($"{Text}/Back")!.GetComponent<Widget>()!).Meets(Area(Scenes.FindAll<Label>().Single(label => label.Text == Remark))));
        // Somebody speaks to the hero on his way.
        GuiUtils.ShowDialog(51003);
        game.Until("the talk", () => Shows("Dialog/View"));
        game.Play(0.1);
        Assert.False(Shows(Text));
        game.Press(Key.Escape);
        game.Until("the text again", () => Shows(Text));
        if (leave != Key.None) game.Press(leave);
        game.Until("its end", () => !Shows(Text), leave == Key.None ? 5 : 0.5);
        Assert.False(Mox.Engine.Doing.Now is Mox.Engine.Errand);

        static Mox.GUI.HUD.ScreenArea Area(Widget widget) => Mox.GUI.HUD.ScreenArea.Of(widget.Transform, widget.Rectangle.Min, widget.Rectangle.Max);
    }

    [Fact]
    public void The_flag_of_the_Ring_is_announced_when_it_is_won_and_not_again_in_the_next_place()
    {
        const uint DryCreek = 23000104;
        static bool IsTold() => Scenes.FindAll<Mox.GUI.BubbleMsg.BubbleMsg>().Any(notice => notice.label?.Text.Contains("flag of the Ring", StringComparison.Ordinal) == true);
        game.WalkIn();
        var flag = Jq.ConfigGen.BuffConfig.GuanningFlagBuff;
        LuaUtils.CallLuaClient("GiveBuff", flag);
        game.Until("the news", IsTold);
        game.Until("its end", () => !IsTold());
        game.TravelTo(DryCreek);
        game.Play(1);
        Assert.Equal((true, false), (Driver.Hero.CheckHasBuffTime(flag), IsTold()));
    }
}
