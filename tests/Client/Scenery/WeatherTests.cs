using Jq.ConfigGen;
using JqClient.Engine;
using Mox.Engine;
using static Nerrin.Driving.Driver;

namespace Nerrin.Client.Tests.Scenery;

public sealed class WeatherTests : Social.SocialGame
{
    const uint Dust = 53700030, Splash = 53700033, Rain = 53700032;

    /// <summary>The effects that begin on the hero while he runs for a second.</summary>
    HashSet<uint> Run()
    {
        game.Until("the end of the entrance", () => Hero.State.CanMove(false));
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
    public void It_rains_in_the_Barrow_where_steps_splash_and_every_home_is_dry()
    {
        const uint barrow = 23005301;
        var dry = Run();
        Assert.Contains(Dust, dry);
        Assert.DoesNotContain(Rain, dry);
        Other(2);
        game.TravelTo(RaidConfig.neighbor1);
        game.Click("MessageBox/Yes");
        Assert.DoesNotContain(Rain, Run());

        Clans.CreateClanRequest("Owls", "", "Open to all");
        game.TravelTo(barrow);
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
