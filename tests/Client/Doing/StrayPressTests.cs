/*
 * Presses keys and clicks in places where little or nothing can be done, and checks for the
 * answer: a highlighted button, a short notice, or a window that closes or stays. The constructor
 * brings the hero home before each test. Beckons and Notice read the present state of the screen
 * without waiting, so a test calls them at a chosen moment after the press.
 */
using Mox.GUI;
using Mox.GUI.BubbleMsg;
using Nerrin.Client.Tests.Gathering;

namespace Nerrin.Client.Tests.Doing;

/// <summary>Whatever the player presses or clicks, he sees a response.</summary>
public sealed class StrayPressTests : PlayedTests
{
    public StrayPressTests()
    {
        game.WalkIn();
        game.Reach("Use");
    }

    /// <summary>
    /// A button that isn't in the scene, or has no such component, counts as not highlighted.
    /// </summary>
    static bool Beckons(string button) => Scenes.Find(button)?.GetComponent<Beckons>() is { IsPlaying: true };

    static BubbleMsg? Notice(string words) => Scenes.FindAll<BubbleMsg>().Find(notice => notice.label?.Text.Contains(words, StringComparison.Ordinal) == true);

    [Fact]
    public void A_click_beside_the_bag_highlights_its_cross_and_one_on_the_bag_does_not()
    {
        game.Press(Key.I);
        game.Reach("Bag/Close");
        game.Play(1);
        game.Click(new Vector2(1000, 613));
        Assert.False(Beckons("Bag/Close"));
        game.Click(new Vector2(60, 300));
        Assert.True(Beckons("Bag/Close"));
    }

    [Fact]
    public void A_click_that_reads_on_highlights_nothing_and_one_beside_the_answers_highlights_them()
    {
        const uint Bert = 101;
        var beside = new Vector2(300, 500);
        game.TalkTo(Bert);
        game.Play(1);
        game.Click(beside);
        Assert.False(Beckons("Dialog/Next"));
        // Reading on leads to the answers. Here a click can't continue the talk any more, so it
        // has to point to them instead.
        game.ReadOn();
        game.Play(1);
        game.Click(beside);
        Assert.True(Beckons("Dialog/Option1"));
    }

    /// <summary>A window takes some frames to open for the first time.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void No_conversation_opens_over_recipes_that_were_opened_just_before(bool isOnHisWay)
    {
        const uint Bert = 101;
        var bert = Mox.Engine.GameMgr.Instance.NpcMgr.FindMgr[Bert]!.Value.LocalPosition;
        game.StandAt(bert - Vector3.UnitZ * 9);
        game.Play(0.6);
        game.Click(bert with { Y = 1 });
        game.Until("the hero to set out", () => Mox.Engine.Doing.Now is Mox.Engine.Errand);
        // The two cases press K at different moments: while he is still walking, or when the
        // dialogue has already begun to load and has to be held back.
        if (!isOnHisWay) game.Until("the dialogue to load", () => PanelManager.IsLoading(PanelId.DIALOG));
        Keys.Feed(Key.K, true);
        // No time passes between the key and this move, so he comes near Bert while the recipes
        // are still opening.
        Driver.Hero.LocalPosition = bert - Vector3.UnitZ * 3;
        game.Play(1);
        Assert.Equal((true, false), (Scenes.Find("Recipes") != null, Scenes.Find("Dialog") != null));
    }

    [Fact]
    public void A_greyed_out_button_says_why_and_its_message_swells_when_repeated()
    {
        game.StandAt(new(-2.6f, 0, -2.6f));
        game.WalkToVehicle();
        game.Press(Key.E);
        game.Find("Motor/Ride");
        game.Play(1);
        game.Press(Key.E);
        game.UntilText("The tank is empty: refuel");
        game.Play(0.7);
        game.Press(Key.E);
        game.Play(0.1);
        // The message is measured in the middle of its swelling and again half a second later. By
        // then it must be back at exactly its own size, so that repeated presses don't make it
        // grow for good.
        Assert.True(Notice("The tank is empty: refuel")!.label!.Transform.Parent!.LocalScale.X > 1.05f);
        game.Play(0.5);
        Assert.Equal(Vector3.One, Notice("The tank is empty: refuel")!.label!.Transform.Parent!.LocalScale);
    }

    [Fact]
    public void The_key_of_a_skill_on_cooldown_says_so_and_leaves_the_bag_open()
    {
        game.Press(Key.I);
        game.Reach("Bag/Close");
        game.Play(1);
        PlayedGame.Data.SyncSkillCd(51940018, 20);
        game.Press((Key)'1');
        game.UntilText("Not ready yet");
        game.Play(0.5);
        game.Find("Bag");
    }

    /// <summary>The question about the stray puppy is of this kind. A player who presses Space means to strike, and the question closes.</summary>
    [Fact]
    public void E_agrees_to_a_question_but_Space_does_not()
    {
        // Space has to come first. The answer is kept in a preference that nothing here resets, so
        // after E it would read 1 whatever Space did.
        Assert.Equal(0, AnswerBy(Key.Space));
        Assert.Equal(1, AnswerBy(Key.E));
    }

    int AnswerBy(Key key)
    {
        // The question is asked from a script, whose function runs only on agreement. It leaves
        // its answer in a preference, from which the test can read it; 0 stands for no agreement.
        Mox.Lua.ScriptState.Current!.RunText("require('Mox/GUI/Panel/MessageBox').Ask('A puppy', 'It follows you.', 'Take it in', function() Engine.Prefs.SetInt('agreed', 1) end, true)");
        game.Reach("MessageBox/Yes");
        game.Play(1);
        game.Press(key);
        game.Play(1);
        return Prefs.GetInt("agreed", 0);
    }

    /// <summary>A menu key closes a reward's window and opens its own. The reward is already in the bag.</summary>
    [Theory]
    [InlineData(Key.I, "Bag")]
    [InlineData(Key.K, "Recipes")]
    [InlineData(Key.M, "WorldHud")]
    [InlineData(Key.W, null)]
    [InlineData(Key.Space, null)]
    public void A_key_closes_a_reward_notice_and_does_its_usual_job(Key key, string? opens)
    {
        var read = 0;
        new MessageBox("A reward", "It is yours.") { Answered = _ => read++ }.ShowWhenCalm();
        game.Reach("MessageBox/Yes");
        game.Play(1);
        var place = Driver.Hero.LocalPosition;
        game.Hold(key, 0.4);
        if (opens != null) game.Find(opens);
        else if (key == Key.W) Assert.NotEqual(place, Driver.Hero.LocalPosition);
        else Assert.True(Driver.Hero.State.InSkill());
        game.Play(2);
        // Exactly one answer is expected even though the key was held for a while, so closing must
        // not be reported twice.
        Assert.Equal((1, null), (read, Scenes.Find("MessageBox")));
    }

    /// <summary>The notice that the server has shut down has one button, which quits the game. Other keys mustn't press it.</summary>
    [Fact]
    public void The_final_notice_cannot_be_dismissed_by_other_keys()
    {
        var quits = 0;
        EventConstants.BC_GAME_QUIT.Listen(_ => quits++);
        Mox.Utils.NetworkUtils.ShowLastMessage("1000266", "1001854", "");
        game.Reach("MessageBox/Yes");
        foreach (var key in new[] { Key.W, Key.I, Key.Space, Key.Escape })
        {
            game.Play(1);
            game.Press(key);
            // Each key has to draw attention to the button, which shows that it was noticed and
            // not just ignored. The count below then shows that none of them pressed it.
            Assert.True(Beckons("MessageBox/Yes"), $"{key}");
        }
        Assert.Equal(0, quits);
    }
}
