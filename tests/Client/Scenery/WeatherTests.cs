using System.Threading.Tasks;
using Jq.ConfigGen;
using JqClient.Engine;
using Mox.Engine;
using Nerrin.Client.Tests.Net;
using static Nerrin.Driving.Driver;

namespace Nerrin.Client.Tests.Scenery;

public sealed class WeatherTests : PlayedTests
{
    const uint Dust = 53700030, Splash = 53700033, Rain = 53700032;

    /// <summary>The effects that begin on the hero while he runs for a second.</summary>
    HashSet<uint> Run()
    {
        game.Until("the end of his entrance", () => Hero.State.CanMove(false));
        var seen = new HashSet<uint>();
        game.Holding(Key.W, () =>
        {
            for (var i = 0; i < 50; i++)
            {
                game.Frame();
                foreach (var effect in BaseEffectMgr._effectList) seen.Add(effect.TemplateId);
            }
        });
        return seen;
    }

    [Fact]
    public async Task It_rains_at_the_neighbours_where_steps_splash_and_is_dry_at_home()
    {
        game.WalkIn();
        var dry = Run();
        Assert.Contains(Dust, dry);
        Assert.DoesNotContain(Rain, dry);

        (await Peer.Enter(game.Server.Port, 2)).Dispose();
        game.TravelTo(RaidConfig.neighbor1);
        game.Click("MessageBox/Yes");
        var light = Light();
        Assert.Superset(new HashSet<uint> { Splash, Rain }, Run());
        game.LogInAgain();
        Assert.Equal(light, Light());
        Assert.Single(BaseEffectMgr._effectList, effect => effect.TemplateId == Rain);

        game.TravelTo(RaidConfig.Home);
        Assert.True(Light() > light);
        Assert.Equal(Jq.Game.WeatherType.Normal, Data.currentWeatherType);
        Assert.DoesNotContain(Splash, Run());
    }

    static float Light() => Scenes.Find("Sun")!.GetComponent<Sunlight>()!.Intensity;
}
