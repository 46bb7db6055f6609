/*
 * Interrupts or hurries conversations with one quest giver and checks what became of his offer. A
 * table holds the ways to leave a talk, and two theories run every one of them: one while the
 * offer has only been heard, the other just after an answer was clicked. The remaining tests press
 * or click at a steady pace through a whole talk.
 */
extern alias server;
using Jq.Game;
using Mox.Engine;
using server::Nerrin.Server;

namespace Nerrin.Client.Tests.Quests;

/// <summary>However a conversation ends, nothing is accepted without the player's answer, and no answer is lost.</summary>
public sealed class LeavingTalksTests : PlayedTests
{
    const uint Bert = 101, Firewood = 60005101, Daily = 60005110, Hollow = 23000201;
    const int Shambler = 10700001;

    static QuestStateC State(uint quest) => PlayerQuestDataMgr.Instance.StateOf(quest);

    /// <summary>
    /// The theories receive just the key and look the action up here, so a new entry is run by
    /// both.
    /// </summary>
    static readonly Dictionary<string, Action<PlayedGame>> ways = new()
    {
        ["Escape"] = game => game.Press(Key.Escape),
        ["the cross"] = game => game.Click("Dialog/Close"),
        ["no press at all"] = game => game.Play(15),
        ["a step"] = game => game.Hold(Key.W, 0.5),
        ["a look at the map"] = game => game.Press(Key.M),
        ["a blow"] = game =>
        {
            game.OnServer((world, me) => world.Get<Creatures>().Add(me.Place, server::Jq.ConfigGen.EnemyConfig.GetConfig(Shambler)!, me.Position + Vector2.UnitY, 180));
            // Waits until the dialog has gone, so that the test doesn't go on before the blow has
            // landed.
            game.Until("his blow", () => Scenes.Find("Dialog/View") == null);
        },
        ["a disconnection"] = game => game.LogInAgain(),
        ["another place"] = game => game.TravelTo(Hollow),
    };

    public static TheoryData<string> Ways => [.. ways.Keys];

    void HearAll()
    {
        game.TalkTo(Bert);
        // A missing panel doesn't match the pattern and just prolongs the wait.
        game.Until("all that Bert says", () => Mox.GUI.GuiMgr.Instance.dialogPanel is { contexMain.isShowAni: false, nextViewGo.ActiveSelf: true });
        game.Play(0.6);
    }

    [Theory, MemberData(nameof(Ways))]
    public void An_offer_that_was_only_heard_is_not_accepted(string way)
    {
        // With this quest handed in, Bert has the daily one to offer.
        game.Prepare("""{ "Saved": { "Journal": { "Quests": [ { "Id": 60005101, "IsHandedIn": true } ] } } }""");
        game.WalkIn();
        HearAll();
        ways[way](game);
        // Leaves time for a wrongly sent acceptance to take effect before the state is read.
        game.Play(0.5);
        Assert.Equal(QuestStateC.Acceptable, State(Daily));
    }

    [Theory, MemberData(nameof(Ways))]
    public void An_answer_counts_even_if_the_reply_is_cut_short(string way)
    {
        game.WalkIn();
        game.TalkTo(Bert);
        game.ReadOn();
        game.Click("Dialog/Option1");
        game.Play(0.1);
        ways[way](game);
        game.Until("the quest", () => State(Firewood) == QuestStateC.Working);
    }

    [Theory]
    [InlineData(0.2)]
    [InlineData(0.4)]
    public void Tapping_E_through_a_conversation_does_not_restart_it_but_pressing_it_after_a_pause_does(double pause)
    {
        game.Prepare("""{ "Saved": { "Journal": { "Quests": [ { "Id": 60005101 } ] } } }""");
        game.WalkIn();
        game.TalkTo(Bert);
        var ends = 0;
        EventConstants.DIALOG_HIDE.Listen(_ => ends++);
        // The pause is the loop's step: at 0.2 there are at most about 75 presses, at 0.4 about
        // 38.
        for (var end = Clock.Time + 15; Clock.Time < end; game.Play(pause)) game.Press(Key.E);
        // A restarted talk would either still be open or have ended a second time.
        Assert.Equal((1, null), (ends, Scenes.Find("Dialog/View")));
        game.Play(0.6);
        game.Press(Key.E);
        game.Until("Bert to speak again", () => Scenes.Find("Dialog/View") != null);
    }

    [Fact]
    public void Clicking_on_in_a_steady_rhythm_declines_nothing()
    {
        game.WalkIn();
        game.TalkTo(Bert);
        var arrow = game.Reach("Dialog/Next");
        for (var clicks = 0; clicks < 16; clicks++)
        {
            game.Click(arrow);
            game.Play(0.7);
        }
        // The option must still be there after more than eleven seconds of clicking.
        game.Click("Dialog/Option1");
    }
}
