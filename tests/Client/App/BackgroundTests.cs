/*
 * Runs the game's loop in frames of one second to reach the long waits after which an absent
 * player's game falls silent or gives up its connection, then brings him back and checks that
 * everything is as before.
 */
using static Nerrin.Client.Tests.PlayedGame;

namespace Nerrin.Client.Tests.App;

public sealed class BackgroundTests
{
    /// <summary>The window is minimised, or left alone for ten minutes, even where the game has no connection to give up.</summary>
    [Theory]
    [InlineData(true, true), InlineData(true, false), InlineData(false, true)]
    public void The_game_is_silent_until_the_player_is_back_and_his_volumes_are_unchanged(bool isPutAway, bool isInGame)
    {
        using var game = new PlayedGame();
        if (isInGame) game.WalkIn();
        var music = Mox.Engine.AudioManager.Instance.SceneSoundInstance.Values.First();
        // The volumes are noted before the silence. Only SoundMix.Presence may fall to 0; the
        // music's own volume and the saved settings must come out unchanged.
        var volumes = (music.Volume, Prefs.GetFloat("MusicVolume", 1), Prefs.GetFloat("AudioVolume", 1));
        game.Play(1);
        Assert.Equal(1, SoundMix.Presence);
        if (isPutAway) GameLoop.TellPause(true);
        // A minimised window needs only about half a minute; an idle one needs ten, so 610 seconds
        // go a little beyond 600.
        for (var second = 0; second < (isPutAway ? 34 : 610); second++) GameLoop.RunFrame(1);
        Assert.Equal(0, SoundMix.Presence);

        // An idle player has no window to restore, so a key press is the sign that he is back.
        if (isPutAway) GameLoop.TellPause(false);
        else game.Press(Key.W);
        if (isInGame) game.UntilHome();
        game.Play(1);
        Assert.Equal(1, SoundMix.Presence);
        Assert.Equal(volumes, (music.Volume, Prefs.GetFloat("MusicVolume", 1), Prefs.GetFloat("AudioVolume", 1)));
    }

    [Fact]
    public void A_window_minimised_for_long_disconnects_and_reconnects_by_itself()
    {
        using var game = new PlayedGame();
        game.WalkIn();
        GameLoop.TellPause(true);
        // After 29 seconds the connection must still stand; three more take the pause past the
        // limit.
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
