/*
 * Pins down the order in which the client runs a frame, leaves a scene and clears its data, and
 * checks in play that a pause and a return to the login screen leave the game usable. The order is
 * compared by the names of the steps, so a step that is added, renamed or moved must be changed
 * here too.
 */
using JqClient.Engine;
using Mox;

namespace Nerrin.Client.Tests.App;

public sealed class FrameTests
{
    [Fact]
    public void A_frame_a_scene_switch_and_the_clean_up_run_their_steps_in_order()
    {
        using var game = new PlayedGame();
        Assert.Equal(
        [
            "timers", "work budget", "tasks", "gathering", "work queues", "scripts", "calm", "sounds", "locked target", "auto attack", "what he does", "plates", "selection distance", "quests",
            "NPC quests", "distance visibility", "game clock", "input", "facing the target", "reconnect", "units", "guests", "local raid", "collisions", "script components",
            "model hiding", "keys", "ping",
        ], MoxMain.Instance.Frame);
        Assert.Equal(
        [
            "resource flags", "scripts", "own hero", "sounds", "camera cover", "projectors", "preload flags", "resource cache", "build mode",
            "world map", "arrival", "game data", "furniture and buildings", "gathers", "grass", "heroes", "pets",
        ], MoxMain.Instance.TearDown);
        // Only the first eight steps are fixed; what follows them may change without breaking this
        // test.
        Assert.Equal(["collisions", "units", "bodies", "creation effects", "occurrences", "NPCs", "drops", "rooms"],
            PlayedGame.Data.Clearing.Take(8));
    }

    [Fact]
    public void A_pause_stops_the_game_clock_and_the_units_but_not_the_scripts()
    {
        using var game = new PlayedGame();
        game.WalkIn();
        PlayedGame.Data.PauseGame(true);
        var (time, place) = (LocalTime.Instance.Time, PlayedGame.Data.myPlayerUnit!.LocalPosition);
        // The key is held during the pause, so the hero would walk if his unit were still updated.
        // That Play returns at all, with the game clock standing, shows that frames go on.
        Keys.Feed(Key.W, true);
        game.Play(0.3);
        Assert.Equal((time, place), (LocalTime.Instance.Time, PlayedGame.Data.myPlayerUnit.LocalPosition));
        // The key is released before the game resumes, so that the hero doesn't set off then.
        Keys.Feed(Key.W, false);
        PlayedGame.Data.PauseGame(false);
        Assert.Equal((1f, 1f), (Clock.TimeScale, LocalTime.Instance.TimeScale));
        game.Play(0.1);
        Assert.True(LocalTime.Instance.Time > time);
    }

    [Fact]
    public void After_returning_to_the_login_screen_the_player_can_log_in_again()
    {
        using var game = new PlayedGame();
        game.WalkIn();
        // LoadLogin is a coroutine and needs frames to finish, hence the wait for the screen
        // before the hero is checked.
        CoroutineMgr.Instance.StartCoroutine(PlayedGame.Data.LoadLogin());
        game.Until("the login screen", () => Scenes.Find("Login") != null);
        Assert.Null(PlayedGame.Data.myPlayerUnit);
        // The old connection is cleared before the second login, which has to build a new one.
        PlayedGame.Data.ClearConnect();
        game.WalkIn();
        Assert.True(PlayedGame.Data.myPlayerUnit!.CanUseRes);
        Assert.Empty(game.TakeFaults());
    }
}
