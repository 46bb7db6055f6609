using Mox;
using static Nerrin.Client.Tests.PlayedGame;

namespace Nerrin.Client.Tests.App;

public sealed class PresentationTests : IDisposable
{
    public PresentationTests() => MoxMain.ShowsOpening = true;
    public void Dispose() => MoxMain.ShowsOpening = false;

    static bool Filming => Cutscene.Find("lens") != null;
    static bool AtLogin => Scenes.Find("Login") != null;
    static float Alpha(string name) => Scenes.Find(name)!.GetComponent<Widget>()!.Alpha;

    [Fact]
    public void A_new_player_sees_the_logo_and_the_film_before_the_login_screen_but_not_the_next_time()
    {
        using var game = new PlayedGame();
        var (came, stayed) = (0, 0);
        game.Frame();
        var evening = Lighting.Ambient;
        for (var alpha = 0f; stayed == 0 || alpha > 0; alpha = Alpha("Logo"))
        {
            Assert.False(AtLogin);
            if (alpha >= 1) stayed++;
            else if (alpha > 0) came++;
            GameLoop.RunFrame(0.05f);
        }
        Assert.InRange(stayed * 0.05, 4.8, 5.2);
        Assert.InRange(came * 0.05, 0.8, 1.1);

        game.Until("the film", () => Filming);
        var begin = Clock.Time;
        game.Until("the end of the film", () => !Filming);
        Assert.InRange(Clock.Time - begin, 10, 15);
        game.Until("the login screen", () => AtLogin);
        // The scene behind the login screen is lit as before the film.
        Assert.Equal((evening, null), (Lighting.Ambient, Scenes.Find("Lens")));

        game.Restart();
        game.Until("the login screen", () => AtLogin, seconds: 1);
        Assert.Empty(game.TakeFaults());
    }

    [Fact]
    public void The_login_screen_can_show_the_film_again_and_comes_back()
    {
        MoxMain.ShowsOpening = false;
        using var game = new PlayedGame();
        game.Until("the login screen", () => AtLogin);
        game.Click("Login/Film");
        game.Until("the film", () => Filming && !AtLogin, seconds: 1);
        game.Press(Key.Space);
        game.Until("the login screen", () => AtLogin && !Filming, seconds: 1);
        game.WalkIn();
        Assert.Empty(game.TakeFaults());
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_press_ends_the_logo_or_the_film_and_does_nothing_else(bool isClick)
    {
        using var game = new PlayedGame();
        game.Until("the picture", () => Alpha("Logo") > 0.1f);
        Press();
        game.Until("the film", () => Filming, seconds: 1);
        Assert.Equal((0, 0), (Alpha("Logo"), Alpha("LogoSkeletonAnimation")));
        // The click that ended the logo may still be held.
        for (var i = 0; i < 10; i++) game.Frame();
        Assert.True(Filming);
        if (isClick) Touches.Feed(0, TouchPhase.End, default);
        game.Frame();
        Press();
        game.Until("the login screen", () => AtLogin, seconds: 1);
        Assert.Null(Scenes.Find("MessageBox"));
        Assert.Empty(game.TakeFaults());

        void Press()
        {
            if (isClick) Touches.Feed(0, TouchPhase.Start, new Vector2(640, 360));
            else Keys.Feed(Key.Escape, true);
            game.Frame();
            Keys.Feed(Key.Escape, false);
        }
    }

    [Fact]
    public void Skipping_the_film_just_as_it_ends_does_not_ask_about_quitting()
    {
        using var game = new PlayedGame();
        game.Until("the picture", () => Alpha("Logo") > 0.1f);
        game.Press(Key.Escape);
        game.Until("the film", () => Filming);
        game.Until("the end of the film", () => !Filming);
        game.Play(0.1);
        game.Press(Key.Escape);
        game.Until("the login screen", () => AtLogin);
        game.Play(0.5);
        Assert.Null(Scenes.Find("MessageBox"));
        game.Press(Key.Escape);
        game.Find("MessageBox");
    }

    [Fact]
    public void The_game_can_be_closed_during_the_film()
    {
        using var game = new PlayedGame();
        Keys.Feed(Key.Space, true);
        game.Until("the film", () => Filming);
        game.Restart();
        game.Until("the login screen", () => AtLogin, seconds: 1);
        Assert.Empty(game.TakeFaults());
    }
}
