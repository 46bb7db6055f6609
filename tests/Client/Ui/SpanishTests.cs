extern alias server;
using System.Text.RegularExpressions;
using Mox.Language;
using server::Nerrin.Server;

namespace Nerrin.Client.Tests.Ui;

public sealed class SpanishTests
{
    [Fact]
    public void All_texts_change_with_the_chosen_language_at_once_and_players_own_words_stay()
    {
        using var game = new PlayedGame();
        var label = new SceneObject("label").AddComponent<Label>();
        label.Text = "Take all";
        var english = label.Width;
        var named = new SceneObject("named").AddComponent<Label>();
        (named.Markup, named.Text) = (false, "Take all");

        LanguageMgr.Instance.SetLanguage("Español");
        Assert.Equal("Recoger todo", LanguageString.Say("Take all"));
        Assert.Equal("Take all", label.Text);
        Assert.NotEqual(english, label.Width);
        Assert.Equal(english, named.Width);
        LanguageMgr.Instance.SetLanguage("English");
        Assert.Equal("Take all", LanguageString.Say("Recoger todo"));
        Assert.Equal(english, label.Width);
    }

    [Fact]
    public void The_names_over_people_change_at_once_and_players_names_stay()
    {
        using var game = new PlayedGame();
        game.WalkIn();
        Widget? Name(string text) => Scenes.FindAll<Label>().FirstOrDefault(label => label.Text == text)?.Transform.Parent?.Object.GetComponent<Widget>();
        game.Until("Bert", () => Name("Old Bert") != null);
        // A player may have chosen a name that the game knows.
        Driver.Data.myProfile!.name = "Take all";
        EventConstants.PLAYER_NAME_CHANGE.Send();
        game.Play(0.1);
        int[] Widths() => [.. new[] { "Old Bert", "Take all" }.Select(name => Name(name)!.Width)];
        var english = Widths();

        LanguageMgr.Instance.SetLanguage("Español");
        game.Play(0.1);
        Assert.True(Widths()[0] > english[0]);
        Assert.Equal(english[1], Widths()[1]);
        LanguageMgr.Instance.SetLanguage("English");
    }

    [Fact]
    public void Sentences_that_contain_numbers_and_names_change_too()
    {
        const int Fight = 12700019;
        using var game = new PlayedGame();
        game.Prepare($$"""{ "Hero": { "level": 4 }, "Saved": { "Guide": { "Step": {{Fight}} } } }""");
        game.WalkIn();
        string Shown(string label) => game.Find(label).GetComponent<Label>()!.ShownText;
        string[] Words() => [Shown("NoviceCollectionPanel/How"), Shown("Bag/Experience/Level")];
        game.Press(Key.I);
        game.Until("the bag", () => Scenes.Find("Bag/Experience/Level") != null);
        var english = Words();

        LanguageMgr.Instance.SetLanguage("Español");
        Assert.StartsWith("Pulsa", Words()[0]);
        Assert.Equal("Nivel 4", Words()[1]);
        LanguageMgr.Instance.SetLanguage("English");
        Assert.Equal(english, Words());
    }

    [Fact]
    public void The_notice_shown_while_a_button_waits_for_the_server_is_translated()
    {
        using var game = new PlayedGame();
        game.Prepare("""{ "Saved": { "Bag": { "Items": "1701,3" } } }""");
        game.WalkIn();
        LanguageMgr.Instance.SetLanguage("Español");
        game.Press(Key.I);
        game.Click("Bag/List/Slot1");
        game.Line.Delay(2000);
        game.Click("Bag/Other");
        game.Until("the notice", () => Scenes.Find("Waiting")?.GetComponentsInChildren<Label>().Exists(label => label.ShownText == "Un momento…") == true, 2);
        LanguageMgr.Instance.SetLanguage("English");
    }

    [Fact]
    public void Names_that_no_player_has_chosen_change_too()
    {
        const int Stranger = 10707001, Bloater = 10702004;
        using var game = new PlayedGame();
        game.Prepare("""{ "Hero": { "level": 3 } }""");
        game.WalkIn();
        game.OnServer((world, me) =>
        {
            foreach (var (kind, metres) in new[] { (Stranger, 8), (Bloater, 4) })
                world.Get<Creatures>().Add(me.Place, server::Jq.ConfigGen.EnemyConfig.GetConfig((uint)kind)!, me.Position + new Vector2(0, metres), 0);
        });
        game.UntilText("Bloater", "Hud/Target");
        game.Until("both plates", () => Names().IsSupersetOf(["Stray puppy", "Stranger"]));

        LanguageMgr.Instance.SetLanguage("Español");
        Assert.True(Names().IsSupersetOf(["Cachorro perdido", "Forastero"]));
        Assert.Equal("Hinchado", game.Find("Hud/Target/Name").GetComponent<Label>()!.ShownText);
        LanguageMgr.Instance.SetLanguage("English");

        static HashSet<string> Names() =>
            [.. Scenes.FindAll<Mox.GUI.HUD.TargetPosition>().SelectMany(plate => plate.Object.GetComponentsInChildren<Label>(true)).Select(label => label.ShownText)];
    }

    [Fact]
    public void A_text_of_several_sentences_also_ends_the_last_one_with_punctuation()
    {
        using var game = new PlayedGame();
        Assert.DoesNotContain(Mox.Engine.ConfigMgr.Instance.Texts(), text => Regex.IsMatch(text.Text, @"\p{L}{3}[.!?] +[¿¡]?\p{Lu}.*[\p{L}']$"));
    }
}
