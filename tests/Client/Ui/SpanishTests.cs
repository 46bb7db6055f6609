using Mox.Language;

namespace Nerrin.Client.Tests.Ui;

public sealed class SpanishTests
{
    [Fact]
    public void All_texts_follow_the_chosen_language_at_once_and_players_words_stay()
    {
        using var game = new PlayedGame();
        var label = new SceneObject("label").AddComponent<Label>();
        label.Text = "Take all";
        var english = label.Width;
        var named = new SceneObject("named").AddComponent<Label>();
        (named.Markup, named.Text) = (false, "Take all");

        LanguageMgr.Instance.SetLanguage("Español");
        Assert.Equal("Coger todo", LanguageString.Say("Take all"));
        Assert.Equal("Take all", label.Text);
        Assert.NotEqual(english, label.Width);
        Assert.Equal(english, named.Width);
        LanguageMgr.Instance.SetLanguage("English");
        Assert.Equal("Take all", LanguageString.Say("Coger todo"));
        Assert.Equal(english, label.Width);
    }
}
