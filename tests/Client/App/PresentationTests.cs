using Mox;
using static Nerrin.Client.Tests.PlayedGame;

namespace Nerrin.Client.Tests.App;

public sealed class PresentationTests : IDisposable
{
    public PresentationTests() => MoxMain.ShowsLogo = true;
    public void Dispose() => MoxMain.ShowsLogo = false;

    static bool AtLogin => Scenes.Find("Login") != null;
    static float Alpha(string name) => Scenes.Find(name)!.GetComponent<Widget>()!.Alpha;

    [Fact]
    public void The_logo_comes_stays_and_goes_before_the_login_screen()
    {
        using var game = new PlayedGame();
        var (came, stayed) = (0, 0);
        for (var alpha = 0f; stayed == 0 || alpha > 0; alpha = Alpha("Logo"))
        {
            Assert.False(AtLogin);
            if (alpha >= 1) stayed++;
            else if (alpha > 0) came++;
            GameLoop.RunFrame(0.05f);
        }
        Assert.InRange(stayed * 0.05, 4.8, 5.2);
        Assert.InRange(came * 0.05, 0.8, 1.1);
        game.Until("login screen", () => AtLogin);
        Assert.Empty(game.TakeFaults());
    }

    [Fact]
    public void A_key_ends_the_logo_and_does_nothing_else()
    {
        using var game = new PlayedGame();
        game.Until("picture", () => Alpha("Logo") > 0.1f);
        Keys.Feed(Key.Escape, true);
        game.Until("login screen", () => AtLogin, seconds: 1);
        Assert.Null(Scenes.Find("MessageBox"));
        Assert.Equal((0, 0), (Alpha("Logo"), Alpha("LogoSkeletonAnimation")));
    }
}
