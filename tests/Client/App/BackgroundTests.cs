using static Nerrin.Client.Tests.PlayedGame;

namespace Nerrin.Client.Tests.App;

public sealed class BackgroundTests
{
    [Fact]
    public void A_window_put_away_for_long_disconnects_and_comes_back_by_itself()
    {
        using var game = new PlayedGame();
        game.WalkIn();
        GameLoop.TellPause(true);
        for (var second = 0; second < 29; second++) GameLoop.RunFrame(1);
        Assert.True(Data.tcpClient.Connected);
        for (var second = 0; second < 3; second++) GameLoop.RunFrame(1);
        Data.CheckNetworkTime = -100; // the next try is due at once
        game.Play(0.3);
        Assert.False(Data.tcpClient.Connected);

        GameLoop.TellPause(false);
        game.UntilHome();
        Assert.Empty(game.TakeFaults());
    }
}
