using System.IO;
using Mox.Engine;
using static Nerrin.Client.Tests.PlayedGame;

namespace Nerrin.Client.Tests.Assets;

/// <summary>Somebody else's world, which has no music for bosses. Its scripts choose what plays.</summary>
public sealed class ScriptMusicTests : IDisposable
{
    const uint QuietHollow = 23000201;
    const int Shaman = 10702005;

    readonly string world = Directory.CreateTempSubdirectory("nerrin-music-").FullName;

    public ScriptMusicTests()
    {
        foreach (var file in Directory.GetFiles(Shipped, "*", SearchOption.AllDirectories))
        {
            if (Path.GetFileName(file).StartsWith("music_boss", StringComparison.Ordinal)) continue;
            var link = Path.Combine(world, Path.GetRelativePath(Shipped, file));
            Directory.CreateDirectory(Path.GetDirectoryName(link)!);
            File.CreateSymbolicLink(link, file);
        }
    }

    public void Dispose() => Directory.Delete(world, recursive: true);

    [Fact]
    public void Music_that_begins_while_a_place_loads_plays_on_through_the_arrival_and_a_fight_with_a_boss()
    {
        using var game = new PlayedGame(world: world);
        game.WalkIn();
        var audio = AudioManager.Instance;
        EventConstants.LOAD_COMPLETE.Listen(_ => audio.SetSound("Music", "event:/music_home", true, 3));
        game.TravelTo(QuietHollow);
        Data.playerUnits.GetEnemyByCfgId(Shaman)!.StateMachine.RaiseEvent(JqConfig.TwoDimConfig.UnitState.Fight);
        game.Play(2);
        Assert.Equal((SoundState.Playing, 3), (audio.mainMusic!.State, audio.mainMusic.GetParameter("FuBen_MUS_NMW_BOSS")));
        Assert.Contains("event:/music_login", SoundInstance.Heard);
    }
}
