using System;
using Mox;
using Nerrin.Engine;
using Xunit;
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
        var (first, last, over) = (0.0, 0.0, 0.0);
        for (var time = 0.0; over == 0; time += 0.05)
        {
            GameLoop.RunFrame(0.05f);
            if (AtLogin) over = time;
            else if (Alpha("Logo") >= 1) (first, last) = (first == 0 ? time : first, time);
            Assert.True(time < 20);
        }
        Assert.InRange(last - first, 4.8, 5.2);
        Assert.InRange(over - last, 0.4, 0.8);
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
    }
}
